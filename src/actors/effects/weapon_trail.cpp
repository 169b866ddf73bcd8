#include "actors/effects/weapon_trail.h"

#include "actors/effects/effect_looks.h"
#include "rules/feel/skill_impact.h"

WeaponTrail::WeaponTrail(Node& holder) : _shown(holder.make<MeshNode>("WeaponTrail", Form::made(nullptr), EffectLooks::veil({.layer = 4, .heat = 0.6}))) {
	_shown.showing.casts_shadow = false;
	_shown.visible              = false;
}

void WeaponTrail::push(const Vec3& tip, const Vec3& root, const Colour& colour, int most) {
	EffectLooks::tint(*_shown.material, colour);
	_places.push_back({tip, root, 0});
	while (_places.size() > static_cast<size_t>(most)) _places.erase(_places.begin());
}

void WeaponTrail::tick(double dt) {
	if (_places.empty()) return;
	for (Place& place : _places) place.age += dt;
	std::erase_if(_places, [](auto& place) { return place.age >= SkillImpact::TRAIL_SEC; });
	_shown.visible = _places.size() >= 2;
	if (!_shown.visible) return;

	auto mesh = std::make_shared<MeshData>();  // anew: what was shown once is never changed
	for (const Place& place : _places) {
		auto alpha = static_cast<float>(SkillImpact::trail_alpha(place.age));
		mesh->points.insert(mesh->points.end(), {glm::vec3{place.root}, glm::vec3{place.tip}});
		mesh->colours.insert(mesh->colours.end(), {{1, 1, 1, alpha}, {0.45f, 0.72f, 1, alpha * 0.6f}});
	}
	for (uint32_t i = 0; i + 3 < mesh->points.size(); i += 2)
		for (uint32_t corner : {0, 1, 2, 1, 3, 2}) mesh->indices.push_back(i + corner);
	_shown.form = Form::made(std::move(mesh));
	_shown.reshaped();
}
