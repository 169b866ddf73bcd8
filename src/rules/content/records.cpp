#include "rules/content/records.h"
#include <algorithm>
#include "core/text.h"

namespace {

constexpr std::string_view KEYS[KINDS] = {"items", "monsters", "quests", "skills", "jobs", "recipes",
                                          "wanderers", "guide", "zones", "npcs", "dungeons", "achievements"};

void common(Fields& f, Record& record) {
	f("name", record.name);
	f("desc", record.desc);
}

// Reads a range from a list of two numbers. When it is missing or empty the default stays; when it is reversed it is
// turned round.
void span(Fields& f, std::string_view key, Span& span) {
	std::vector<int64_t> both;
	f(key, both);
	if (both.empty()) return;
	for (int64_t& end : both) end = std::clamp<int64_t>(end, 0, 1'000'000'000'000);
	span = {std::min(both.front(), both.back()), std::max(both.front(), both.back())};
}

constexpr double FARTHEST = 20'000;  // m from the village; building what lies further away would never end

void colour_text(Fields& f, std::string_view key, Colour& colour) {
	std::string text;
	f(key, text);
	text = trim(text);
	if (is_html_colour(text)) read_colour(text, colour);
}

}  // namespace

std::string_view kind_key(Kind kind) { return KEYS[static_cast<size_t>(kind)]; }

std::optional<Kind> kind_of_key(std::string_view key) {
	const auto found = std::find(std::begin(KEYS), std::end(KEYS), key);
	if (found == std::end(KEYS)) return std::nullopt;
	return static_cast<Kind>(found - std::begin(KEYS));
}

bool is_html_colour(std::string_view text) {
	Colour ignored;
	return !text.empty() && text[0] == '#' && read_colour(text, ignored);
}

bool Monster::leaves(std::string_view item) const {
	return std::any_of(drops.begin(), drops.end(), [&](const Drop& drop) { return drop.item == item; });
}

bool Skill::tagged(std::string_view tag) const { return holds(tags, tag); }

// ---- the keys of each kind ---------------------------------------------------------------------

void fields(Fields& f, ItemCount& row) {
	f("item", row.item);
	f("count", row.count);
}

void fields(Fields& f, Reward& reward) {
	f("exp", reward.exp);
	f("gold", reward.gold);
	f("items", reward.items);
}

void fields(Fields& f, Item& item) {
	common(f, item);
	f("type", item.type);
	f("slot", item.slot);
	f("req_level", item.req_level);
	f("atk", item.atk);
	f("def", item.def);
	f("shape", item.shape);
	f("held_tone", item.held_tone);
	f("gear_shape", item.gear_shape);
	f("gear_tone", item.gear_tone);
	f("grade", item.grade);
	f("dur_max", item.dur_max);
	f("price", item.price);
	f("shop", item.shop);
	f("paid", item.paid);
	f("heal", item.heal);
	f("mana", item.mana);
	f("buff", item.buff);
	f("cure", item.cure);
	f("effect", item.effect);
	f("pet", item.pet);
	f("mount", item.mount);
	f("crop", item.crop);
	f("grow", item.grow);
	f("yield", item.yield);
}

void fields(Fields& f, Drop& drop) {
	f("item", drop.item);
	f("chance", drop.chance);
	span(f, "count", drop.count);
}

void fields(Fields& f, Monster& monster) {
	common(f, monster);
	f("level", monster.level);
	f("difficulty", monster.difficulty);
	f("boss", monster.boss);
	f("zone", monster.zone);
	f("hp", monster.hp);
	f("atk", monster.atk);
	f("poise", monster.poise);
	f("ai", monster.ai);
	f("range", monster.range);
	f("bolt_speed", monster.bolt_speed);
	f("charge_speed", monster.charge_speed);
	f("summons", monster.summons);
	f("summon_max", monster.summon_max);
	span(f, "gold", monster.gold);
	f("drops", monster.drops);
}

namespace {
struct Scale { double exp = 1, gold = 1; };
void fields(Fields& f, Scale& scale) {
	f("exp", scale.exp);
	f("gold", scale.gold);
}
}  // namespace

void fields(Fields& f, Quest& quest) {
	f("id", quest.id);
	f("giver", quest.giver);
	f("req_level", quest.req_level);
	f("type", quest.type);
	f("title", quest.title);
	f("dialogue", quest.dialogue);
	f("target", quest.target);
	f("count", quest.count);
	f("tier", quest.tier);
	f("reward", quest.reward);
	f("flag", quest.flag);
	f("repeatable", quest.repeatable);
	f("count_base", quest.count_base);
	Scale scale{quest.exp_scale, quest.gold_scale};
	f("reward_scale", scale);
	quest.exp_scale = scale.exp;
	quest.gold_scale = scale.gold;
}

