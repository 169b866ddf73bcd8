// What one sees of the others: bodies that go where they go, in their clothes, and their houses.
#include "../../net/robot.h"
#include "../together.h"
#include "actors/people/remote_player.h"
#include "rules/home/building.h"
#include "rules/home/realty.h"
#include "rules/life/pet.h"
#include "rules/social/chat.h"

#include <gtest/gtest.h>

namespace {

size_t labels_with(Node& root, std::string_view words) {
	size_t found = 0;
	root.each([&](Node& node) {
		if (auto* label = node.as<LabelNode>()) found += label->shown() && contains(label->text, words);
	});
	return found;
}

}  // namespace

TEST(Peers, come_dressed_and_named_and_leave_nothing_behind) {
	Together t;
	World&   world = *t.host.world;
	t.guest.net.leave();
	t.pass(90);
	const size_t nodes = world.stage.scene.node_count();

	Player& guest = t.guest.game.player;
	guest.state.level = 7;
	guest.equipment[GearSlot::Hand] = "iron_sword";
	t.guest.game.pets.hatch(guest.state, Pet::species()[0].id);
	t.guest.net.join_game("127.0.0.1");
	t.pass(90);
	ASSERT_EQ(world.peers.bodies().size(), 1u);
	RemotePlayer& body = *world.peers.bodies()[0];
	EXPECT_TRUE(body.shown());
	EXPECT_LT(glm::distance(body.world_at(), t.guest.world->stage.body.world_at()), 0.2);
	EXPECT_EQ(labels_with(body, "영희  Lv.7"), 1u);
	EXPECT_EQ(body.find("HandR")->child("Held")->text("shape"), "sword");
	ASSERT_TRUE(world.stage.root().find("Pet"));
	EXPECT_LT(glm::distance(body.world_at(), world.stage.root().find("Pet")->world_at()), 3);
	EXPECT_EQ(world.stage.monsters.targets.size(), 2u);
	EXPECT_EQ(t.guest.world->stage.monsters.targets.size(), 1u);  // in the guest's game monsters hunt only the guest: the host's game decides about all others
	EXPECT_TRUE(contains(t.host.surroundings.company, "2명"));

	t.guest.world->chat.submit("안녕!");
	guest.equipment[GearSlot::Hand] = "";
	t.guest.world->stage.body.shot(body.world_at() + Vec3{0, 0, -40});
	t.pass(5);
	EXPECT_TRUE(body.child("Shot") && body.child("Shot")->visible);
	t.pass(60);
	EXPECT_EQ(t.host.game.chat.recent(1), std::vector<std::string>{"영희: 안녕!"});
	EXPECT_EQ(labels_with(body, "안녕!"), 1u);
	EXPECT_EQ(body.find("HandR")->child("Held"), nullptr);

	t.guest.net.leave();
	t.pass(90);
	EXPECT_EQ(world.stage.scene.node_count(), nodes);
	EXPECT_EQ(world.stage.monsters.targets.size(), 1u);
	EXPECT_EQ(t.host.surroundings.company.find("2명"), std::string::npos);
}

