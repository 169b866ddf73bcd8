// Letters between players. All of a moment share a packet; the host stamps who wrote each one, and passes on what guests
// tell each other.
#pragma once
#include "net/lines/line.h"

#include <vector>

struct Letter {
	PeerId      from = 0, to = EVERYBODY;  // a guest's own letters say 0: its host knows better
	std::string message;

	void pack(auto& p) { p(from, to, message); }
};

class Post {
public:
	// Letters that may get lost travel in packets small enough for one datagram: of a larger one each part could be the
	// one that is lost.
	static constexpr size_t SMALL = 1200;  // bytes

	static constexpr size_t A_FRAME = 40'000;  // bytes of reliable letters; more would make it long when thirty move in with their houses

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
