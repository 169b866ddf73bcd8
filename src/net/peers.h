// What one knows of another player, and what players tell of themselves. All of it is believed, so all of it is cut and
// bounded before anybody sees it.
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

// How one introduces oneself.
struct Hello {
	std::string name, job = "novice", guild, title;
	Look        look;
	Score       score;

	void pack(auto& p) { p(name, job, guild, title, look, score); }
	void tidy();
	bool same_looks(const Hello& other) const;  // all but gold and kills, which are told anyway
};

struct Peer {
	PeerId      id = 0;
	std::string name;       // unique here: of two 철수 the second is 철수2. Others may call them otherwise
	std::string own_name;   // what their character is called: guilds go by it
	std::string job, guild, title;
	Look        look;
	Score       score;
	Snapshot    now;        // the last one received
	Vec3        from{0, 1, 0};  // where it glides from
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
