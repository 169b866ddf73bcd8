// The monsters of a room, from both sides of lines good and bad.
#include "../together.h"
#include "actors/people/remote_player.h"

#include "actors/people/remote_player.h"
#include "rules/character/leveling.h"
#include "rules/dungeon/dungeon.h"
#include "rules/social/party.h"

#include <gtest/gtest.h>

namespace {

constexpr PeerId GUEST = Together::GUEST;

struct Hunt : Together {
	using Together::Together;

	void bad_line() {
		ether.loss  = 0.1;
		ether.twice = 0.1;
		ether.delay = 0.2, ether.jitter = 0.1;
	}
	void watch(int frames, const std::function<void()>& each) {
		for (int i = 0; i < frames; i++) pass(1), each();
	}
	void go(WholeWorld& w, const Vec3& to) { w.world->warps.go(w.world->terrain.snap(to, 1)); }

	// Where monsters live, as far from the village as one can hunt.
	const MonsterSite& farthest() {
		const MonsterSite* best = nullptr;
		for (auto& site : host.world->warps.sites())
			if (site.dungeon.empty() && (!best || glm::length(site.origin) > glm::length(best->origin))) best = &site;
		return *best;
	}
	// A high field a kilometre out.
	MapSite field() {
		for (int x = -9; x <= 9; x++)
			if (MapSite site = host.world->map.site_for({x, 9}); site.kind == "high_field") return site;
		return {};
	}
	static std::map<std::string, MonsterBody*> keyed(WholeWorld& w) {
		std::map<std::string, MonsterBody*> out;
		for (auto& monster : w.world->monsters.all())
			if (!monster->key.empty()) out[monster->key] = monster.get();
		return out;
	}
};

int64_t earned(const WholeWorld& w) { return w.game.player.state.stat("kills"); }

}  // namespace

TEST(MonsterSync, a_kill_pays_both_over_any_line) {
	for (bool bad : {false, true}) {
		Hunt t;
		if (bad) t.bad_line();
		for (int i = 0; i < 4; i++) {
			const std::string key = fill("field#%d", i);
			Hunt::rabbit(t.guest, key);
			auto& rabbit = Hunt::rabbit(t.host, key);
			t.host.game.party.add_member(GUEST);
			rabbit.hp = rabbit.hp_max = 100;
			t.host.world->fights.hits.land(Hits::Swing, rabbit, 60);
			t.guest.world->fights.hits.land(Hits::Swing, *t.guest.world->monsters.find(key), 60);
			t.pass(90);
			EXPECT_TRUE(rabbit.dead() && t.guest.world->monsters.find(key)->dead());
			EXPECT_EQ(earned(t.host), i + 1);
			EXPECT_EQ(earned(t.guest), i + 1);
		}
		EXPECT_NE(std::find(t.guest.toasts.begin(), t.guest.toasts.end(), "같이 사냥 x1.25 — 2명이 같이 잡았다!"), t.guest.toasts.end());
	}
}

