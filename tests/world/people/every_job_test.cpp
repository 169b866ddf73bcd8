// Reaches every job by what its condition asks for, as the game itself counts it; then the job master lets the
// character take it. For open first jobs the test does all of it. For others it sets the counters to one less than is
// needed, and does only the last step.
#include "../dungeon/delver.h"

#include <gtest/gtest.h>

#include "rules/combat/skill_fusion.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/land/village_buildings.h"
#include "rules/people/wanderers.h"
#include "rules/quests/job_system.h"
#include "rules/quests/trial_gauge.h"
#include "rules/travel/warp.h"
#include "world/social/duel_bot.h"

namespace {

struct Seeker : Delver {
	Seeker() : Delver("rabbit_den", {.size = {640, 400}}) {}  // with a window: one must see the gauge run

	// ---- who comes, and with what
	void begin(const Job& job) {
		w.hud.windows.close();
		who.reset_all();
		who.state.name   = "나그네";
		who.state.level  = job.req_level;
		who.state.job    = job.base;
		who.state.growth = game.data.jobs[job.base].growth;
		who.state.clock  = GameTime::DAY_SECONDS * 2.2;  // by day
		who.wallet.gold  = 100000;
		who.learn_default_skills();
		const Item* best = nullptr;
		for (auto& item : game.data.items)
			if (item.type == "weapon" && item.shape == "sword" && item.req_level <= job.req_level && (!best || item.atk > best->atk)) best = &item;
		who.add_item(best ? best->id : "wooden_club");
		who.equip_item(best ? best->id : "wooden_club");
		std::vector<const Item*> armour;
		for (auto& item : game.data.items)
			if (item.type == "armor" && item.req_level <= job.req_level) armour.push_back(&item);
		std::sort(armour.begin(), armour.end(), [](auto* a, auto* b) { return a->def < b->def; });
		for (auto* item : armour) who.add_item(item->id), who.equip_item(item->id);
		who.add_item("potion_large", 50);
		who.refresh_hp(true);
		toasts.clear();
		run(5);
	}
	void lend(std::string_view counter, int64_t up_to) { who.state.stats[std::string(counter)] = up_to; }

	// ---- among people
	void stand_by(const Node& somebody, double ahead) {
		const Vec3 at = somebody.world_at() + forward_minus_z(somebody.turn().y) * ahead;
		w.warps.go({at.x, body.world_at().y > 30 ? 2 : somebody.world_at().y + 0.3, at.z}, Warp::face_yaw(at, somebody.world_at()), false);
		run(40);
	}
	void ask_for_job() {
		for (double ahead : {1.8, -1.8}) {  // he may be looking at the wall of the hall
			w.hud.windows.close();
			stand_by(*w.villagers.find("job_master"), ahead);
			press(Key::Enter);
			if (contains(w.hud.windows.title(), "전직")) break;
		}
		if (contains(w.hud.windows.title(), "무엇을")) choose("전직하기");  // when the player stands behind him, he asks what they want, since they could also pick his pocket
	}
	void stop_gauge(const char* id) {  // waits until the marker is in the middle, as a player sees it
		const auto& gauge = TrialGauge::info(id);
		const double opened = pressed_at;
		do {
			run(1);
			ui.layout();
			ui.draw();
		} while (std::abs(TrialGauge::pos(gauge, game.clock.seconds() - opened) - 0.5) > 0.03);
		press(Key::Enter);
	}
	std::string read(std::string_view words) const {  // the line on the screen that has them
		std::string found;
		std::function<void(const Element&)> look = [&](const Element& in) {
			if (!in.visible) return;
			auto* row = dynamic_cast<const Button*>(&in);
			if (row && contains(*row->text, words)) found = *row->text;
			for (auto& child : in.children()) look(*child);
		};
		for (auto& layer : ui.layers()) look(*layer);
		return found;
	}

