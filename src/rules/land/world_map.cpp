#include "rules/land/world_map.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/content/game_data.h"

namespace {

constexpr int    HOME_RINGS       = 2;  // rings below this belong to the village
constexpr double HIGH_RADIUS      = 44.0;
constexpr double HEALING_RADIUS   = 38.0;

using Names = std::vector<const char*>;

const Names FIELD_NAMES = {"불타는 벌판", "메아리 협곡", "검은 자갈밭", "무너진 성터", "안개 언덕",
                           "소금 사막", "얼음 고원", "가시덤불 지대", "번개 맞은 들", "잊힌 무덤가"};
const Names HEAL_NAMES  = {"잔잔호수", "달빛 여울", "구름 낚시터", "고요한 못",
                           "반딧불 늪가", "별빛 개울", "따뜻한 웅덩이", "노을 호수"};
const Names WILD_NAMES  = {"바람 부는 들판", "토끼풀 들판", "민들레 벌판", "허허벌판",
                           "억새 들판", "뻥 뚫린 초원", "돌멩이 들판", "새참 들판"};

const Names PREFIXES = {"", "", "", "바람의", "달빛", "안개 낀", "햇살 든", "이슬 맺힌", "그늘진",
                        "메아리치는", "별 보이는", "노을 진", "서늘한", "조용한", "오래된", "숨은", "넓은"};
const Names SUFFIXES = {"", "", "", "", "마루", "터", "골", "자리", "언저리"};

const Names COMPASS = {"동", "북동", "북", "북서", "서", "남서", "남", "남동"};  // counter-clockwise from east

std::string pick(const Names& names, const char* seed, Chunk chunk) {
	return names[size_t(StableHash::fnv31(fill(seed, chunk.x, chunk.z))) % names.size()];
}

double radius_of(const std::string& kind) {
	return kind == "high_field" ? HIGH_RADIUS : kind == "wild" ? 0.0 : HEALING_RADIUS;
}

}  // namespace

int distance(Chunk a, Chunk b) { return std::max(std::abs(a.x - b.x), std::abs(a.z - b.z)); }

Chunk WorldMap::chunk_of(double x, double z) { return {int(std::floor(x / CHUNK)), int(std::floor(z / CHUNK))}; }
Vec3  WorldMap::chunk_center(Chunk chunk) { return {(chunk.x + 0.5) * CHUNK, 0, (chunk.z + 0.5) * CHUNK}; }

std::vector<Chunk> WorldMap::chunks_around(Chunk center, int rings) {
	std::vector<Chunk> all;
	for (int dz = -rings; dz <= rings; dz++)
		for (int dx = -rings; dx <= rings; dx++) all.push_back({center.x + dx, center.z + dz});
	return all;
}

std::string WorldMap::compass_of(Chunk chunk) {
	if (chunk == Chunk{}) return "";
	double eighths = std::atan2(double(-chunk.z), double(chunk.x)) / (PI / 4);
	return COMPASS[size_t(std::lround(eighths) + 8) % 8];
}

std::string WorldMap::field_label(Chunk chunk) {
	if (distance(chunk, {}) <= 1 && chunk.x <= 0 && chunk.z <= 0) return "마을 들판";  // four squares meet in the village
	return fill("들판 — 마을 %s %d칸", compass_of(chunk), ring(chunk));
}

int WorldMap::sector_spot(Chunk chunk) {
	int         r     = ring(chunk);
	int         spot  = 0;
	std::string there = compass_of(chunk);
	for (int x = -r; x <= r; x++) {
		int step = std::abs(x) == r ? 1 : std::max(1, 2 * r);  // of the columns between the first and the last, only both ends belong to the ring
		for (int z = -r; z <= r; z += step) {
			if (Chunk{x, z} == chunk) return spot;
			if (compass_of({x, z}) == there) spot++;
		}
	}
	return spot;
}

std::string WorldMap::place_name(Chunk chunk, const std::string& kind, int level) {
	const Names& pool = kind == "high_field" ? FIELD_NAMES : kind == "healing" ? HEAL_NAMES : WILD_NAMES;
	std::string name   = pick(pool, "durung:name:%d:%d", chunk);
	std::string prefix = pick(PREFIXES, "durung:name-pre:%d:%d", chunk);
	std::string suffix = pick(SUFFIXES, "durung:name-suf:%d:%d", chunk);
	std::string toward = compass_of(chunk);

	if (!prefix.empty()) name = prefix + " " + name;
	if (!suffix.empty()) name += " " + suffix;
	if (!toward.empty()) name = fill("%s · %s %d-%d", name, toward, ring(chunk), sector_spot(chunk) + 1);
	if (kind == "high_field") name = fill("%s (Lv.%d)", name, level);
	return name;
}

void WorldMap::reserve_area(Vec3 center, double radius) {
	double reach = radius + HIGH_RADIUS + 8.0;
	for (Chunk chunk : chunks_around(chunk_of(center.x, center.z), int(std::ceil(reach / CHUNK)) + 1))
		if (flat_distance(chunk_center(chunk), center) < reach) _reserved.insert(chunk);
}

void WorldMap::pin_site(Chunk chunk, const std::string& kind) {
	if (!kind.empty() && kind != "home") _pins[chunk] = kind;
}

bool WorldMap::livable(Chunk chunk) const {
	if (!habitable) return true;
	auto [known, fresh] = _livable.try_emplace(chunk, false);
	if (fresh) known->second = habitable(chunk_center(chunk));
	return known->second;
}

MapSite WorldMap::site_for(Chunk chunk) const {
	MapSite site{.center = chunk_center(chunk), .chunk = chunk};
	int     away = ring(chunk);
	if (away < HOME_RINGS) return site;

	auto pin = _pins.find(chunk);
	if (pin == _pins.end() && is_reserved(chunk)) return site;
	if (pin == _pins.end() && !livable(chunk)) {
		site.kind = "unlivable";
		return site;
	}

	int64_t seed = StableHash::fnv31(fill("durung:%d:%d", chunk.x, chunk.z));
	int     roll = int(seed % 10);
	site.kind   = pin != _pins.end() ? pin->second : roll < 4 ? "high_field" : roll < 9 ? "healing" : "wild";
	site.level  = std::clamp(20 + (away - HOME_RINGS) * 18 + int(seed / 10 % 3) * 6, 20, 100);
	site.radius = radius_of(site.kind);
	site.name   = place_name(chunk, site.kind, site.level);
	return site;
}

std::vector<const Monster*> WorldMap::pick_monsters(const Table<Monster>& monsters, int level, size_t count) {
	std::vector<const Monster*> picked;
	for (auto& monster : monsters)
		if (!monster.boss) picked.push_back(&monster);
	std::stable_sort(picked.begin(), picked.end(),
	                 [&](auto* a, auto* b) { return std::abs(a->level - level) < std::abs(b->level - level); });
	picked.resize(std::min(picked.size(), count));
	return picked;
}
