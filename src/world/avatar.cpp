#include "world/avatar.h"

#include "models/beings/human.h"
#include "models/bricks/light_spots.h"
#include "rules/character/buffs.h"
#include "rules/gear/held_items.h"
#include "rules/settings/creative.h"
#include "world/village/village.h"

PlayerBody& Avatar::enter() {
	HumanLook look;
	look.height = 1.78;
	look.shirt  = {0.28, 0.42, 0.7};
	look.pants  = {0.22, 0.24, 0.3};

	PlayerLinks links{.input        = _stage.input,
	                  .controls     = _stage.controls,
	                  .surroundings = _stage.surroundings,
	                  .ground       = [&ground = _ground](double x, double z) { return ground.surface(x, z); },
	                  .sound        = [&stage = _stage](std::string_view name, double db, double pitch) { stage.sfx.play(name, db, pitch); }};

	auto& body = _stage.root().make<PlayerBody>(std::move(links), human(_stage.models, look), Village::REVIVE_POINT);
	body.camera.eye().far = _stage.gfx.far_plane;
	_stage.scene.camera   = &body.camera.eye();
	_stage.avatar         = body;
	_body                 = body;
	if (_stage.light() || _stage.game.platform.gfx_tier <= 0) {  // no real shadow there
		auto shadow = contact_shadow(_stage.models, PlayerBody::RADIUS);
		shadow->at({0, -PlayerBody::HEIGHT / 2 + BLOB_LIFT, 0});
		body.add(std::move(shadow));
	}
	dress();
	return body;
}

void Avatar::tick() {
	if (!_body) return;
	Game&        game  = _stage.game;
	PlayerFacts& facts = _body->facts;
	facts.weapon           = game.player.weapon_shape();
	facts.attack_interval  = game.player.attack_interval();
	facts.speed_bonus      = game.buffs.bonus("speed");
	facts.creative         = game.creative.enabled();
	facts.jailed           = _stage.character().jail_left > 0;
	game.creative.flying   = _body->flying;
	facts.juice            = game.platform.juice_level;
	facts.typing           = game.platform.is_typing();
	facts.pointer_captured = _stage.window.captured();
	_stage.scene.character_pos = _body->world_at();
}

void Avatar::dress() {
	if (!_body) return;
	auto held = [&](GearSlot slot) {
		const Item* item = _stage.game.data.items.find(_stage.game.player.equipment[slot]);
		return item ? HeldItems::shape_of(*item) : std::string("none");
	};
	std::string right = held(GearSlot::Hand), left = held(GearSlot::Offhand);
	if (!HeldItems::can_offhand(left)) left = "none";
	PlayerLimbs& limbs = _body->limbs;
	limbs.two_handed   = HeldItems::is_two_handed(right) && left == "none";
	limbs.shield       = left == "shield";
	limbs.left_empty   = left == "none";
}
