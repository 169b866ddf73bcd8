// All ways to other machines. This class opens none of them: only a program that asks for the real ones (as app/main.cpp
// does) can reach anybody. So a test may show the title screen, which looks for servers by itself.
#pragma once
#include "core/signal.h"
#include "net/lines/line.h"

#include <memory>
#include <vector>

struct NetCard {
	std::string              name;  // "wlan0"
	std::vector<std::string> addresses;  // IPv4
};

// Sends and hears single short texts over UDP; servers are found with them.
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

	Signal<> stirred;  // a message came through the relay. A hidden browser page gets no frames: this is its only chance to go on

	virtual bool                       browser() const { return false; }  // no local network there
	virtual std::unique_ptr<Line>      host_lan(int /*port*/, int /*guests*/) { return nullptr; }  // null: the port is taken
	virtual std::unique_ptr<Line>      join_lan(const std::string& /*host*/, int /*port*/) { return nullptr; }
	virtual std::unique_ptr<Line>      join_relay(const std::string& /*room_url*/) { return nullptr; }
	virtual std::string                nearest_relay() const { return "ws://127.0.0.1:8000"; }  // used when no setting names a relay
	virtual std::string                page_address() const { return ""; }  // the address of the page in which the game runs, with its query
	virtual std::vector<NetCard>       cards() const { return {}; }
	virtual std::unique_ptr<Datagrams> datagrams(int /*port*/) { return nullptr; }  // port 0: any free port; may send to whole networks
};
