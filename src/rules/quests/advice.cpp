#include "rules/quests/advice.h"
#include <algorithm>
#include "core/text.h"
#include "rules/content/balance.h"
#include "rules/life/crafting.h"
#include "rules/life/fishing.h"
#include "rules/life/gathering.h"
#include "rules/life/pet.h"

namespace {

template <class T>
std::vector<const T*> pick(const Table<T>& table, const std::function<bool(const T&)>& wanted) {
	std::vector<const T*> found;
	for (const T& record : table)
		if (wanted(record)) found.push_back(&record);
	return found;
}

template <class T>
void by_level(std::vector<const T*>& records) {
	std::stable_sort(records.begin(), records.end(), [](const T* a, const T* b) { return a->req_level < b->req_level; });
}

template <class T>
void keep_first(std::vector<T>& list, size_t count) {
	count = std::max<size_t>(count, 1);
	if (list.size() > count) list.erase(list.begin() + static_cast<std::ptrdiff_t>(count), list.end());
}

// % of the slain that leave at least one, without luck
int64_t chance_of(const Drop& drop, const Monster& monster) {
	return round_half_away(clamp(drop.chance * Balance::mob_reward_mult(monster), 0, 1) * 100);
}

Advice::Ground ground_of(const Zone& zone, int level, const GameData& data) {
	Advice::Ground ground{&zone};
	for (const Monster& monster : data.monsters) {
		if (monster.zone != zone.id) continue;
		ground.low = ground.total == 0 ? monster.level : std::min(ground.low, monster.level);
		ground.high = std::max(ground.high, monster.level);
		ground.fit += monster.level >= level - 3 && monster.level <= level + 2;
		++ground.total;
	}
	return ground;
}

}  // namespace

std::vector<Advice::Ground> Advice::best_zones(int level, const GameData& data, size_t count) {
	std::vector<Ground> grounds;
	for (const Zone& zone : data.zones)
		if (const Ground ground = ground_of(zone, level, data); ground.total > 0) grounds.push_back(ground);
	std::stable_sort(grounds.begin(), grounds.end(), [](const Ground& a, const Ground& b) {
		const auto away = [](const Ground& ground) { return std::hypot(ground.zone->origin.x, ground.zone->origin.z); };
		return a.fit != b.fit ? a.fit > b.fit : away(a) < away(b);
	});
	keep_first(grounds, count);
	return grounds;
}

std::string_view Advice::danger_of(int level, int low, int high) {
	return high <= 0 ? "모름" : level + 5 < low ? "위험" : level >= high + 5 ? "쉬움" : "알맞음";
}

std::string Advice::warning(int level, const Vec3& at, const GameData& data) {
	constexpr double BEFORE = 16;  // m before a dangerous zone at which the player is warned
	for (const Zone& zone : data.zones) {
		if (flat_distance(at, zone.origin) > zone.radius + BEFORE) continue;
		const Ground ground = ground_of(zone, level, data);
		if (danger_of(level, ground.low, ground.high) == "위험") return fill("위험! %s 몬스터는 %d레벨부터다. 아직은 돌아서 가자!", zone.name, ground.low);
	}
	return "";
}

std::vector<const Item*> Advice::next_gear(int level, const Table<Item>& items, size_t count) {
	std::vector<const Item*> gear = pick<Item>(items, [&](const Item& item) {
		return item.req_level > level && (item.type == "weapon" || item.type == "armor" || item.type == "shield" || item.type == "accessory");
	});
	std::stable_sort(gear.begin(), gear.end(), [](const Item* a, const Item* b) {
		return a->req_level != b->req_level ? a->req_level < b->req_level : int64_t{a->atk} + a->def > int64_t{b->atk} + b->def;
	});
	keep_first(gear, count);
	return gear;
}

std::vector<GearSlot> Advice::empty_slots(const WornItems& worn) {
	std::vector<GearSlot> slots;
	for (const GearSlot slot : ALL_SLOTS)
		if (worn[slot].empty()) slots.push_back(slot);
	return slots;
}

std::vector<const Quest*> Advice::open_quests(int level, const Table<Quest>& quests, const Texts& completed, std::string_view active) {
	std::vector<const Quest*> open = pick<Quest>(quests, [&](const Quest& quest) {
		return !quest.repeatable && quest.req_level <= level && quest.id != active && !holds(completed, quest.id);
	});
	by_level(open);
	return open;
}

