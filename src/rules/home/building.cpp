#include "rules/home/building.h"

#include <algorithm>
#include <charconv>

#include "rules/home/farming.h"

namespace {

using Building::Blocks, Building::Cell, Building::BlockKind, Building::Blueprint, Building::HALF, Building::HEIGHT;

constexpr Colour FIRE{1.0, 0.62, 0.28}, LAMP{1.0, 0.84, 0.52}, TORCH{1.0, 0.66, 0.3};

constexpr BlockKind ALL[] = {
	// id       name         category     picture      tint                      shape       turns  solid  light
	{"plank",    "나무 판자", "wall",      "plank",     {0.72, 0.55, 0.35},       "",         false, true,  {}},
	{"log",      "통나무",    "wall",      "bark",      {0.6, 0.45, 0.3},         "",         false, true,  {}},
	{"stone",    "돌벽",      "wall",      "stonewall", {0.82, 0.8, 0.76},        "",         false, true,  {}},
	{"roof",     "지붕",      "wall",      "roof",      {0.86, 0.52, 0.44},       "",         false, true,  {}},
	{"thatch",   "짚",        "wall",      "thatch",    {0.9, 0.78, 0.46},        "",         false, true,  {}},
	{"glass",    "유리창",    "wall",      "",          {0.6, 0.8, 0.92, 0.45},   "",         false, true,  {}},
	{"dirt",     "흙바닥",    "wall",      "dirt",      {0.8, 0.72, 0.6},         "",         false, true,  {}},
	{"bed",      "침대",      "furniture", "plank",     {0.8, 0.36, 0.38},        "bed",      true,  true,  {}},
	{"table",    "탁자",      "furniture", "plank",     {0.68, 0.5, 0.32},        "table",    false, true,  {}},
	{"chair",    "의자",      "furniture", "plank",     {0.62, 0.45, 0.3},        "chair",    true,  true,  {}},
	{"shelf",    "책장",      "furniture", "plank",     {0.55, 0.4, 0.28},        "shelf",    true,  true,  {}},
	{"chest",    "궤짝",      "furniture", "plank",     {0.7, 0.52, 0.3},         "chest",    true,  true,  {}},
	{"stove",    "화덕",      "furniture", "stonewall", {0.62, 0.6, 0.58},        "stove",    false, true,  FIRE},
	{"rug",      "양탄자",    "furniture", "",          {0.66, 0.24, 0.28},       "rug",      true,  false, {}},
	{"lamp",     "등불",      "furniture", "",          {1.0, 0.86, 0.55},        "lamp",     false, false, LAMP},
	{"pot",      "화분",      "decor",     "",          {0.74, 0.42, 0.3},        "pot",      false, false, {}},
	{"painting", "액자",      "decor",     "",          {0.86, 0.74, 0.44},       "painting", true,  false, {}},
	{"fence",    "울타리",    "decor",     "bark",      {0.58, 0.44, 0.3},        "fence",    true,  true,  {}},
	{"stairs",   "계단",      "decor",     "plank",     {0.7, 0.54, 0.34},        "stairs",   true,  true,  {}},
	{"door",     "문",        "decor",     "plank",     {0.64, 0.46, 0.28},       "door",     true,  false, {}},
	{"banner",   "깃발",      "decor",     "",          {0.78, 0.2, 0.22},        "banner",   true,  false, {}},
	{"torch",    "횃불",      "decor",     "",          {1.0, 0.7, 0.32},         "torch",    true,  false, TORCH},
};
constexpr int COUNT = std::size(ALL);

constexpr Blueprint BLUEPRINTS[] = {
	{"hut",   "작은 오두막", 5, 5, 3, "plank", "thatch", "dirt"},
	{"cabin", "통나무집",    7, 6, 4, "log",   "roof",   "plank"},
	{"stone", "돌집",        9, 7, 5, "stone", "roof",   "plank"},
};

int turns(int64_t rot) { return static_cast<int>(positive_mod(rot, Building::ROTATIONS)); }

bool solid_at(const Blocks& blocks, Cell cell) {
	const std::string* value = blocks.find(Building::key_of(cell));
	return value && Building::parse_value(*value).kind->solid;
}

// The cell in front of a door that is turned like this.
Cell outward(int rot) {
	constexpr Cell STEPS[] = {{0, 0, -1}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}};
	return STEPS[turns(rot)];
}

