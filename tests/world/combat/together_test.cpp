// What fights do between a host and a guest.
#include "../together.h"

#include <gtest/gtest.h>

namespace {

constexpr PeerId GUEST = Together::GUEST;

}  // namespace

TEST(Together, a_guest_asks_the_host_to_strike) {
	Together t;
	std::vector<std::string> asked;
	t.host.net.calls.mob_hit.heard.connect(*t.host.world, [&](PeerId who, std::string key, int64_t damage) { asked.push_back(fill("%d %s %d", who, key, damage)); });
	Hits& hits = t.guest.world->fights.hits;

	auto& theirs = Together::rabbit(t.guest, "field#3");
	EXPECT_TRUE(theirs.follows_host());
	EXPECT_FALSE(hits.land(Hits::Swing, theirs, 1000));
	EXPECT_EQ(theirs.hp, theirs.hp_max);
	t.pass(3);
	EXPECT_EQ(asked, std::vector<std::string>{"2 field#3 1000"});

	auto& ours = Together::rabbit(t.guest, "");  // a monster that only this game knows, such as the fighter of a duel
	EXPECT_TRUE(!ours.follows_host() && hits.land(Hits::Swing, ours, 1000) && ours.dead());
}

TEST(Together, a_host_tells_of_deaths_and_shares_the_reward) {
	Together t;
	std::string fallen;
	t.guest.net.calls.mob_dead.heard.connect(*t.guest.world, [&](PeerId, int64_t, std::string key, std::string monster) { fallen = key + " " + monster; });
	Kills&  kills = t.host.world->fights.kills;
	int64_t helped = 0;
	kills.share_out = [&, others = kills.share_out](const MonsterBody& monster, const Kills::Helpers& helpers) {
		for (auto& [who, help] : helpers) helped += who == GUEST ? help.damage : 0;
		return others(monster, helpers);
	};
	auto& rabbit = Together::rabbit(t.host, "field#4");
	kills.note_helper("field#4", GUEST, 7);
	rabbit.take_damage(1000);
	t.pass(3);
	EXPECT_EQ(fallen, "field#4 grass_rabbit");
	EXPECT_EQ(helped, 7);
	EXPECT_EQ(kills.helpers("field#4"), nullptr);
}

TEST(Together, a_blow_at_somebody_elses_player_is_theirs_to_feel) {
	Together t;
	int64_t felt = 0;
	t.guest.net.calls.mob_smack.heard.connect(*t.guest.world, [&](PeerId, int64_t damage, std::string) { felt = damage; });
	auto&   rabbit = Together::rabbit(t.host, "field#5");
	Node&   friends_body = t.host.world->stage.root().make<Node>("Friend");
	friends_body.meta("peer")  = int64_t{GUEST};
	friends_body.meta("level") = int64_t{1};
	int64_t before = t.host.game.player.hp;
	rabbit.victim  = friends_body;
	rabbit.hit_player(rabbit);
	t.pass(3);
	EXPECT_GT(felt, 0);
	EXPECT_EQ(t.host.game.player.hp, before);
}

TEST(Together, a_host_hears_the_monsters_of_a_fight_beside_it_and_none_of_one_far_away) {
	Together   t;
	Stage&     host   = t.host.world->stage;
	const Vec3 meadow = host.terrain.snap({-30, 0, 150}, 1);
	t.guest.world->warps.go(meadow);
	for (bool near : {false, true}) {
		if (near) t.host.world->warps.go(meadow + Vec3{6, 0, 0});
		t.pass(120);
		Monster record = t.host.game.data.monsters["grass_rabbit"];
		auto&   rabbit = host.monsters.make(record, host.terrain.snap(meadow + Vec3{0, 0, -3}), {}, host.root(), fill("field#%d", near + 7));
		int     loud = 0, hunts = 0;
		for (int i = 0; i < 300; i++) {
			t.pass(1);
			loud += t.host.audio.sounding() > 0;
			hunts += rabbit.hunting();
		}
		EXPECT_GT(hunts, 100);
		EXPECT_EQ(loud > 0, near) << loud;
	}
}

TEST(Together, a_great_blow_holds_nobody_up_for_long) {
	Together t;
	for (auto* player : {&t.host, &t.guest}) {
		player->game.platform.juice_level = 1;
		player->run(1);
		player->world->time.slowmo("ult");
		player->run(9);
		EXPECT_LT(player->frame.time_scale(), 1);
		player->run(6);
		EXPECT_EQ(player->frame.time_scale(), 1) << "0.25 s later; alone it takes 0.45";
	}
}
