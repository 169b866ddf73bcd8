#include "ether.h"

#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/home/building.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

// Somebody at their machine: a character, a place in the world, and a door to the others.
struct Somebody {
	std::string  folder = (std::filesystem::temp_directory_path() / fill("morakan_net_%d", unpredictable_seed())).string();
	Hardware     hardware;
	Game         game{{PACKAGE_DIR, folder}, hardware};
	Surroundings around;
	Ether::Door  door;
	Net          net;
	std::string  log;

	Somebody(Ether& ether, const std::string& name) : door(ether), net(game, around, door) {
		game.player.reset_all();
		game.player.state.name = name;
		around.here            = true;
		net.left.connect([this](PeerId, std::string who) { log += "-" + who + " "; });
		net.joined.connect([this](PeerId id) { log += "+" + net.name_of(id) + " "; });
		net.join_failed.connect([this](std::string why) { log += "!" + why + " "; });
	}
	~Somebody() { std::filesystem::remove_all(folder); }
};

struct Company {
	Ether ether;
	std::vector<std::unique_ptr<Somebody>> all;

	Somebody& add(const std::string& name) {
		Somebody& one = *all.emplace_back(std::make_unique<Somebody>(ether, name));
		if (all.size() == 1) one.net.host_game();
		else one.net.join_game("127.0.0.1");
		pass(1.5);
		return one;
	}
	void pass(double seconds) {
		for (double t = 0; t < seconds; t += 0.05) {
			ether.pass(0.05);
			for (auto& one : all) one->net.hear();
			for (auto& one : all) one->net.tick(0.05);
		}
	}
};

std::string names_of(const Net& net) {
	std::vector<std::string> names;
	for (auto& peer : net.peers) names.push_back(peer.name);
	return join(names, " ");
}

}  // namespace

TEST(Net, everybody_knows_everybody_and_doubles_get_a_number) {
	Company   room;
	Somebody &host = room.add("철수"), &first = room.add("영희"), &second = room.add("철수");
	EXPECT_EQ(names_of(host.net), "영희 철수2");
	EXPECT_EQ(names_of(first.net), "철수 철수2");
	EXPECT_EQ(names_of(second.net), "철수2 영희");  // on his own screen he keeps his name, 철수
	EXPECT_EQ(host.net.status_text(), "방장 — 3명 접속 중 (192.168.0.7)");
	EXPECT_EQ(host.net.peers[1].own_name, "철수");

	second.net.leave();
	room.pass(0.3);
	EXPECT_EQ(names_of(first.net), "철수");
	host.net.leave();
	room.pass(0.3);
	EXPECT_EQ(first.log, "+철수 +철수2 -철수2 -철수 !방장이 게임을 껐어. 혼자 하기로 돌아간다. ");
	EXPECT_TRUE(first.net.alone());
}

TEST(Net, a_newcomer_hears_who_greets_them) {
	Company   room;
	Somebody &host = room.add("철수"), &first = room.add("영희");
	for (Somebody* one : {&host, &first}) one->net.joined.connect([one](PeerId id) { one->net.tell(one->net.calls.chat, id, "안녕"); });
	for (auto& peer : room.add("민수").net.peers) EXPECT_EQ(peer.bubble, "안녕") << peer.name;
}

TEST(Net, nobody_introduces_who_has_no_name_yet) {
	Company   room;
	Somebody &host = room.add("철수"), &newcomer = room.add("");
	EXPECT_EQ(names_of(host.net), "");
	EXPECT_EQ(names_of(newcomer.net), "철수");
	newcomer.game.player.state.name = "영희";
	room.pass(1);
	EXPECT_EQ(names_of(host.net), "영희");
}

TEST(Net, one_character_plays_once_in_a_room) {
	Company   room;
	Somebody &host = room.add("철수"), &guest = room.add("영희"), &twin = room.add("");
	twin.game.player.state.save_seed = guest.game.player.state.save_seed;
	twin.game.player.state.name      = "영희";
	room.pass(1);
	EXPECT_TRUE(guest.net.alone());
	EXPECT_TRUE(contains(guest.log, "!다른 곳에서 같은 캐릭터로 들어왔어.")) << guest.log;
	EXPECT_EQ(names_of(host.net), "영희");

	Somebody& copy = room.add("");
	copy.game.player.state.save_seed = host.game.player.state.save_seed;
	copy.game.player.state.name      = "철수";
	room.pass(1);
	EXPECT_TRUE(copy.net.alone());
	EXPECT_EQ(names_of(host.net), "영희");
	EXPECT_FALSE(contains(twin.log, "철수2")) << twin.log;  // this player was sent away before anybody else heard of them
}

