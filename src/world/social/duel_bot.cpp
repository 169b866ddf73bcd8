#include "world/social/duel_bot.h"

#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "actors/sight.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "models/beings/villager.h"
#include "models/items/held_models.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/player/player.h"
#include "world/combat/monsters.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"

#include <algorithm>

static constexpr double AHEAD = 5, LEASH = 14;  // m

bool DuelBot::agrees(const std::string& villager) { return StableHash::fnv31(villager + "duel") % 4 != 0; }
int  DuelBot::level_of(const std::string& villager, int player) {
	return std::max<int>(1, player - 2 + int(StableHash::fnv31("duel-level:" + villager) % 6));
}

void DuelBot::stand_up(NpcBody& villager) {
	vanish();
	_villager = villager;
	show_villager(false);
	const int level = _stage.game.player.level();
	Monster   record;
	record.id         = "duel_bot";
	record.name       = fill("결투 봇 (%s)", villager.npc_name);
	record.level      = level;
	record.difficulty = 2;
	record.hp         = 25 + 10 * level;
	record.atk        = 2 + level;

	auto& body   = _stage.monsters.make(record, free_spot(), {_stage.body.world_at(), LEASH}, _stage.root());
	body.belongs = MonsterBody::ToDuel;
	body.respawn = 0;
	body.sleep(false);
	auto looks = ::villager(_stage.models, villager.role, villager.text("looks"), villager.persona);
	attach_held(_stage.models, *looks, "mace:wood", "none");
	body.wear(std::move(looks));
	_body = body;
}

void DuelBot::vanish() {
	if (_body) _body->remove_later();
	_body = {};
	show_villager(true);
	_villager = {};
}

void DuelBot::show_villager(bool on) const {
	if (!_villager) return;
	_villager->visible = on;
	_villager->solid(on);
	on ? _villager->join("npc") : _villager->leave("npc");
}

// Where the fighter appears: the free place nearest to five steps ahead that the player can see and walk to. It may not be
// straight ahead, where the villager stands, and perhaps a wall behind them.
Vec3 DuelBot::free_spot() const {
	Scene&       scene = _stage.scene;
	const Vec3   soles = _stage.body.soles(), wanted = soles + _stage.body.facing_dir() * AHEAD;
	const double body  = 0.6;  // m round its middle that must be free
	auto free = [&](const Vec3& spot) {
		const Vec3 knee{0, 0.5, 0}, head{0, 1.6, 0};
		if (_stage.terrain.is_water(spot.x, spot.z) || std::abs(spot.y - soles.y) > 1.5) return false;
		for (const Vec3& up : {knee, head})
			for (double side : {-body, 0.0, body}) {
				const Vec3 way = glm::normalize(Vec3{spot.x - soles.x, 0, spot.z - soles.z}), aside = Vec3{-way.z, 0, way.x} * side;
				if (scene.ray(soles + up + way * 0.5, spot + up + aside + way * body, {&_stage.body})) return false;
			}
		return true;
	};
	std::vector<Vec3> spots;
	for (double far : {5.0, 4.0, 3.0, 2.2})
		for (int i = 0; i < 16; i++) {
			Vec3 spot = soles + forward_minus_z(_stage.body.body_yaw() + TAU * i / 16) * far;
			auto floor = scene.ray(spot + Vec3{0, 1.5, 0}, spot - Vec3{0, 3, 0}, {&_stage.body});
			spot.y     = floor ? floor->at.y : _stage.ground.surface(spot.x, spot.z);
			spots.push_back(spot);
		}
	std::stable_sort(spots.begin(), spots.end(), [&](const Vec3& a, const Vec3& b) { return flat_distance(a, wanted) < flat_distance(b, wanted); });
	auto found = std::find_if(spots.begin(), spots.end(), free);
	return found == spots.end() ? soles : *found;
}
