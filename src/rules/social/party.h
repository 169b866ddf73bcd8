// Hunting together: whom I hunt with, and how a monster's reward is split among those who helped. Peers are numbers of
// the room; nothing here outlives it. Only the party of whoever owns the monsters decides who shares.
#pragma once
#include <set>
#include <string>
#include <vector>

class Party {
public:
	static constexpr int    MAX_SIZE    = 6;   // me included
	static constexpr double SHARE_RANGE = 40;  // m from the fallen monster
	static constexpr double TAG_WINDOW  = 10;  // s since one's last hit on it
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

	// ---- shares. More who help get more in all, and each a part by level and damage.
	static double size_bonus(int sharers);  // kills' worth that all get together
	static double per_head(int sharers);
	static std::vector<double> share_weights(const std::vector<int>& levels, const std::vector<double>& damages);  // in order; their sum is 1
	static double carry_cap(int my_level, int mob_level);  // 0.15..1: less for whoever is carried against a far stronger monster
	static bool   eligible(double last_hit_ago, double distance);  // s, m
	static double award_mult(double my_weight, int sharers, int my_level, int mob_level);  // of what one gets alone
	static int64_t exp_award(int64_t base, double my_weight, int sharers, int my_level, int mob_level);

	static std::string gap_warning(const std::vector<int>& levels);  // "" when all is well
	static std::string bonus_label(int sharers);                     // "같이 사냥 x1.25"; "" alone

private:
	std::set<int> _members, _invited;
};