	// ---- fights
	MonsterBody& rabbit() {
		if (far_from(game.data.zones["rabbit_meadow"].origin) > 40) w.warps.go(w.stage.terrain.snap(game.data.zones["rabbit_meadow"].origin, 1), 0, false), run(60);
		for (int i = 0; i < 1000; i++) {
			if (MonsterBody* found = prey()) return *found;
			run(6);
		}
		std::abort();
	}
	void slay(int64_t most = 1) {  // that many
		for (int64_t since = who.state.stat("kills"); who.state.stat("kills") < since + most;) fight(rabbit());
		input.push(key_up(Key::W));
		run(2);
	}
	// Walks round the monster while it winds up, because it can't turn then.
	void strike_from_behind(std::string_view counter) {
		for (int64_t before = who.state.stat(counter); who.state.stat(counter) == before;) {
			MonsterBody& one = rabbit();
			if (far_from(one.world_at()) > 2.5) walk_to(one.world_at(), 2);
			if (!one.winding_up()) {
				run(1);
				continue;
			}
			const Vec3 at = one.world_at() - one.facing() * 1.3;
			body.warp_to(at, Warp::face_yaw(at, one.world_at()));
			face(one.world_at());
			click();
			run(20);
		}
	}
	// Strikes only when the blow will hit: no blow may miss in this trial.
	void strike_surely(const MonsterBody& monster) {
		face(monster.world_at());
		const bool comes = (monster.winding_up() && monster.intent().left < 0.08) || (monster.charging() && far_from(monster.world_at()) < 4);
		if (comes && !body.is_rolling()) input.tap(Key::E);
		const bool near = body.attacks.nearest_monster() && far_from(monster.world_at()) < 2;
		input.push(near ? key_up(Key::W) : key_down(Key::W));
		if (near && body.attacks.ready()) click();
		run(3);
	}
};

// ---- the last step toward each condition

void answer_quiz(Seeker& s, const JobCondition& condition) {
	s.ask_for_job();
	ASSERT_TRUE(s.choose("물리 문제 풀기"));
	ASSERT_TRUE(s.choose(condition.difficulty >= 5 ? "[어려움" : condition.difficulty >= 3 ? "[보통" : "[쉬움"));
	const std::string question = s.read("몇");
	std::vector<int64_t> numbers;
	for (size_t i = 0; i < question.size(); i++) {
		if (!std::isdigit(question[i]) || (i > 0 && std::isdigit(question[i - 1]))) continue;
		const int64_t number = std::atoll(&question[i]);
		if (number != 1 || !contains(question.substr(i), "1초에")) numbers.push_back(number);
	}
	ASSERT_EQ(numbers.size(), 2u) << question;
	const bool divides = contains(question, "뛰었다") || contains(question, "일률");
	ASSERT_TRUE(s.choose(fill(")  %d ", divides ? numbers[0] / numbers[1] : numbers[0] * numbers[1]))) << question;
	EXPECT_TRUE(s.heard("정답!")) << question;
	s.press(Key::Escape);
}

void cast(Seeker& s, const std::function<bool(const LearnedSkill&)>& wanted) {
	for (size_t i = 0; i < s.who.skills.size() && !wanted(*s.who.current_skill()); i++) s.press(Key::Tab, 2);
	ASSERT_TRUE(wanted(*s.who.current_skill()));
	for (int i = 0; i < 1000 && s.who.current_skill_cd() > 0; i++) s.run(6), s.who.tick(0.1);
	s.press(Key::Q, 20);
}
void cast(Seeker& s, std::string_view kind) {
	cast(s, [kind](const LearnedSkill& skill) { return Player::skill_kind(skill.tags) == kind; });
}

void rob(Seeker& s, const JobCondition&) {
	for (auto& [id, villager] : s.w.villagers.all()) {  // tries one after the other, until one whose pocket wasn't tried today looks the other way
		if (s.who.state.steal_days.has(id)) continue;
		s.stand_by(*villager, -1.6);
		s.press(Key::Enter);
		if (contains(s.w.hud.windows.title(), "무엇을") && s.choose("소매치기")) break;
		s.w.hud.windows.close();
	}
	s.stop_gauge("steal");
	EXPECT_TRUE(s.heard("주머니에서")) << join(s.toasts, "\n");
}

void win_duel(Seeker& s, const JobCondition&) {
	for (auto& [id, villager] : s.w.villagers.all()) {
		if (!DuelBot::agrees(villager->npc_name)) continue;
		s.stand_by(*villager, 1.8);
		break;
	}
	s.press(Key::P, 150);
	for (int i = 0; i < 3000 && !s.heard("결투에서"); i++) {
		MonsterBody* bot = nullptr;
		for (auto& one : s.w.monsters.all())
			if (one && one->belongs == MonsterBody::ToDuel && !one->dead()) bot = one.get();
		if (s.who.hp * 2 < s.who.hp_max) s.input.tap(Key::Num3);
		bot ? s.fight(*bot) : s.run(6);
	}
	s.input.push(key_up(Key::W));
	EXPECT_TRUE(s.heard("결투에서 이겼다!")) << join(s.toasts, "\n");
}

void rescue(Seeker& s, const JobCondition&) {
	s.rabbit();
	s.run(60);  // until today's fallen adventurer has been put where they lie
	for (Node* node : s.w.scene.group("npc")) {
		auto* npc = node->as<NpcBody>();
		if (npc && npc->role == "fallen" && npc->land == "rabbit_meadow") s.stand_by(*npc, 1.5);
	}
	s.press(Key::Enter);
	ASSERT_TRUE(s.choose("[물약을")) << join(s.toasts, "\n");
}

void apply_to_party(Seeker& s, const JobCondition&) {
	const VillageBuilding& hall = VillageBuildings::hall();
	s.w.warps.go(hall.to_world(VillageBuildings::NOTICE_BOARD + Vec3{0, hall.pod + 1, 1.6}), {}, false);
	s.run(40);
	s.press(Key::F);
	ASSERT_TRUE(s.choose("[파티 모집")) << join(s.toasts, "\n");
	ASSERT_TRUE(s.choose("[지원]"));
	s.press(Key::Escape);
}

void fuse(Seeker& s, const JobCondition&) {
	s.press(Key::K);
	ASSERT_TRUE(s.choose("○ "));
	ASSERT_TRUE(s.choose("○ "));
	ASSERT_TRUE(s.choose("[융합!]"));
	s.press(Key::Up);
	ASSERT_TRUE(s.choose("[융합!]"));  // yes, really
	s.press(Key::Escape);
}

void grow(Seeker& s, const JobCondition&) {  // gives the character one more level, and with it the skills of that level
	s.who.state.exp = Leveling::exp_to_next(s.who.state.level) - 1;
	s.slay();
}

// ---- trials

void help_wanderer(Seeker& s, const std::string& id) {
	const Wanderer& wanderer = *s.game.data.wanderers.find(id);
	for (auto& errand : wanderer.quests) s.who.add_item(errand.item, errand.count);
	s.who.add_item(wanderer.hidden->item, wanderer.hidden->count);
	MapSite lake;
	for (int ring = 1; ring < 20 && lake.kind != "healing"; ring++)
		for (Chunk chunk : WorldMap::chunks_around({}, ring))
			if (MapSite site = s.w.map.site_for(chunk); lake.kind != "healing" && site.kind == "healing" && Wanderers::who(chunk, s.game.data.wanderers)->id == id) lake = site;
	ASSERT_EQ(lake.kind, "healing") << id;
	s.w.warps.go(lake.center + Vec3{0, 2, lake.radius * 0.6}, {}, false);
	NpcBody* body = nullptr;
	for (int i = 0; i < 200 && !body; i++) {
		s.run(6);
		for (Node* node : s.w.scene.group("npc"))
			if (auto* npc = node->as<NpcBody>(); npc && npc->land == fill("%d:%d", lake.chunk.x, lake.chunk.z)) body = npc;
	}
	ASSERT_TRUE(body) << id;
	for (int talk = 0; talk < 12 && !s.who.state.flags.is(wanderer.hidden->flag); talk++) {
		s.stand_by(*body, 1.8);
		s.press(Key::Enter);
	}
	EXPECT_TRUE(s.who.state.flags.is(wanderer.hidden->flag)) << join(s.toasts, "\n");
	s.press(Key::Enter);  // goes on to what the traveller says next
}

void shoot_apples(Seeker& s) {
	s.ask_for_job();
	ASSERT_TRUE(s.choose("궁수 시험"));
	for (int i = 0; i < TrialGauge::APPLE_NEED; i++) s.stop_gauge("apple");
}

void choose_romance(Seeker& s) {
	help_wanderer(s, "runaway_knight");
	for (int i = 0; i < 3; i++) ASSERT_TRUE(s.choose("낭만 —")) << join(s.toasts, "\n");
}

// Takes the hardest dungeon that fits the level, and goes straight to its boss. `cast_kind`: the kind of skill to use
// between the blows.
void beat_boss(Seeker& s, int level, std::string_view cast_kind = "") {
	const DungeonDef* dungeon = nullptr;
	for (auto& one : s.game.data.dungeons)
		if (!one.hidden && one.level_min <= level && (!dungeon || one.level_min > dungeon->level_min)) dungeon = &one;
	s.look_at(*dungeon);
	s.w.warps.go(s.before_the_door(6), {}, false);
	s.run(60);
	while (!Dungeon::boss_door_open(*dungeon, s.who.state)) Dungeon::add_kill(s.who.state, dungeon->id);
	s.run(60);
	for (auto& way : s.layout.corridors)
		if (way.to == s.layout.boss_room()) s.w.warps.go(s.place(way.x, way.z, 1.3), {}, false);
	s.run(30);
	bool sung = false;
	for (int i = 0; i < 6000 && !Dungeon::is_cleared(s.who.state, dungeon->id) && s.who.hp > 0; i++) {
		MonsterBody* boss = nullptr;
		for (auto& one : s.w.monsters.all())
			if (one && one->data.id == dungeon->boss && !one->dead()) boss = one.get();
		if (!boss) {
			s.run(6);
			continue;
		}
		if (s.who.hp * 2 < s.who.hp_max) s.input.tap(Key::Num3);
		if (!cast_kind.empty() && s.far_from(boss->world_at()) < 3 && (!sung || s.who.current_skill_cd() <= 0)) cast(s, cast_kind), sung = true;
		s.strike_surely(*boss);
	}
	s.input.push(key_up(Key::W));
	s.run(10);
	EXPECT_TRUE(Dungeon::is_cleared(s.who.state, dungeon->id)) << dungeon->id << " at level " << level << "\n" << join(s.toasts, "\n");
}

const std::map<std::string, void (*)(Seeker&)> TRIALS = {
	{"apple_shot", shoot_apples},
	{"romance_over_efficiency", choose_romance},
	{"no_miss_run", [](Seeker& s) { beat_boss(s, 5); }},
	{"unseen_dungeon", [](Seeker& s) {
		s.who.state.growth = 20;  // makes the character strong: this trial needs a skilled player, and the test isn't one
		for (int visit = 0; visit < 20 && !holds(s.who.state.trials, "unseen_dungeon"); visit++) {
			s.w.warps.go(Village::REVIVE_POINT);  // another run
			s.run(120);
			s.who.state.flags.erase("dungeon_clear_rabbit_den");
			beat_boss(s, 5);
		}
	}},
	{"final_stage", [](Seeker& s) { beat_boss(s, 5, "buff"); }},
	{"eclipse_night", [](Seeker& s) {
		s.who.state.clock = ((GameTime::ECLIPSE_DAY - 1) + Daylight::t_of_hour(22)) * GameTime::DAY_SECONDS;
		beat_boss(s, 5, "debuff");
	}},
};

const std::map<std::string, void (*)(Seeker&, const JobCondition&)> DEEDS = {
	{"kills", [](Seeker& s, const JobCondition&) { s.slay(); }},
	{"damage_taken", [](Seeker& s, const JobCondition&) {
		for (int64_t before = s.who.state.stat("damage_taken"); s.who.state.stat("damage_taken") == before;) {
			MonsterBody& rabbit = s.rabbit();
			s.walk_to(rabbit.world_at(), 1.5);
			s.run(60);
		}
	}},
	{"heals", [](Seeker& s, const JobCondition&) {
		s.who.take_damage(10);
		s.press(Key::Num3);
	}},
	{"steals", rob},
	{"quiz", answer_quiz},
	{"headshots", [](Seeker& s, const JobCondition&) { s.strike_from_behind("weakpoint_hits"); }},
	{"backstab_kills", [](Seeker& s, const JobCondition&) { s.strike_from_behind("backstab_kills"); }},
	{"low_hp_kills", [](Seeker& s, const JobCondition&) {
		for (int64_t before = s.who.state.stat("low_hp_kills"); s.who.state.stat("low_hp_kills") == before;) {  // it is a risk
			while (s.who.hp <= 0) s.run(30);
			s.rabbit();
			s.who.refresh_hp(true);
			s.who.take_damage(s.who.hp_max - s.who.hp_max / 5);
			s.slay();
		}
	}},
	{"boss_kills", [](Seeker& s, const JobCondition&) { beat_boss(s, 5); }},
	{"duel_wins", win_duel},
	{"buffs_cast", [](Seeker& s, const JobCondition&) { cast(s, "buff"); }},
	{"debuffs_cast", [](Seeker& s, const JobCondition&) { cast(s, "debuff"); }},
	{"party_saves", rescue},
	{"party_rejections", apply_to_party},
	{"skills_owned", grow},
	{"fusions_done", fuse},
	{"no_job_until", grow},
	{"trial", [](Seeker& s, const JobCondition& condition) {
		ASSERT_TRUE(TRIALS.count(condition.id)) << condition.id;
		TRIALS.at(condition.id)(s);
	}},
	{"guild_master", [](Seeker& s, const JobCondition& condition) { help_wanderer(s, condition.id); }},
	{"skill_mastery", [](Seeker& s, const JobCondition& condition) {
		s.who.state.skill_uses[condition.skill] = condition.level * Player::MASTERY_PER_LEVEL - 1;
		cast(s, [&](const LearnedSkill& skill) { return skill.id == condition.skill; });
	}},
};

// Does what opens a hidden job.
void find_out(Seeker& s, const UnlockRule& rule) {
	if (rule.type == "any") return find_out(s, rule.any.front());
	for (auto& one : rule.all) find_out(s, one);
	if (rule.type == "flag")
		for (auto& wanderer : s.game.data.wanderers)
			if (wanderer.hidden && wanderer.hidden->flag == rule.flag) return help_wanderer(s, wanderer.id);
	if (rule.type == "stat" && rule.key == "upgrades") {
		s.lend(rule.key, rule.count - 1);
		s.who.add_item("upgrade_stone", 99);
		s.press(Key::F4);
		for (int i = 0; i < 20 && s.who.state.stat(rule.key) < rule.count; i++) ASSERT_TRUE(s.choose("[강화 도전!]"));  // may fail by chance
		s.press(Key::Escape);
	}
}

}  // namespace

