// An evening for two: a host and a guest in one room.
#include "../../net/robot.h"
#include "../../screens/see.h"
#include "../together.h"
#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "actors/people/remote_player.h"
#include "actors/player/player_body.h"
#include "engine/scene/scene.h"
#include "rules/combat/ultimate.h"
#include "rules/social/board.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"
#include "rules/social/jail.h"
#include "rules/social/party.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/pad.h"

#include <gtest/gtest.h>

namespace {

struct Evening : Together {
	Stage &at_host = host.world->stage, &at_guest = guest.world->stage;

	Evening() { pass(30); }
	void tap(WholeWorld& w, Key key) {
		w.input.push(key_down(key));
		pass(2);
		w.input.push(key_up(key));
		pass(10);
	}
	static bool heard(const WholeWorld& w, std::string_view words) {
		return std::any_of(w.toasts.begin(), w.toasts.end(), [&](auto& text) { return contains(text, words); });
	}
};

}  // namespace

TEST(Friends, may_stand_in_the_way_of_a_blow_at_a_monster) {
	Evening e;
	Node*   friends_body = e.host.world->peers.body(Together::GUEST);
	ASSERT_TRUE(friends_body);
	for (bool hunts : {true, false}) {
		const Vec3 beside = e.at_host.body.world_at() + Vec3{0, 0, -4};
		auto&      rabbit = e.at_host.monsters.make(e.host.game.data.monsters["grass_rabbit"], e.at_host.terrain.snap(beside, 0), {}, e.at_host.root());
		if (!hunts) rabbit.remove_now();
		for (int blow = 0; blow < 3; blow++) e.at_host.body.hit_remote(friends_body), e.pass(13, 0.25);
		EXPECT_EQ(e.host.game.jail.locked(), !hunts);
		if (hunts) rabbit.remove_now();
	}
}

TEST(Friends, fight_a_duel_to_its_end) {
	Evening   e;
	Bout&     mine = e.host.world->duels.bout();
	Bout&     theirs = e.guest.world->duels.bout();
	const int64_t hp = e.guest.game.player.hp;
	e.tap(e.host, Key::P);
	EXPECT_TRUE(theirs.asked());
	e.tap(e.guest, Key::Y);
	ASSERT_TRUE(mine.fighting() && theirs.fighting());
	EXPECT_TRUE(Evening::heard(e.host, "영희 님이 결투를 받아줬다!"));

	Node* friends_body = e.host.world->peers.body(Together::GUEST);
	ASSERT_TRUE(friends_body);
	for (int blow = 0; blow < 200 && mine.fighting(); blow++) {
		e.at_guest.body.world_at(e.at_host.body.world_at() + Vec3{0, 0, -1.5});  // blows throw the guest back, so they are put in reach again
		e.at_host.body.hit_remote(friends_body);
		e.pass(5);
	}
	EXPECT_FALSE(mine.fighting() || theirs.fighting());
	e.at_host.body.hit_remote(friends_body);
	EXPECT_EQ(e.host.game.player.state.pk_strikes, 0) << "this blow was still meant for the duel";
	EXPECT_TRUE(Evening::heard(e.host, "결투에서 이겼다!"));
	EXPECT_TRUE(Evening::heard(e.guest, "진짜 HP는 그대로다!"));
	EXPECT_EQ(e.guest.game.player.hp, hp);
	EXPECT_EQ(e.host.game.player.state.stat("duel_wins"), 0);

	// Another duel: this time the ultimate hits the guest, who then gives up with N.
	e.at_host.body.build_mode = true;
	e.tap(e.guest, Key::P);
	e.tap(e.host, Key::Y);
	ASSERT_TRUE(mine.fighting() && theirs.fighting());
	EXPECT_FALSE(e.at_host.body.build_mode) << "blows would place blocks";
	e.host.game.ultimate.add(100);
	e.tap(e.host, Key::R);
	e.pass(90);
	EXPECT_EQ(e.guest.world->duels.duel().me.hp, 101 - Duel::ULT_HIT);
	e.tap(e.guest, Key::N);
	EXPECT_FALSE(mine.fighting() || theirs.fighting());
	EXPECT_TRUE(Evening::heard(e.host, "영희 님이 포기했다. 결투에서 이겼다!"));

	// A player who leaves the room loses the duel.
	e.tap(e.host, Key::P);
	e.tap(e.guest, Key::Y);
	e.guest.toasts.clear(), e.host.toasts.clear();
	e.guest.net.leave(), e.pass(10);
	EXPECT_TRUE(Evening::heard(e.guest, "내가 그만뒀다. 결투에서 졌다."));
	EXPECT_TRUE(Evening::heard(e.host, "결투에서 이겼다!"));
}

