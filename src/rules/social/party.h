// Hunting together: who is in the player's party, and how the reward for a monster is split among those who helped.
// Players are known by their number in the room, so nothing here outlives the room. The party of the player who runs the
// monsters decides who shares.
#pragma once
#include <set>
#include <string>
#include <vector>

class Party {
public:
	static constexpr int    MAX_SIZE    = 6;   // me included
	static constexpr double SHARE_RANGE = 40;  // m from the fallen monster
	static constexpr double TAG_WINDOW  = 10;  // s: a player gets a share of a monster if their last hit on it was no longer ago than this
	static constexpr int    HARD_GAP    = 20;  // levels apart from which a party is warned

	const std::set<int>& members() const { return _members; }
	int  size() const { return 1 + int(_members.size()); }
	bool has_room() const { return size() < MAX_SIZE; }
	bool is_member(int peer) const { return _members.count(peer) > 0; }
	bool is_invited(int peer) const { return _invited.count(peer) > 0; }
	void note_invited(int peer) { _invited.insert(peer); }
	bool add_member(int peer);  // false when there is no room, or nothing new
	void remove_member(int peer);
	void disband();

	// ---- shares. The more players help, the more they get together; each gets a part by their level and damage.
	static double size_bonus(int sharers);  // how many kills' worth all of them get together
	static double per_head(int sharers);
	static std::vector<double> share_weights(const std::vector<int>& levels, const std::vector<double>& damages);  // in order; their sum is 1
	static double carry_cap(int my_level, int mob_level);  // 0.15..1: a player whose level is far below the monster's gets less
	static bool   eligible(double last_hit_ago, double distance);  // s, m
	static double award_mult(double my_weight, int sharers, int my_level, int mob_level);  // × what a player would get alone
	static int64_t exp_award(int64_t base, double my_weight, int sharers, int my_level, int mob_level);

	static std::string gap_warning(const std::vector<int>& levels);  // "" when all is well
	static std::string bonus_label(int sharers);                     // "같이 사냥 x1.25"; "" alone

private:
	std::set<int> _members, _invited;
};