TEST(Peers, walk_evenly_on_the_ground_over_any_line) {
	struct { const char* line; bool relay; double loss, delay, jitter, fastest; } lines[] = {
		{"lan", false, 0, 0.01, 0, 1.25}, {"relay", true, 0, 0.1, 0.02, 1.25}, {"a bad one", true, 0.1, 0.2, 0.1, 1.8}};
	for (auto& [line, relay, loss, delay, jitter, fastest] : lines) {
		Together t;
		if (relay) t.host.net.host_online("ABC234"), t.guest.net.join_online("ABC234");
		t.ether.loss = loss, t.ether.delay = delay, t.ether.jitter = jitter;
		t.guest.world->session.start_new();
		t.guest.game.player.state.name = "영희";
		const Vec3 hills{900, 0, -640};
		for (WholeWorld* each : {&t.host, &t.guest}) each->world->warps.go(each->world->stage.terrain.snap(hills, 1));
		t.pass(240);

		RemotePlayer& body = *t.host.world->peers.bodies().at(0);
		t.guest.input.push(key_down(Key::W));
		double quickest = 0, deepest = 1, highest = 0, turn = 0;
		for (int i = 0; i < 600; i++) {
			if (i % 120 < 40) t.guest.controls.turn({0.03, 0});
			const Vec3   before = body.world_at();
			const double yaw    = body.find("Avatar")->turn().y;
			t.pass(1);
			const Vec3 here = body.world_at();
			quickest = std::max(quickest, flat_distance(before, here) * 60);
			turn     = std::max(turn, std::abs(shorter_arc(yaw, body.find("Avatar")->turn().y)) * 60);
			const double over = here.y - 0.9 - t.host.world->ground.surface(here.x, here.z);
			deepest = std::min(deepest, over), highest = std::max(highest, over);
		}
		EXPECT_GT(glm::distance(t.guest.world->stage.body.world_at(), hills), 10) << line;
		EXPECT_LT(quickest, PlayerBody::BASE_SPEED * fastest) << line;
		EXPECT_LT(turn, 12) << line;
		EXPECT_GT(deepest, -0.01) << line;
		EXPECT_LT(highest, 0.4) << line;
		t.guest.controls.turn({1, 0});
		t.pass(30);
		t.guest.input.push(key_up(Key::W));
		t.pass(90);
		EXPECT_LT(glm::distance(body.world_at(), t.guest.world->stage.body.world_at()), 0.3) << line;
		EXPECT_GT(glm::dot(body.facing(), t.guest.world->stage.body.facing_dir()), 0.9) << line;
	}
}

TEST(Peers, houses_stand_where_they_were_built) {
	Together t;
	MapSite  site;
	for (Chunk chunk : WorldMap::chunks_around({}, 6))
		if (MapSite one = t.host.world->map.site_for(chunk); Realty::has_plot(one)) site = one;
	const std::string land = Realty::land_id(site.chunk);
	Stage&            host = t.host.world->stage;
	t.host.world->warps.go(Realty::plot_origin(site, host.terrain) + Vec3{0, 1, 11});
	t.pass(400);

	// Both are asked whether they want to buy this land, and the guest is quicker.
	t.host.game.player.wallet.gold = 5000;
	t.host.world->plots.buy();
	Land& house = t.guest.game.player.state.lands[land];
	t.guest.net.send_my_lands();
	t.pass(60);
	for (Key key : {Key::Up, Key::Up, Key::Enter})  // the first one shows where the keys are: at no
		for (const Event& event : {key_down(key), key_up(key)}) t.host.ui.layout(), t.host.input.push(event), t.pass(2);
	EXPECT_TRUE(contains(join(t.host.toasts, "\n"), "이제 영희의 땅이야."));
	EXPECT_FALSE(Realty::owns(t.host.game.player.state, land));
	EXPECT_FALSE(t.host.world->plots.offer());

	Building::blueprint_place(house, Building::blueprint_by_id("cabin"), 0);
	ASSERT_FALSE(house.blocks.empty());
	t.guest.net.send_my_lands();
	t.pass(120);
	auto  plot_now = [&] { return host.sites.holder(site.chunk)->child("Plot"); };
	auto  blocks   = [&] { return plot_now()->children().size(); };
	Node* plot     = plot_now();
	EXPECT_GE(blocks(), house.blocks.size());
	EXPECT_EQ(labels_with(*plot, "영희의 땅"), 1u);

	t.guest.world->stage.body.build_mode = true;
	house.blocks["8,0,8"] = "lamp";
	t.guest.world->building_mode.end();  // who has finished building shows it
	t.pass(60);
	EXPECT_TRUE(t.host.net.peer(Together::GUEST)->lands.find(land)->blocks.has("8,0,8"));

	t.guest.net.send_my_lands();  // nothing new
	t.pass(60);
	EXPECT_EQ(plot_now(), plot);
	house.blocks.clear();
	for (int cell = 0; cell < 900; cell++) house.blocks[Building::key_of({cell % 18 - 9, cell / 324, cell / 18 % 18 - 9})] = cell % 3 ? "glass" : "plank";
	t.guest.net.send_my_lands();
	size_t most = 0, before = blocks();
	for (int i = 0; i < 120; i++, before = blocks()) {
		t.pass(1);
		most = std::max(most, blocks() - std::min(before, blocks()));
	}
	EXPECT_EQ(plot_now(), plot);  // only the blocks were changed: with a new plot, a visitor would lose the floor under their feet
	EXPECT_GE(blocks(), 900u);
	EXPECT_LE(most, 60u);  // no long frame for a large house

	// The host bought it, too, before they met: then each sees their own, until one sells.
	Lands&     mine  = t.host.game.player.state.lands;
	const auto trade = [&] { host.wishes.land_changed_hands(land), t.pass(120); };
	mine[land], trade();
	t.guest.net.send_my_lands(), t.pass(60);
	EXPECT_EQ(labels_with(*plot_now(), "철수의 땅"), 1u);
	EXPECT_LT(blocks(), 10u);
	mine.erase(land), trade();
	EXPECT_EQ(labels_with(*plot_now(), "영희의 땅"), 1u);
	EXPECT_GE(blocks(), 900u);

	// So did a third one, whose house is seen when the second has left.
	Robot third(t.guest_door, 1, Vec3{0, 0, 10});
	third.game.player.state.lands[land].blocks["0,0,0"] = "plank";
	third.net.join_game("127.0.0.1");
	const auto go_on = [&] {
		for (int i = 0; i < 90; i++) third.live(1 / 60.0), t.pass(1);
	};
	go_on();
	EXPECT_GE(blocks(), 900u);
	t.guest.net.leave();
	go_on();
	EXPECT_LT(blocks(), 10u);
	EXPECT_EQ(labels_with(*plot_now(), fill("%s의 땅", third.game.player.state.name)), 1u);
	third.net.leave();
	go_on();
	EXPECT_EQ(labels_with(*plot_now(), "빈 땅 팝니다"), 1u);
}