// In a duel, the attack key hits the friend who stands ahead: with bare hands, with a sword, and also with a bow.
TEST(Friends, feel_each_others_blows) {
	Evening e;
	e.host.game.platform.juice_level = 0;  // a moment's halt after a blow lasts many frames here
	e.at_host.wishes.duel_requested(Together::GUEST);
	e.pass(5);
	e.tap(e.guest, Key::Y);
	for (const char* weapon : {"", "iron_sword", "twig_bow"}) {
		e.host.game.player.equipment[GearSlot::Hand] = weapon;
		e.host.game.player.equipment_changed();
		e.at_guest.body.warp_to(e.at_host.body.world_at() + Vec3{0, 0, -1.8}, PI);
		e.at_host.body.warp_to(e.at_host.body.world_at(), 0);
		e.pass(60);
		const int hp = e.guest.world->duels.duel().me.hp;
		e.host.input.press(Action::Attack);
		e.pass(40);
		e.host.input.release(Action::Attack);
		EXPECT_LT(e.guest.world->duels.duel().me.hp, hp) << weapon;
	}
}

// The arrow that leads to a friend follows them.
TEST(Friends, find_each_other) {
	Evening e;
	e.guest.world->warps.go({80, 0, 40});
	e.pass(60);
	guide_to(e.at_host.hud.desk, {.name = "영희", .at = {300, 0}, .peer = Together::GUEST});
	const Destination& way = e.at_host.hud.desk.memory.destination;
	e.pass(60);
	EXPECT_NEAR(glm::distance(way.at, Vec2{80, 40}), 0, 3);
	e.at_host.wishes.duel_requested(Together::GUEST);
	EXPECT_TRUE(Evening::heard(e.host, "영희 님이 너무 멀다."));
	e.guest.net.leave();
	e.pass(60);
	EXPECT_EQ(way.name, "");
}

// The nearest stands first, but nobody changes places under the pointer.
TEST(Friends, keep_their_rows_in_an_open_window) {
	Evening     e;
	Ether::Door door{e.ether};
	Robot       third(door, 1, {0, 0, 30});
	third.quiet = true;
	third.net.join_game("127.0.0.1");
	auto names_with_guest_at = [&](double z) {
		e.guest.world->warps.go({0, 0, z});
		for (int i = 0; i < 90; i++) e.pass(1), third.live(1 / 60.0);
		std::string names;
		for (auto& one : e.host.surroundings.friends) names += one.name + " ";
		return names;
	};
	e.host.world->warps.go({0, 0, 12});
	EXPECT_EQ(names_with_guest_at(16), "영희 로봇1 ");
	e.at_host.hud.windows.open(gift_window(e.at_host.hud.desk, "potato"));
	EXPECT_EQ(names_with_guest_at(80), "영희 로봇1 ");
	e.at_host.hud.windows.close();
	EXPECT_EQ(names_with_guest_at(80), "로봇1 영희 ");
}

TEST(Friends, arrive_beside_each_other) {
	Evening e;
	for (WholeWorld* each : {&e.host, &e.guest}) each->world->warps.request(Warp::VILLAGE_ID);
	e.pass(60);
	const double apart = glm::distance(e.at_host.body.world_at(), e.at_guest.body.world_at());
	EXPECT_TRUE(apart > 0.8 && apart < 3) << apart;
}

