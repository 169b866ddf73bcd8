#include "world/life/pet_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "models/beings/monster.h"
#include "rules/game.h"
#include "rules/life/pet.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double SIZE     = 0.45;  // of the monster whose body it has
constexpr double TALLEST  = 0.9;   // m: a young dragon is no dragon
constexpr double NAME_AT  = 1.05;  // m
constexpr double STEP_UP  = 1.2;   // m above the master's feet from where the floor is looked for

}  // namespace

PetScene::PetScene(Stage& stage) : _stage(stage) {
	Pet& pets = _stage.game.pets;
	pets.changed.connect(*this, [this] { refresh(); });
	pets.hatched.connect(*this, [this](const PetSpecies* species) {
		_stage.game.player.bump("pets_hatched");
		_stage.game.gossip.record("pet_hatched", {std::string(species->name)});
	});
	pets.leveled.connect(*this, [this](const PetSpecies* species, int level) {
		_stage.toast(fill("%s Lv.%d!", Pet::tag_of(_stage.character(), species->id), level));
		_stage.sfx.play("levelup", -8, 1.3);
	});
	_stage.game.player.replaced.connect(*this, [this] { refresh(); });
	_stage.session.arrived.connect(*this, [this] { refresh(); });
}

std::unique_ptr<Node> PetScene::model(const std::string& id) const {
	const PetSpecies& species = *Pet::species_of(id);
	auto   body = monster(_stage.models, species.monster, species.tint, SIZE);
	double tall = body->bounds().size().y * SIZE;
	double size = tall > TALLEST ? SIZE * TALLEST / tall : SIZE;
	double feet = body->number("foot_offset") * size / SIZE;
	body->scale(size);
	auto soles = std::make_unique<Node>("Soles");
	body->at({0, feet, 0});
	soles->add(std::move(body));
	return soles;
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
		auto follower = std::make_unique<PetFollower>(links, model(who[i]), int(i), int(who.size()));
		if (!name.empty()) {
			LabelNode& label = add_sign(*follower, name, {0, NAME_AT, 0}, 0.006);
			label.font_size  = 40;
			label.over_everything = false;
		}
		_followers.emplace_back(*follower);
		_stage.root().add(std::move(follower));
	}
}
