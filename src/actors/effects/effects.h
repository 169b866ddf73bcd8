// Short-lived things to see in the world: sparks, rings, burnt grass, the line of a blade, what is left of a monster,
// orbs that fly to whoever earned them. Call and forget: nothing comes back, and what the settings switch off is skipped.
//
// Points may be those of bodies, half a man's height above their feet: what belongs on the ground finds it by itself.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "core/handle.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

class Models;
class Node;
class Platform;
class Scene;
class Terrain;

class Effects : public Tracked {
public:
	Effects(Scene& scene, const Terrain& terrain, Models& models, const Platform& platform);
	~Effects();

	void build();          // call it behind the loading screen; until then no effects are shown
	void tick(double dt);  // once a frame, scaled seconds
	void set_burst_scale(double scale);  // 0..1, of the graphics level in force

	// "hit_spark" "crit_spark" "skill_burst" "ult_nova" "death_poof" "slam_dust" "debris" "step_dust"; `level`: the blow's strength, 0..1.
	void burst(std::string_view kind, const Vec3& at, double level = 1, std::optional<Colour> tint = {});
	// The line of a blow through a body; `shape` is "slash" or "spike", any other gives none.
	void stroke(std::string_view shape, const Vec3& at, const Colour& colour, int tier);
	// Everything that one sees of a skill, whoever uses it; `from`: the one who strikes.
	void skill(const Vec3& from, const Vec3& at, const std::string& element, int tier, const Colour& colour);
	void ring(const Vec3& at, double from_radius, const Colour& colour = {1, 0.88, 0.62});  // m; a shock runs over the ground
	void nova(const Vec3& at, double to_radius, const Colour& colour);
	void flash_light(const Vec3& at, const Colour& colour, int tier, bool ult = false);  // tiers of SkillImpact
	void scorch(const Vec3& at, double size, const Colour& colour, double seed, bool crack = false);  // m; SkillImpact has colour and seed
	void level_pillar(const Vec3& at);
	void trail_push(const Vec3& tip, const Vec3& root, const Colour& colour);  // adds the blade's present place to its trail

	// What a slain monster leaves: pieces in its colour and shape, and orbs for its reward.
	void remains(const Vec3& at, const Colour& tint, std::string_view kind, std::string_view monster_id);
	void motes(const Vec3& at, Node& who, int64_t gold, int64_t exp);

private:
	struct Pools;
	Scene&          _scene;
	const Terrain&  _terrain;
	Models&         _models;
	const Platform& _platform;
	double          _burst_scale;
	std::unique_ptr<Pools> _pools;  // none before build()

	Vec3 before_body(const Vec3& at) const;
	bool off() const;  // true when nothing has been built yet, or the player wants no effects
};
