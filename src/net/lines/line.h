// How bytes travel between a host and its guests: over the local network, through the relay, or, in tests, from hand to
// hand. A guest's line knows its host alone; what guests tell each other the host passes on (net/post.h).
#pragma once
#include <optional>
#include <string>
#include <string_view>

using PeerId = int;
inline constexpr PeerId EVERYBODY = 0, HOST = 1;

class Line {
public:
	enum State { Connecting, Open, Closed };

	struct Event {
		enum Kind { Joined, Left, Packet } kind;  // guests joined and left: only a host hears of them
		PeerId      from = 0;  // as the line itself knows it, whatever the sender says
		std::string bytes;
	};

	static constexpr size_t MAX_PACKET = 65000;  // bytes

	virtual ~Line() = default;

	virtual void        poll() = 0;            // once a frame; then `state` and `next` tell what happened meanwhile
	virtual State       state() const = 0;     // Open once `me` is known
	virtual PeerId      me() const = 0;        // 1 for the host, above 1 for a guest, 0 while connecting
	virtual std::string reason() const { return ""; }  // why it closed, as the player reads it; "" when nobody told
	virtual std::optional<Event> next() = 0;   // in the order in which it happened; also what came just before it closed
	virtual double      gather() const { return 0; }  // s between two packets: a relay counts packets, not bytes

	// A guest's packets go to its host; a host's to one guest or to EVERYBODY. What isn't reliable may get lost, and of
	// that no older packet arrives after a newer one. Nothing goes out while it isn't open.
	virtual void send(PeerId to, bool reliable, std::string_view packet) = 0;
	virtual void flush() {}              // all of this frame was sent
	virtual void drop(PeerId) {}         // the host's guest is out
	virtual void close() = 0;            // what was sent reliably still goes out, while it is polled a moment longer
};
