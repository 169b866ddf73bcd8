#include "world/combat/foe_view.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr double FIGHTS_AT = 7;        // m
constexpr double LITTLE    = 0.08;     // share of a monster: if the player's body hides no more of it, that doesn't matter
constexpr double COMES = 7, GOES = 2;  // how fast a hidden monster begins to show through, and ceases to, a second
constexpr double BROAD = 0.52;         // m: half the width of the player
constexpr double DAZZLES = 0.7;        // share by which a struck monster shows less: all white, it would seem to stand before the player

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

void show_foe(Stage& stage, double seconds) {
	PlayerBody&       body = stage.body;
	const CameraNode& eye  = body.camera.eye();
	const Figure      oneself(eye, body.soles(), PlayerBody::HEIGHT, BROAD);
	MonsterBody*      foe = stage.monsters.foe.get();

	MonsterBody* hidden = nullptr;  // by the player's body: the foe, or else somebody about to strike
	for (auto& monster : stage.monsters.all()) {
		const bool counts = monster.get() == foe || (!hidden && monster->winding_up());
		if (!counts || monster->dead() || monster->asleep()) continue;
		if (stage.monsters.from_me(monster->world_at()) > (monster->winding_up() ? 2 : 1) * FIGHTS_AT) continue;  // warnings count from afar
		if (Figure(eye, monster->soles(), monster->height, monster->radius).hidden_by(oneself) > LITTLE) hidden = monster.get();
	}
	if (body.first_person || body.camera.attends()) hidden = nullptr;  // while the camera shows a villager it stands aside, so the player's back hides nobody
	Scene& scene = stage.scene;
	scene.foe_shows = move_toward(scene.foe_shows, hidden ? 1 : 0, (hidden ? COMES : GOES) * seconds);
	if (hidden) scene.foe_shows = std::min(scene.foe_shows, 1 - DAZZLES * hidden->flash());

	constexpr double LEAST = 0.5, MOST = 1.6, OPENS = 4;  // m; m/s
	if (hidden) scene.foe = foe = hidden;
	scene.foe_reach = move_toward(scene.foe_reach, foe ? clamp(std::max(foe->height / 2, foe->radius), LEAST, MOST) : 0, OPENS * seconds);
	if (!foe) return;
	if (glm::distance(scene.foe_at, foe->world_at()) > 1) scene.foe_reach = 0;  // another one
	scene.foe_at = foe->world_at();
}
