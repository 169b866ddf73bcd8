#include "world/avatar.h"

#include "models/beings/human.h"
#include "models/bricks/light_spots.h"
#include "models/items/held_models.h"
#include "models/items/worn_models.h"
#include "rules/character/buffs.h"
#include "rules/gear/held_items.h"
#include "rules/gear/worn_gear.h"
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
	const Player& player = _stage.game.player;
	const auto&   items  = _stage.game.data.items;
	std::string   right  = in_hand.empty() ? HeldItems::key_of(items[player.equipment[GearSlot::Hand]]) : in_hand;
	std::string   left   = HeldItems::key_of(items[player.equipment[GearSlot::Offhand]]);

	PlayerLimbs& limbs = _body->limbs;
	std::string  shape = HeldItems::split_key(left).shape;
	if (!HeldItems::can_offhand(shape)) shape = "none";
	limbs.two_handed = HeldItems::is_two_handed(HeldItems::split_key(right).shape) && shape == "none";
	limbs.shield     = shape == "shield";
	limbs.left_empty = shape == "none";
	if (!limbs.rig.body) return;
	attach_held(_stage.models, *limbs.rig.body, right, left);
	attach_gear(_stage.models, *limbs.rig.body, WornGear::gear_from_equipment(player.equipment, items));
}
