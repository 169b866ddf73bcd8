#ifndef __EMSCRIPTEN__
#include "net/lines/web_socket.h"

#include "net/lan_addresses.h"

#include <libwebsockets.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

constexpr size_t TOO_MUCH = 64 << 20;  // bytes that may wait to be read; a game that lets more pile up has stopped reading, and the line ends

struct Address {
	std::string host, path;
	int  port   = 0;
	bool secure = false;

	static std::optional<Address> read(std::string url) {
		const char *protocol = "", *host = "", *path = "";
		int port = 0;
		if (lws_parse_uri(url.data(), &protocol, &host, &port, &path) || !*host) return {};
		std::string_view kind = protocol;
		const bool secure = kind == "wss" || kind == "https";
		if (!secure && kind != "ws" && kind != "http") return {};
		return Address{host, "/" + std::string(path), port, secure};
	}
};

// What the game's thread and the socket's thread share, under one lock. It lives until both have let go of it.
struct Desk {
	std::mutex              guard;
	std::condition_variable left;  // the thread has
	std::deque<WebSocket::Message> came, leaving;
	size_t           came_bytes = 0, leaving_bytes = 0;
	WebSocket::State state = WebSocket::Connecting;
	bool         closing = false, forgotten = false;  // forgotten: nobody waits for it any more
	lws_context* context = nullptr;  // while the thread runs

	void wake() { if (context) lws_cancel_service(context); }  // under the lock
};

// The thread's own side.
struct Work {
	std::shared_ptr<Desk> desk;
	lws*                  socket = nullptr;
	std::string           begun;  // the first parts of a message that comes in several
	bool                  over = false;

	bool hear(std::string_view part) {
		begun.append(part);
		if (!lws_is_final_fragment(socket) || lws_remaining_packet_payload(socket)) return begun.size() < TOO_MUCH;
		std::lock_guard lock(desk->guard);
		desk->came_bytes += begun.size();
		desk->came.push_back({!lws_frame_is_binary(socket), std::move(begun)});
		begun.clear();
		return desk->came_bytes < TOO_MUCH;
	}