// A crop on the lowest layer takes up its cell like a block; else a floor could be built over it.
bool sown(const Land& land, Cell cell) { return cell.y == 0 && land.crops.has(Farming::key_of({cell.x, cell.z})); }

}  // namespace

std::span<const BlockKind> Building::kinds() { return ALL; }
int Building::wrapped(int64_t index) { return static_cast<int>(positive_mod(index, COUNT)); }

const BlockKind& Building::kind_by_id(std::string_view id) {
	for (const BlockKind& kind : ALL)
		if (kind.id == id) return kind;
	return ALL[0];
}

std::string_view Building::category_name(std::string_view category) {
	for (const Category& row : CATEGORIES)
		if (row.id == category) return row.name;
	return category;
}

int Building::next_category(int pick) {
	pick = wrapped(pick);
	const std::string_view now = ALL[pick].category;
	while (ALL[pick].category == now) pick = wrapped(pick + 1);
	return pick;
}

std::string Building::key_of(Cell cell) {
	char text[40];  // called for each cell of a house: quicker than fill()
	char* at = text;
	for (const int part : {cell.x, cell.y, cell.z}) {
		if (at != text) *at++ = ',';
		at = std::to_chars(at, std::end(text), part).ptr;
	}
	return {text, at};
}

std::optional<Cell> Building::cell_of_key(std::string_view key) {
	int parts[3] = {};
	const char *at = key.data(), *const end = at + key.size();
	for (int i = 0; i < 3; ++i) {
		if (i > 0 && (at == end || *at++ != ',')) return {};
		const auto [rest, error] = std::from_chars(at, end, parts[i]);
		if (error != std::errc()) return {};
		at = rest;
	}
	const Cell cell{parts[0], parts[1], parts[2]};
	if (at != end || !in_bounds(cell)) return {};
	return cell;
}

Cell Building::to_cell(const Vec3& local) {
	const Vec3 cell = glm::clamp(glm::floor(local), Vec3{-1e6}, Vec3{1e6});
	return {static_cast<int>(cell.x), static_cast<int>(cell.y), static_cast<int>(cell.z)};
}

bool Building::in_bounds(Cell cell) {
	return cell.y >= 0 && cell.y < HEIGHT && cell.x >= -HALF && cell.x < HALF && cell.z >= -HALF && cell.z < HALF;
}

Building::Block Building::parse_value(std::string_view value) {
	const size_t at = value.find('@');
	int64_t rot = 0;
	if (at != value.npos && !read_whole(value.substr(at + 1), rot)) rot = 0;
	const BlockKind& kind = kind_by_id(value.substr(0, at));
	return {&kind, kind.rotates ? turns(rot) : 0};
}

std::string Building::make_value(const BlockKind& kind, int rot) {
	rot = kind.rotates ? turns(rot) : 0;
	return rot == 0 ? kind.id : fill("%s@%d", kind.id, rot);
}

std::vector<Building::Placed> Building::placed(const Blocks& blocks) {
	std::vector<Placed> all;
	all.reserve(std::min(blocks.size(), MAX_BLOCKS));
	for (const auto& [key, value] : blocks) {
		if (all.size() == MAX_BLOCKS) break;
		if (const std::optional<Cell> cell = cell_of_key(key)) all.push_back({parse_value(value), *cell});
	}
	return all;
}

// ---- single blocks -----------------------------------------------------------------------------