// B on the gamepad opens the window for a friend near by, and the cross answers questions.
TEST(Friends, fight_with_a_pad) {
	Evening e;
	Input&  input = e.host.input;
	GamePad pad{input, e.host.controls};
	input.pads = {{.id = 3}};
	input.push({.kind = Event::PadsChanged, .connected = true});
	auto press = [&](PadButton button) {
		for (bool down : {true, false}) {
			input.pads[0].buttons[size_t(button)] = down;
			input.push({.kind = down ? Event::PadDown : Event::PadUp, .pad_button = button});
			for (int frame = 0; frame < 6; frame++) pad.tick(1 / 60.0), e.pass(1), e.host.ui.layout();
		}
	};
	e.at_guest.body.warp_to(e.at_host.body.world_at() + Vec3{0, 0, -1.8});
	e.pass(40);
	press(PadButton::B);
	auto chosen = [&] { return dynamic_cast<Button*>(e.host.ui.focused()); };
	for (int i = 0; i < 9 && !(chosen() && contains(*chosen()->text, "[결투]")); i++) press(PadButton::Down);
	press(PadButton::A);
	e.tap(e.guest, Key::Y);
	ASSERT_TRUE(e.host.world->duels.bout().fighting());
	press(PadButton::Down);
	EXPECT_FALSE(e.host.world->duels.bout().fighting());
	e.tap(e.guest, Key::P);
	press(PadButton::Up);
	EXPECT_TRUE(e.host.world->duels.bout().fighting());
}

TEST(Friends, get_every_gift_back_that_nobody_takes) {
	Evening e;
	Player &giver = e.host.game.player, &taker = e.guest.game.player;
	giver.inventory = {{"potion_small", 20}};
	taker.inventory = {};
	auto give = [&] {
		e.at_host.wishes.gift_requested(Together::GUEST, "potion_small", 3);
		EXPECT_EQ(giver.count_of("potion_small"), 20 - 3 - taker.count_of("potion_small"));
		e.pass(5);
	};
	give(), e.tap(e.guest, Key::N);
	EXPECT_EQ(giver.count_of("potion_small"), 20);  // refused

	give(), e.pass(130, 0.25);
	EXPECT_EQ(giver.count_of("potion_small"), 20);  // forgotten
	EXPECT_FALSE(e.at_guest.prompt.open());

	give(), e.tap(e.guest, Key::Y);
	EXPECT_EQ(giver.count_of("potion_small"), 17);
	EXPECT_EQ(taker.count_of("potion_small"), 3);

	give(), e.guest.net.leave(), e.pass(30);
	EXPECT_EQ(giver.count_of("potion_small"), 17);  // the guest has left the room, so the gift came back, and the question is gone
	EXPECT_FALSE(e.at_guest.prompt.open());
	EXPECT_TRUE(giver.state.gift_pending.empty());
}

// The giver loads an older save, before or after the other player has said yes.
TEST(Friends, have_a_gift_only_once) {
	for (bool yes_first : {true, false}) {
		Evening e;
		Player &giver = e.host.game.player, &taker = e.guest.game.player;
		giver.inventory = {{"iron_sword", 1}};
		taker.inventory = {};
		ASSERT_TRUE(e.host.world->session.save());
		e.at_host.wishes.gift_requested(Together::GUEST, "iron_sword", 1);
		e.pass(5);
		if (yes_first) e.tap(e.guest, Key::Y);
		ASSERT_TRUE(e.host.world->session.reload());
		e.pass(30), e.tap(e.guest, Key::Y);
		for (int64_t id = 0; id < 5; id++) e.host.net.tell(e.host.net.calls.gift_given, Together::GUEST, id, true);  // of gifts that were answered, or never given
		e.pass(5);
		EXPECT_EQ(giver.count_of("iron_sword"), yes_first ? 0 : 1);
		EXPECT_EQ(taker.count_of("iron_sword"), yes_first ? 1 : 0);
	}
}

