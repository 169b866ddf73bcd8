// The ways out of this machine. As they stand here, all are shut: who doesn't ask for the real ones (app/main.cpp) can't
// reach a stranger. So a test may show the title, which looks for servers by itself.
#pragma once
#include "core/signal.h"
#include "net/lines/line.h"

#include <memory>
#include <vector>

struct NetCard {
	std::string              name;  // "wlan0"
	std::vector<std::string> addresses;  // IPv4
};

// Single short texts over UDP: servers are found by them.
class Datagrams {
public:
	struct Letter { std::string host; int port = 0; std::string text; };
	virtual ~Datagrams() = default;
	virtual bool send(const std::string& host, int port, std::string_view text) = 0;  // false: this target can't be reached
	virtual std::optional<Letter> next() = 0;
};

class Doors {
public:
	virtual ~Doors() = default;

	Signal<> stirred;  // a message has come through the relay: in a browser a hidden page hears nothing else

	virtual bool                       browser() const { return false; }  // no local network there
	virtual std::unique_ptr<Line>      host_lan(int /*port*/, int /*guests*/) { return nullptr; }  // null: the port is taken
	virtual std::unique_ptr<Line>      join_lan(const std::string& /*host*/, int /*port*/) { return nullptr; }
	virtual std::unique_ptr<Line>      join_relay(const std::string& /*room_url*/) { return nullptr; }
	virtual std::string                nearest_relay() const { return "ws://127.0.0.1:8000"; }  // when no setting names one
	virtual std::string                page_address() const { return ""; }  // of the page we run in, with its query
	virtual std::vector<NetCard>       cards() const { return {}; }
	virtual std::unique_ptr<Datagrams> datagrams(int /*port*/) { return nullptr; }  // port 0: any free one; may call whole networks
};
