#include "world/life/pet_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "rules/game.h"
#include "rules/life/pet.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double NAME_AT = 1.05;  // m
constexpr double STEP_UP = 1.2;   // m above the master's feet from where the floor is looked for

}  // namespace

PetScene::PetScene(Stage& stage) : _stage(stage) {
	Pet& pets = _stage.game.pets;
	pets.changed.connect(*this, [this] { refresh(); });
	pets.hatched.connect(*this, [this](const PetSpecies* species) {
		_stage.game.player.bump("pets_hatched");
		_stage.game.gossip.record("pet_hatched", {std::string(species->name)});
		_stage.sfx.play("unlock");
	});
	pets.leveled.connect(*this, [this](const PetSpecies* species, int level) {
		_stage.toast(fill("%s가 Lv.%d가 됐다!", species->name, level));
		_stage.sfx.play("levelup", -8, 1.3);
	});
	_stage.game.player.replaced.connect(*this, [this] { refresh(); });
	_stage.session.arrived.connect(*this, [this] { refresh(); });
}

// Stairs, roofs and docks carry them, too.
double PetScene::floor_below(const Vec3& at) const {
	Vec3 from = at + Vec3{0, STEP_UP, 0};
	if (auto hit = _stage.scene.ray(from, from - Vec3{0, 6, 0}, {&_stage.body})) return hit->at.y;
	return _stage.body.ground(at.x, at.z);
}

void PetScene::refresh() {
	CharacterState& state = _stage.character();
	const bool      owner = _stage.game.player.is_owner();
	const Texts     who   = Pet::following(state, owner);
	const std::string name = who.size() == 1 ? Pet::tag_of(state, who.front()) : "";
	const std::string now = join(who, ",") + "|" + name;
	if (now == _shown) return;
	_shown = now;

	for (auto& follower : _followers)
		if (follower) follower->remove_later();
	_followers.clear();
	PetFollower::Links links{
		.master = [this] { return PetFollower::Master{_stage.body.world_at() - Vec3{0, PlayerBody::HEIGHT / 2, 0}, _stage.body.facing_dir()}; },
		.floor  = [this](const Vec3& at) { return floor_below(at); },
	};
	for (size_t i = 0; i < who.size(); i++) {
		auto follower = std::make_unique<PetFollower>(links, PetFollower::model(_stage.models, who[i]), int(i), int(who.size()));
		if (!name.empty()) {
			LabelNode& label = add_sign(*follower, name, {0, NAME_AT, 0}, 0.006);
			label.font_size  = 40;
			label.over_everything = false;
		}
		_followers.emplace_back(*follower);
		_stage.root().add(std::move(follower));
	}
}
