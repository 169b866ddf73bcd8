// A web socket: whole messages, in their order, and nobody ever waits for it. On a desktop a thread does its work, since
// only looking up a name can take ten seconds; in a browser it is the page's own.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

class WebSocket {
public:
	enum State { Connecting, Open, Closed };
	struct Message { bool text = false; std::string bytes; };

	static std::unique_ptr<WebSocket> open(const std::string& url);  // "wss://…"; null: that is no address

	virtual ~WebSocket() = default;
	virtual State state() = 0;
	virtual std::optional<Message> next() = 0;  // also when it is closed already
	virtual void   send(Message message) = 0;
	virtual size_t unsent() = 0;  // bytes that still wait here
	virtual void   close() = 0;   // when all of them are out
};
