// Letters between players. All letters of one frame share a packet. The host writes on each who has sent it, and passes on
// what guests tell each other.
#pragma once
#include "net/lines/line.h"

#include <vector>

struct Letter {
	PeerId      from = 0, to = EVERYBODY;  // `from` is 0 in a guest's own letters: the host fills it in, so nobody can pretend to be somebody else
	std::string message;

	void pack(auto& p) { p(from, to, message); }
};

class Post {
public:
	// Unreliable letters travel in packets that fit one datagram. A larger packet would be cut in several parts, and be
	// lost as soon as one part is.
	static constexpr size_t SMALL = 1200;  // bytes

	static constexpr size_t A_FRAME = 40'000;  // bytes of reliable letters; with more, a frame would take too long when thirty players arrive with their houses

	void put(bool reliable, Letter letter);
	std::vector<PeerId> writers_of_more_than(size_t bytes) const;  // that still wait
	void drop(PeerId writer);               // what they wrote
	void send(Line& line, double seconds);  // once a frame
	void send_all(Line& line);              // now: the line ends
	void forget() { *this = {}; }

	static std::vector<Letter> open(std::string_view packet);  // up to the first that is broken

private:
	std::vector<Letter> _sure, _loose;
	double              _wait = 0;  // s

	static void pack(Line& line, bool reliable, std::vector<Letter>& letters, size_t full);
};