	bool send() {
		while (!lws_partial_buffered(socket)) {
			WebSocket::Message message;
			{
				std::lock_guard lock(desk->guard);
				if (desk->leaving.empty()) {
					if (desk->closing) lws_close_reason(socket, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
					return !desk->closing;
				}
				message = std::move(desk->leaving.front());
				desk->leaving.pop_front();
				desk->leaving_bytes -= message.bytes.size();
			}
			size_t size = message.bytes.size();
			message.bytes.insert(0, LWS_PRE, '\0');
			auto* bytes = reinterpret_cast<unsigned char*>(message.bytes.data()) + LWS_PRE;
			if (lws_write(socket, bytes, size, message.text ? LWS_WRITE_TEXT : LWS_WRITE_BINARY) < int(size)) return false;
		}
		lws_callback_on_writable(socket);
		return true;
	}

	static int answer(lws* socket, lws_callback_reasons what, void*, void* in, size_t size) {
		auto& work = *static_cast<Work*>(lws_context_user(lws_get_context(socket)));
		switch (what) {
		case LWS_CALLBACK_CLIENT_ESTABLISHED: {
			std::lock_guard lock(work.desk->guard);
			work.desk->state = WebSocket::Open;
			lws_callback_on_writable(socket);
			return 0;
		}
		case LWS_CALLBACK_CLIENT_RECEIVE: return work.hear({static_cast<char*>(in), size}) ? 0 : -1;
		case LWS_CALLBACK_CLIENT_WRITEABLE: return work.send() ? 0 : -1;
		case LWS_CALLBACK_CLIENT_CONNECTION_ERROR: case LWS_CALLBACK_CLIENT_CLOSED: work.over = true; return 0;
		case LWS_CALLBACK_EVENT_WAIT_CANCELLED: {  // the game has woken us
			std::lock_guard lock(work.desk->guard);
			if (work.desk->forgotten || (work.desk->closing && work.desk->state == WebSocket::Connecting)) work.over = true;
			else if (work.socket && work.desk->state == WebSocket::Open) lws_callback_on_writable(work.socket);
			return 0;
		}
		default: return lws_callback_http_dummy(socket, what, nullptr, in, size);
		}
	}

	void run(const Address& address) {
		const lws_protocols protocols[] = {{"relay", answer, 0, 65536, 0, nullptr, 0}, {}};
		lws_context_creation_info about{};
		about.port      = CONTEXT_PORT_NO_LISTEN;
		about.protocols = protocols;
		about.options   = address.secure ? LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT : 0;  // a megabyte of certificates
		about.user      = this;
		about.gid = about.uid = -1;
		about.fd_limit_per_thread = 16;
		// The proxy that the environment names leads out of a network, not to a relay in it.
		if (address.host == "localhost" || address.host.starts_with("127.") || LanAddresses::is_lan_ip(address.host)) about.http_proxy_address = "";
#if LWS_LIBRARY_VERSION_NUMBER >= 4003000
		// Each thread has its own log: the common one counts its users without a lock, and ends the program when it has miscounted.
		lws_log_cx_t quiet{};
		about.log_cx = &quiet;
#endif
		lws_context* context = lws_create_context(&about);
		if (context) {
			{
				std::lock_guard lock(desk->guard);
				desk->context = context;
				over          = desk->forgotten || desk->closing;
			}
			lws_client_connect_info where{};
			where.context = context;
			where.address = where.host = where.origin = address.host.c_str();
			where.port    = address.port;
			where.path    = address.path.c_str();
			where.pwsi    = &socket;
			where.ssl_connection = address.secure ? LCCSCF_USE_SSL : 0;  // certificate and name are checked
			if (!over && !lws_client_connect_via_info(&where)) over = true;
			while (!over && lws_service(context, 0) >= 0) {}
			{
				std::lock_guard lock(desk->guard);
				desk->context = nullptr;
			}
			lws_context_destroy(context);
		}
		std::lock_guard lock(desk->guard);
		desk->state = WebSocket::Closed;
		desk->left.notify_all();
	}
};

class DesktopSocket : public WebSocket {
public:
	explicit DesktopSocket(Address address) {
		lws_set_log_level(0, nullptr);
		std::thread([desk = _desk, address = std::move(address)] { Work{desk}.run(address); }).detach();
	}
	// The thread ends by itself, mostly before this. While it looks up a name it can't be stopped, so we don't wait for
	// it.
	~DesktopSocket() override {
		std::unique_lock lock(_desk->guard);
		auto wait = [&] { _desk->left.wait_for(lock, std::chrono::milliseconds(100), [&] { return _desk->state == Closed; }); };
		if (_desk->closing && _desk->state == Open) wait();  // the game may be ending: then the goodbye must get out first
		_desk->forgotten = true;
		_desk->wake();
		wait();
	}
	State state() override {
		std::lock_guard lock(_desk->guard);
		return _desk->state;
	}
	std::optional<Message> next() override {
		std::lock_guard lock(_desk->guard);
		if (_desk->came.empty()) return {};
		Message message = std::move(_desk->came.front());
		_desk->came.pop_front();
		_desk->came_bytes -= message.bytes.size();
		return message;
	}
	void send(Message message) override {
		std::lock_guard lock(_desk->guard);
		_desk->leaving_bytes += message.bytes.size();
		_desk->leaving.push_back(std::move(message));
		_desk->wake();
	}
	size_t unsent() override {
		std::lock_guard lock(_desk->guard);
		return _desk->leaving_bytes;
	}
	void close() override {
		std::lock_guard lock(_desk->guard);
		_desk->closing = true;
		_desk->wake();
	}

private:
	std::shared_ptr<Desk> _desk = std::make_shared<Desk>();
};

}  // namespace

std::unique_ptr<WebSocket> WebSocket::open(const std::string& url, std::function<void()>) {
	auto address = Address::read(url);
	return address ? std::make_unique<DesktopSocket>(std::move(*address)) : nullptr;
}
#endif