TEST(Net, a_host_refuses_games_whose_messages_differ) {
	Company   room;
	Somebody &host = room.add("철수"), &other = room.add("");
	Call<int> one_more{other.net.calls, "one_more", Anybody, Reliable, AskName};
	other.net.join_game("127.0.0.1");  // still on the title screen, without a name
	room.pass(1);
	EXPECT_TRUE(other.net.alone());
	EXPECT_TRUE(contains(other.log, "게임 버전이 달라")) << other.log;
	EXPECT_EQ(names_of(host.net), "");
}

TEST(Net, names_that_look_alike_are_alike) {
	Company   room;
	Somebody& host = room.add("나");
	for (const char* name : {"나\u200b", "\u3164나", "나\u00a0", "나\u202e"}) room.add(name);
	EXPECT_EQ(names_of(host.net), "나2 나3 나4 나5");
}

TEST(Net, a_line_without_a_name_ends_after_ten_minutes) {
	Company   room;
	Somebody &host = room.add("철수"), &friendly = room.add("영희"), &nobody = room.add("");
	room.pass(590);
	EXPECT_FALSE(nobody.net.alone());
	room.pass(12);
	EXPECT_TRUE(nobody.net.alone());
	EXPECT_FALSE(friendly.net.alone());
	EXPECT_EQ(names_of(host.net), "영희");
}

TEST(Net, guests_hear_each_other_and_nobody_speaks_for_another) {
	Company   room;
	Somebody &host = room.add("철수"), &first = room.add("영희"), &second = room.add("민수");
	std::string heard;
	second.net.said.connect([&](PeerId who, std::string name, std::string text) { heard += fill("%d %s: %s|", who, name, text); });
	first.net.tell(first.net.calls.chat, EVERYBODY, "안녕\n" + std::string(100, 'x'));
	int deaths = 0;
	second.net.calls.mob_dead.heard.connect([&](PeerId, int64_t, std::string, std::string) { deaths++; });
	first.net.tell(first.net.calls.mob_dead, EVERYBODY, 1, "wolf#1", "wolf");
	room.pass(0.3);
	EXPECT_EQ(heard, fill("%d 영희: 안녕 %s|", first.net.me(), std::string(57, 'x')));
	EXPECT_EQ(deaths, 0);
	host.net.tell(host.net.calls.mob_dead, EVERYBODY, 1, "wolf#1", "wolf");
	room.pass(0.3);
	EXPECT_EQ(deaths, 1);
}

TEST(Net, keeps_numbers_within_their_row) {
	Company   room;
	Somebody &host = room.add("철수"), &guest = room.add("영희");
	std::string heard;
	guest.net.calls.mob_award.heard.connect([&](PeerId, std::string, double mult, int64_t sharers) { heard += fill("%.0f/%d ", mult, sharers); });
	host.net.tell(host.net.calls.mob_award, guest.net.me(), "wolf", 25.0, 0);
	host.net.tell(host.net.calls.mob_award, guest.net.me(), "wolf", std::nan(""), 1);  // not a number: dropped

	Snapshot mad{.at = {1e9, 3, -1e12}, .yaw = 100, .hp = -5, .hp_max = 0, .act = Act(77), .act_share = 9};
	guest.around.here = false;  // the guest's own game sends no position, so only this mad one arrives
	guest.net.tell(guest.net.calls.snapshot, EVERYBODY, mad);
	room.pass(0.2);
	EXPECT_EQ(heard, "10/1 ");
	const Snapshot& seen = host.net.peers[0].now;
	EXPECT_EQ(seen.at, Vec3(1e5, 3, -1e5));
	EXPECT_LE(std::abs(seen.yaw), PI);
	EXPECT_EQ(fill("%d/%d %d %.0f", seen.hp, seen.hp_max, int(seen.act), seen.act_share), "0/1 8 1");
}

TEST(Net, who_repeats_themselves_is_heard_now_and_then_and_to_the_last) {
	Company   room;
	Somebody &host = room.add("철수"), &guest = room.add("영희");
	int lands = 0, looks = 0;
	host.net.lands_came.connect([&](PeerId) { lands++; });
	host.net.introduced_again.connect([&](PeerId) { looks++; });
	for (int i = 1; i <= 200; i++) {
		guest.net.tell(guest.net.calls.lands, EVERYBODY, PackedLands{{"3:-3", fill("집 %d", i), "", {1, 2, 3}}});
		guest.net.tell(guest.net.calls.hello, EVERYBODY, Hello{.name = "영희", .title = "ㄱ"});
		guest.net.tell(guest.net.calls.hello_back, EVERYBODY, Hello{.name = "영희", .guild = fill("길드 %d", i)});
		room.pass(0.01);
	}
	room.pass(1.5);
	EXPECT_LE(lands, 12);
	EXPECT_LE(looks, 30);
	EXPECT_EQ(host.net.peers.at(0).lands["3:-3"].name, "집 200");
	EXPECT_EQ(host.net.peers.at(0).guild, "길드 200");

	guest.net.tell(guest.net.calls.hello, EVERYBODY, Hello{.name = "영희"});
	guest.net.tell(guest.net.calls.hello, EVERYBODY, Hello{.name = "영희"});
	guest.net.leave();
	room.pass(2);
	EXPECT_EQ(names_of(host.net), "");  // a hello that arrives late must not bring back a player who has left
}

