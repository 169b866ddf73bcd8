// A web socket: it carries whole messages in their order, and none of its functions waits. On a desktop a thread of its
// own does the work, since looking up a name can take ten seconds; in a browser the page does it.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

class WebSocket {
public:
	enum State { Connecting, Open, Closed };
	struct Message { bool text = false; std::string bytes; };

	// `url` is "wss://…"; null when it is no address. In a browser `heard` is called after each message, and may destroy
	// the socket.
	static std::unique_ptr<WebSocket> open(const std::string& url, std::function<void()> heard = {});

	virtual ~WebSocket() = default;
	virtual State state() = 0;
	virtual std::optional<Message> next() = 0;  // the next message; those that came before it closed can still be read
	virtual void   send(Message message) = 0;
	virtual size_t unsent() = 0;  // bytes that still wait here
	virtual void   close() = 0;   // when all of them are out. A socket that is destroyed without it ends without a goodbye
};
