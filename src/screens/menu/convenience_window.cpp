// Short cuts, and advice: where to hunt, what to wear next, how to come by a thing, what can be made, what lies ahead.
#include "rules/character/surroundings.h"
#include "rules/combat/combat.h"
#include "rules/content/balance.h"
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/land/village_buildings.h"
#include "rules/life/crafting.h"
#include "rules/life/roulette.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "rules/quests/advice.h"
#include "rules/quests/job_system.h"
#include "rules/settings/platform.h"
#include "rules/travel/map_data.h"
#include "screens/menu/album.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/words.h"

#include <algorithm>

namespace {

using Rows::List, Rows::note, Rows::heading;

constexpr Page::Tab ITEM_TABS[] = {{"weapon", "무기"}, {"armor", "방어구"}, {"shield", "방패"}, {"accessory", "장신구"}, {"potion", "물약"}, {"food", "음식"},
                                   {"material", "재료"}, {"seed", "씨앗"}, {"fish", "물고기"}, {"tool", "도구"}, {"egg", "알"}};

std::string type_name(const std::string& type) {
	for (auto& tab : ITEM_TABS)
		if (tab.key == type) return std::string(tab.label);
	return type;
}

std::string slot_name(GearSlot slot) {
	constexpr const char* NAMES[] = {"무기", "머리", "몸", "장갑", "신발", "보조손", "장신구", ""};
	return NAMES[size_t(slot)];
}

std::string level_text(int low, int high) {
	std::string text = MapData::level_text(low, high);
	return text.empty() ? "레벨 모름" : text;
}

// "1.2km 북동쪽": how far from the village
std::string away(const Vec3& at) { return MapData::distance_text(std::hypot(at.x, at.z)) + " " + MapData::compass({at.x, at.z}); }

Advice::Gifts gifts() {
	Advice::Gifts all{.tutorial = Tutorial::REWARD_ITEM};
	for (auto& slot : Roulette::slots())
		if (*slot.item) all.roulette.push_back({slot.item, slot.count});
	return all;
}

Page page(std::string title, std::function<List(const Page::Asked&)> rows) { return {.title = std::move(title), .rows = std::move(rows)}; }

Page item_page(const Desk& desk, const std::string& id);

// ---- who lives in the village

void lead_to(const Desk& desk, const Npc& npc) {
	constexpr double FACE_TO_FACE = 4;  // m
	auto*      house = VillageBuildings::of_npc(npc.id);
	const Vec3 at    = house ? house->to_world(house->npc_spot) : npc.pos;
	desk.windows.close();
	guide_to(desk, {.id = npc.id, .name = npc.name, .at = {at.x, at.z}, .near = FACE_TO_FACE});
}

Page village_page(const Desk& desk) {
	return page("마을 사람들", [&desk](const Page::Asked&) {
		List trades, others;
		for (auto& npc : desk.game.data.npcs) {
			std::vector<std::string> offers;
			for (auto& service : npc.services) offers.push_back(service_label(service));
			(npc.services == std::vector<std::string>{"quest"} ? others : trades).push_back({
				.text = fill("%s — %s", npc.name, join(offers, " · ")), .value = "길 안내", .press = [&desk, &npc] { lead_to(desk, npc); }});
		}
		trades.insert(trades.end(), others.begin(), others.end());
		trades.push_back(Rows::back(desk, convenience_window));
		return trades;
	});
}

// ---- how one stands

List status_rows(const Desk& desk) {
	const GameData& data = desk.game.data;
	const Player&   who  = desk.game.player;
	List rows;
	auto zones = Advice::best_zones(who.level(), data, 1);
	if (zones.empty()) rows.push_back(note("[여기서 사냥해]  갈 만한 곳을 못 찾았다. (자료 없음: zones.json)"));
	for (auto& ground : zones)
		rows.push_back(note(fill("[여기서 사냥해]  %s   마을에서 %s (x=%d, z=%d)\n내 레벨에 맞는 몹 %d종 · %s", ground.zone->name, away(ground.zone->origin),
		                         ground.zone->origin.x, ground.zone->origin.z, ground.fit, Advice::danger_of(who.level(), ground.low, ground.high))));

	auto gear = Advice::next_gear(who.level(), data.items, 1);
	if (gear.empty()) rows.push_back(note("[다음 목표]  더 좋은 장비가 없다. 다 모았다!"));
	for (const Item* item : gear) {
		rows.push_back(note(fill("[다음 목표]  Lv.%d → %s%s%s", item->req_level, item->name, item->atk > 0 ? fill(" (공격 %d)", item->atk) : "", item->def > 0 ? fill(" (방어 %d)", item->def) : "")));
		for (auto& source : Advice::item_sources(item->id, data, gifts())) rows.push_back(note(fill("    %s — %s", source.kind, source.text), Tok::INK_SUB));
		rows.push_back(Rows::to(desk, fill("↳ %s 자세히 보기", item->name), [id = item->id](const Desk& desk) { return item_page(desk, id); }));
	}

	const ActiveQuest& quest = who.active_quest;
	auto open = Advice::open_quests(who.level(), data.quests, who.state.completed_quests, quest.id);
	if (!quest.empty()) rows.push_back(note(fill("[지금 하는 중]  %s", quest.title.empty() ? quest.id : quest.title)));
	std::vector<std::string> titles;
	for (size_t i = 0; i < std::min<size_t>(3, open.size()); i++) titles.push_back(open[i]->title);
	rows.push_back(note("[받아 둘 퀘스트]  " + (titles.empty() ? "지금은 없다. 레벨을 더 올려 보자." : join(titles, " · "))));

	auto skills = Advice::skills_for(who.level(), who.state.job, data).soon;
	rows.push_back(note(skills.empty() ? "[배울 스킬]  더 배울 게 없다." : fill("[배울 스킬]  Lv.%d 에 「%s」 — %s", skills.front()->req_level, skills.front()->name, skills.front()->source)));

	std::vector<std::string> bare;
	for (GearSlot slot : Advice::empty_slots(who.equipment)) bare.push_back(slot_name(slot));
	rows.push_back(note("[갈아입을 것]  " + (bare.empty() ? "일곱 칸 다 찼다. 훌륭해!" : join(bare, " · ") + " 칸이 비어 있다")));
	return rows;
}

// ---- where to hunt

List zone_rows(const Desk& desk, const Zone& zone) {
	const GameData& data = desk.game.data;
	int level = desk.game.player.level(), low = 0, high = 0;
	std::vector<const Monster*> monsters;
	for (auto& monster : data.monsters)
		if (monster.zone == zone.id) monsters.push_back(&monster);
	std::stable_sort(monsters.begin(), monsters.end(), [](auto* a, auto* b) { return a->level < b->level; });
	if (!monsters.empty()) low = monsters.front()->level, high = monsters.back()->level;

	List rows{heading(fill("%s   마을에서 %s   (x=%d, z=%d)   내 레벨엔 %s", level_text(low, high), away(zone.origin), zone.origin.x, zone.origin.z, Advice::danger_of(level, low, high)))};
	if (!zone.dungeon.empty()) rows.push_back(note("※ 여기는 던전이다 — 들어가는 조건(레벨·열쇠)이 따로 있다."));
	rows.push_back({.text = "[여기로 길 안내]", .press = [&desk, &zone] {
		desk.windows.close();
		guide_to(desk, {zone.id, zone.name, {zone.origin.x, zone.origin.z}});
	}});
	if (monsters.empty()) rows.push_back(note("여기는 아직 준비 중이다 — 몹이 하나도 없다."));
	Texts drops;
	for (auto* monster : monsters) {
		rows.push_back({.state = Page::Row::Note, .text = fill("Lv.%-3d %s   체력 %d · 공격 %d · 돈 %d~%d%s", monster->level, monster->name, Balance::mob_hp(*monster), monster->atk, monster->gold.low, monster->gold.high, monster->boss ? "   ★보스" : ""), .monster = monster->id});
		for (auto& drop : monster->drops) add_once(drops, data.items.name_of(drop.item));
	}
	if (!drops.empty()) rows.push_back(note("[여기서 나오는 물건]  " + join(drops, " · ")));
	return rows;
}

Page zones_page(const Desk& desk) {
	return page("사냥터", [&desk](const Page::Asked&) {
		int  level = desk.game.player.level();
		List rows;
		for (auto& ground : Advice::best_zones(level, desk.game.data, 99)) {
			const Zone& zone = *ground.zone;
			rows.push_back(Rows::to(desk, fill("%s%s   %s   %s   몹 %d종   [%s]%s", rows.empty() ? "[추천] " : "", zone.name, level_text(ground.low, ground.high), away(zone.origin),
			                                   ground.total, Advice::danger_of(level, ground.low, ground.high), zone.dungeon.empty() ? "" : "   ※던전 — 들어가는 조건이 있다"),
			                        [&zone](const Desk& desk) {
				return page(zone.name, [&desk, &zone](const Page::Asked&) {
					List rows = zone_rows(desk, zone);
					rows.push_back(Rows::back(desk, zones_page));
					return rows;
				});
			}));
		}
		if (rows.empty()) rows.push_back(note("갈 만한 곳이 없다. (자료 없음: zones.json / monsters.json)"));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	});
}

// ---- things

std::string summary(const Item& item) {
	std::vector<std::string> parts;
	if (item.req_level > 0) parts.push_back(fill("Lv.%d", item.req_level));
	if (item.atk > 0) parts.push_back(fill("공격 %d", item.atk));
	if (item.def > 0) parts.push_back(fill("방어 %d", item.def));
	if (item.heal > 0) parts.push_back(fill("회복 %d", item.heal));
	parts.push_back(fill("%d골드", item.price));
	return join(parts, " · ");
}

Page items_page(const Desk& desk) {
	return {
		.title = "아이템 찾기",
		.tabs  = {std::begin(ITEM_TABS), std::end(ITEM_TABS)},
		.field = "찾기 — 이름을 쳐 봐",
		.rows  = [&desk](const Page::Asked& asked) {
			const Player& who = desk.game.player;
			bool&         fit = desk.memory.only_my_level;
			std::vector<const Item*> found;
			for (auto& item : desk.game.data.items)
				if (item.type == asked.tab && (Rows::hit(item.name, asked.text) || Rows::hit(item.id, asked.text)) && (!fit || item.req_level <= who.level())) found.push_back(&item);
			std::stable_sort(found.begin(), found.end(), [](auto* a, auto* b) { return std::pair(a->req_level, a->price) < std::pair(b->req_level, b->price); });

			List rows{{.text = fill("[%s] 내 레벨에 맞는 것만 보기", fit ? "O" : " "), .press = [&fit] { fit = !fit; }}};
			rows.push_back(note(fill("%d개 찾았다.", found.size())));
			if (found.empty()) rows.push_back(note("없다. 다른 종류를 눌러 보거나 찾기 칸을 비워 보자."));
			for (const Item* item : found) {
				int64_t count = who.count_of(item->id);
				auto    row   = Rows::to(desk, fill("%s   %s%s", item->name, summary(*item), count > 0 ? fill("   (가방에 %d개)", count) : ""), [id = item->id](const Desk& desk) { return item_page(desk, id); });
				row.item      = item->id;
				rows.push_back(std::move(row));
			}
			rows.push_back(Rows::back(desk, convenience_window));
			return rows;
		},
	};
}

void add_making(const Desk& desk, const Recipe& recipe, const std::string& text, List& rows) {
	const GameData& data = desk.game.data;
	const Player&   who  = desk.game.player;
	auto            less = Advice::craft_shortfall(who, recipe);
	rows.push_back(note("├ 만드는 법  " + text));
	for (auto& [id, need] : recipe.materials) {
		int64_t missing = less.missing.get(id, 0);
		const Item* material = data.items.find(id);
		rows.push_back(note(fill("    %s x%d  (가방에 %d개%s)", material ? material->name : "자료 없음: " + id, need, who.count_of(id), missing > 0 ? fill(" — %d개 모자람", missing) : "")));
		if (missing <= 0) continue;
		auto ways = Advice::item_sources(id, data, gifts());
		if (ways.empty()) rows.push_back(note(fill("        └ 얻는 길을 못 찾았다 (자료 없음: %s)", id), Tok::INK_SUB));
		for (size_t i = 0; i < std::min<size_t>(2, ways.size()); i++) rows.push_back(note(fill("        └ %s — %s", ways[i].kind, ways[i].text), Tok::INK_SUB));
	}
	if (less.gold > 0) rows.push_back(note(fill("    돈이 %d골드 모자라다", less.gold)));
	if (less.levels > 0) rows.push_back(note(fill("    레벨이 %d 모자라다", less.levels)));
	if (less.can()) rows.push_back(note("    ● 지금 만들 수 있다!", Tok::GOOD));
}

List item_rows(const Desk& desk, const Item& item) {
	const GameData& data = desk.game.data;
	std::vector<std::string> spec{fill("%s · 등급%d", type_name(item.type), item.grade)};
	if (GearSlot slot = Equipment::slot_of(item); slot != GearSlot::None) spec.push_back(slot_name(slot) + " 칸");
	if (item.atk > 0) spec.push_back(fill("공격 +%d", item.atk));
	if (item.def > 0) spec.push_back(fill("방어 +%d", item.def));
	if (item.heal > 0) spec.push_back(fill("회복 %d", item.heal));
	if (item.req_level > 0) spec.push_back(fill("필요 레벨 %d", item.req_level));
	spec.push_back(fill("값 %d골드", item.price));

	List rows{{.state = Page::Row::Note, .text = "├ 스펙  " + join(spec, " · "), .item = item.id}};
	if (!item.desc.empty()) rows.push_back(note("    " + item.desc));
	rows.push_back(note(fill("    가방에 %d개 있다", desk.game.player.count_of(item.id))));
	auto ways = Advice::item_sources(item.id, data, gifts());
	bool made = false;
	for (auto& way : ways)
		if (way.recipe) add_making(desk, *way.recipe, way.text, rows), made = true;
	if (!made) rows.push_back(note("├ 만드는 법  만들 수 없는 물건이다"));
	rows.push_back(note("├ 얻는 법"));
	if (ways.empty()) rows.push_back(note(fill("    얻는 길이 하나도 없다. (자료 구멍: %s)", item.id)));
	for (auto& way : ways) rows.push_back(note(fill("    %s — %s", way.kind, way.text)));
	auto uses = Advice::used_in(item.id, data.recipes);
	if (!uses.empty()) rows.push_back(note("└ 이걸로 만들 수 있는 것"));
	for (const Recipe* recipe : uses) {
		auto row = Rows::to(desk, fill("%s (Lv.%d)", data.items.name_of(recipe->result), recipe->req_level), [id = recipe->result](const Desk& desk) { return item_page(desk, id); });
		row.item = recipe->result;
		rows.push_back(std::move(row));
	}
	return rows;
}

Page item_page(const Desk& desk, const std::string& id) {
	const Item* item = desk.game.data.items.find(id);
	return page(item ? item->name : "아이템", [&desk, item, id](const Page::Asked&) {
		List rows = item ? item_rows(desk, *item) : List{note("자료 없음: " + id)};
		rows.push_back(Rows::to(desk, "← 아이템 찾기로", items_page));
		rows.push_back(Rows::to(desk, "← 메뉴로", convenience_window));
		return rows;
	});
}

// ---- what can be made

Page making_page(const Desk& desk) {
	return page("만들기", [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		bool&           only = desk.memory.only_makeable;
		List rows{{.text = fill("[%s] 지금 만들 수 있는 것만 보기", only ? "O" : " "), .press = [&only] { only = !only; }}};
		for (std::string_view station : {"smith", "tanner", "alchemist"}) {
			std::vector<std::pair<const Recipe*, Advice::Shortfall>> recipes;
			for (auto& recipe : data.recipes) {
				if (recipe.station != station) continue;
				auto less = Advice::craft_shortfall(who, recipe);
				if (!only || less.can()) recipes.push_back({&recipe, less});
			}
			std::stable_sort(recipes.begin(), recipes.end(), [](auto& a, auto& b) { return a.first->req_level < b.first->req_level; });
			rows.push_back(heading(fill("[%s]  %d개", Crafting::station_name(station), recipes.size())));
			if (recipes.empty()) rows.push_back(note("  여기서 지금 만들 수 있는 게 없다."));
			for (auto& [recipe, less] : recipes) {
				size_t      all  = recipe->materials.size();
				std::string tail = less.can() ? "● 만들 수 있다" : less.levels > 0 ? fill("Lv.%d 부터", recipe->req_level)
				                   : fill("재료 %d/%d · 돈 %d/%d", all - less.missing.size(), all, std::min(who.wallet.gold, recipe->gold), recipe->gold);
				auto row = Rows::to(desk, fill("%s (Lv.%d)   %s", data.items.name_of(recipe->result), recipe->req_level, tail), [id = recipe->result](const Desk& desk) { return item_page(desk, id); });
				row.item = recipe->result;
				rows.push_back(std::move(row));
			}
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	});
}

// ---- skills, jobs, quests

Page skills_page(const Desk& desk) {
	return page("스킬", [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		auto line   = Advice::job_line(who.state.job, data.jobs);
		auto skills = Advice::skills_for(who.level(), who.state.job, data);
		List rows;
		std::vector<std::string> names;
		for (auto& job : line) names.push_back(data.jobs.name_of(job));
		if (line.size() > 1) rows.push_back(note("내 직업 줄기: " + join(names, " ← ")));
		auto add = [&](const std::vector<const Skill*>& list) {
			for (auto* skill : list) rows.push_back(note(fill("  Lv.%-3d %s   힘 %d   ← %s", skill->req_level, skill->name, skill->power, skill->source)));
		};
		rows.push_back(heading(fill("[내가 배운 것]  %d개", skills.now.size())));
		add(skills.now);
		rows.push_back(heading(fill("[앞으로 배울 것]  %d개", skills.soon.size())));
		add(skills.soon);
		rows.push_back(heading("[다른 직업 것도 구경]"));
		Counts others;
		for (auto& skill : data.skills)
			if (!holds(line, skill.job) && skill.job != "none") others[skill.job]++;
		for (auto& [job, count] : others) rows.push_back(note(fill("  %s — %d개", data.jobs.name_of(job), count)));
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	});
}

Page jobs_page(const Desk& desk) {
	return page("직업", [&desk](const Page::Asked&) {
		const GameData& data = desk.game.data;
		const Player&   who  = desk.game.player;
		auto&           from = JobSystem::TIER_LEVELS;
		List rows{heading(fill("지금 직업: %s   ·   1차 Lv.%d · 2차 Lv.%d · 3차 Lv.%d", data.jobs.name_of(who.state.job), from[1], from[2], from[3]))};
		for (int tier = 1; tier <= 3; tier++) {
			int left = from[tier] - who.level();
			rows.push_back(heading(fill("[%d차 전직 — Lv.%d 부터]%s", tier, from[tier], left > 0 ? fill("   (아직 %d레벨 더)", left) : "")));
			for (auto& job : data.jobs) {
				if (job.tier != tier) continue;
				if (job.hidden && !JobSystem::is_unlocked(who, job)) {
					rows.push_back(note("  ??? (숨은 직업) — " + JobSystem::unlock_hint(job), Tok::INK_SUB));
					continue;
				}
				rows.push_back(note(fill("  %s — %s", job.name, job.desc)));
				if (!job.condition) continue;
				auto        way = JobSystem::progress(who.state, job.condition);
				std::string how = JobSystem::how_to(job);
				if (desk.game.platform.mobile) how = Words::for_touch(how);
				rows.push_back(note(fill("      조건: %s (%d/%d)\n      방법: %s", job.condition->desc, way.have, way.need, how), Tok::INK_SUB));
			}
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	});
}

Page quests_page(const Desk& desk) {
	return page("할 일 (퀘스트)", [&desk](const Page::Asked&) {
		const GameData&    data  = desk.game.data;
		const Player&      who   = desk.game.player;
		const ActiveQuest& quest = who.active_quest;
		auto open = Advice::open_quests(who.level(), data.quests, who.state.completed_quests, quest.id);
		List rows;
		if (!quest.empty()) rows.push_back(heading(fill("[지금 하는 중]  %s", quest.title.empty() ? quest.id : quest.title)));
		rows.push_back(heading(fill("지금 받을 수 있는 것 %d개 · 이미 깬 것 %d개", open.size(), who.state.completed_quests.size())));
		if (open.empty()) rows.push_back(note("지금은 없다. 레벨을 더 올리면 새 부탁이 생긴다."));
		for (const Quest* one : open) {
			std::string giver = QuestLog::resolve_giver(one->giver);
			const Npc*  npc   = data.npcs.find(giver);
			std::string place = npc ? fill("   %s (x=%d, z=%d)", npc->name, npc->pos.x, npc->pos.z) : giver.empty() ? "" : "   자료 없음: " + giver;
			rows.push_back(note(fill("  Lv.%-3d %s%s\n      보상: 경험치 %d · %d골드", one->req_level, one->title, place, one->reward.exp, one->reward.gold)));
			if (npc) rows.push_back({.text = fill("        ↳ %s 에게 길 안내", npc->name), .press = [&desk, npc] { lead_to(desk, *npc); }});
		}
		rows.push_back(Rows::back(desk, convenience_window));
		return rows;
	});
}

// ---- the hub

Page::Row land_row(const Desk& desk) {
	auto lands = my_lands(desk);
	if (lands.empty()) return note("[내 땅]  아직 없어 — 들판의 «빈 땅 팝니다» 팻말에서 살 수 있어");
	if (lands.size() > 1) return Rows::to(desk, fill("[내 땅으로 가기]  내 땅 %d곳 — 눌러서 고르기", lands.size()), warp_window);
	const Warp::Destination& land = lands.front();
	if (land.here) return note(fill("[내 땅]  «%s» — 지금 여기야!", land.name));
	if (!desk.surroundings.no_warp.empty()) return note("[내 땅]  지금은 못 가 — " + desk.surroundings.no_warp);
	return {.text = fill("[내 땅으로 가기]  «%s»", land.name), .press = [&desk, id = land.id] {
		desk.windows.close();
		desk.wishes.warp_requested(id);
	}};
}

}  // namespace

Page convenience_window(const Desk& desk) {
	return page("편의기능", [&desk](const Page::Asked&) {
		Player&   who      = desk.game.player;
		Platform& platform = desk.game.platform;
		const Job* job     = desk.game.data.jobs.find(who.state.job);
		List rows{heading(fill("Lv.%d · %s · 공격 %d · 방어 %d · 가진 돈 %d골드", who.level(), job ? job->name : "초보자", who.attack_power(), who.defense_power(), who.wallet.gold)), land_row(desk)};
		auto status = [](const Desk& desk) {
			return page("지금 내 수준", [&desk](const Page::Asked&) {
				List rows = status_rows(desk);
				rows.push_back(Rows::back(desk, convenience_window));
				return rows;
			});
		};
		rows.push_back(Rows::to(desk, std::string(platform.hint("[순간이동]  가 본 사냥터·던전으로 (H)", "[순간이동]  가 본 사냥터·던전으로")), warp_window));
		rows.push_back(Rows::to(desk, fill("[오늘의 할 일]  %s", tasks_summary(desk.game)), tasks_window));
		rows.push_back(Rows::to(desk, "[출석]  하루 접속 보상 · 도장판", attendance_window));
		rows.push_back(Rows::to(desk, fill("[사진첩]  찰칵 찍고 넘겨 보기 (%d / %d장)", Album(desk.game.folders).count(), Album::MOST), album_window));
		rows.push_back(Rows::to(desk, "[내 수준]  지금 뭘 하면 되는지 알려 줘", status));
		rows.push_back(Rows::to(desk, "[사냥터]  어디서 사냥하지?", zones_page));
		rows.push_back(Rows::to(desk, "[마을]    상점 · 대장간 · 전직, 누구한테 가지?", village_page));
		rows.push_back(Rows::to(desk, "[아이템]  스펙 · 만드는 법 · 얻는 법", items_page));
		rows.push_back(Rows::to(desk, "[만들기]  뭐가 몇 개 모자란지", making_page));
		rows.push_back(Rows::to(desk, "[스킬]    내가 배울 것", skills_page));
		rows.push_back(Rows::to(desk, "[직업]    전직하는 법", jobs_page));
		rows.push_back(Rows::to(desk, "[할 일]   퀘스트", quests_page));
		rows.push_back(Rows::to(desk, "[조작법]  키와 이야기", guide_window));
		rows.push_back(Rows::to(desk, "[메뉴]    같이 놀기 · 길드 · 펫, 다 모여 있음", menu_hub));
		rows.push_back({.text = fill("[설정]    화면 밝기 : %s  (눌러서 바꾸기)", Platform::brightness_name(platform.brightness)), .press = [&platform] { platform.cycle_brightness(); }});
		rows.push_back({.text = fill("[설정]    좌표 늘 보기 : %s", who.state.show_coord ? "켬" : "끔"), .press = [&who] { who.state.show_coord = !who.state.show_coord; }});
		if (const Destination& to = desk.memory.destination; !to.name.empty())
			rows.push_back({.text = fill("[안내 중] «%s» — 눌러서 그만두기", to.name), .press = [&desk] { guide_to(desk, {}); }});
		return rows;
	});
}
