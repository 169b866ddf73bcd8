#include "world/combat/foe_tags.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "engine/frame/frame.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr double NAMED_AT = 10, SEEN = 25;  // m from the player; m from the eye
constexpr double STAYS     = 8;              // s that whoever was struck counts as a foe, even one that doesn't hunt the player
constexpr double AHEAD = radians(70), LOYAL = radians(25);  // the foe is nearest to the direction of view, at most AHEAD away from it; the one struck last counts as LOYAL nearer
constexpr double A_METRE   = radians(3);     // each metre of distance counts like so many degrees beside the direction of view
constexpr double NEAR      = 6;              // m from the eye; tags of nearer monsters don't grow
constexpr double FOE_GROWS = 1.4;            // × its size: the foe's is as large on the screen from a little farther away
constexpr double TOP       = 0.96;           // of half the picture: no higher reaches the danger mark over the foe's name
constexpr double OVER_HEAD = 0.3, RISES = 1.2;  // m above the player's head; m by which a tag gives way to it at most
constexpr double HIDING    = 0.13;           // half the width of a tag and of a player, at a distance of 1 m

// What the eye sees at a distance of 1 m: across, up, and how far away it really is.
Vec3 seen(const Mat4& eye, const Vec3& at) {
	const Vec3   way = at - Vec3{eye[3]};
	const double far = std::max(-glm::dot(way, Vec3{eye[2]}), 0.1);
	return {glm::dot(way, Vec3{eye[0]}) / far, glm::dot(way, Vec3{eye[1]}) / far, far};
}

bool stands_before(const MonsterBody& one, const MonsterBody& other, const Mat4& eye) {
	constexpr double APART = 0.4, TALL = 0.7;  // m; × the other's height
	const Vec3 here = seen(eye, one.world_at()), there = seen(eye, other.world_at());
	return here.z < there.z - APART && std::abs(here.x - there.x) < 0.6 * one.radius / here.z && one.height > TALL * other.height;
}

// From outside, the names of those in a dungeon would stand on its hill.
bool inside_hill(const Stage& stage, const MonsterBody& monster) { return stage.scene.opens_view && stage.monsters.walled_off(monster); }

MonsterBody* foe_of(const Stage& stage, const std::vector<Handle<MonsterBody>>& monsters, const Mat4& eye) {
	const PlayerBody&  body   = stage.body;
	const Hits&        hits   = stage.fights.hits;
	const MonsterBody* struck = stage.frame.clock.seconds() - hits.landed_at < STAYS ? hits.struck.get() : nullptr;
	MonsterBody*       foe    = nullptr;
	double             least  = 1e9;
	std::vector<MonsterBody*> ahead;
	for (auto& monster : monsters) {
		if (monster->dead() || monster->asleep() || !(monster.get() == struck || monster->hunting() || monster->winding_up())) continue;
		const Vec3   way = monster->world_at() - body.world_at();
		const double far = std::hypot(way.x, way.z), aside = std::abs(shorter_arc(body.camera.yaw(), std::atan2(-way.x, -way.z)));
		if (far > NAMED_AT || aside > AHEAD || inside_hill(stage, *monster)) continue;
		ahead.push_back(monster.get());
		if (const double off = aside + far * A_METRE - (monster.get() == struck ? LOYAL : 0); off < least) least = off, foe = monster.get();
	}
	for (MonsterBody* one : ahead)  // whoever hides it would be taken for it
		if (stands_before(*one, *foe, eye)) foe = one;
	return foe;
}

// How many m the tag must rise to be seen at the height `up`, which is measured at a distance of 1 m.
double rise_to(double up, const Mat4& eye, const Vec3& tag) {
	const Vec3 now = seen(eye, tag);
	return (up - now.y) * now.z / std::max(eye[1].y + up * eye[2].y, 0.2);
}

// Keeps the foe's tag in the picture, and off the player's head.
double lift_of(const PlayerBody& body, const CameraNode& camera, const Vec3& tag, double size) {
	const Mat4&  eye  = camera.world();
	const Vec3   head = seen(eye, body.soles() + Vec3{0, PlayerBody::HEIGHT + OVER_HEAD, 0}), there = seen(eye, tag);
	const double hidden = body.first_person || there.z < head.z ? 0 : 1 - smoothstep(HIDING, 1.5 * HIDING, std::abs(there.x - head.x));
	return std::min(hidden * clamp(rise_to(head.y, eye, tag), 0, RISES), rise_to(TOP * std::tan(radians(camera.fov) / 2), eye, tag + Vec3{0, MonsterView::FOE_TAG * size, 0}));
}

}  // namespace

MonsterBody* tag_monsters(Stage& stage) {
	const auto         monsters = stage.monsters.all();
	const CameraNode&  camera   = stage.body.camera.eye();
	MonsterBody*       foe      = foe_of(stage, monsters, camera.world());
	for (auto& monster : monsters) {
		const double far = glm::distance(monster->tag_at(), camera.world_at());
		if (far > SEEN || monster->dead()) continue;
		MonsterView::Tag tag{foe || inside_hill(stage, *monster) ? MonsterView::Tag::None : MonsterView::Tag::Usual, clamp(far / NEAR, 0.01, 1)};
		if (monster.get() == foe) {
			const double size = clamp(far / NEAR, 0.01, FOE_GROWS);
			tag = {MonsterView::Tag::Foe, size, lift_of(stage.body, camera, monster->tag_at(), size)};
		}
		monster->tag(tag);
	}
	return foe;
}
