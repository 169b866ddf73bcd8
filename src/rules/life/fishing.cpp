#include "rules/life/fishing.h"
#include <algorithm>

const std::vector<Fishing::Water>& Fishing::waters() {
	static const std::vector<Water> WATERS = {
		{"동네 물가", {{"fish_minnow", 26}, {"fish_crucian", 24}, {"fish_carp", 15}, {"fish_catfish", 10}, {"fish_trout", 8},
		               {"fish_bass", 6}, {"fish_eel", 4}, {"fish_golden", 2}, {"old_boot", 13}, {"rusty_can", 10}}},
		{"먼 호수", {{"fish_bass", 22}, {"fish_snakehead", 16}, {"fish_trout", 14}, {"fish_piranha", 12}, {"fish_eel", 10},
		             {"fish_sturgeon", 7}, {"fish_moonfish", 5}, {"fish_golden", 3}, {"old_boot", 8}, {"rusty_can", 6}}},
		{"깊은 물", {{"fish_sturgeon", 18}, {"fish_moonfish", 15}, {"fish_ghost_carp", 12}, {"fish_lantern_deep", 10}, {"fish_piranha", 9},
		             {"fish_dragon_carp", 5}, {"fish_golden", 4}, {"fish_megalodon", 1}, {"old_boot", 6}, {"rusty_can", 4}}},
	};
	return WATERS;
}

void Fishing::begin(double now, Random& dice) {
	_line = Line::Wait;
	_bite_at = now + dice.real(WAIT_MIN, WAIT_MAX);
}

Fishing::Event Fishing::tick(double now) {
	if (_line == Line::Wait && now >= _bite_at) {
		_line = Line::Bite;
		return Event::Bite;
	}
	if (_line == Line::Bite && now > _bite_at + BITE_WINDOW) {
		_line = Line::Idle;
		return Event::Miss;
	}
	return Event::None;
}

Fishing::Pull Fishing::pull(double now, Random& dice, int tier) {
	const Line was = std::exchange(_line, Line::Idle);
	if (was == Line::Wait) return {refuse("너무 일찍 당겼어! 찌가 쑥 들어갈 때 당기자.")};
	if (was == Line::Idle || now > _bite_at + BITE_WINDOW) return {refuse("놓쳤다… 다시 던져 보자.")};
	return {ok(), roll(dice, tier)};
}

// The lake fills the middle of its site; the dock leads out over its southern edge.
Vec3 Fishing::dock_center(const MapSite& site) { return site.center + Vec3{0, 0, site.radius * 0.42 + 2.5}; }

bool Fishing::can_fish_here(const Vec3& at, const MapSite& site) {
	if (site.kind != "healing") return false;
	const Vec3 on_dock = glm::abs(at - dock_middle(site));
	return flat_distance(at, dock_center(site)) <= NEAR || (on_dock.x < DOCK.x / 2 + 0.4 && on_dock.z < DOCK.z / 2 + 0.4);
}

int Fishing::tier_of(const MapSite& site) {
	const int ring = WorldMap::ring(site.chunk);
	return ring <= 4 ? 1 : ring <= 7 ? 2 : 3;
}

std::string Fishing::roll(Random& dice, int tier) {
	const std::vector<Catch>& fish = waters()[static_cast<size_t>(std::clamp(tier, 1, 3) - 1)].fish;
	int total = 0;
	for (const Catch& row : fish) total += row.weight;
	int64_t pick = dice.whole(1, total);
	for (const Catch& row : fish)
		if ((pick -= row.weight) <= 0) return row.item;
	return fish.front().item;
}