TEST(Friends, keep_a_gift_when_their_game_cannot_save) {
	Evening e;
	Player &giver = e.host.game.player, &taker = e.guest.game.player;
	giver.inventory = {{"iron_sword", 1}}, taker.inventory = {};
	ASSERT_TRUE(e.host.world->session.save());
	const std::string file = e.host.game.saves.slot_path(e.host.game.saves.current_slot);
	std::filesystem::remove(file), std::filesystem::create_directory(file);
	e.at_host.wishes.gift_requested(Together::GUEST, "iron_sword", 1);
	e.pass(5), e.tap(e.guest, Key::Y);
	EXPECT_EQ(giver.count_of("iron_sword"), 1);
	EXPECT_EQ(taker.count_of("iron_sword"), 0);
}

// Wherever a gift is on its way when a game or the line stands still for nine seconds, or for so long that the line is lost, or
// when the giver's game is ended hard and started again: one of the two has it.
TEST(Friends, never_lose_or_double_a_gift) {
	constexpr int YES = 12;  // frames after the gift was given; every word takes six
	struct { int frame; const char* said; } moments[] = {
		{2, "the offer is on its way"}, {10, "the offer is read"}, {15, "the yes is on its way"}, {21, "the giver's question is on its way"},
		{27, "the taker's answer is on its way"}, {33, "the giver's word is on its way"}, {50, "all is said"}};
	struct { const char* what; bool host_runs, guest_runs, line, restarts, lost; } breaks[] = {
		{"the taker's game stands still", true, false, true, false, false}, {"the giver's game stands still", false, true, true, false, false},
		{"the line stands still", true, true, false, false, false}, {"the giver starts again", true, true, true, true, false},
		{"the taker sleeps", true, false, true, false, true}, {"the giver sleeps", false, true, true, false, true}, {"the line breaks", true, true, false, false, true}};
	Evening e;
	Player &giver = e.host.game.player, &taker = e.guest.game.player;
	e.ether.delay = 0.1;
	for (auto& moment : moments)
		for (auto& broken : breaks) {
			const bool deaf = broken.lost && !(broken.guest_runs && broken.line);
			if (deaf && (moment.frame == 27 || moment.frame == 33)) continue;  // nobody can know whether the last word will be heard
			SCOPED_TRACE(fill("%s, %s", moment.said, broken.what));
			giver.inventory = {{"iron_sword", 1}}, taker.inventory = {};
			ASSERT_TRUE(e.host.world->session.save());
			e.at_host.wishes.gift_requested(Together::GUEST, "iron_sword", 1);
			for (int frame = 0; frame < moment.frame; frame++) {
				if (frame == YES) e.at_guest.prompt.answer(true);
				e.pass(1);
			}
			if (broken.restarts) {
				e.host.net.leave();
				ASSERT_TRUE(e.host.world->session.reload());
			}
			e.ether.silent = !broken.line;
			for (double t = 0; t < 9; t += 0.25) {
				e.ether.pass(0.25);
				broken.host_runs ? e.host.run(1, 0.25) : e.host.game.clock.advance(0.25);
				broken.guest_runs ? e.guest.run(1, 0.25) : e.guest.game.clock.advance(0.25);
			}
			if (broken.lost) e.ether.tear();
			e.ether.silent = false;
			if (moment.frame <= YES) e.at_guest.prompt.answer(true);
			e.pass(60);
			for (int frame = 0; frame < 300 && !giver.state.gift_pending.empty(); frame++) e.pass(1, 0.25);
			EXPECT_EQ(giver.count_of("iron_sword") + taker.count_of("iron_sword"), 1);
			ASSERT_EQ(e.host.net.peers.size(), broken.restarts ? 0u : 1u) << "they find each other again";
			if (broken.restarts || broken.lost) e.meet();
			ASSERT_TRUE(e.host.net.peer(Together::GUEST));
		}
}

