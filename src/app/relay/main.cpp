// The relay: `relay --port 8000 --site FOLDER`; OPTIONS lists what else it can be told. It serves the game's page and the rooms
// in which its players meet, both from one port. All it knows of them is in net/relay_rooms; here are the sockets.
#include "core/text.h"
#include "net/lan_addresses.h"
#include "net/lines/udp_socket.h"
#include "net/relay_rooms.h"

#include <libwebsockets.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <map>
#include <string>
#include <utility>

namespace {

static_assert(RelayRooms::Message::ROOM_BEFORE >= LWS_PRE);

volatile std::sig_atomic_t ended = 0;  // global, because a signal handler can't be given anything

// How many sockets each address has open. Nobody can take them all.
class Doorman {
public:
	static constexpr int MOST = 320;  // a school shares one address: 64 play, and others fetch the page, with several sockets each

	bool let_in(const lws* socket, const std::string& from) {
		if (_open[from] >= MOST) return false;
		_open[from]++;
		_from[socket] = from;
		return true;
	}
	void see_off(const lws* socket) {
		auto leaving = _from.extract(socket);
		if (leaving && --_open[leaving.mapped()] == 0) _open.erase(leaving.mapped());
	}

private:
	std::map<const lws*, std::string> _from;
	std::map<std::string, int>        _open;
};

struct Relay {
	RelayRooms rooms;
	const bool behind_proxy;  // all sockets come from there, and it says in a header whose they are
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
	bool              goodbye;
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
	auto& [rooms, behind_proxy, doorman] = *static_cast<Relay*>(lws_context_user(lws_get_context(socket)));
	auto visitor = static_cast<Visitor*>(user);  // null for what concerns no socket
	switch (what) {
	case LWS_CALLBACK_SERVER_NEW_CLIENT_INSTANTIATED: return behind_proxy || doorman.let_in(socket, address_of(socket, false)) ? 0 : -1;
	case LWS_CALLBACK_WSI_DESTROY: doorman.see_off(socket); return 0;
	case LWS_CALLBACK_ESTABLISHED: enter(rooms, *visitor, socket, address_of(socket, behind_proxy)); return 0;
	case LWS_CALLBACK_RECEIVE: return hear(rooms, *visitor, socket, {static_cast<char*>(in), size}) ? 0 : -1;
	case LWS_CALLBACK_RECEIVE_PONG: rooms.hear_life(*visitor->seat); return 0;
	case LWS_CALLBACK_SERVER_WRITEABLE: return send(*visitor, socket) ? 0 : -1;
	case LWS_CALLBACK_WS_PEER_INITIATED_CLOSE: {
		auto code = static_cast<const uint8_t*>(in);
		visitor->goodbye = size < 2 || (code[0] << 8 | code[1]) != RelayFrames::LINE_BROKE;
		return 0;
	}
	case LWS_CALLBACK_CLOSED:
		if (visitor->seat) rooms.leave(visitor->seat, visitor->goodbye);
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

struct Options {
	int64_t     port = 8000, silence = int64_t(RelayRooms::SILENCE);  // s
	std::string site;  // "": none
	bool        only_here = false, proxy = false;
};

bool read(const std::string& value, int64_t& number, int64_t least, int64_t most) { return read_whole(value, number) && number >= least && number <= most; }
bool read(const std::string& value, bool& yes) { return (yes = value == "yes") || value == "no"; }

constexpr struct {
	const char *name, *wants;
	bool (*take)(Options& options, const std::string& value);
} OPTIONS[] = {
	{"--port", "a number up to 65535; with 0 the system chooses one", [](Options& o, const std::string& value) { return read(value, o.port, 0, 65535); }},
	{"--site", "the folder of the game's page, with index.html in it", [](Options& o, const std::string& value) { o.site = value; return !access((value + "/index.html").c_str(), R_OK); }},
	{"--only-here", "yes or no: are visitors from other machines turned away?", [](Options& o, const std::string& value) { return read(value, o.only_here); }},
	{"--proxy", "yes or no: do all visitors come through HAProxy?", [](Options& o, const std::string& value) { return read(value, o.proxy); }},
	{"--silence", "seconds, 3 to 999: who says nothing for so long counts as gone", [](Options& o, const std::string& value) { return read(value, o.silence, 3, 999); }},
};

}  // namespace

int main(int count, char** words) {
	Options options;
	for (int i = 1; i < count; i += 2) {
		const std::string name = words[i], value = i + 1 < count ? words[i + 1] : "";
		const auto option = std::find_if(std::begin(OPTIONS), std::end(OPTIONS), [&](auto& known) { return known.name == name; });
		if (option != std::end(OPTIONS) && option->take(options, value)) continue;
		std::fprintf(stderr, "The relay can't use \"%s\". Its options are:\n", trim(name + " " + value).c_str());
		for (auto& known : OPTIONS) std::fprintf(stderr, "  %-12s %s\n", known.name, known.wants);
		return 1;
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
	page.origin          = options.site.c_str();
	page.def             = "index.html";
	page.origin_protocol = LWSMPRO_FILE;
	page.extra_mimetypes = &program;
	page.cache_max_age   = 1;
	page.cache_reusable  = page.cache_revalidate = 1;
	// The age alone won't do: where the clock was ahead at the first visit, the page would stay old for years.
	const lws_protocol_vhost_options always_ask{nullptr, nullptr, "cache-control:", "no-cache"};

	Relay relay{RelayRooms(double(options.silence)), options.proxy, {}};
	lws_context_creation_info about{};
	about.port      = int(options.port);
	about.iface     = options.only_here ? "127.0.0.1" : nullptr;
	about.protocols = protocols;
	about.mounts    = options.site.empty() ? nullptr : &page;
	about.headers   = &always_ask;
	about.user      = &relay;
	about.pt_serv_buf_size = 128 * 1024;  // bytes of a file sent at once
	about.timeout_secs     = 60;          // for each of these: a slow line takes long
	about.options = LWS_SERVER_OPTION_FAIL_UPON_UNABLE_TO_BIND | (options.only_here ? LWS_SERVER_OPTION_DISABLE_IPV6 : 0);  // an IPv6 socket would take visitors from everywhere
	about.gid = about.uid = -1;
	lws_context* context = lws_create_context(&about);
	if (!context) {
		std::fprintf(stderr, "Port %d can't be opened: another program may be using it (does ./play web run already?), or only root may open it.\n"
			"To take another port: PORT=8001 ./play web\n", about.port);
		return 1;
	}
	// When a new build makes a file shorter while somebody fetches it, libwebsockets would look for the missing end for ever,
	// and do nothing else.
	static const auto read_file = lws_get_fops(context)->LWS_FOP_READ;
	lws_get_fops(context)->LWS_FOP_READ = [](lws_fop_fd_t file, lws_filepos_t* got, uint8_t* bytes, lws_filepos_t most) {
		return read_file(file, got, bytes, most) < 0 || !*got ? -1 : 0;
	};
	const int port = lws_get_vhost_listen_port(lws_get_vhost_by_name(context, "default"));
	std::printf("http://127.0.0.1:%d/\n", port);
	if (!options.only_here)
		for (auto& address : LanAddresses::pick_lan_ips(network_cards())) std::printf("http://%s:%d/  for friends on the same network\n", address.c_str(), port);
	std::fflush(stdout);

	Clock clock{{}, context, relay.rooms};
	clock.set();
	while (!ended && lws_service(context, 0) >= 0) {}
	lws_context_destroy(context);
	return 0;
}
