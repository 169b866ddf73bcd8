// A newcomer's first quarter of an hour, by keys and talk.
#include "../whole_world.h"

#include <gtest/gtest.h>

#include "actors/people/npc_body.h"
#include "core/text.h"
#include "rules/player/save_game.h"
#include "rules/player/tutorial.h"
#include "rules/social/jail.h"

namespace {

struct Newcomer {
	WholeWorld  w;
	World&      world = *w.world;
	Player&     who   = w.game.player;
	PlayerBody& body  = world.stage.body;

	void press(Key key, int frames = 3) {
		w.input.tap(key);
		w.run(frames);
	}
	void begin(const char* name) {
		ASSERT_TRUE(world.session.start_new());
		world.tutorial.start();
		w.run(2);
		w.input.push(typed(name));
		w.run(2);
		press(Key::Enter);  // the name
		press(Key::Enter);  // the controls
		EXPECT_EQ(w.game.tutorial.step(), Tutorial::Step::Chief);
	}
	double hear_chief_out() {  // s until he speaks
		NpcBody& chief = *world.villagers.find("village_chief");
		double   waited = 0;
		for (; w.game.tutorial.is_active() && waited < 20 && !w.ui.any_visible("blocking_ui"); waited += 0.1) w.run(6);
		EXPECT_LT(glm::distance(chief.world_at(), body.world_at()), 3);
		for (int i = 0; i < 4; i++) press(Key::Enter, 12);
		return waited;
	}
	void stand_before(NpcBody& npc) {
		world.warps.go(npc.world_at() + forward_minus_z(npc.turn().y) * 1.8, Warp::face_yaw(npc.world_at() + forward_minus_z(npc.turn().y) * 1.8, npc.world_at()));
		w.run(40);
	}
};

}  // namespace

TEST(FirstQuarter, leads_from_the_name_to_the_next_errand) {
	Newcomer n;
	n.begin("가람별");
	EXPECT_FALSE(n.world.session.save(CharacterSession::Quiet));  // nothing is saved before the chief has given the club
	EXPECT_EQ(n.who.state.name, "가람별");
	EXPECT_TRUE(n.body.input_locked);
	n.w.input.push(mouse_down({400, 300}));  // a click that asks for the next line must not strike the chief
	n.w.run(3);
	n.w.input.push(mouse_up({400, 300}));
	EXPECT_LT(n.hear_chief_out(), 6);
	EXPECT_EQ(n.who.state.pk_strikes, 0);
	EXPECT_EQ(n.who.count_of("wooden_club"), 1);
	EXPECT_EQ(n.who.active_quest.id, "chief_liver");
	n.press(Key::Enter);  // the key that closes the last line must neither begin the talk anew nor talk to the chief
	EXPECT_EQ(n.who.count_of("wooden_club"), 1);
	n.w.run(10);
	EXPECT_FALSE(n.body.input_locked);
	EXPECT_TRUE(n.w.game.tutorial.practicing());

	n.press(Key::Space, 30);
	n.w.input.push(key_down(Key::S));
	n.w.run(60);
	n.w.input.push(key_up(Key::S));
	EXPECT_TRUE(contains(join(n.w.game.tutorial.practice_lines(PlayedBy::Keys), "\n"), "● 걸어 보기"));
	EXPECT_TRUE(contains(join(n.w.game.tutorial.practice_lines(PlayedBy::Keys), "\n"), "● 뛰어 보기"));

	// When nobody looks, the chief is back at home.
	NpcBody& chief = *n.world.villagers.find("village_chief");
	n.world.warps.go({30, 2, 40}, PI);
	n.w.run(120);
	EXPECT_LT(chief.world_at().z, -20);

	n.who.add_item("rabbit_liver", 20);
	n.who.kill_monster("grass_rabbit");
	EXPECT_EQ(n.world.hud.desk.memory.destination.id, "village_chief") << "the way back";
	n.stand_before(chief);
	n.w.toasts.clear();
	n.press(Key::Enter);
	EXPECT_TRUE(contains(join(n.w.toasts, "\n"), "퀘스트 완료!")) << join(n.w.toasts, "\n");
	n.press(Key::Enter);
	EXPECT_FALSE(n.who.active_quest.empty());
	EXPECT_NE(n.who.active_quest.id, "chief_liver");
}

TEST(FirstQuarter, is_whole_in_a_save_that_could_not_wait) {
	Newcomer n;
	n.begin("급한이");
	ASSERT_TRUE(n.world.session.save(CharacterSession::Loud));  // the window closes in the middle of a line
	ASSERT_TRUE(n.world.session.reload());
	EXPECT_EQ(n.who.count_of("wooden_club"), 1);
	EXPECT_EQ(n.who.active_quest.id, "chief_liver");
	n.w.run(10);
	EXPECT_FALSE(n.body.input_locked);
	EXPECT_LT(n.world.villagers.find("village_chief")->world_at().z, -20);
}

TEST(Jail, holds_who_strikes_people_and_lets_them_go) {
	Newcomer n;
	ASSERT_TRUE(n.world.session.start_new());
	n.who.state.name  = "무뢰한";
	n.who.state.level = 10;
	n.who.state.clock += 5000;
	NpcBody& aunt = *n.world.villagers.find("gossip_aunt");
	for (int warnings = 0; warnings < 3; warnings++) {
		EXPECT_FALSE(n.w.game.jail.locked());
		for (int blow = 0; blow < 5; blow++) n.body.hit_npc(&aunt);  // the key is held
		if (warnings < 2) n.w.run(13, 0.25);
	}
	EXPECT_TRUE(contains(join(n.w.toasts, "\n"), "경고 (1/2) — 사람은 때리면 안 된다. 싸우고 싶으면 P로 결투를 신청해라."));
	EXPECT_TRUE(n.w.game.jail.locked());
	EXPECT_EQ(n.who.state.jail_count, 1);
	n.w.run(60);
	EXPECT_NEAR(n.body.world_at().y, JailScene::AT.y + 0.9, 0.3);
	n.world.warps.request(Warp::VILLAGE_ID);
	EXPECT_EQ(n.w.toasts.back(), "지금은 못 써 — 감옥에서는 못 써");

	ASSERT_TRUE(n.world.session.save());
	ASSERT_TRUE(n.world.session.reload());
	EXPECT_TRUE(n.w.game.jail.locked());
	EXPECT_EQ(n.who.state.jail_count, 1);
	EXPECT_GT(n.body.world_at().y, 60);
	n.w.game.jail.release();
	n.w.run(60);
	EXPECT_LT(n.body.world_at().y, 5);
}