TEST(Peers, nobody_can_dress_so_often_that_others_stutter) {
	Together t;
	std::vector<std::unique_ptr<Robot>> robots;
	for (int i = 0; i < 8; i++) {
		robots.push_back(std::make_unique<Robot>(t.guest_door, i + 1, Vec3{0, 0, 10}));
		robots.back()->net.join_game("127.0.0.1");
	}
	auto clothes = [&] {
		std::vector<std::string> all;
		for (auto& body : t.host.world->peers.bodies()) {
			Node* held = body->find("HandR")->child("Held");
			all.push_back(fill("%d %s", body->id, held ? held->text("key") : ""));
		}
		return all;
	};
	int changes = 0;
	auto before = clothes();
	for (int i = 0; i < 300; i++) {
		for (auto& robot : robots) {
			robot->dress();
			robot->live(1 / 60.0);
			robot->net.tell(robot->net.calls.hello, EVERYBODY, Hello{.name = "x", .look = look_of(robot->game.player, robot->game.data)});
		}
		t.pass(1);
		auto now = clothes();
		changes += now != before;
		before = now;
	}
	EXPECT_EQ(before.size(), 9u);
	EXPECT_GT(changes, 30);
	EXPECT_LE(changes, 105);
}

TEST(Peers, thirty_may_come_at_once) {
	Together t;
	Lands    lands;
	for (int i = 0; i < 8; i++)
		for (int cell = 0; cell < 900; cell++) lands[fill("%d:2", i)].blocks[Building::key_of({cell % 18 - 9, cell / 324, cell / 18 % 18 - 9})] = "plank";
	std::vector<std::unique_ptr<Robot>> robots;
	for (int i = 0; i < 28; i++) {
		robots.push_back(std::make_unique<Robot>(t.guest_door, i + 1, Vec3{0, 0, 10}));
		robots.back()->game.player.state.lands = lands;
	}
	for (int i = 0; i < 400; i++) {
		if (i == 60)
			for (auto& robot : robots) robot->net.join_game("127.0.0.1");
		for (auto& robot : robots) robot->live(1 / 60.0);
		t.ether.pass(1 / 60.0);
		t.guest.run(1);
		t.host.run(1);
	}
	EXPECT_EQ(t.host.world->peers.bodies().size(), 29u);
	size_t houses = 0;
	for (const Peer& peer : t.host.net.peers) houses += peer.lands.size();
	EXPECT_EQ(houses, 28u * 8);
}
