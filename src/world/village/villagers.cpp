#include "world/village/villagers.h"

#include "core/text.h"
#include "core/warn.h"
#include "engine/scene/scene.h"
#include "models/beings/villager.h"
#include "models/models.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/village_buildings.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

const VillageBuilding* building_of(const Npc& npc) {
	for (auto& building : VillageBuildings::all())
		if (npc.building == building.id) return &building;
	return nullptr;
}

Vec3 standing_place(const Npc& npc, const VillageBuilding& building) {
	Vec3 spot = building.npc_spot;
	if (building.clearance(spot) < 0.8) {
		warn(fill("[마을] %s 자리가 막혔다 — 문 앞으로 내보낸다", npc.id));
		spot = building.door_spot();
	}
	spot.y = building.pod + NpcBody::HEIGHT / 2;
	return building.to_world(spot);
}

}  // namespace

std::unique_ptr<NpcBody> make_npc(Models& models, const std::string& id, const std::string& name, const std::string& role, const Persona& who,
                                  const std::string& label, const std::string& model_seed) {
	auto body = std::make_unique<NpcBody>(id, name, role, who, villager(models, role, model_seed, who));
	body->label = label;
	body->meta("looks") = model_seed;
	add_sign(*body, label, {0, 1.35, 0});
	return body;
}

void Villagers::build() {
	for (auto& npc : _stage.game.data.npcs) {
		Persona who  = persona_of(npc.name, npc.look, npc.voice, npc.gender);
		auto    body = make_npc(_stage.models, npc.id, npc.name, npc.role, who, npc.name, npc.id);
		NpcBody& placed = *body;
		_stage.root().add(std::move(body));
		if (auto* building = building_of(npc)) {
			placed.live_at(standing_place(npc, *building));
			placed.face_toward(building->to_world(building->door_spot()));
			placed.wander_radius = 0.7;
		} else {
			placed.live_at(npc.pos);
		}
		_bodies.emplace(npc.id, placed);
	}
}

NpcBody* Villagers::find(const std::string& id) const {
	auto found = _bodies.find(id);
	return found == _bodies.end() ? nullptr : found->second.get();
}
