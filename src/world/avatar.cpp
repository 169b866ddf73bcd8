#include "world/avatar.h"

#include "models/beings/human.h"
#include "world/village/village.h"

PlayerBody& Avatar::enter() {
	HumanLook look;
	look.height = 1.78;
	look.shirt  = {0.28, 0.42, 0.7};
	look.pants  = {0.22, 0.24, 0.3};

	PlayerLinks links{.input        = _stage.input,
	                  .controls     = _stage.controls,
	                  .surroundings = _stage.surroundings,
	                  .ground       = [&stage = _stage](double x, double z) { return stage.terrain.height(x, z); },
	                  .sound        = [&stage = _stage](std::string_view name, double db, double pitch) { stage.sfx.play(name, db, pitch); }};

	auto& body = _stage.root().make<PlayerBody>(std::move(links), human(_stage.models, look), Village::REVIVE_POINT);
	body.camera.eye().far = _stage.gfx.far_plane;
	_stage.scene.camera   = &body.camera.eye();
	_stage.avatar         = body;
	_body                 = body;
	return body;
}

void Avatar::tick() {
	if (!_body) return;
	PlayerFacts& facts = _body->facts;
	facts.juice            = _stage.game.platform.juice_level;
	facts.typing           = _stage.game.platform.is_typing();
	facts.pointer_captured = _stage.window.captured();
	_stage.scene.character_pos = _body->world_at();
}
