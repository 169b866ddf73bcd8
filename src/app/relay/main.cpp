// The relay: `relay [--port 8000] [--site FOLDER] [--only-here yes] [--silence 15] [--proxy yes]`. It serves the game's page
// and the rooms in which its players meet, both from one port. All it knows of them is in net/relay_rooms; here are the sockets.
#include "net/lan_addresses.h"
#include "net/lines/udp_socket.h"
#include "net/relay_rooms.h"

#include <libwebsockets.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/resource.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <map>
#include <string>
#include <utility>

namespace {

static_assert(RelayRooms::Message::ROOM_BEFORE >= LWS_PRE);

volatile std::sig_atomic_t ended = 0;  // global, because a signal handler can't be given anything

// Who has how many sockets open. Nobody can take them all.
class Doorman {
public:
	enum Errand { Stays, Fetches };
	// Sockets that one address may have open: games, page. A school shares one address, and a browser opens several
	// sockets to fetch the page.
	static constexpr int MOST[] = {64, 256};

	const bool behind_proxy;  // all sockets come from there, and it says in a header whose they are

	explicit Doorman(bool behind_proxy) : behind_proxy(behind_proxy) {}

	// Also called for a socket that is already let in, when it begins something else.
	bool let_in(const lws* socket, const std::string& from, Errand errand = Stays) {
		see_off(socket);
		const Group group{from, errand};
		if (!from.empty() && _open[group] >= MOST[errand]) return false;
		_open[group]++;
		_groups[socket] = group;
		return true;
	}
	void see_off(const lws* socket) {
		auto leaving = _groups.extract(socket);
		if (leaving && --_open[leaving.mapped()] == 0) _open.erase(leaving.mapped());
	}

private:
	using Group = std::pair<std::string, Errand>;
	std::map<const lws*, Group> _groups;
	std::map<Group, int>        _open;
};

struct Relay {
	RelayRooms rooms;
	Doorman    doorman;
};

// "" when the address isn't known.
std::string address_of(lws* socket, bool behind_proxy) {
	char from[64] = "";
	if (behind_proxy) lws_hdr_copy(socket, from, sizeof from, WSI_TOKEN_X_FORWARDED_FOR);
	else lws_get_peer_simple(socket, from, sizeof from);
	return from;
}

// libwebsockets says some things thousands of times a second: one line a minute tells enough.
void complain(int, const char* line) {
	static std::time_t next = 0;  // a global, because libwebsockets gives this callback no data of ours
	if (std::time(nullptr) < next) return;
	next = std::time(nullptr) + 60;
	std::fputs(line, stderr);
}

// What libwebsockets keeps for us with each socket, zeroed at first.
struct Visitor {
	RelayRooms::Seat* seat;
	std::string*      begun;  // the first parts of a message that comes in several
};

void enter(RelayRooms& rooms, Visitor& visitor, lws* socket, const std::string& from) {
	char address[128] = "", role[16] = "", key[16] = "";
	lws_hdr_copy(socket, address, sizeof address, WSI_TOKEN_GET_URI);
	const char* value = lws_get_urlarg_by_name(socket, "role=", role, sizeof role);
	const char* given = lws_get_urlarg_by_name(socket, "key=", key, sizeof key);
	// What waits in the system's own buffer can't be dropped any more when a line is slow.
	int most = 32 << 10;
	setsockopt(lws_get_socket_fd(socket), IPPROTO_TCP, TCP_NOTSENT_LOWAT, &most, sizeof most);

	visitor.seat = rooms.enter(address, value && !std::strcmp(value, "host"), [&visitor, socket] {
		if (visitor.seat && visitor.seat->state() == RelayRooms::Seat::Lost) lws_set_timeout(socket, PENDING_TIMEOUT_CLOSE_SEND, LWS_TO_KILL_ASYNC);
		else lws_callback_on_writable(socket);
	}, from, given ? given : "");
}

bool hear(RelayRooms& rooms, Visitor& visitor, lws* socket, std::string_view part) {
	const bool text = !lws_frame_is_binary(socket), whole = lws_is_final_fragment(socket) && !lws_remaining_packet_payload(socket);
	if (!whole || visitor.begun) {
		if (!visitor.begun) visitor.begun = new std::string;
		visitor.begun->append(part);
		if (visitor.begun->size() > RelayFrames::LONGEST) return false;
		if (!whole) return true;
	}
	std::unique_ptr<std::string> parts(std::exchange(visitor.begun, nullptr));
	if (parts) part = *parts;
	text ? rooms.hear_text(*visitor.seat, part) : rooms.hear_frame(*visitor.seat, part);
	return true;
}

// As much as the line takes: asking anew after each message would let the queue grow.
bool send(Visitor& visitor, lws* socket) {
	constexpr lws_write_protocol KINDS[] = {LWS_WRITE_BINARY, LWS_WRITE_TEXT, LWS_WRITE_PING};  // as Message::Kind
	while (visitor.seat->waits() && !lws_partial_buffered(socket)) {
		auto   message = visitor.seat->take();
		auto*  bytes   = reinterpret_cast<unsigned char*>(message->bytes.data()) + message->ROOM_BEFORE;
		size_t size    = message->bytes.size() - message->ROOM_BEFORE;
		if (lws_write(socket, bytes, size, KINDS[message->kind]) < int(size)) return false;
	}
	if (visitor.seat->waits() || lws_partial_buffered(socket)) return lws_callback_on_writable(socket), true;
	if (visitor.seat->state() == RelayRooms::Seat::Taken) return true;
	lws_close_reason(socket, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
	return false;
}

int answer(lws* socket, lws_callback_reasons what, void* user, void* in, size_t size) {
	auto& [rooms, doorman] = *static_cast<Relay*>(lws_context_user(lws_get_context(socket)));
	auto visitor = static_cast<Visitor*>(user);  // null for what concerns no socket
	switch (what) {
	case LWS_CALLBACK_SERVER_NEW_CLIENT_INSTANTIATED: return doorman.behind_proxy || doorman.let_in(socket, address_of(socket, false)) ? 0 : -1;
	case LWS_CALLBACK_FILTER_HTTP_CONNECTION: return doorman.behind_proxy || doorman.let_in(socket, address_of(socket, false), Doorman::Fetches) ? 0 : -1;
	case LWS_CALLBACK_HTTP_FILE_COMPLETION:
		if (!doorman.behind_proxy && !doorman.let_in(socket, address_of(socket, false))) return -1;
		break;
	case LWS_CALLBACK_WSI_DESTROY: doorman.see_off(socket); return 0;
	case LWS_CALLBACK_ESTABLISHED: {
		const std::string from = address_of(socket, doorman.behind_proxy);
		if (doorman.behind_proxy && !doorman.let_in(socket, from)) return -1;
		enter(rooms, *visitor, socket, from);
		return 0;
	}
	case LWS_CALLBACK_RECEIVE: return hear(rooms, *visitor, socket, {static_cast<char*>(in), size}) ? 0 : -1;
	case LWS_CALLBACK_RECEIVE_PONG: rooms.hear_life(*visitor->seat); return 0;
	case LWS_CALLBACK_SERVER_WRITEABLE: return send(*visitor, socket) ? 0 : -1;
	case LWS_CALLBACK_CLOSED:
		if (visitor->seat) rooms.leave(visitor->seat);
		delete visitor->begun;
		*visitor = {};
		return 0;
	default: break;
	}
	return lws_callback_http_dummy(socket, what, user, in, size);  // the page
}

struct Clock {
	lws_sorted_usec_list_t alarm{};  // must come first: libwebsockets hands back a pointer to it
	lws_context* context = nullptr;
	RelayRooms&  rooms;

	void set() { lws_sul_schedule(context, 0, &alarm, [](lws_sorted_usec_list_t* alarm) { reinterpret_cast<Clock*>(alarm)->strike(); }, LWS_US_PER_SEC); }
	void strike() {
		rooms.tick(1);
		set();
	}
};

}  // namespace

int main(int count, char** words) {
	int         port = 8000;
	const char* site = nullptr;
	bool        only_here = false, proxy = false;
	double      silence = RelayRooms::SILENCE;  // s
	for (int i = 1; i + 1 < count; i += 2) {
		if (!std::strcmp(words[i], "--port")) port = std::atoi(words[i + 1]);
		if (!std::strcmp(words[i], "--site")) site = words[i + 1];
		if (!std::strcmp(words[i], "--only-here")) only_here = true;
		if (!std::strcmp(words[i], "--proxy")) proxy = true;
		if (!std::strcmp(words[i], "--silence")) silence = std::max(3.0, std::atof(words[i + 1]));
	}
	rlimit files{};
	getrlimit(RLIMIT_NOFILE, &files);
	files.rlim_cur = std::min<rlim_t>(files.rlim_max, 16384);  // each player takes one, for a socket
	setrlimit(RLIMIT_NOFILE, &files);
	std::signal(SIGINT, [](int) { ended = 1; });
	std::signal(SIGTERM, [](int) { ended = 1; });
	lws_set_log_level(LLL_ERR, complain);

	const lws_protocols protocols[] = {{"relay", answer, sizeof(Visitor), 4096, 0, nullptr, 0}, {}};
	// A browser must ask each time whether a file has changed: the page works only when all its parts come from the same
	// build.
	lws_protocol_vhost_options any_file{nullptr, nullptr, "*", "application/octet-stream"}, program{&any_file, nullptr, ".wasm", "application/wasm"};
	lws_http_mount page{};
	page.mountpoint      = "/";
	page.mountpoint_len  = 1;
	page.origin          = site;
	page.def             = "index.html";
	page.origin_protocol = LWSMPRO_FILE;
	page.extra_mimetypes = &program;
	page.cache_max_age   = 1;
	page.cache_reusable  = page.cache_revalidate = 1;

	Relay relay{RelayRooms(silence), Doorman(proxy)};
	lws_context_creation_info about{};
	about.port      = port;
	about.iface     = only_here ? "127.0.0.1" : nullptr;
	about.protocols = protocols;
	about.mounts    = site ? &page : nullptr;
	about.user      = &relay;
	about.pt_serv_buf_size = 128 * 1024;  // bytes of a file sent at once
	about.options = LWS_SERVER_OPTION_FAIL_UPON_UNABLE_TO_BIND | (only_here ? LWS_SERVER_OPTION_DISABLE_IPV6 : 0);  // an IPv6 socket would take visitors from everywhere
	about.gid = about.uid = -1;
	lws_context* context = lws_create_context(&about);
	if (!context) {
		std::fprintf(stderr, "Port %d can't be opened: another program may be using it, or only root may open it.\n", port);
		return 1;
	}
	port = lws_get_vhost_listen_port(lws_get_vhost_by_name(context, "default"));
	std::printf("http://127.0.0.1:%d/\n", port);
	if (!only_here)
		for (auto& address : LanAddresses::pick_lan_ips(network_cards())) std::printf("http://%s:%d/  for friends on the same network\n", address.c_str(), port);
	std::fflush(stdout);

	Clock clock{{}, context, relay.rooms};
	clock.set();
	while (!ended && lws_service(context, 0) >= 0) {}
	lws_context_destroy(context);
	return 0;
}
