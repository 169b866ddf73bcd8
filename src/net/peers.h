// What we know about another player, and what players tell about themselves. They could tell anything, so all of it is cut
// to size before anybody sees it.
#pragma once
#include "net/lines/line.h"
#include "net/look_and_lands.h"
#include "net/snapshots.h"

#include <vector>

inline constexpr size_t MAX_NAME = 12, MAX_OWN_NAME = 24;  // letters

// A short word about progress: for ranking, shares and name tags.
struct Score {
	int     level = 1;
	int64_t gold = 0, kills = 0, achievements = 0;

	void pack(auto& p) { p(level, gold, kills, achievements); }
	void tidy();
};

// What a player tells about themselves when they come.
struct Hello {
	std::string name, job = "novice", guild, title;
	Look        look;
	Score       score;

	void pack(auto& p) { p(name, job, guild, title, look, score); }
	void tidy();
	bool same_looks(const Hello& other) const;  // everything except gold and kills, which are told separately
};

struct Peer {
	PeerId      id = 0;
	std::string name;       // unique in this game: the second 철수 is called 철수2. On another player's screen it may be the other way round
	std::string own_name;   // the name of their character, by which guilds know them
	std::string job, guild, title;
	Look        look;
	Score       score;
	Snapshot    now;        // their latest news
	Vec3        from{0, 1, 0};  // the place from which they are being moved to it
	double      glide = 1;     // 0..1 of the way from there
	std::string bubble;     // what they say just now
	double      bubble_left = 0;  // s
	double      quiet       = 0;  // s since the last snapshot
	Lands       lands;

	Vec3   draw_at() const { return blend(from, now.at, glide); }  // for words over their head; Trail moves the body
	void   take(const Snapshot& news);
	void   introduce(const Hello& hello);
};

namespace Peers {

std::string unique_name(std::string_view wanted, const std::vector<std::string>& taken);

}  // namespace Peers
