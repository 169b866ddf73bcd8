// Duels against villagers.
#include "../by_keys.h"

#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "actors/sight.h"
#include "engine/scene/scene.h"
#include "world/social/duel_bot.h"

#include <gtest/gtest.h>

TEST(VillagersDuel, is_won_or_lost_for_real) {
	ByKeys    w;
	NpcBody*  rival = nullptr;
	for (auto& [id, npc] : w.world->villagers.all())
		if (npc && DuelBot::agrees(npc->npc_name)) rival = npc.get();
	ASSERT_TRUE(rival);
	int nodes = 0;
	for (bool wins : {true, false}) {
		w.go(rival->world_at() + Vec3{0, 0, 2});
		w.tap(Key::P);
		EXPECT_TRUE(contains(w.world->duels.notice(), "대답을 기다리는 중")) << w.toasts.back();
		w.look(150);
		ASSERT_TRUE(w.world->duels.duel().active());
		w.tap(Key::P);
		EXPECT_EQ(w.toasts.back(), "이미 결투 중이야.");

		const int64_t exp = w.who.state.exp;
		MonsterBody*  bot = nullptr;
		for (auto& monster : w.world->monsters.all())
			if (monster && monster->belongs == MonsterBody::ToDuel) bot = monster.get();
		ASSERT_TRUE(bot);
		EXPECT_FALSE(rival->visible) << "fights in person";
		if (wins) bot->take_damage(1'000'000);
		else w.who.take_damage(w.who.hp_max);
		w.look(5);
		EXPECT_FALSE(w.world->duels.duel().active());
		EXPECT_TRUE(w.heard(wins ? "결투에서 이겼다!" : "결투에서 졌다."));
		EXPECT_EQ(w.who.state.stat("duel_wins"), 1);
		EXPECT_TRUE(rival->visible && rival->talking());
		w.world->stage.body.hit_npc(rival);
		EXPECT_FALSE(w.heard("경고")) << "the last blow came too late";
		EXPECT_TRUE(!wins || w.who.state.exp == exp);  // a bot pays nothing
		w.look(300);
		if (wins) nodes = w.world->stage.scene.node_count();
	}
	EXPECT_LE(w.world->stage.scene.node_count(), nodes + 20);
}

// A player who talks to a villager stands close to them, and often close to a wall.
TEST(VillagersDuel, finds_room_beside_everybody) {
	ByKeys  w;
	DuelBot bot(w.world->stage);
	for (auto& [id, npc] : w.world->villagers.all()) {
		if (!npc) continue;
		const Vec3 before = npc->world_at() - Vec3{std::sin(npc->turn().y), 0, std::cos(npc->turn().y)} * -2.0;
		w.go(before, std::atan2(before.x - npc->world_at().x, before.z - npc->world_at().z));
		const Vec3 me = w.world->stage.body.world_at();
		bot.stand_up(*npc);
		w.look(30);
		ASSERT_TRUE(bot.body()) << id;
		const Vec3 there = bot.body()->world_at();
		EXPECT_TRUE(sees(w.world->stage.scene, me, there)) << id;
		EXPECT_LT(std::abs(there.y - me.y), 2) << id;
		bot.vanish();
	}
}
