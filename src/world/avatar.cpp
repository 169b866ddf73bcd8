#include "world/avatar.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "engine/scene/scene.h"
#include "engine/window/window.h"
#include "models/beings/human.h"
#include "models/bricks/light_spots.h"
#include "models/items/held_models.h"
#include "models/items/worn_models.h"
#include "models/models.h"
#include "rules/character/buffs.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/gear/held_items.h"
#include "rules/gear/worn_gear.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "rules/social/anti_cheat.h"
#include "sound/sfx.h"
#include "world/stage.h"
#include "world/world.h"

std::unique_ptr<PlayerBody> Avatar::make(const Machine& machine, World& world) {
	HumanLook look;
	look.height  = 1.78;
	look.shirt   = {0.28, 0.42, 0.7};
	look.pants   = {0.22, 0.24, 0.3};
	look.satchel = true;

	PlayerLinks links{.input        = machine.input,
	                  .controls     = machine.controls,
	                  .surroundings = machine.surroundings,
	                  .ground       = [&world](double x, double z) { return world.ground.surface(x, z); },
	                  .sound        = [&sfx = machine.sfx, &scene = world.scene](std::string_view name, double db, double pitch) { if (scene.view_on) sfx.play(name, db, pitch); },
	                  .water        = [&world](double x, double z) { return world.terrain.water(x, z); }};
	return std::make_unique<PlayerBody>(std::move(links), human(machine.models, look), Village::REVIVE_POINT);
}

Avatar::Avatar(Stage& stage, std::unique_ptr<PlayerBody> newcomer) : _stage(stage), _outside(std::move(newcomer)) {
	_stage.game.player.equipment_changed.connect(*this, [this] { dress(); });
	_stage.game.data.data_changed.connect(*this, [this](const std::string&) { dress(); });  // the workshop may have changed the looks of what the player wears
	_stage.game.player.replaced.connect(*this, [this] {
		_stage.body.set_first_person(_stage.character().first_person);
		dress();
	});
	listen();
}

// Reacts to those signals of the body to which no other part of the world listens.
void Avatar::listen() {
	for (Key key : {Key::O, Key::Q, Key::Tab}) _stage.input.answers(*this, key);
	PlayerBody& body = _stage.body;
	body.view_changed.connect(*this, [this](bool first_person) {
		_stage.character().first_person = first_person;
		_stage.toast(first_person ? "1인칭! 내 눈으로 본다." : "3인칭! 내 뒤에서 본다.");
	});
	body.cycled_skill.connect(*this, [this] {
		const LearnedSkill* skill = _stage.game.player.cycle_skill();
		_stage.toast(fill(_stage.game.platform.hint("스킬: %s (Q로 사용)", "스킬: %s ([스킬]로 사용)"), skill ? skill->name : "없음"));
	});
	body.capture_toggled.connect(*this, [this] { _stage.game.platform.toggle_capture(); });
	body.moved_on.connect(*this, [this](double moved, double seconds, double speed, double now, bool grace) {
		_stage.game.anti_cheat.check_move(moved, seconds, speed, now, grace);
	});
}

void add_flat_shadow(const Stage& stage, Node& player) {
	if (!stage.flat_shadows()) return;
	auto shadow = contact_shadow(stage.models, PlayerBody::RADIUS);
	shadow->at({0, -PlayerBody::HEIGHT / 2 + BLOB_LIFT, 0});
	player.add(std::move(shadow));
}

void Avatar::enter() {
	PlayerBody& body = _stage.body;
	body.camera.eye().far = _stage.gfx.far_plane;
	_stage.root().add(std::move(_outside));
	_stage.scene.camera = &body.camera.eye();
	add_flat_shadow(_stage, body);
	dress();
}

void Avatar::tick() {
	Game&        game  = _stage.game;
	PlayerFacts& facts = _stage.body.facts;
	facts.weapon           = game.player.weapon_shape();
	facts.attack_interval  = game.player.attack_interval();
	facts.speed_bonus      = game.buffs.bonus("speed");
	facts.creative         = game.creative.enabled();
	facts.fallen           = game.player.hp <= 0;
	facts.jailed           = _stage.character().jail_left > 0;
	game.creative.flying   = _stage.body.flying;
	facts.juice            = game.platform.juice_level;
	facts.typing           = game.platform.is_typing();
	facts.pointer_captured = _stage.window.captured();
	_stage.scene.character_pos = _stage.body.world_at();
}

void Avatar::dress() {
	const Player& player = _stage.game.player;
	const auto&   items  = _stage.game.data.items;
	std::string   right  = in_hand.empty() ? HeldItems::key_of(items[player.equipment[GearSlot::Hand]]) : in_hand;
	std::string   left   = HeldItems::key_of(items[player.equipment[GearSlot::Offhand]]);

	PlayerLimbs& limbs = _stage.body.limbs;
	limbs.hold(right, left);
	if (!limbs.rig.body) return;
	attach_held(_stage.models, *limbs.rig.body, right, left);
	for (bool hand : {false, true})
		if (Node* held = held_node(*limbs.rig.body, hand)) held->join(PlayerLimbs::SOLID);
	attach_gear(_stage.models, *limbs.rig.body, WornGear::gear_from_equipment(player.equipment, items));
}
