// Duels: the player presses P beside another player or a villager. Two players fight with hit points that exist only for
// the duel. A villager sends a fighter, and against that the player's real hit points count.
#pragma once
#include "rules/social/bout.h"
#include "screens/overlays/duel_hud.h"
#include "world/social/duel_bot.h"

class JailScene;
class MountScene;
class Node;
class NpcBody;
struct Stage;

class DuelScene : public Tracked {
public:
	static constexpr double CHALLENGE_EVERY = 120;  // s until a villager near by may ask for a duel

	DuelScene(Stage& stage, JailScene& jail, MountScene& mount);

	void        tick(double dt);  // each frame
	std::string notice() const;   // the line at the top; "" without a duel
	const Duel& duel() const { return _duel; }
	Bout&       bout() { return _bout; }

private:
	Stage&      _stage;
	JailScene&  _jail;
	MountScene& _mount;
	Duel        _duel;
	Bout        _bout{_duel};
	DuelBot     _bot{_stage};
	DuelHud     _hud;

	std::string     _villager;          // the villager who is being asked or fought, or who asks the player; "" for none
	Handle<NpcBody> _in_person;
	double          _answer_left = 0;   // s until a villager has made up their mind
	double          _challenge_left = CHALLENGE_EVERY;

	Bout::Rival rival(int peer) const;
	void hear_others();
	void watch_bout();
	void ask(Node* somebody, int whom = 0);  // asks for a duel; whom: 0 is the nearest friend or else the villager `somebody`
	void ask_friend(int whom);
	void put_friends_first();
	void ask_villager(NpcBody& villager);
	void wait_for_villager(double dt);
	void be_challenged();
	void strike(Node& body);
	void sweep(double radius, int& struck);
	void feel(int damage, bool great);
	void show_round(bool i_won, const std::string& why);
	void begin_with_bot(int my_level, int foe_level);
	void fight_bot(double seconds);
	void end_with_bot(bool i_won);
	void call_off();
};
