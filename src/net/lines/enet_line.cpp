#include "net/lines/enet_line.h"

#include <enet/enet.h>

#include <algorithm>
#include <charconv>

namespace {

enum Channel { Sure, Loose, CHANNELS };  // ENet's two channels: a lost packet on one doesn't hold up the other
enum Farewell : enet_uint32 { None, Full, Out, Over };  // None: the connection broke

constexpr int      SPARE       = 4;        // connections for players who come when the room is full: they are told so, instead of waiting for an answer
constexpr unsigned GIVE_UP     = 12'000;   // ms without an answer until the connection ends. The game shows a player as gone after 6 s, and they may still return
constexpr unsigned KNOCK       = 3'000;    // ms that a host has to open
constexpr unsigned SAY_AGAIN   = 1'000;    // ms at most until what wasn't answered is sent once more
constexpr size_t   MAX_WAITING = 4 << 20;  // bytes of one sender that may wait here
constexpr int      MAX_EVENTS  = 4096;     // a poll; a flood must not hold up the frame

// ENet keeps one pointer for each connection. We store the player's id in it; 0 means that they don't belong to the room.
PeerId id_of(const ENetPeer& peer) { return PeerId(reinterpret_cast<intptr_t>(peer.data)); }
void   name(ENetPeer& peer, PeerId id) { peer.data = reinterpret_cast<void*>(intptr_t(id)); }

void be_patient(ENetPeer& peer, unsigned patience) { enet_peer_timeout(&peer, 0, patience, patience); }

// After each lost packet ENet waits twice as long before it tries again: after a break of two seconds it would stay silent
// for five more. This makes it try at once.
void hurry(ENetPeer& peer, unsigned now) {
	if (enet_list_empty(&peer.sentReliableCommands)) return;
	for (auto node = enet_list_begin(&peer.sentReliableCommands); node != enet_list_end(&peer.sentReliableCommands); node = enet_list_next(node)) {
		auto& sent = *reinterpret_cast<ENetOutgoingCommand*>(node);
		sent.roundTripTimeout = std::min(sent.roundTripTimeout, SAY_AGAIN);
	}
	peer.nextTimeout = now;
}

ENetHost* open_socket(const ENetAddress* at, size_t peers) {
	if (enet_initialize() != 0) return nullptr;
	ENetHost* socket = enet_host_create(at, peers, CHANNELS, 0, 0);
	if (!socket) return nullptr;
	socket->maximumPacketSize  = Line::MAX_PACKET;
	socket->maximumWaitingData = MAX_WAITING;
	return socket;
}

}  // namespace

std::unique_ptr<EnetLine> EnetLine::host(int port, int guests) {
	ENetAddress at{ENET_HOST_ANY, enet_uint16(port)};
	ENetHost*   socket = open_socket(&at, size_t(guests + SPARE));
	if (!socket) return nullptr;
	std::unique_ptr<EnetLine> line(new EnetLine(socket, guests));
	line->_me    = HOST;
	line->_state = Open;
	return line;
}

std::unique_ptr<EnetLine> EnetLine::join(const std::string& ip, int port) {
	ENetAddress to{0, enet_uint16(port)};
	if (enet_address_set_host_ip(&to, ip.c_str()) != 0) return nullptr;
	ENetHost* socket = open_socket(nullptr, 1);
	if (!socket) return nullptr;
	std::unique_ptr<EnetLine> line(new EnetLine(socket, 0));
	ENetPeer* host = enet_host_connect(socket, &to, CHANNELS, 0);
	if (!host) return nullptr;
	name(*host, HOST);
	be_patient(*host, KNOCK);
	return line;
}

EnetLine::~EnetLine() {
	for (size_t i = 0; i < _socket->peerCount; i++) enet_peer_disconnect_now(&_socket->peers[i], Over);
	enet_host_destroy(_socket);
}

void EnetLine::poll() {
	for (size_t i = 0; i < _socket->peerCount; i++) hurry(_socket->peers[i], enet_time_get());
	ENetEvent event;
	for (int left = MAX_EVENTS; left > 0 && enet_host_service(_socket, &event, 0) > 0; left--) take(event);
	auto gone = [](const ENetPeer& peer) { return peer.state == ENET_PEER_STATE_DISCONNECTED; };
	if (_ending && std::all_of(_socket->peers, _socket->peers + _socket->peerCount, gone)) _state = Closed;
}

