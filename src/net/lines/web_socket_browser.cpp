#ifdef __EMSCRIPTEN__
#include "net/lines/web_socket.h"

#include "net/relay_frames.h"

#include <emscripten/websocket.h>

#include <deque>

namespace {

class BrowserSocket : public WebSocket {
public:
	BrowserSocket(EMSCRIPTEN_WEBSOCKET_T socket, std::function<void()> heard) : _socket(socket), _heard(std::move(heard)) {
		emscripten_websocket_set_onopen_callback(_socket, this, [](int, const EmscriptenWebSocketOpenEvent*, void* me) -> EM_BOOL {
			static_cast<BrowserSocket*>(me)->_state = Open;
			return true;
		});
		emscripten_websocket_set_onclose_callback(_socket, this, [](int, const EmscriptenWebSocketCloseEvent*, void* me) -> EM_BOOL {
			static_cast<BrowserSocket*>(me)->_state = Closed;
			return true;
		});
		emscripten_websocket_set_onmessage_callback(_socket, this, [](int, const EmscriptenWebSocketMessageEvent* message, void* me) -> EM_BOOL {
			static_cast<BrowserSocket*>(me)->hear(*message);
			return true;
		});
	}
	~BrowserSocket() override {
		if (!_closing) emscripten_websocket_close(_socket, RelayFrames::LINE_BROKE, nullptr);
		emscripten_websocket_delete(_socket);  // nothing more is heard; what was sent before still goes out
	}

	State state() override { return _state; }
	std::optional<Message> next() override {
		if (_came.empty()) return {};
		Message message = std::move(_came.front());
		_came.pop_front();
		return message;
	}
	void send(Message message) override {
		if (_state != Open) return;
		if (message.text) emscripten_websocket_send_utf8_text(_socket, message.bytes.c_str());
		else emscripten_websocket_send_binary(_socket, message.bytes.data(), uint32_t(message.bytes.size()));
	}
	size_t unsent() override {
		return buffered(emscripten_websocket_get_buffered_amount, _socket);
	}
	void close() override {
		if (!_closing) emscripten_websocket_close(_socket, 1000, nullptr);
		_closing = true;
	}

private:
	EMSCRIPTEN_WEBSOCKET_T _socket;
	std::function<void()>  _heard;
	State                  _state   = Connecting;
	bool                   _closing = false;
	std::deque<Message>    _came;

	// Older Emscriptens count in unsigned long long, newer ones in size_t.
	template <class Bytes>
	static size_t buffered(EMSCRIPTEN_RESULT ask(EMSCRIPTEN_WEBSOCKET_T, Bytes*), EMSCRIPTEN_WEBSOCKET_T socket) {
		Bytes bytes = 0;
		ask(socket, &bytes);
		return size_t(bytes);
	}
	void hear(const EmscriptenWebSocketMessageEvent& message) {
		size_t size = message.numBytes - (message.isText ? 1 : 0);  // texts come with their final zero
		_came.push_back({bool(message.isText), {reinterpret_cast<const char*>(message.data), size}});
		if (auto heard = _heard) heard();  // calls a copy, because this socket may be destroyed meanwhile
	}
};

}  // namespace

std::unique_ptr<WebSocket> WebSocket::open(const std::string& url, std::function<void()> heard) {
	EmscriptenWebSocketCreateAttributes about{url.c_str(), nullptr, true};
	EMSCRIPTEN_WEBSOCKET_T socket = emscripten_websocket_new(&about);
	return socket > 0 ? std::make_unique<BrowserSocket>(socket, std::move(heard)) : nullptr;
}
#endif
