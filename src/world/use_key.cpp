/*
 * Chooses what the use key does from the rows of use_rows() and shows it on a sign. look()
 * remembers the row whose offer the sign names, and press() tries that row first, so that the key
 * does what the sign says.
 */
#include "world/use_key.h"

#include "actors/player/player_body.h"
#include "engine/input/input.h"
#include "engine/scene/scene.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/world.h"

static constexpr int AFTER_BLOW = 15;  // looks: 3 s

std::string use_key_name(const Stage& stage) {
	return stage.game.platform.hint(" [Enter]", " [말걸기]");
}

UseKey::UseKey(World& world) : _world(world) {
	_world.stage.body.interact_empty.connect(*this, [this] { press(); });
	_world.stage.body.attack_swung.connect(*this, [this](bool at_monster) {
		if (at_monster) _busy = AFTER_BLOW;
	});
	_world.stage.input.answers(*this, Key::F);
}

void UseKey::press() {
	// The row is used up by one press and asked again, since its offer may have ended after the
	// last look.
	const UseRow* named = std::exchange(_named, nullptr);
	if (named && named->offer(_world)) return named->act(_world);
	for (const UseRow& row : use_rows())
		if (row.offer(_world)) return row.act(_world);
}

void UseKey::look() {
	PlayerBody& body     = _world.stage.body;
	Node*       listener = body.listener();
	std::optional<UseOffer> offer;
	_named = nullptr;
	if (_busy > 0) _busy--;
	else if (!listener)
		for (const UseRow& row : use_rows())
			if ((offer = row.offer(_world))) {
				// An offer without text ends the search but gets no sign; press() can still find
				// it.
				if (!offer->text.empty()) _named = &row;
				break;
			}

	if (listener || _named) body.promised = listener;
	else body.promised.reset();
	if (!_sign) _sign = add_sign(_world.stage.root(), "", Vec3{0});
	_sign->visible = _named != nullptr;
	if (!_named) return;
	_sign->text = offer->text + use_key_name(_world.stage);
	_sign->at(offer->at);
}