TEST(MonsterSync, a_guest_hunts_far_from_the_host) {
	Hunt t("light", {.headless = true}, "1");  // in a room no monster may be left out for light graphics
	t.bad_line();
	Player&       who   = t.guest.game.player;
	const MapSite field = t.field();
	struct { std::string place; Vec3 at; int folk; } grounds[] = {{t.farthest().id, t.farthest().origin, 15}, {field.name, field.center, 9}};
	for (auto& [place, at, folk] : grounds) {
		t.go(t.guest, at);
		t.watch(60 * 5, [&] { who.hp = who.hp_max = 1'000'000; });
		auto ours = Hunt::keyed(t.host);
		int  same = 0;
		for (auto& [key, copy] : Hunt::keyed(t.guest))
			if (key.starts_with(place + "#")) same += ours.count(key) && ours[key]->data.id == copy->data.id;
		EXPECT_GE(same, folk) << place;

		// For half a minute they walk, strike, fall and come back; nobody leaps, freezes or rises too early.
		struct Track { Vec3 last{0}; bool alive = false, walked = false; double gone = 0; };
		std::map<std::string, Track> tracks;
		const int64_t hosts = earned(t.host), guests = earned(t.guest);
		int blows = 0, warnings = 0, fallen = 0, leaps = 0, frame = 0;
		t.watch(60 * 30, [&] {
			blows += who.hp < who.hp_max;
			who.hp = who.hp_max = 1'000'000;
			const Vec3 me = t.guest.world->stage.body.world_at();
			for (auto& [key, copy] : Hunt::keyed(t.guest)) {
				Track&       seen  = tracks[key];
				const bool   alive = !copy->dead();
				const double near  = glm::distance(me, copy->world_at()), moved = flat_distance(copy->world_at(), seen.last);
				if (alive && seen.alive) leaps += moved > 0.5 && near < 50;
				if (alive && seen.alive) seen.walked |= moved > 0.005;
				if (alive && !seen.alive && seen.gone > 0) {
					EXPECT_GT(seen.gone, MonsterBody::RESPAWN - 1) << key;
				}
				warnings += alive && copy->winding_up();
				fallen += !alive && seen.alive;
				seen = {copy->world_at(), alive, seen.walked, alive ? 0 : seen.gone + 1 / 60.0};
				if (frame % 10 == 0 && alive && near < 9) t.guest.world->fights.hits.land(Hits::Swing, *copy, 100000);
			}
			frame++;
		});
		EXPECT_GT(blows, 0) << place;
		EXPECT_GT(warnings, blows * 10) << place;  // each is seen coming for a third of a second at least
		EXPECT_GT(fallen, 3) << place;
		EXPECT_EQ(leaps, 0) << place;
		EXPECT_GE(std::count_if(tracks.begin(), tracks.end(), [](auto& track) { return track.second.walked; }), folk - 1) << place;
		EXPECT_GE(earned(t.guest) - guests, fallen - 2) << place;  // rewards for the last kills may still be on their way
		EXPECT_EQ(earned(t.host), hosts) << place;                 // a host who stands in the village gets nothing
	}
}

TEST(MonsterSync, a_guest_fights_in_a_dungeon_that_the_host_only_has) {
	Hunt t;
	Player& who = t.guest.game.player;
	const MonsterSite* den = nullptr;
	for (auto& site : t.host.world->warps.sites())
		if (site.dungeon == "rabbit_den") den = &site;
	ASSERT_TRUE(den);
	const DungeonLayout& layout = t.host.world->dungeons.of(t.host.game.data.dungeons["rabbit_den"]);
	t.guest.world->stage.body.warp_to(den->origin + Vec3{layout.rooms[0].cx, 2, layout.rooms[0].cz});
	int  blows = 0, slain = 0, frame = 0;
	t.watch(60 * 15, [&] {
		blows += who.hp < who.hp_max;
		who.hp = who.hp_max = 1'000'000;
		for (auto& [key, copy] : Hunt::keyed(t.guest))
			if (frame > 600 && frame % 30 == 0 && !copy->dead() && t.guest.world->monsters.from_me(copy->world_at()) < 4) t.guest.world->fights.hits.land(Hits::Swing, *copy, 100000);
		frame++;
	});
	for (auto& [key, copy] : Hunt::keyed(t.guest)) slain += copy->dead();
	EXPECT_GT(blows, 0);
	EXPECT_GT(slain, 0);
	EXPECT_GT(earned(t.guest), 0);
	EXPECT_EQ(earned(t.host), 0);
	EXPECT_EQ(Dungeon::kills(who.state, "rabbit_den"), slain);  // these kills open the door to the boss
	EXPECT_EQ(Dungeon::kills(t.host.game.player.state, "rabbit_den"), 0) << "for whoever stayed in the village, too";
}

TEST(MonsterSync, a_guest_meets_all_who_live_in_a_dungeon_that_the_host_has_not_found) {
	Hunt t;
	t.host.set_time(0, 12);
	t.guest.set_time(0, 23);  // the dungeon stands only at night
	t.pass(60 * 2);
	const DungeonDef&    tomb   = t.guest.game.data.dungeons["moonlit_tomb"];
	const DungeonLayout& layout = t.guest.world->dungeons.of(tomb);
	const auto standing = [&](const std::string& id) { return t.host.world->stage.root().child("dungeon_" + id) != nullptr; };
	ASSERT_TRUE(!standing(tomb.id) && t.guest.world->stage.root().child("dungeon_" + tomb.id));
	t.guest.world->stage.body.warp_to(Dungeon::origin(t.guest.game.data, tomb) + Vec3{layout.rooms[0].cx, 2, layout.rooms[0].cz});
	t.watch(60 * 5, [&] { t.guest.game.player.hp = t.guest.game.player.hp_max = 1'000'000; });
	EXPECT_TRUE(standing(tomb.id));
	size_t folk = 0;
	for (auto& [key, copy] : Hunt::keyed(t.guest)) folk += copy->zone == tomb.id && copy->visible && !copy->dead();
	EXPECT_EQ(folk, Dungeon::spawn_plan(tomb, layout).size());

	// A guest who names another dungeon each time must not keep the host busy with building.
	int  built = 0, frame = 0;
	bool before = false;
	t.watch(60 * 20, [&] {
		t.host.net.calls.inside.heard(GUEST, ++frame % 2 ? "server_room" : tomb.id);
		const bool now = standing("server_room");
		built += now && !std::exchange(before, now);
	});
	EXPECT_LE(built, 1);
	EXPECT_TRUE(standing(tomb.id));
}

