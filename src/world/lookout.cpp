#include "world/lookout.h"

#include "actors/people/remote_player.h"
#include "engine/scene/scene.h"
#include "rules/character/surroundings.h"
#include "world/combat/monsters.h"
#include "world/stage.h"
#include "world/village/villagers.h"

void Lookout::tick(double dt) {
	constexpr double EVERY = 0.1;  // s
	constexpr double REACH = 240;  // m: farther away than the small map shows
	_wait -= dt;
	if (_wait > 0) return;
	_wait = EVERY;

	Surroundings& around = _stage.surroundings;
	around.dots.clear();
	auto note = [&](Surroundings::Dot::Kind kind, const Node& body) {
		if (body.shown() && flat_distance(body.world_at(), around.at) <= REACH) around.dots.push_back({kind, body.world_at()});
	};
	for (auto& [id, villager] : _stage.villagers.all())
		if (villager) note(Surroundings::Dot::Villager, *villager);
	for (auto& monster : _stage.monsters.all())
		if (monster && !monster->dead()) note(Surroundings::Dot::Monster, *monster);
	for (Node* other : _stage.scene.group(RemotePlayer::GROUP))
		if (other->shown()) around.dots.push_back({Surroundings::Dot::Friend, other->world_at()});
}
