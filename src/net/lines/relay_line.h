// The line through the relay. Each packet is one binary message; short texts tell a player their id, and who comes and
// goes.
#pragma once
#include "net/lines/line.h"
#include "net/lines/web_socket.h"
#include "net/relay_frames.h"

#include <deque>
#include <functional>

class RelayLine : public Line {
public:
	static constexpr double CONNECT_TIMEOUT = 12;       // s
	static constexpr double SILENCE         = 15;       // s without a message after which the line counts as dead; a relay sends something every five
	static constexpr size_t MAX_QUEUE       = 2048;     // frames that may wait until the game reads them
	static constexpr size_t CROWDED         = 64 << 10, TOO_MUCH = 8 << 20;  // bytes that the line hasn't taken yet

	using Clock = std::function<double()>;  // s
	explicit RelayLine(std::unique_ptr<WebSocket> socket, Clock clock = steady_clock);
	~RelayLine() override { RelayLine::close(); }  // a game that ends leaves its room

	void        poll() override;
	State       state() const override { return _state; }
	PeerId      me() const override { return _me; }
	std::string reason() const override { return _reason; }
	std::optional<Event> next() override;
	double      gather() const override { return 0.05; }
	void        send(PeerId to, bool reliable, std::string_view packet) override;
	void        drop(PeerId guest) override;
	void        close() override;

private:
	struct Waiting { Event event; bool reliable; };

	std::unique_ptr<WebSocket> _socket;
	Clock               _clock;
	State               _state = Connecting;
	PeerId              _me    = 0;
	std::string         _reason;
	std::deque<Waiting> _events;
	double              _last, _quiet = 0;  // s
	bool                _leaving = false;   // the player has left: nothing more is heard, but what was sent before still goes out

	static double steady_clock();
	void hear(const WebSocket::Message& message);
	void make_room();
	void end(const std::string& reason);
	void drown();  // more has piled up than we can read or send
};