std::vector<std::string> Advice::job_line(const std::string& job, const Table<Job>& jobs) {
	constexpr size_t LONGEST = 8;
	std::vector<std::string> line;
	for (std::string id = job; !id.empty() && line.size() < LONGEST && !holds(line, id); id = jobs[id].base) line.push_back(id);
	return line;
}

Advice::Skills Advice::skills_for(int level, const Texts& jobs, const GameData& data) {
	const auto belongs = [&](const Skill& skill) { return holds(jobs, skill.job); };
	Skills skills{pick<Skill>(data.skills, [&](const Skill& skill) { return belongs(skill) && skill.req_level <= level; }),
	              pick<Skill>(data.skills, [&](const Skill& skill) { return belongs(skill) && skill.req_level > level; })};
	by_level(skills.now);
	by_level(skills.soon);
	return skills;
}

Advice::Shortfall Advice::craft_shortfall(const Character& who, const Recipe& recipe) {
	return {Crafting::lacking(recipe, who.inventory), std::max<int64_t>(0, recipe.gold - who.wallet.gold), std::max(0, recipe.req_level - who.state.level)};
}

std::vector<const Recipe*> Advice::used_in(const std::string& item, const Table<Recipe>& recipes) {
	std::vector<const Recipe*> uses = pick<Recipe>(recipes, [&](const Recipe& recipe) { return recipe.materials.has(item); });
	by_level(uses);
	return uses;
}

std::vector<Advice::Source> Advice::item_sources(const std::string& id, const GameData& data, const Gifts& gifts) {
	std::vector<Source> sources;
	const auto add = [&](std::string_view kind, std::string text) { sources.push_back({kind, std::move(text)}); };
	const Item& item = data.items[id];

	if (item.shop) add("상점", fill("마을 상점에서 %d골드에 판다", item.price));
	for (const Monster& monster : data.monsters)
		for (const Drop& drop : monster.drops)
			if (drop.item == id) add("사냥", fill("%s (Lv.%d)를 잡으면 %d%%", monster.name, monster.level, chance_of(drop, monster)));
	for (const Recipe& recipe : data.recipes) {
		if (recipe.result != id) continue;
		std::vector<std::string> materials;
		for (const auto& [material, count] : recipe.materials) materials.push_back(fill("%s x%d", data.items.name_of(material), count));
		add("제작", fill("%s Lv.%d · %d골드 · %s", Crafting::station_name(recipe.station), recipe.req_level, recipe.gold, join(materials, " · ")));
		sources.back().recipe = &recipe;
	}
	for (const Quest& quest : data.quests)
		if (const int64_t* count = quest.reward.items.find(id)) add("퀘스트", fill("«%s» 보상 x%d", quest.title.empty() ? quest.id : quest.title, *count));
	for (const DungeonDef& dungeon : data.dungeons)
		for (const ItemCount& prize : dungeon.reward)
			if (prize.item == id) add("던전", fill("%s를 깨면 x%d", dungeon.name, prize.count));
	for (const Item& seed : data.items)
		if (seed.type == "seed" && seed.crop == id) add("농사", fill("%s를 심으면 %d초 뒤에 %d개", seed.name, seed.grow, seed.yield));
	for (size_t tier = 0; tier < Fishing::waters().size(); ++tier)
		for (const Fishing::Catch& fish : Fishing::waters()[tier].fish)
			if (fish.item == id) add("낚시", fill("%s에서 낚인다 (%d단)", Fishing::waters()[tier].name, tier + 1));
	for (const Gathering::Source& source : Gathering::sources())
		for (const Gathering::Find& find : source.finds)
			if (find.item == id) add("채집", fill("%s 자리에서 캔다 (%d등급 자리부터)", source.place, find.tier));
	for (const PetSpecies& pet : Pet::species())
		if (pet.egg == id) add("펫알", fill("%s를 잡다 보면 아주 가끔 나온다", data.monsters.name_of(pet.monster)));
	for (const ItemCount& prize : gifts.roulette)
		if (prize.item == id) add("룰렛", fill("하루 한 번 룰렛에서 x%d", prize.count));
	for (const Achievement& achievement : data.achievements)
		if (const int64_t* count = achievement.reward.items.find(id)) add("업적", fill("업적 «%s» x%d", achievement.name, *count));
	if (gifts.tutorial == id) add("튜토리얼", "맨 처음 안내를 마치면 준다");
	return sources;
}
