#include "world/people/fallen.h"

#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "models/beings/villager.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "screens/menu/villager_windows.h"
#include "sound/sfx.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/village/villagers.h"

namespace {

constexpr double LYING_MIDDLE = 0.36;                  // m above the ground
constexpr double THANKS_FOR   = 5;                     // s

}  // namespace

void Fallen::build() {
	for (auto& zone : _stage.game.data.zones) {
		if (!zone.dungeon.empty()) continue;
		const std::string id = "fallen_" + zone.id;
		auto model = villager(_stage.models, "wander", id);
		auto body  = std::make_unique<NpcBody>(id, "쓰러진 모험가", "fallen", persona_of("쓰러진 모험가"), std::move(model), NpcBody::Posture::Lying);
		body->land          = zone.id;
		body->wander_radius = 0;
		body->busy          = true;
		add_sign(*body, body->label = "쓰러진 모험가 ❗", {0, 0.9, 0});
		NpcBody& placed = *body;
		_stage.root().add(std::move(body));
		placed.live_at(zone.origin);
		_bodies.emplace(zone.id, placed);
	}
	look();
}

// A place where nothing solid stands: if a tree is there, the adventurer lies a little farther round the zone.
Vec3 Fallen::free_spot(const Rescue::Fallen& who, const Vec3& origin, double radius, const NpcBody& body) const {
	const Vec2 spot = who.spot(radius);
	Vec3 best{0};
	for (int tries = 0; tries < 12; tries++) {
		const double turn = 0.35 * tries;
		const Vec3   at{origin.x + spot.x * std::cos(turn) - spot.y * std::sin(turn), 0, origin.z + spot.x * std::sin(turn) + spot.y * std::cos(turn)};
		const Vec3   ground = _stage.terrain.snap(at, LYING_MIDDLE);
		if (tries == 0) best = ground;
		bool clear = true;
		for (Vec2 off : {Vec2{0, 0}, {1.2, 0}, {-1.2, 0}, {0, 1.2}, {0, -1.2}}) {
			const Vec3 over = ground + Vec3{off.x, 8, off.y};
			auto hit = _stage.scene.ray(over, over - Vec3{0, 9.5, 0}, {&body, &_stage.body});
			clear = clear && (!hit || hit->at.y < ground.y + 0.5);
		}
		if (clear) return ground;
	}
	return best;
}

void Fallen::look() {
	for (auto& [id, handle] : _bodies) {
		NpcBody*    body = handle.get();
		const Zone* zone = _stage.game.data.zones.find(id);
		if (!body || !zone) continue;
		const Rescue::Fallen who  = Rescue::today(_stage.character(), id);
		const bool           lies = Rescue::available(_stage.character(), who) || (body->visible && body->talking());  // until the thanks are said
		if (lies && body->number("day", -1) != who.day) {
			body->live_at(free_spot(who, zone->origin, zone->radius, *body));
			body->meta("day") = double(who.day);
		}
		if (body->visible == lies) continue;
		body->visible = lies;
		body->solid(lies);
		lies ? body->join("npc") : body->leave("npc");
	}
}

void Fallen::talk_to(NpcBody& body) {
	const Rescue::Fallen who = Rescue::today(_stage.character(), body.land);
	if (!Rescue::available(_stage.character(), who)) {
		_stage.toast("이 사람은 벌써 일어나서 갔다.");
		return look();
	}
	body.say(std::string(who.cry()), THANKS_FOR);
	_stage.hud.windows.open(rescue_window(_stage.hud.desk, who, [this, who, body = Handle<NpcBody>(body)] { rescue(body.get(), who); }));
}

void Fallen::rescue(NpcBody* body, const Rescue::Fallen& who) {
	const Rescue::Saved saved = Rescue::save(_stage.game.player, who);
	if (!saved) return _stage.toast(saved.reason);
	_stage.sfx.play("levelup");
	if (body) body->say(fill("%s: %s", who.name(), who.thanks()), THANKS_FOR);
	_stage.toast(saved.toast);
}