void EnetLine::take(const ENetEvent& event) {
	ENetPeer& other = *event.peer;
	if (event.type == ENET_EVENT_TYPE_CONNECT) {
		be_patient(other, GIVE_UP);
		enet_peer_throttle_configure(&other, ENET_PEER_PACKET_THROTTLE_INTERVAL, ENET_PEER_PACKET_THROTTLE_SCALE, 0);  // switches off ENet's own limit, which would drop some of our few packets
		if (_guests > 0) admit(other);
	}
	if (event.type == ENET_EVENT_TYPE_DISCONNECT) lose(other, event.data);
	if (event.type != ENET_EVENT_TYPE_RECEIVE) return;

	std::string bytes(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
	enet_packet_destroy(event.packet);
	if (_me) {
		if (id_of(other)) _events.push_back({Event::Packet, id_of(other), std::move(bytes)});
	} else if (event.channelID == Sure) {
		std::from_chars(bytes.data(), bytes.data() + bytes.size(), _me);
		if (_me > HOST) _state = Open;
		else _me = 0;
	}
}

void EnetLine::admit(ENetPeer& guest) {
	if (_ending || present() >= _guests) return enet_peer_disconnect(&guest, Full);
	name(guest, ++_newest);
	std::string id = std::to_string(_newest);
	enet_peer_send(&guest, Sure, enet_packet_create(id.data(), id.size(), ENET_PACKET_FLAG_RELIABLE));
	_events.push_back({Event::Joined, _newest, ""});
}

void EnetLine::lose(ENetPeer& other, unsigned why) {
	const PeerId id = id_of(other);
	name(other, 0);
	if (_guests > 0) {
		if (id) _events.push_back({Event::Left, id, ""});
		return;
	}
	_state = Closed;
	if (why == Full) _reason = "방이 꽉 찼어. 한 명이 나가면 다시 들어가 보자.";
	if (why == Out) _reason = "방에서 나왔어.";
	if (why == Over) _reason = "방장이 게임을 껐어. 혼자 하기로 돌아간다.";
}

std::optional<Line::Event> EnetLine::next() {
	if (_events.empty()) return {};
	Event event = std::move(_events.front());
	_events.pop_front();
	return event;
}

ENetPeer* EnetLine::peer_of(PeerId id) const {
	for (size_t i = 0; i < _socket->peerCount; i++)
		if (id && id_of(_socket->peers[i]) == id) return &_socket->peers[i];
	return nullptr;
}

int EnetLine::present() const {
	int guests = 0;
	for (size_t i = 0; i < _socket->peerCount; i++) guests += id_of(_socket->peers[i]) > 0;
	return guests;
}

// Without the second flag ENet would send every packet that is larger than a datagram reliably, and hold up the newer
// ones.
void EnetLine::send(PeerId to, bool reliable, std::string_view packet) {
	if (_state != Open || _ending) return;
	ENetPeer* one = to == EVERYBODY ? nullptr : peer_of(to);
	if (to != EVERYBODY && !one) return;
	ENetPacket* parcel = enet_packet_create(packet.data(), packet.size(), reliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT);
	const enet_uint8 channel = reliable ? Sure : Loose;
	if (!one) enet_host_broadcast(_socket, channel, parcel);
	else if (enet_peer_send(one, channel, parcel) != 0) enet_packet_destroy(parcel);
}

void EnetLine::flush() { enet_host_flush(_socket); }

void EnetLine::drop(PeerId guest) {
	ENetPeer* peer = peer_of(guest);
	if (!peer || _guests == 0) return;
	enet_peer_disconnect_later(peer, Out);
	name(*peer, 0);  // what they still send belongs to nobody
	_events.push_back({Event::Left, guest, ""});
}

void EnetLine::close() {
	_ending = true;
	for (size_t i = 0; i < _socket->peerCount; i++)
		if (_socket->peers[i].state != ENET_PEER_STATE_DISCONNECTED) enet_peer_disconnect_later(&_socket->peers[i], Over);
	enet_host_flush(_socket);
}
