// A game with a handful of content, for tests of the character.
#pragma once
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "../temp_folder.h"

struct SmallContent : TempFolder {
	SmallContent() {
		put_empty_tables();
		put("config.json", R"({"owner": "Q4"})");
		put("packaged/data/items.json", R"([
			{"id": "club", "name": "몽둥이", "type": "weapon", "shape": "mace", "atk": 3, "price": 10},
			{"id": "sword", "name": "검", "type": "weapon", "shape": "sword", "atk": 10, "price": 100, "dur_max": 3},
			{"id": "greatsword", "name": "대검", "type": "weapon", "shape": "greatsword", "atk": 50, "req_level": 30},
			{"id": "lid", "name": "냄비 뚜껑", "type": "shield", "shape": "shield", "def": 5},
			{"id": "ring", "name": "반지", "type": "accessory"},
			{"id": "potion_a", "name": "약 가", "type": "potion", "heal": 30},
			{"id": "potion_b", "name": "약 나", "type": "potion", "heal": 30},
			{"id": "potion_speed", "name": "바람약", "type": "potion"},
			{"id": "bread", "name": "빵", "type": "food", "heal": 20},
			{"id": "stew", "name": "국", "type": "food", "heal": 45},
			{"id": "carp", "name": "붕어", "type": "fish", "grade": 3},
			{"id": "herb", "name": "약초", "type": "potion", "cure": "upset", "heal": 30},
			{"id": "dew", "name": "이슬", "type": "potion", "cure": "upset", "heal": 50},
			{"id": "ink", "name": "먹물", "type": "potion", "mana": 1},
			{"id": "scroll", "name": "두루마리", "type": "potion", "heal": 70, "effect": "return_town"},
			{"id": "egg_bunny", "name": "토끼 알", "type": "egg", "pet": "bunny"},
			{"id": "horse_whistle", "name": "호루라기", "type": "tool", "mount": "horse"},
			{"id": "seed", "name": "씨앗", "type": "seed"},
			{"id": "hoe", "name": "괭이", "type": "gadget"},
			{"id": "tail", "name": "꼬리", "type": "material"},
			{"id": "upgrade_stone", "name": "강화석", "type": "material"}])");
		put("packaged/data/monsters.json", R"([
			{"id": "grass_rabbit", "name": "토끼", "level": 1, "zone": "meadow", "gold": [3, 3], "drops": [{"item": "tail", "chance": 1}]},
			{"id": "king", "name": "왕", "level": 5, "boss": true}])");
		put("packaged/data/zones.json", R"([{"id": "meadow", "name": "들판"}])");
		put("packaged/data/npcs.json", R"([{"id": "village_chief", "name": "이장"}, {"id": "kid", "name": "꼬마"}])");
		put("packaged/data/skills.json", R"([
			{"id": "poke", "name": "찌르기", "job": "novice", "power": 100, "tags": ["pierce"]},
			{"id": "yell", "name": "소리", "job": "none", "power": 50, "tags": ["shout", "ice"]},
			{"id": "stab", "name": "푹", "job": "thief", "req_level": 1},
			{"id": "spin", "name": "빙글", "job": "novice", "req_level": 2, "power": 120, "tags": ["slash"]}])");
		put("packaged/data/jobs.json", R"([
			{"id": "novice", "name": "초보자", "tier": 0},
			{"id": "thief", "name": "도둑", "base": "novice", "req_level": 2, "growth": 1.2, "condition": {"type": "kills", "count": 3, "desc": "셋 잡기"}},
			{"id": "monk", "name": "수도사", "base": "novice", "hidden": true, "unlock_by": {"type": "flag", "flag": "met_priest", "hint": "달"}}])");
		put("packaged/data/quests.json", R"([
			{"id": "tails", "title": "꼬리", "giver": "village_chief", "type": "collect", "target": "tail", "count": 5, "reward": {"exp": 500, "gold": 7, "items": {"bread": 2}}, "flag": "helped"},
			{"id": "first_job", "title": "전직", "giver": "village_chief", "type": "job_advance", "tier": 1, "req_level": 2},
			{"id": "chief_daily_hunt", "title": "부탁 #{n}", "type": "hunt", "repeatable": true},
			{"id": "chief_daily_collect", "title": "부탁 #{n}", "type": "collect", "repeatable": true}])");
	}
};

struct SmallGame : SmallContent, Game {
	static inline Hardware machine;
	SmallGame() : Game(SmallContent::folders(), machine) { player.reset_all(); }
};
