// The line through the relay: each packet is one binary message, and short texts tell who one is, who comes and who goes.
#pragma once
#include "net/lines/line.h"
#include "net/lines/web_socket.h"
#include "net/relay_frames.h"

#include <deque>
#include <functional>

class RelayLine : public Line {
public:
	static constexpr double CONNECT_TIMEOUT = 12;       // s
	static constexpr double SILENCE         = 15;       // s; a relay says something every five
	static constexpr size_t MAX_QUEUE       = 2048;     // frames that nobody has looked at
	static constexpr size_t CROWDED         = 64 << 10, TOO_MUCH = 8 << 20;  // bytes that the line hasn't taken yet

	using Clock = std::function<double()>;  // s
	explicit RelayLine(std::unique_ptr<WebSocket> socket, Clock clock = steady_clock);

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
	bool                _leaving = false;   // nobody listens any more, but what was said still goes out

	static double steady_clock();
	void hear(const WebSocket::Message& message);
	void make_room();
	void end(const std::string& reason);
};
