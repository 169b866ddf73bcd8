// A line carries bytes between a host and its guests: over the local network, through the relay or, in tests, directly. A
// guest's line leads only to its host, who passes on what guests tell each other (net/post.h).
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
		enum Kind { Joined, Left, Packet } kind;  // Joined and Left: only a host gets these, about its guests
		PeerId      from = 0;  // set by the line itself; a sender can't pretend to be somebody else
		std::string bytes;
	};

	static constexpr size_t MAX_PACKET = 65000;  // bytes

	virtual ~Line() = default;

	virtual void        poll() = 0;            // call it once a frame; `state` and `next` then tell what has happened since
	virtual State       state() const = 0;     // Open once `me` is known
	virtual PeerId      me() const = 0;        // 1 for the host, above 1 for a guest, 0 while connecting
	virtual std::string reason() const { return ""; }  // why it closed, as the player reads it; "" when no reason was given
	virtual std::optional<Event> next() = 0;   // events in the order in which they happened, including those from just before the line closed
	// For how many seconds messages are gathered into one packet. A relay minds many packets more than large ones.
	virtual double      gather() const { return 0; }

	// A guest's packets go to its host; a host's go to one guest or to EVERYBODY. Packets that aren't reliable may get
	// lost, but an older one never arrives after a newer one. While the line isn't open nothing is sent.
	virtual void send(PeerId to, bool reliable, std::string_view packet) = 0;
	virtual void flush() {}              // call it when everything of this frame was given to send()
	virtual void drop(PeerId) {}         // the host puts out this guest
	virtual void close() = 0;            // sends all reliable packets first, and then closes. Go on calling poll() until `state` is Closed, or they are lost
};
