// What every machine must agree on, as one table: hashes, drops, eggs, fusions, numbers that are rounded, the land itself.
// The tests and the browser's build (same_everywhere_main.cpp) compare it with the same text.
// A changed rule changes a row here, and with it what every saved character will find: look before you copy the new value.
#pragma once
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/character/leveling.h"
#include "rules/combat/crit.h"
#include "rules/combat/skill_fusion.h"
#include "rules/content/balance.h"
#include "rules/dungeon/tower.h"
#include "rules/life/gathering.h"
#include "rules/life/pet.h"
#include "rules/monsters/loot.h"
#include "rules/people/name_bug.h"
#include "same_world.h"

inline constexpr const char* SAME_EVERYWHERE =
	"hash ec02023e\n"
	"drops b31c8d6f\n"
	"eggs afcb4183\n"
	"levels 81d511a2\n"
	"fusions 56871615\n"
	"draws 579ae840\n"
	"crits fdd25003\n"
	"finds 39b350f9\n"
	"tower 5f8f8597\n"
	"names 10c06555\n"
	"heights cbeccee1\n"
	"sites 38f9824d\n"
	"village 6bd1ed98\n"
	"dungeons d653365a\n"
	"scatter 48055c3b\n";

inline std::string same_everywhere() {
	std::string table;
	const auto row = [&](const std::string& what, const std::string& all) { table += fill("%s %08x\n", what, StableHash::fnv(all)); };

	Monster monster;
	monster.id = "grass_rabbit";
	monster.gold = {3, 9};
	monster.drops = {{"ear", 0.4, {1, 3}}, {"tail", 0.05}, {"liver", 0.2}};
	std::string drops, eggs, levels, fused, draws;
	for (int kill = 0; kill < 2000; ++kill) {
		monster.level = kill % 100 + 1;
		const Reward reward = Loot::roll(monster, kill, 12345);
		for (const auto& [item, count] : reward.items) drops += fill("%s%d ", item, count);
		drops += fill("%d\n", reward.gold);
		eggs += Pet::egg_drop("forest_wolf", kill, 12345, Balance::mob_reward_mult(monster));
		levels += fill("%d %d %d\n", Leveling::exp_to_next(kill, 5000), Leveling::monster_exp(monster, 40), Balance::mob_hp(monster));
	}
	constexpr const char* TAGS[] = {"cheap", "repeat", "heavy", "emotion", "defensive", "flashy", "fire", "ice", "slash", "shoot", "heal"};
	for (int i = 0; i < 300; ++i) {
		LearnedSkill a, b;
		a.id = fill("skill_%d", i);
		b.id = fill("skill_%d", i * 7 + 1);
		a.power = i * 3 + 1;
		a.tags = {TAGS[i % 11], TAGS[i / 11 % 11]};
		b.tags = {TAGS[i * 5 % 11]};
		const LearnedSkill skill = SkillFusion::fuse({a, b});
		fused += fill("%s %s %d\n", skill.id, skill.name, skill.power);
	}
	std::string crits, finds, tower, names;
	for (int i = 0; i < 1000; ++i) {
		crits += Crit::roll(i, 12345, Crit::chance("dagger", i % 100)) ? 'x' : '.';
		for (const auto& [item, count] : Gathering::roll(*Gathering::source(i % 2 ? "ore" : "wood"), 1 + i % 3, fill("%d", i))) finds += fill("%s%d ", item, count);
		for (const Vec2& spot : Tower::spawn_spots(i, 3)) tower += fill("%.4f %.4f\n", spot.x, spot.y);
		names += NameBug::mispronounce("철수", "village_chief", i) + " ";
	}
	Random random(7);
	for (int i = 0; i < 1000; ++i) {
		const int64_t whole = random.whole(-5, 1000);
		const double real = random.real(0, 100);
		draws += fill("%d %.6f\n", whole, real);
	}
	row("hash", "가나다 abc");
	row("drops", drops);
	row("eggs", eggs);
	row("levels", levels);
	row("fusions", fused);
	row("draws", draws);
	row("crits", crits);
	row("finds", finds);
	row("tower", tower);
	row("names", names);
	row("heights", SameWorld::heights());
	row("sites", SameWorld::sites());
	row("village", SameWorld::village());
	row("dungeons", SameWorld::dungeons());
	row("scatter", SameWorld::scatter());
	return table;
}