void fields(Fields& f, Skill& skill) {
	f("id", skill.id);
	f("name", skill.name);
	f("job", skill.job);
	f("req_level", skill.req_level);
	f("power", skill.power);
	f("tags", skill.tags);
	f("source", skill.source);
}

void fields(Fields& f, UnlockRule& rule) {
	if (f.reads_nothing()) rule.type = "always";
	f("type", rule.type);
	f("all", rule.all);
	f("any", rule.any);
	f("flag", rule.flag);
	f("id", rule.id);
	f("item", rule.item);
	f("key", rule.key);
	f("hint", rule.hint);
	f("count", rule.count);
	f("level", rule.level);
}

void fields(Fields& f, JobCondition& condition) {
	f("type", condition.type);
	f("id", condition.id);
	f("skill", condition.skill);
	f("amount", condition.count);
	f("count", condition.count);
	f("level", condition.level);
	f("difficulty", condition.difficulty);
	f("how", condition.how);
	f("touch", condition.touch);
	f("desc", condition.desc);
}

void fields(Fields& f, Job& job) {
	common(f, job);
	f("tier", job.tier);
	f("base", job.base);
	f("req_level", job.req_level);
	f("growth", job.growth);
	f("hidden", job.hidden);
	f("unlock_by", job.unlock_by);
	f("condition", job.condition);
	f("unlocks", job.unlocks);
}

void fields(Fields& f, Recipe& recipe) {
	common(f, recipe);
	f("result", recipe.result);
	f("count", recipe.count);
	f("station", recipe.station);
	f("req_level", recipe.req_level);
	f("gold", recipe.gold);
	f("materials", recipe.materials);
}

void fields(Fields& f, Wanderer::Errand& errand) {
	f("item", errand.item);
	f("count", errand.count);
	f("line", errand.line);
}

void fields(Fields& f, Wanderer::Hidden& hidden) {
	fields(f, static_cast<Wanderer::Errand&>(hidden));
	f("title", hidden.title);
	f("reward_line", hidden.reward_line);
	f("flag", hidden.flag);
}

void fields(Fields& f, Wanderer& wanderer) {
	common(f, wanderer);
	f("hello", wanderer.hello);
	f("quests", wanderer.quests);
	f("hidden", wanderer.hidden);
	f("look", wanderer.look);
	f("voice", wanderer.voice);
	f("gender", wanderer.gender);
}

void fields(Fields& f, GuideChapter& chapter) {
	common(f, chapter);
	f("title", chapter.title);
	f("lines", chapter.lines);
	f("touch", chapter.touch);
	f("pad", chapter.pad);
}

void fields(Fields& f, Zone& zone) {
	common(f, zone);
	f("x", zone.origin.x);
	f("y", zone.origin.y);
	f("z", zone.origin.z);
	f("radius", zone.radius);
	colour_text(f, "color", zone.color);
	f("tex", zone.tex);
	f("grass", zone.grass);
	f("tree", zone.tree);
	f("rock", zone.rock);
	f("mobs", zone.mobs);
	f("dead", zone.dead);
	f("dungeon", zone.dungeon);
	// Whatever a record says, it must be possible to build the world from it, and quickly.
	for (double* at : {&zone.origin.x, &zone.origin.y, &zone.origin.z}) *at = clamp(*at, -FARTHEST, FARTHEST);
	zone.radius = clamp(zone.radius, 1, 300);
	for (int* count : {&zone.grass, &zone.tree, &zone.rock}) *count = std::clamp(*count, 0, 5000);
	std::optional<int> low, high;
	f("level_min", low);
	f("level_max", high);
	if (low && high) zone.levels = {*low, *high};
}

void fields(Fields& f, Npc& npc) {
	common(f, npc);
	f("role", npc.role);
	f("x", npc.pos.x);
	f("y", npc.pos.y);
	f("z", npc.pos.z);
	f("building", npc.building);
	f("look", npc.look);
	f("voice", npc.voice);
	f("gender", npc.gender);
	std::string services;
	f("services", services);
	for (const std::string& piece : split(services, ",")) {
		const std::string service = trim(piece);
		if (!service.empty()) add_once(npc.services, service);
	}
	if (npc.services.empty()) npc.services = {npc.role};
}

