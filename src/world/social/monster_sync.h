// Monsters in a room with friends. The host's game runs them: it tells ten times a second where they are, strikes them
// when its guests ask for it, and shares out the rewards. The guests' games show copies.
#pragma once
#include "actors/monsters/monster_body.h"
#include "net/herd.h"
#include "world/combat/kills.h"

struct Stage;

class MonsterSync : public Tracked {
public:
	static constexpr double  EVERY = 0.1;                     // s
	static constexpr double  REACH = 60;                      // m from a player within which they are told about monsters, and can strike them
	// The damage that a guest may claim for one blow: up to HIT_FLOOR, or this share of the monster's hit points if that is more.
	static constexpr int64_t HIT_FLOOR = 2000;
	static constexpr double  HIT_SHARE = 0.34;

	explicit MonsterSync(Stage& stage);

	void tick(double dt);  // each frame

private:
	struct Share {
		PeerId who;  // 0: the player here
		int    level;
		double damage;
	};

	Stage&              _stage;
	double              _wait   = 0;  // s
	int64_t             _number = 0;  // of the last herd or death that was told
	std::string         _earned;      // for a guest: the kind of the last monster that died, if we had struck it
	std::string         _fallen;      // which monster stood here: so a host can't pay a dragon's reward for a rabbit
	std::optional<Vec3> _fell_at;

	// As the host.
	void    tell_herds();
	void    tell(PeerId to, const std::string& place, const std::vector<HerdRow>& rows);
	HerdRow row_of(const MonsterBody& monster) const;
	void    strike(PeerId by, const std::string& key, int64_t damage);
	double  share_out(const MonsterBody& fallen, const Kills::Helpers& helpers);
	std::vector<Share>    who_helped(const Vec3& spot, const Kills::Helpers& helpers) const;
	std::optional<double> divide(const MonsterBody& fallen, const std::vector<Share>& together);
	void    award(PeerId who, const MonsterBody& fallen, double mult = 1, int sharers = 1);
	void    cheer(int sharers);

	// As a guest.
	void follow(int64_t number, const Herd& herd);
	void fall(int64_t number, const std::string& key, const std::string& kind);
	void take_award(const std::string& kind, double mult, int sharers);
	void take_blow(int64_t damage, const std::string& key);
	void hide_untold(double dt);

	Node* body_of(PeerId who) const;
};
