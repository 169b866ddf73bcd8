#include "net/lines/relay_line.h"

#include <algorithm>
#include <chrono>
#include <utility>

using RelayFrames::Control;

static constexpr int MAX_MESSAGES = 20'000;  // a poll: thirty friends in a minute's stall; a flood must not hold up the frame

double RelayLine::steady_clock() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

RelayLine::RelayLine(std::unique_ptr<WebSocket> socket, Clock clock) : _socket(std::move(socket)), _clock(std::move(clock)), _last(_clock()) {}

void RelayLine::end(const std::string& reason) {
	if (_state == Closed) return;
	_state  = Closed;
	_reason = reason;
}

// A host looks for the way back, because the friends wait there.
void RelayLine::drown() { end(_me == HOST ? "" : "쪽지가 너무 많이 밀렸어. 인터넷이 느린가 봐."); }

void RelayLine::close() {
	_leaving = true;
	_events.clear();
	if (_state != Closed) _socket->close();
}

void RelayLine::poll() {
	if (_state == Closed) return;
	const bool over = _socket->state() == WebSocket::Closed;  // looked at first: nothing comes after that
	int left = MAX_MESSAGES;
	for (; left > 0; left--) {
		auto message = _socket->next();
		if (!message) break;
		_quiet = 0;
		if (!_leaving) hear(*message);
		if (_state == Closed) return;
	}
	make_room();
	if (over && left > 0) return end(_me || _leaving ? "" : RelayFrames::UNREACHED);

	const double now = _clock();
	// Counts how long the relay was silent. After our own standstill, what came meanwhile may not have been read yet.
	_quiet += std::min(now - std::exchange(_last, now), 0.25);
	if (_state == Connecting && _quiet > CONNECT_TIMEOUT) end("중계 서버가 대답을 안 해. 인터넷을 확인해 봐.");
	else if (_quiet > SILENCE) end("");
	else if (_socket->unsent() > TOO_MUCH) drown();
}

void RelayLine::hear(const WebSocket::Message& message) {
	if (!message.text) {
		auto frame = RelayFrames::unpack(message.bytes);
		if (frame && _me) _events.push_back({{Event::Packet, frame->from, std::string(frame->payload)}, frame->mode == RelayFrames::Reliable});
		return;
	}
	auto control = RelayFrames::parse_control(message.bytes);
	if (!control) return;
	switch (control->kind) {
	case Control::You:
		_me    = control->id;
		_state = Open;
		break;
	case Control::Joined: case Control::Left:
		if (_me == HOST && control->id != HOST) _events.push_back({{control->kind == Control::Joined ? Event::Joined : Event::Left, control->id, ""}, true});
		break;
	case Control::Kicked: return end("방장이 돌려보냈어.");
	case Control::Refused: return end(control->reason);
	}
}

// While the game stood still, many messages may have piled up. Old positions of others are worth nothing by then and are
// dropped; reliable messages must all be read.
void RelayLine::make_room() {
	if (_events.size() <= MAX_QUEUE) return;
	std::erase_if(_events, [](const Waiting& waiting) { return !waiting.reliable; });
	if (_events.size() <= MAX_QUEUE) return;
	_events.clear();
	drown();
}

std::optional<Line::Event> RelayLine::next() {
	if (_events.empty()) return {};
	Event event = std::move(_events.front().event);
	_events.pop_front();
	return event;
}

void RelayLine::send(PeerId to, bool reliable, std::string_view packet) {
	if (_state != Open || _leaving || packet.size() > MAX_PACKET) return;
	if (!reliable && _socket->unsent() > CROWDED) return;
	const uint8_t flags = RelayFrames::make_flags(reliable ? RelayFrames::Reliable : RelayFrames::Ordered, 0);
	_socket->send({false, RelayFrames::pack(_me == HOST ? to : HOST, _me, flags, packet)});
}

// Asks the relay to send a guest away; it tells when they are out.
void RelayLine::drop(PeerId guest) {
	if (_state == Open && _me == HOST) _socket->send({true, RelayFrames::text({Control::Kicked, guest, ""})});
}