namespace {
struct MobRow { std::string monster; };
void fields(Fields& f, MobRow& row) { f("monster", row.monster); }
}  // namespace

void fields(Fields& f, DungeonDef& dungeon) {
	common(f, dungeon);
	f("rooms", dungeon.rooms);
	f("entrance_side", dungeon.entrance_side);
	f("zone", dungeon.zone);
	f("x", dungeon.x);
	f("z", dungeon.z);
	for (double* at : {&dungeon.x, &dungeon.z}) *at = clamp(*at, -FARTHEST, FARTHEST);
	std::vector<MobRow> mobs;
	f("mobs", mobs);
	for (const MobRow& row : mobs)
		if (!row.monster.empty()) dungeon.mobs.push_back(row.monster);
	f("boss", dungeon.boss);
	f("boss_kills", dungeon.boss_kills);
	f("hidden", dungeon.hidden);
	f("reveal_night", dungeon.reveal_night);
	f("reveal_clear", dungeon.reveal_clear);
	f("key_item", dungeon.key_item);
	f("level_min", dungeon.level_min);
	f("reward", dungeon.reward);
	f("reward_gold", dungeon.reward_gold);
	colour_text(f, "wall_color", dungeon.wall_color);
	colour_text(f, "accent_color", dungeon.accent_color);
	f("floor_tex", dungeon.floor_tex);
}

void fields(Fields& f, Achievement& achievement) {
	common(f, achievement);
	f("kind", achievement.kind);
	f("target", achievement.target);
	f("count", achievement.count);
	f("hidden", achievement.hidden);
	f("reward", achievement.reward);
	f("title", achievement.title);
}

// ---- what the table of keys can't say ----------------------------------------------------------

namespace {

// A record without a name is called by its id.
void finish(Record& record) { if (record.name.empty()) record.name = record.id; }
void finish(Achievement& achievement) { if (achievement.name.empty()) achievement.name = "?"; }

// In the JSON, an empty object means "no condition".
void settle(Job& job, const Json& json) {
	if (json["unlock_by"].members().empty()) job.unlock_by.reset();
	if (json["condition"].members().empty()) job.condition.reset();
}
void settle(Wanderer& wanderer, const Json& json) { if (json["hidden"].members().empty()) wanderer.hidden.reset(); }
template <class T> void settle(T&, const Json&) {}

void lost(Item& item) { item.type = "material"; item.desc = "(사라진 물건)"; }
void lost(Monster& monster) { monster.hp = 1; monster.atk = 0; monster.desc = "(사라진 몬스터)"; }
void lost(Quest& quest) { quest.type = "collect"; quest.title = quest.id; quest.dialogue = "(사라진 퀘스트)"; }
void lost(Skill& skill) { skill.job = "none"; skill.power = 0; skill.source = "(사라진 스킬)"; }
void lost(Job& job) { job.tier = 0; job.desc = "(사라진 직업)"; }
void lost(Recipe&) {}
void lost(Wanderer& wanderer) { wanderer.hello = "…"; }
void lost(GuideChapter& chapter) { chapter.title = chapter.id; chapter.lines = {"(사라진 설명)"}; }
void lost(Zone& zone) { zone.color = colour("#70ad59"); }
void lost(Npc& npc) { npc.services = {npc.role}; }
void lost(DungeonDef&) {}
void lost(Achievement& achievement) { achievement.desc = "(사라진 업적)"; }

}  // namespace

template <class T>
T read_record(const std::string& id, const Json& json) {
	T record = from_json<T>(json);
	record.id = id;
	settle(record, json);
	finish(record);
	return record;
}

template <class T>
T placeholder(const std::string& id) {
	T record;
	record.id = record.name = id;
	record.desc = "(사라진 것)";
	record.missing = true;
	lost(record);
	return record;
}

#define KIND_OF_RECORD(T) \
	template T read_record<T>(const std::string&, const Json&); \
	template T placeholder<T>(const std::string&);
KIND_OF_RECORD(Item)
KIND_OF_RECORD(Monster)
KIND_OF_RECORD(Quest)
KIND_OF_RECORD(Skill)
KIND_OF_RECORD(Job)
KIND_OF_RECORD(Recipe)
KIND_OF_RECORD(Wanderer)
KIND_OF_RECORD(GuideChapter)
KIND_OF_RECORD(Zone)
KIND_OF_RECORD(Npc)
KIND_OF_RECORD(DungeonDef)
KIND_OF_RECORD(Achievement)
#undef KIND_OF_RECORD