TEST(MonsterSync, who_loses_the_host_keeps_the_monsters) {
	Hunt t;
	t.go(t.guest, t.farthest().origin);
	t.pass(60 * 3);
	const size_t before = Hunt::keyed(t.guest).size();
	EXPECT_GT(before, 10u);
	t.host.net.leave();
	t.pass(60);
	EXPECT_TRUE(t.guest.net.alone());
	EXPECT_EQ(Hunt::keyed(t.guest).size(), before);
	int awake = 0;
	for (auto& [key, monster] : Hunt::keyed(t.guest)) {
		EXPECT_FALSE(monster->follows_host());
		awake += !monster->asleep();
	}
	EXPECT_GT(awake, 5);

	// When the cable is pulled, nobody is told that the host is gone. The guest's world must go on by itself all the
	// same.
	t.guest.net.leave();
	t.meet();
	t.pass(60);
	EXPECT_TRUE(t.guest.world->monsters.copied());
	t.ether.silent = true;
	t.pass(60 * 8);
	EXPECT_FALSE(t.guest.world->monsters.copied());
	for (auto& [key, monster] : Hunt::keyed(t.guest)) EXPECT_FALSE(monster->follows_host() || monster->dead());
}

TEST(MonsterSync, nobody_is_struck_by_what_they_cannot_see) {
	Hunt t;
	auto& unseen = Hunt::rabbit(t.host, "cave#1");
	const int64_t hp = t.guest.game.player.hp;
	unseen.victim    = *t.host.world->peers.body(GUEST);
	unseen.hit_player(unseen);
	t.pass(10);
	EXPECT_EQ(t.guest.game.player.hp, hp);

	auto& statue = Hunt::rabbit(t.guest, "cave#2");  // a monster that the host doesn't have
	t.pass(60 * 3);
	EXPECT_TRUE(statue.dead() && !statue.visible);
}

TEST(MonsterSync, pays_a_guest_for_what_fell_and_no_more) {
	Hunt   t;
	Calls& calls  = t.guest.net.calls;
	auto&  rabbit = Hunt::rabbit(t.guest, "field#1");
	t.guest.world->fights.hits.land(Hits::Swing, rabbit, 5);
	calls.mob_dead.heard(HOST, 1'000'000, "field#1", "bone_dragon");
	for (int i = 0; i < 3; i++) calls.mob_award.heard(HOST, "bone_dragon", 10, 1);
	const CharacterState& who = t.guest.game.player.state;
	EXPECT_EQ(earned(t.guest), 1);
	EXPECT_EQ(who.kill_counts.get("grass_rabbit"), 1);
	EXPECT_EQ(who.level, 1);
	EXPECT_LE(who.exp, 2 * Leveling::monster_exp(rabbit.data));
}