Building::Edit Building::place(Land& land, Cell cell, const BlockKind& kind, int rot) {
	if (!in_bounds(cell)) return {refuse("내 땅 밖에는 못 지어.")};
	if (land.blocks.has(key_of(cell))) return {refuse("거긴 이미 블록이 있어.")};
	if (sown(land, cell)) return {refuse("여긴 이미 심었어.")};
	if (land.blocks.size() >= MAX_BLOCKS) return {refuse("블록을 너무 많이 썼어 (%d개까지).", MAX_BLOCKS)};

	const std::string value = make_value(kind, rot);
	land.blocks[key_of(cell)] = value;
	return {ok(), cell, parse_value(value)};
}

Building::Edit Building::remove(Land& land, Cell cell) {
	const std::string* value = land.blocks.find(key_of(cell));
	if (!value) return {refuse("거긴 부술 게 없어.")};
	const Edit edit{ok(), cell, parse_value(*value)};
	land.blocks.erase(key_of(cell));
	return edit;
}

Building::Aim Building::aim(const Blocks& blocks, const Vec3& from, const Vec3& way, double reach) {
	Cell cell = to_cell(from);
	int* const at[3] = {&cell.x, &cell.y, &cell.z};
	double next[3], gap[3];  // m along the ray to the next cell's wall on each axis, and from one wall to the one after it
	for (int axis = 0; axis < 3; ++axis) {
		const double speed = std::max(std::abs(way[axis]), 1e-9);
		const double into = from[axis] - std::floor(from[axis]);
		next[axis] = (way[axis] > 0 ? 1 - into : into) / speed;
		gap[axis] = 1 / speed;
	}
	while (true) {
		const int axis = next[0] < next[1] ? (next[0] < next[2] ? 0 : 2) : next[1] < next[2] ? 1 : 2;
		if (next[axis] > reach) return {{}, cell};
		const Cell before = cell;
		*at[axis] += way[axis] > 0 ? 1 : -1;
		next[axis] += gap[axis];
		if (before.y >= 0 && cell.y < 0) return {{}, before};
		if (blocks.has(key_of(cell))) return {cell, before};
	}
}

// ---- whole houses ------------------------------------------------------------------------------

std::span<const Blueprint> Building::blueprints() { return BLUEPRINTS; }

const Blueprint& Building::blueprint_by_id(std::string_view id) {
	for (const Blueprint& house : BLUEPRINTS)
		if (house.id == id) return house;
	return BLUEPRINTS[0];
}

Blocks Building::blueprint_blocks(const Blueprint& house, int rot) {
	const int hw = house.w / 2, hd = house.d / 2;
	Blocks blocks;
	const auto put = [&](int x, int y, int z, std::string_view id, int own_rot = 0) {
		for (int turn = turns(rot); turn > 0; --turn) x = std::exchange(z, x) * -1;
		const BlockKind& kind = kind_by_id(id);
		if (in_bounds({x, y, z})) blocks[key_of({x, y, z})] = make_value(kind, own_rot + rot);
	};

	for (int x = -hw; x <= hw; ++x)
		for (int z = -hd; z <= hd; ++z) put(x, 0, z, house.floor);

	for (int y = 1; y < house.h; ++y)
		for (int x = -hw; x <= hw; ++x)
			for (int z = -hd; z <= hd; ++z) {
				const bool side = std::abs(x) == hw, front = std::abs(z) == hd;
				if (!side && !front) continue;
				if (x == 0 && z == hd && y <= 2) {
					if (y == 1) put(x, y, z, "door", 2);  // the door is two blocks high, so there is no block above it
				} else {
					put(x, y, z, side && std::abs(z) == 1 && y == 2 ? "glass" : house.wall);
				}
			}

	const int ridge = std::min(hd, house.h);
	for (int step = 0; step <= ridge; ++step)
		for (int z = -hd + step; z <= hd - step; ++z)
			for (int x = -hw; x <= hw; ++x)
				if (step == ridge || std::abs(z) == hd - step) put(x, house.h + step, z, house.roof);

	put(-hw + 1, 1, -hd + 1, "bed");
	put(hw - 1, 1, -hd + 1, "table");
	put(hw - 1, 1, -hd + 2, "chair", 2);
	put(0, 1, -hd + 1, "lamp");
	return blocks;
}