// Three hours of the game's time, ten seconds of ours. For one job alone:
// JOB=thief xvfb-run build/test_world --gtest_filter=EveryJob.*
TEST(EveryJob, is_reached_by_deeds) {
	Seeker s;
	if (s.window.headless()) GTEST_SKIP() << "needs a display";
	const char* only = std::getenv("JOB");
	for (const Job& job : s.game.data.jobs) {
		if (job.tier == 0 || (only && job.id != only)) continue;
		SCOPED_TRACE(job.id);
		const JobCondition& condition = *job.condition;
		ASSERT_TRUE(DEEDS.count(condition.type)) << "nobody knows how to do this";
		s.begin(job);
		if (condition.type == "skills_owned" || condition.type == "no_job_until") {
			s.who.state.level--;
			s.who.skills.clear();
		}
		if (job.unlock_by) find_out(s, *job.unlock_by);
		if (const std::string counter = JobSystem::stat_key(condition); !counter.empty() && condition.type != "skills_owned" && (job.tier > 1 || job.hidden)) s.lend(counter, condition.count - 1);
		EXPECT_FALSE(JobSystem::can_advance(s.who.state, job)) << "nothing was left to do";

		const double begun = s.game.clock.seconds();
		auto done = [&] {
			const auto now = JobSystem::progress(s.who.state, condition);
			return now.have >= now.need;
		};
		int deeds = 0;
		do DEEDS.at(condition.type)(s, condition);
		while (!done() && ++deeds < 200 && !HasFailure());
		EXPECT_TRUE(done()) << join(s.toasts, "\n");
		EXPECT_LT(s.game.clock.seconds() - begun, 15 * 60) << "a quarter of an hour, once one knows how";
		if (only) std::printf("%-20s %5.0f s\n", job.id.c_str(), s.game.clock.seconds() - begun);
		for (int i = 0; i < 60 && s.who.hp <= 0; i++) s.run(30);
		s.ask_for_job();
		EXPECT_TRUE(s.choose("○ " + job.name));
		s.press(Key::Up);
		EXPECT_TRUE(s.choose("전직하기!")) << join(s.toasts, "\n");
		EXPECT_EQ(s.who.state.job, job.id);
	}
}
