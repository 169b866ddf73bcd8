#include "world/combat/body_veil.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr double FIGHTS_AT = 7;                // m
// Share of the monster that the player's body hides: below LITTLE it doesn't matter, from MUCH on the body becomes fully
// transparent.
constexpr double LITTLE = 0.08, MUCH = 0.3;
// How fast the body becomes transparent, and solid again, a second. A monster that steps aside for a moment causes no
// flicker.
constexpr double COMES = 7, GOES = 0.8;
constexpr double SMALL = 1.3;                  // m: so low a monster would be hidden by the arms alone
constexpr double BROAD = 0.32, ARMS = 0.2;     // m: half the width of the player without their arms; the width of an arm

// An upright body as the camera sees it, at a distance of one metre.
struct Figure {
	double left, right, low, high, away;

	Figure(const CameraNode& eye, const Vec3& soles, double tall, double broad) {
		const Mat4& world = eye.world();
		auto        seen  = [&](const Vec3& point) {
			const Vec3   way = point - Vec3{world[3]};
			const double far = std::max(-glm::dot(way, Vec3{world[2]}), 0.1);
			return Vec3{glm::dot(way, Vec3{world[0]}) / far, glm::dot(way, Vec3{world[1]}) / far, far};
		};
		const Vec3 foot = seen(soles), crown = seen(soles + Vec3{0, tall, 0});
		away = (foot.z + crown.z) / 2;
		left = (foot.x + crown.x) / 2 - broad / away, right = left + 2 * broad / away;
		low = std::min(foot.y, crown.y), high = std::max(foot.y, crown.y);
	}
	double hidden_by(const Figure& other) const {  // the share
		if (other.away > away) return 0;
		const double across = std::min(right, other.right) - std::max(left, other.left), up = std::min(high, other.high) - std::max(low, other.low);
		return std::max(across, 0.0) * std::max(up, 0.0) / std::max((right - left) * (high - low), 1e-6);
	}
};

}  // namespace

void veil_oneself(Stage& stage, double seconds) {
	PlayerBody&        body   = stage.body;
	const CameraNode&  eye    = body.camera.eye();
	const Vec3         here   = body.world_at(), ahead = body.camera.heading();
	const Figure       trunk(eye, body.soles(), PlayerBody::HEIGHT, BROAD), whole(eye, body.soles(), PlayerBody::HEIGHT, BROAD + ARMS);

	double hidden = 0;
	bool   fights = false;
	for (auto& monster : stage.monsters.all()) {
		if (monster->dead() || monster->asleep()) continue;
		const Vec3   way  = monster->world_at() - here;
		const double away = std::hypot(way.x, way.z);
		if (away > (monster->winding_up() ? 2 : 1) * FIGHTS_AT) continue;  // warnings count from afar
		fights |= way.x * ahead.x + way.z * ahead.z > 0.7 * away;
		if (monster.get() == stage.monsters.foe.get() || monster->winding_up()) hidden = std::max(hidden, Figure(eye, monster->soles(), monster->height, monster->radius).hidden_by(monster->height < SMALL ? whole : trunk));
	}
	Scene& scene = stage.scene;
	scene.fights = clamp(scene.fights + (fights ? 5 : -5) * seconds, 0, 1);
	const double wanted = body.camera.attends() ? 0 : smoothstep(LITTLE, MUCH, hidden);  // while the camera shows a villager, it stands aside, so the player's back hides nobody
	if (const MonsterBody* foe = stage.monsters.foe.get(); foe && (scene.veil == 0 || foe->height < SMALL)) body.limbs.veil_arms(foe->height < SMALL);
	scene.veil = move_toward(scene.veil, wanted, (wanted > scene.veil ? COMES : GOES) * seconds);
}

void clear_view(Stage& stage, double seconds) {
	constexpr double LEAST = 0.5, MOST = 1.6, OPENS = 4;  // m; m/s
	const MonsterBody* foe   = stage.monsters.foe.get();
	Scene&             scene = stage.scene;
	scene.foe_reach = move_toward(scene.foe_reach, foe ? clamp(std::max(foe->height / 2, foe->radius), LEAST, MOST) : 0, OPENS * seconds);
	if (!foe) return;
	if (glm::distance(scene.foe_at, foe->world_at()) > 1) scene.foe_reach = 0;  // another one
	scene.foe_at = foe->world_at();
}
