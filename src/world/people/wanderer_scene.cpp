#include "world/people/wanderer_scene.h"

#include "actors/people/npc_body.h"
#include "core/text.h"
#include "models/beings/villager.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/terrain.h"
#include "rules/people/wanderers.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "screens/menu/villager_windows.h"
#include "sound/sfx.h"
#include "world/land/site_stream.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/village/villagers.h"

namespace {

const Wanderer* record_of(const Stage& stage, const NpcBody& body) {
	auto chunk = Realty::chunk_of(body.land);
	return chunk ? Wanderers::who(*chunk, stage.game.data.wanderers) : nullptr;
}

}  // namespace

WandererScene::WandererScene(Stage& stage) : _stage(stage) {
	_stage.sites.dressed.connect(*this, [this](Node& lake, const MapSite& site) {
		if (site.kind == "healing") settle(lake, site);
	});
}

void WandererScene::settle(Node& lake, const MapSite& site) {
	const Wanderer* wanderer = Wanderers::who(site.chunk, _stage.game.data.wanderers);
	if (!wanderer) return;
	const Persona who  = persona_of(wanderer->name, wanderer->look, wanderer->voice, wanderer->gender);
	auto          body = make_npc(_stage.models, fill("wander_%d_%d", site.chunk.x, site.chunk.z), wanderer->name, "wander", who, wanderer->name + " ❓", wanderer->id);
	body->land          = Realty::land_id(site.chunk);
	body->wander_radius = site.radius * 0.12;  // never into the lake
	NpcBody& placed = *body;
	lake.add(std::move(body));
	placed.world_at(_stage.terrain.snap(site.center + Vec3{-0.45, 0, -0.25} * site.radius, NpcBody::HEIGHT / 2));
	placed.live_at(placed.at());
}

void WandererScene::talk_to(NpcBody& body) {
	const Wanderer* wanderer = record_of(_stage, body);
	if (!wanderer) return;
	if (!Wanderers::met(_stage.character(), body.land) && !wanderer->hello.empty()) body.say(wanderer->hello, 6);
	const Wanderers::Answer answer = Wanderers::talk(_stage.game.player, body.land, *wanderer, _stage.game.data.items);
	if (answer.romance) _stage.hud.windows.open(romance_window(_stage.hud.desk, body.npc_name));
	if (!answer.toast.empty()) _stage.toast(answer.toast);
	if (answer.paid) _stage.sfx.play("coin");
}