TEST(Net, who_shouts_without_end_is_shown_out_but_no_large_house) {
	Company   room;
	Somebody &host = room.add("철수"), &friendly = room.add("민수"), &last = room.add("지우");
	for (int land = 0; land < int(MAX_LANDS); land++)
		for (int i = 0; i < int(Building::MAX_BLOCKS); i++)
			friendly.game.player.state.lands[fill("%d:9", land)].blocks[Building::key_of({i % 18 - 9, i / 324, i / 18 % 18 - 9})] = "plank";
	for (int newcomer = 0; newcomer < 28; newcomer++) friendly.net.send_my_lands(last.net.me());  // as if 28 newcomers asked for the player's houses at once
	room.pass(1);

	// A program that isn't our game: it writes 5 MB a second.
	auto   loud = Ether::Door(room.ether).join_lan("", ServerSlots::BASE_PORT);
	Packer shout;
	shout(Letter{.message = char(std::find(host.net.calls.all.begin(), host.net.calls.all.end(), &host.net.calls.chat) - host.net.calls.all.begin()) + host.net.calls.chat.bytes(std::string(60'000, 'x'))});
	double now = 0, said = 0, longest = 0;
	last.net.calls.duel_ult.heard.connect([&](PeerId, int64_t) { longest = std::max(longest, now - said); });
	for (; now < 5; now += 0.05) {
		for (int i = 0; i < 4; i++) loud->send(HOST, true, shout.bytes);
		if (now - said > 0.99) friendly.net.tell(friendly.net.calls.duel_ult, EVERYBODY, 1), said = now;
		room.pass(0.05);
	}
	EXPECT_GT(longest, 0);
	EXPECT_LT(longest, 0.6);
	while (loud->next()) {}
	EXPECT_EQ(loud->state(), Line::Closed);

	// Another one asks and asks, in small letters that the host must answer.
	auto   asks = Ether::Door(room.ether).join_lan("", ServerSlots::BASE_PORT);
	Packer questions;
	for (int i = 0; i < 4000; i++) questions(Letter{.to = HOST, .message = "?"});
	for (int i = 0; i < 4; i++) asks->send(HOST, true, questions.bytes);
	room.pass(1);
	while (asks->next()) {}
	EXPECT_EQ(asks->state(), Line::Closed);
	EXPECT_EQ(names_of(host.net), "민수 지우");
}

// A closed lid, or a tab that the browser has put to sleep: all that a guest has written meanwhile comes at once.
TEST(Net, a_host_who_wakes_up_shows_nobody_out) {
	Company   room;
	Somebody &host = room.add("철수"), &guest = room.add("영희");
	constexpr int ASLEEP = 900;  // s
	for (int i = 0; i < ASLEEP * 20; i++) {
		room.ether.pass(0.05);
		guest.net.hear(), guest.net.tick(0.05);
	}
	host.net.hear(), host.net.tick(ASLEEP);
	room.pass(4);
	EXPECT_EQ(names_of(host.net) + "/" + names_of(guest.net), "영희/철수");
}

TEST(Net, a_bad_line_loses_steps_but_no_words) {
	Company room;
	room.ether.loss = 0.3, room.ether.twice = 0.2, room.ether.delay = 0.2, room.ether.jitter = 0.1;
	Somebody &host = room.add("철수"), &guest = room.add("영희");
	room.pass(2);
	std::string heard, wanted;
	host.net.calls.duel_ult.heard.connect([&](PeerId, int64_t round) { heard += fill("%d ", round); });
	for (int i = 1; i <= 200; i++) {
		guest.net.tell(guest.net.calls.duel_ult, HOST, i);
		wanted += fill("%d ", i);
		guest.around.at = {i * 0.2, 0, 0};
		room.pass(0.05);
	}
	room.pass(1);
	EXPECT_EQ(heard, wanted);
	EXPECT_NEAR(host.net.peers.at(0).draw_at().x, 40, 0.5);

	room.ether.silent = true;  // a pulled cable
	room.pass(7);
	EXPECT_EQ(names_of(host.net), "");
	room.ether.silent = false;
	room.pass(2);
	EXPECT_EQ(names_of(host.net) + "/" + names_of(guest.net), "영희/철수");
}

// A guest's computer has slept for longer than the line waits.
TEST(Net, a_broken_line_leads_back_as_long_as_there_is_a_room) {
	Company   room;
	Somebody &host = room.add("철수"), &guest = room.add("영희");
	auto      meet = [&] {
		host.net.host_server(3, "토끼굴"), guest.net.join_server(3, "127.0.0.1", "토끼굴");
		room.pass(2);
		guest.log.clear();
	};
	meet();
	const std::string status = guest.net.status_text();
	EXPECT_TRUE(contains(status, "토끼굴 — 2/30명")) << status;
	room.ether.tear(), room.pass(5);
	EXPECT_EQ(guest.net.status_text(), status);
	EXPECT_EQ(guest.net.server(), 3);
	EXPECT_EQ(guest.log, "-철수 !연결이 끊겼어. 이어지면 방으로 저절로 돌아간다. +철수 ");

	room.ether.tear(), room.pass(0.1), guest.net.leave(), room.pass(5);
	EXPECT_TRUE(guest.net.alone()) << "led back against their will";

	meet(), host.net.leave(), room.pass(5);
	EXPECT_EQ(guest.log, "-철수 !방장이 게임을 껐어. 혼자 하기로 돌아간다. ");

	meet(), room.ether.tear(), host.net.leave(), room.pass(200);
	EXPECT_EQ(guest.log, "-철수 !연결이 끊겼어. 이어지면 방으로 저절로 돌아간다. !방으로 못 돌아갔어. 이제 혼자 한다. ");
}

TEST(Net, whose_device_draws_a_picture_every_two_seconds_stays) {
	Ether    ether;
	Somebody host(ether, "철수"), guest(ether, "영희");
	guest.net.join_online(host.net.host_online().code);
	for (int frame = 0; frame < 20; frame++) {
		guest.net.hear(), guest.net.tick(2);
		for (double t = 0; t < 2; t += 0.05) ether.pass(0.05), host.net.hear(), host.net.tick(0.05);
	}
	EXPECT_EQ(host.log, "+영희 ");
}

TEST(Net, a_taken_code_is_answered_with_a_new_one) {
	Company  room;
	Somebody first(room.ether, "철수"), second(room.ether, "영희");
	EXPECT_EQ(first.net.host_online(" ab c2 34").code, "ABC234");
	EXPECT_TRUE(second.net.host_online("ABC234"));
	second.net.hear();
	EXPECT_EQ(second.net.room_code().size(), 6u);
	EXPECT_NE(second.net.room_code(), "ABC234");
	EXPECT_FALSE(second.net.join_online("ABC01I"));
	EXPECT_EQ(second.net.role(), Net::Host);  // after a wrong code the player keeps the room that they had
}

TEST(Net, drops_what_is_cut_off_or_too_long) {
	Calls calls;
	int   heard = 0;
	calls.mob_hit.heard.connect([&](PeerId, std::string, int64_t) { heard++; });
	std::string good = calls.mob_hit.bytes("wolf#1", 300);
	for (size_t length = 0; length < good.size(); length++) calls.mob_hit.arrive(2, good.substr(0, length));
	calls.mob_hit.arrive(2, good + "x");
	calls.mob_hit.arrive(2, "\xff\xff\xff\xff\xff\xff\xff\xff\x01");  // a text that claims to have billions of bytes
	EXPECT_EQ(heard, 0);
	calls.mob_hit.arrive(2, good);
	EXPECT_EQ(heard, 1);
}

TEST(Post, spreads_much_over_frames_and_keeps_its_order) {
	Ether       ether;
	Ether::Door door(ether);
	auto        host = door.host_lan(1, 29), guest = door.join_lan("", 1);
	Post        post;
	std::string heard;
	size_t      most = 0;
	for (char name = 'a'; name <= 'i'; name++) post.put(true, {HOST, EVERYBODY, std::string(20'000, name)});
	for (int frame = 0; frame < 9; frame++) {
		const size_t before = ether.bytes;
		post.send(*host, 1 / 60.0);
		most = std::max(most, ether.bytes - before);
		while (auto event = guest->next())
			for (const Letter& letter : Post::open(event->bytes)) heard += letter.message[0];
	}
	EXPECT_EQ(heard, "abcdefghi");
	EXPECT_LT(most, Post::A_FRAME + 21'000);
}