// Other players may send anything: odd monsters may appear, but the game must not crash or pay an unearned reward.
TEST(MonsterSync, bears_hostile_players) {
	const char* asked = std::getenv("HOSTILE_MESSAGES");
	const int   count = asked ? std::atoi(asked) : 20'000;
	Hunt   t;
	Random dice(7);
	t.go(t.guest, t.farthest().origin);
	t.pass(60);
	Calls &calls = t.guest.net.calls, &hosts = t.host.net.calls;
	std::vector<std::pair<AnyCall*, std::string>> seeds;
	for (auto& [key, monster] : Hunt::keyed(t.guest)) {
		const size_t mark = key.rfind('#');
		Herd herd{key.substr(0, mark), {{.slot = std::stoi(key.substr(mark + 1)), .at = monster->world_at(), .tell = 0.5, .kind = 1, .whom = GUEST}}};
		seeds.push_back({&calls.herd, calls.herd.bytes(5, herd)});
		seeds.push_back({&calls.mob_dead, calls.mob_dead.bytes(6, key, monster->data.id)});
		seeds.push_back({&calls.mob_award, calls.mob_award.bytes(monster->data.id, 1, 1)});
		seeds.push_back({&calls.mob_smack, calls.mob_smack.bytes(1, key)});
		seeds.push_back({&hosts.mob_hit, hosts.mob_hit.bytes(key, 50)});
	}
	const int nodes = t.guest.world->scene.node_count();
	for (int i = 0; i < count; i++) {
		auto [call, bytes] = seeds[size_t(dice.whole(0, int64_t(seeds.size()) - 1))];
		for (int64_t changes = dice.whole(0, 4); changes > 0 && !bytes.empty(); changes--) {
			const size_t at = size_t(dice.whole(0, int64_t(bytes.size()) - 1));
			switch (dice.whole(0, 3)) {
				case 0: bytes[at] = char(dice.whole(0, 255)); break;
				case 1: bytes[at] = char(bytes[at] ^ (1 << dice.whole(0, 7))); break;
				case 2: bytes.erase(at, size_t(dice.whole(1, 4))); break;
				default: bytes.insert(at, bytes.substr(at, size_t(dice.whole(1, 8)))); break;
			}
		}
		call->arrive(call == &hosts.mob_hit ? GUEST : HOST, bytes);
		if (i % 500 == 0) t.pass(1);
	}
	t.pass(60);
	EXPECT_EQ(earned(t.guest), 0);
	EXPECT_LT(t.guest.world->scene.node_count(), nodes + 400);
	for (auto& [key, monster] : Hunt::keyed(t.guest)) EXPECT_TRUE(std::isfinite(glm::length(monster->world_at()))) << key;
}

TEST(MonsterSync, a_guests_blow_is_capped_and_pushes_away) {
	Hunt t;
	struct { int64_t hp, damage, left; } cases[] = {{10'000, 5000, 6600}, {10'000, 3000, 7000}, {3000, 2500, 1000}, {3000, -5, 3000}};
	for (auto [hp, damage, left] : cases) {
		const std::string key = fill("field#%d", hp + damage);
		auto& rabbit = Hunt::rabbit(t.host, key, {0, 0, 9});  // nearer, it would wind up and keep its ground
		rabbit.hp = rabbit.hp_max = hp;
		rabbit.sleep(false);
		const Vec3   hitter = t.host.net.peer(GUEST)->now.at;
		const double before = flat_distance(rabbit.world_at(), hitter);
		t.guest.net.tell(t.guest.net.calls.mob_hit, HOST, key, damage);
		t.pass(12);
		EXPECT_EQ(rabbit.hp, left);
		if (damage > 0) {
			EXPECT_GT(flat_distance(rabbit.world_at(), hitter), before + 0.5);
		}
		rabbit.remove_now();
	}
	auto& far = Hunt::rabbit(t.host, "field#1", {0, 0, MonsterSync::REACH + 20});
	t.guest.net.tell(t.guest.net.calls.mob_hit, HOST, "field#1", 1000);
	t.pass(12);
	EXPECT_EQ(far.hp, far.hp_max);
}

TEST(MonsterSync, late_news_neither_raise_the_dead_nor_kill_the_risen) {
	Hunt   t;
	Calls& calls  = t.guest.net.calls;
	auto&  rabbit = Hunt::rabbit(t.guest, "field#1");
	const Herd alive{"field", {{.slot = 1, .at = rabbit.world_at(), .hp = 5, .hp_max = 9}}};
	calls.herd.heard(HOST, 100, alive);
	calls.mob_dead.heard(HOST, 102, "field#1", "grass_rabbit");
	calls.herd.heard(HOST, 101, alive);
	EXPECT_TRUE(rabbit.dead());
	calls.herd.heard(HOST, 105, alive);
	EXPECT_FALSE(rabbit.dead());
	calls.mob_dead.heard(HOST, 104, "field#1", "grass_rabbit");
	EXPECT_FALSE(rabbit.dead());
}

TEST(MonsterSync, herds_fit_a_datagram) {
	Herd herd{"the_longest_name_of_a_zone_that_anybody_has_written", std::vector<HerdRow>(Herd::MOST, {.slot = 90, .at = {-99'999, 900, 99'999}, .yaw = -3.1, .hp = 2'000'000, .hp_max = 2'000'000, .tell = 1, .whom = 30})};
	Calls calls;
	EXPECT_LE(calls.herd.bytes(1'000'000, herd).size(), 1200u - 16);
}
