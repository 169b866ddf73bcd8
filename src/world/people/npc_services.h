// What villagers do for the player: quests, and the windows of their trades. When a villager has several trades, the
// player is asked which one they want.
#pragma once
#include "core/handle.h"

#include <string>
#include <vector>

class NpcBody;
class QuestScene;
class TowerScene;
struct Stage;

class NpcServices : public Tracked {
public:
	NpcServices(Stage& stage, QuestScene& quests, TowerScene& tower) : _stage(stage), _quests(quests), _tower(tower) {}

	void offer(NpcBody& npc, bool behind);  // `behind`: the player stands at their back, where pockets are
	void run(const std::string& service, NpcBody& npc);

private:
	Stage&      _stage;
	QuestScene& _quests;
	TowerScene& _tower;

	std::vector<std::string> services_of(const NpcBody& npc, bool behind) const;
	void quests(NpcBody& npc, bool quiet = false);
};
