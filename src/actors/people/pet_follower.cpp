#include "actors/people/pet_follower.h"

#include "models/beings/monster.h"
#include "rules/life/pet.h"

#include <algorithm>

namespace {

constexpr double BEHIND = 0.4, BESIDE = 1.7;          // m behind and beside the player; farther back it would be below the edge of the screen
constexpr double CATCH_UP = 6.5, TURNING = 8;         // a second
constexpr double TOO_FAR  = 26;                       // m: it jumps to its place
constexpr double HOP = 0.16, BREATH = 0.04;           // m
constexpr double SIZE = 0.45;                         // of the monster whose body it has
constexpr double TALLEST = 0.9;                       // m: even a dragon is no taller as a pet
constexpr int    ROW = 4;
constexpr double GAP_SIDE = 1.3, GAP_BACK = 1.5;      // m

}  // namespace

PetFollower::PetFollower(Links links, std::unique_ptr<Node> model, int place, int count)
	: Node("Pet"), _links(std::move(links)), _model(add(std::move(model))), _offset(formation(place, count)) {
	wants(EachFrame);
}

std::unique_ptr<Node> PetFollower::model(Models& models, const std::string& id) {
	const PetSpecies& species = *Pet::species_of(id);
	auto   body = monster(models, species.monster, species.tint, SIZE);
	double tall = body->bounds().size().y * SIZE;
	double size = tall > TALLEST ? SIZE * TALLEST / tall : SIZE;
	double feet = body->number("foot_offset") * size / SIZE;
	body->scale(size);
	auto soles = std::make_unique<Node>("Soles");
	body->at({0, feet, 0});
	soles->add(std::move(body));
	return soles;
}

Vec2 PetFollower::formation(int place, int count) {
	if (count <= 1) return {0, 0};
	place = std::clamp(place, 0, count - 1);
	return {(place % ROW - (std::min(count, ROW) - 1) / 2.0) * GAP_SIDE, place / ROW * GAP_BACK};
}

Vec3 PetFollower::place() const {
	Master master = _links.master();
	Vec3   way{master.facing.x, 0, master.facing.z};
	way = glm::length(way) < 0.001 ? Vec3{0, 0, -1} : glm::normalize(way);
	return master.feet - way * (BEHIND + _offset.y) + Vec3{-way.z, 0, way.x} * (BESIDE + _offset.x);
}

void PetFollower::enter() {
	Vec3 to = place();
	world_at({to.x, _links.floor(to), to.z});
}

void PetFollower::update(double seconds) {
	Vec3   here = world_at(), gap = place() - here;
	double away = std::hypot(gap.x, gap.z);
	if (glm::length(gap) > TOO_FAR) return enter();

	const bool moving = away > 0.35;
	if (moving) {
		here += Vec3{gap.x, 0, gap.z} * std::min(1.0, seconds * CATCH_UP);
		turn_y(blend_angle(turn().y, std::atan2(-gap.x, -gap.z), std::min(1.0, seconds * TURNING)));
	}
	double floor = _links.floor(here + Vec3{0, gap.y, 0});
	here.y = blend(here.y, floor, std::min(1.0, seconds * 12));
	world_at(here);

	_hop += seconds * (moving ? 9 : 2.2);
	_model.at({0, std::abs(std::sin(_hop)) * (moving ? HOP : BREATH), 0});
}