TEST(Friends, are_answered_one_after_the_other) {
	Evening e;
	e.host.game.player.inventory   = {{"potion_small", 1}};
	e.guest.game.player.inventory  = {};
	e.host.game.player.wallet.gold = 499;
	e.at_host.wishes.guild_create_requested("토끼단");
	EXPECT_FALSE(e.host.game.guild.has_guild());
	e.host.game.player.wallet.gold = 500;
	e.at_host.wishes.guild_create_requested("토끼단");
	EXPECT_LT(e.host.game.player.wallet.gold, 500);  // the guild costs 500 gold, but an achievement pays some of it back
	e.at_host.hud.windows.close();
	e.pass(40);

	e.at_host.wishes.guild_invite_requested(Together::GUEST);
	e.at_host.wishes.duel_requested(Together::GUEST);
	e.at_host.wishes.gift_requested(Together::GUEST, "potion_small", 1);
	e.pass(5);
	e.at_host.wishes.guild_invite_requested(Together::GUEST);
	e.pass(5);
	EXPECT_FALSE(Evening::heard(e.host, "거절했다")) << "nobody has answered yet";
	const std::string first = e.at_guest.prompt.notice();
	EXPECT_TRUE(contains(first, "길드 [토끼단] 초대!") && contains(first, "[N] 안 하기")) << first;
	e.tap(e.guest, Key::Y);
	EXPECT_TRUE(contains(e.at_guest.prompt.notice(), "선물!"));
	e.tap(e.guest, Key::Y);
	EXPECT_TRUE(contains(e.at_guest.prompt.notice(), "결투 신청!"));
	e.tap(e.guest, Key::N);
	EXPECT_FALSE(e.at_guest.prompt.open());
	EXPECT_EQ(e.guest.game.player.count_of("potion_small"), 1);
	EXPECT_EQ(e.host.game.guild.record().members, (Texts{"철수", "영희"}));
	EXPECT_EQ(e.guest.game.guild.record().members, (Texts{"철수", "영희"}));
	EXPECT_TRUE(Evening::heard(e.host, "결투를 거절했다."));

	e.guest.game.jail.send("장난을 쳤다");  // how long that takes is read where questions are
	e.host.game.player.add_item("potion_small");
	e.at_host.wishes.gift_requested(Together::GUEST, "potion_small", 1);
	e.pass(5), e.tap(e.guest, Key::Y);
	EXPECT_TRUE(e.at_guest.prompt.open()) << "answered unseen";
	e.guest.game.jail.release();
	e.pass(5), e.tap(e.guest, Key::Y);
	EXPECT_EQ(e.guest.game.player.count_of("potion_small"), 2);

	e.pass(40);
	for (auto& row : guild_window(e.at_host.hud.desk).rows({}))
		if (contains(row.text, "[내보내기]")) row.press();
	dynamic_cast<Button*>(see(e.host.ui, "[내보내기]"))->press();
	e.pass(5);
	EXPECT_FALSE(e.guest.game.guild.has_guild());
}

TEST(Friends, come_before_a_villager_who_wants_to_fight) {
	Evening  e;
	NpcBody* villager = e.at_host.villagers.find("village_chief");
	ASSERT_TRUE(villager);
	e.host.game.player.state.completed_quests = {"errand"};
	for (Stage* stage : {&e.at_host, &e.at_guest}) stage->warps.go(villager->world_at() + Vec3{0, 0, 1.5});
	for (int i = 0; i < 700 && !e.at_host.prompt.open(); i++) e.pass(1, 0.25);
	ASSERT_TRUE(contains(e.at_host.prompt.notice(), "이장의 결투 신청!"));
	e.at_guest.wishes.duel_requested(HOST);
	e.pass(10);
	EXPECT_TRUE(contains(e.at_host.prompt.notice(), "영희 님의 결투 신청!")) << e.at_host.prompt.notice();
}

