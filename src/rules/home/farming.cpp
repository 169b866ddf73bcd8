#include "rules/home/farming.h"
#include <algorithm>
#include "core/geometry.h"
#include "rules/home/building.h"

namespace {

double speed(const Crop& crop, double rate) { return std::max(Farming::SLOWEST, crop.rate > 0 ? crop.rate : rate); }

// A damaged save may hold any time at all. Below 0 when the clock was set back after planting.
double age(const Crop& crop, int64_t now) { return static_cast<double>(now) - static_cast<double>(crop.at); }

}  // namespace

std::string Farming::key_of(Cell cell) { return fill("%d,%d", cell.x, cell.z); }

Farming::Cell Farming::cell_of_key(std::string_view key) {
	const std::vector<std::string> parts = split(key, ",");
	int64_t x = 0, z = 0;
	if (parts.size() != 2 || !read_whole(parts[0], x) || !read_whole(parts[1], z)) return {};
	return {static_cast<int>(x), static_cast<int>(z)};
}

bool Farming::is_seed(const Item& item) { return item.type == "seed"; }

std::vector<std::string> Farming::seeds_in_bag(const Inventory& bag, const Table<Item>& items) {
	std::vector<std::string> seeds;
	for (const auto& row : bag)
		if (is_seed(items[row.first])) seeds.push_back(row.first);
	std::sort(seeds.begin(), seeds.end());
	return seeds;
}

int64_t Farming::grow_seconds(const Item& seed, double rate) {
	return std::max<int64_t>(1, rounded(std::max(1, seed.grow) / std::max(SLOWEST, rate)));
}

int Farming::stage_of(const Crop& crop, const Item& seed, int64_t now, double rate) {
	return static_cast<int>(clamp(age(crop, now) / static_cast<double>(grow_seconds(seed, speed(crop, rate))) * STAGES, 0, STAGES - 1));
}

int64_t Farming::seconds_left(const Crop& crop, const Item& seed, int64_t now, double rate) {
	return std::max<int64_t>(0, saturated(static_cast<double>(grow_seconds(seed, speed(crop, rate))) - age(crop, now)));
}

void Farming::set_right(Land& land, int64_t now) {
	for (auto& row : land.crops) row.second.at = std::min(row.second.at, now);
}

Farming::Work Farming::plant(Character& who, Land& land, Cell cell, const Item& seed, int64_t now, double rate) {
	if (!is_seed(seed)) return {refuse("그건 씨앗이 아니야.")};
	if (who.inventory.count(seed.id) < 1) return {refuse("%s가 없어. 상점에서 사자.", seed.name)};
	if (land.crops.has(key_of(cell))) return {refuse("여긴 이미 심었어.")};
	const std::string* floor = land.blocks.find(Building::key_of({cell.x, 0, cell.z}));
	if ((floor && Building::parse_value(*floor).kind->solid) || Building::step_in(land.blocks, cell.x, cell.z)) return {refuse("거긴 이미 블록이 있어.")};

	who.take(seed.id);
	land.crops[key_of(cell)] = {seed.id, now, std::max(SLOWEST, rate)};
	return {ok(), seed.id, seed.name, 1};
}

bool Farming::take_back(Character& who, Land& land, Cell cell, int64_t now) {
	constexpr double MOMENT = 10;  // s
	const Crop* crop = land.crops.find(key_of(cell));
	if (!crop || !(age(*crop, now) >= 0 && age(*crop, now) < MOMENT)) return false;
	who.inventory.add(crop->seed);
	land.crops.erase(key_of(cell));
	return true;
}

Farming::Work Farming::harvest(Character& who, Land& land, Cell cell, const Table<Item>& items, int64_t now, double rate) {
	const Crop* crop = land.crops.find(key_of(cell));
	if (!crop) return {refuse("여긴 심은 게 없어.")};
	const Item& seed = items[crop->seed];
	if (const int64_t left = seconds_left(*crop, seed, now, rate); left > 0) return {refuse("아직 덜 자랐어. %d초 더!", left)};

	land.crops.erase(key_of(cell));
	if (seed.crop.empty()) return {ok(), "", seed.name, 0};
	const int64_t count = std::max(1, seed.yield);
	who.inventory.add(seed.crop, count);
	return {ok(), seed.crop, items.name_of(seed.crop), count};
}