Building::House Building::blueprint_place(Land& land, const Blueprint& house, int rot) {
	const Blocks blocks = blueprint_blocks(house, rot);
	const auto taken = std::count_if(blocks.begin(), blocks.end(), [&](const auto& row) {
		return land.blocks.has(row.first) || sown(land, cell_of_key(row.first).value_or(Cell{}));
	});
	if (taken > 0) return {refuse("거기엔 이미 지은 게 있어. 빈 자리에서 해 봐 (%d칸 겹침).", taken)};
	if (land.blocks.size() + blocks.size() > MAX_BLOCKS) return {refuse("블록을 너무 많이 썼어 (%d개까지). 조금 부수고 다시 해 봐.", MAX_BLOCKS)};

	House built;
	for (const auto& [key, value] : blocks) {
		land.blocks[key] = value;
		built.keys.push_back(key);
	}
	return built;
}

int Building::blueprint_undo(Land& land, const Texts& keys, const Blueprint& house, int rot) {
	const Blocks blocks = blueprint_blocks(house, rot);
	OrderedMap<bool> ours;
	for (const std::string& key : keys)
		if (blocks.has(key)) ours[key] = true;

	Blocks left;  // makes a new map in one go: removing blocks one by one would search the whole map each time
	left.reserve(land.blocks.size());
	for (const auto& [key, value] : land.blocks)
		if (!ours.has(key) || value != *blocks.find(key)) left[key] = value;
	const size_t gone = land.blocks.size() - left.size();
	land.blocks = std::move(left);
	return static_cast<int>(gone);
}

// ---- bodies ------------------------------------------------------------------------------------

bool Building::body_free(const Blocks& blocks, int x, int z) { return !solid_at(blocks, {x, 1, z}) && !solid_at(blocks, {x, 2, z}); }

bool Building::has_step(const Blocks& blocks, const Placed& door) {
	const Cell out = outward(door.rot);
	const auto is_open = [&](int y) { return !blocks.has(key_of({door.cell.x + out.x, y, door.cell.z + out.z})); };
	return std::string_view(door.kind->id) == "door" && door.cell.y == 1 && is_open(0) && is_open(1);
}

bool Building::step_in(const Blocks& blocks, int x, int z) {
	const std::vector<Placed> all = placed(blocks);
	return std::any_of(all.begin(), all.end(), [&](const Placed& door) {
		const Cell out = outward(door.rot);
		return door.cell.x + out.x == x && door.cell.z + out.z == z && has_step(blocks, door);
	});
}

Building::Arrival Building::arrival_cell(const Blocks& blocks) {
	if (blocks.empty()) return {};
	const auto arrive = [&](int x, int z, double yaw = 0) { return Arrival{{x, 1, z}, yaw, solid_at(blocks, {x, 0, z}) ? 1.0 : 0.0}; };

	const Placed* door = nullptr;
	const std::vector<Placed> all = placed(blocks);
	for (const Placed& block : all) {
		if (std::string_view(block.kind->id) != "door") continue;
		const Cell step = outward(block.rot);
		if (!body_free(blocks, block.cell.x + step.x, block.cell.z + step.z)) continue;
		if (!door || key_of(block.cell) < key_of(door->cell)) door = &block;
	}
	if (door) {
		const Cell step = outward(door->rot);
		Arrival    to   = arrive(door->cell.x + step.x, door->cell.z + step.z, std::atan2(double(-step.x), double(-step.z)));  // negated as whole numbers: a -0.0 would make atan2 answer the opposite direction
		if (has_step(blocks, *door)) to.lift = 1;
		return to;
	}

	for (int ring = 0; ring < HALF; ++ring)
		for (int z = -ring; z <= ring; ++z)
			for (int x = -ring; x <= ring; ++x)
				if (std::max(std::abs(x), std::abs(z)) == ring && body_free(blocks, x, z)) return arrive(x, z);
	return arrive(0, 0);
}