// The line breaks just as the invited friend says yes, and the leader doesn't hear it.
TEST(Friends, belong_to_the_guild_that_they_were_asked_into) {
	Evening e;
	e.host.game.player.wallet.gold = 500;
	e.at_host.wishes.guild_create_requested("토끼단");
	e.at_host.wishes.guild_invite_requested(Together::GUEST);
	e.pass(5);
	e.at_guest.prompt.answer(true);
	e.ether.tear(), e.pass(600);
	for (WholeWorld* each : {&e.host, &e.guest}) EXPECT_EQ(each->game.guild.record().members, (Texts{"철수", "영희"}));
}

// Another character of the leader's name: as a stranger chooses it, or the leader themselves on a new machine.
TEST(Friends, know_their_leader_by_more_than_the_name) {
	Evening e;
	Guild&  guild = e.guest.game.guild;
	auto    ask   = [&] {
		e.at_host.wishes.guild_invite_requested(Together::GUEST);
		e.pass(5), e.tap(e.guest, Key::Y), e.pass(40);
		EXPECT_TRUE(guild.has_guild());
	};
	e.host.game.player.wallet.gold = 500;
	e.at_host.wishes.guild_create_requested("토끼단");
	e.at_host.hud.windows.close();
	e.pass(40), ask();
	e.at_host.wishes.guild_notice_requested("모여라"), e.pass(5);
	EXPECT_EQ(guild.record().notice, "모여라");

	e.host.game.player.state.save_seed++;
	e.at_host.wishes.guild_notice_requested("내 거"), e.pass(5);
	e.at_host.wishes.guild_removal_requested("영희"), e.pass(5);
	EXPECT_EQ(guild.record().notice, "모여라");
	EXPECT_TRUE(Evening::heard(e.guest, "철수 님은 길드장과 이름만 같은 것 같아."));

	e.at_guest.wishes.guild_leave_requested(), e.pass(40), ask();  // the way back
	e.at_host.wishes.guild_notice_requested("어서 와"), e.pass(5);
	EXPECT_EQ(guild.record().notice, "어서 와");
}

// Each has founded a guild of this name, and has once put the other out.
TEST(Friends, dont_argue_without_end) {
	Evening e;
	int     words = 0;
	e.host.net.calls.guild.heard.connect([&](PeerId, std::string, GuildCard) { words++; });
	e.host.game.guild.from_save({"토끼단", "철수", {"철수"}, 1, 0, "", {}, {"영희"}});
	e.guest.game.guild.from_save({"토끼단", "영희", {"영희"}, 1, 0, "", {}, {"철수"}});
	e.pass(100);
	EXPECT_EQ(words, 1);
}

TEST(Friends, talk_hunt_and_leave_notes) {
	Evening e;
	e.at_guest.wishes.chat_submitted("안녕!");
	e.at_host.wishes.party_invite_requested(Together::GUEST);
	Board(e.guest.game.folders, e.guest.game.clock).add_post("영희", "우리 집 쪽지");  // hangs at home
	e.at_guest.wishes.note_written("큰 물고기는 다리 밑에 있다");
	e.pass(10);
	EXPECT_TRUE(e.host.game.party.is_member(Together::GUEST) && e.guest.game.party.is_member(HOST));
	ASSERT_EQ(e.guest.game.board.posts().size(), 1u);
	EXPECT_EQ(e.guest.game.board.posts()[0].author, "영희");
	EXPECT_EQ(e.host.game.board.posts()[0].text, "큰 물고기는 다리 밑에 있다");

	e.at_guest.wishes.party_leave_requested(HOST);
	e.pass(10);
	EXPECT_FALSE(e.host.game.party.is_member(Together::GUEST) || e.guest.game.party.is_member(HOST));
	e.guest.net.leave();
	e.pass(5);
	EXPECT_EQ(e.guest.game.board.posts()[0].text, "우리 집 쪽지");
}
