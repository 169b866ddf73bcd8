// The relay without its sockets: bytes, rooms, and a player's end of the line.
#include "net/lines/relay_line.h"
#include "net/relay_rooms.h"

#include "core/text.h"

#include <gtest/gtest.h>

using namespace RelayFrames;

namespace {

// Players at a relay. Each reads what the relay would send through their socket.
struct Relay {
	RelayRooms rooms;

	struct Player {
		RelayRooms::Seat* seat = nullptr;
		int looks = 0;

		std::string read() {  // "{text} 3>payload" and, when the socket is to be closed, "."
			std::string all;
			while (seat->waits()) {
				auto message = seat->take();
				std::string_view bytes = std::string_view(message->bytes).substr(message->ROOM_BEFORE);
				if (message->kind == RelayRooms::Message::Text) all += std::string(bytes) + " ";
				if (auto frame = unpack(bytes); frame && message->kind == RelayRooms::Message::Frame) all += fill("%d>%s ", frame->from, std::string(frame->payload));
			}
			if (seat->state() != RelayRooms::Seat::Taken) all += ".";
			return all;
		}
	};
	std::deque<Player> players;

	Player& enter(const std::string& address, bool host = false, const std::string& from = "", const std::string& key = "") {
		Player& player = players.emplace_back();
		player.seat    = rooms.enter(address, host, [&player] { player.looks++; }, from, key);
		return player;
	}
	void say(Player& from, PeerId to, const std::string& text, int mode = RelayFrames::Reliable, PeerId claimed = 77) {
		rooms.hear_frame(*from.seat, pack(to, claimed, make_flags(mode, 0), text));
	}
};

// A socket without a network: the test itself plays the relay.
struct HandSocket : WebSocket {
	struct Both {
		State now = Connecting;
		std::deque<Message> came, sent;
		size_t unsent = 0;
		bool   closed = false;
	};
	Both& both;

	explicit HandSocket(Both& both) : both(both) {}
	State state() override { return both.now; }
	std::optional<Message> next() override {
		if (both.came.empty()) return {};
		Message message = both.came.front();
		both.came.pop_front();
		return message;
	}
	void   send(Message message) override { both.sent.push_back(message); }
	size_t unsent() override { return both.unsent; }
	void   close() override { both.closed = true; }
};

struct Hand {
	HandSocket::Both socket;
	double           now = 100;
	RelayLine        line{std::make_unique<HandSocket>(socket), [this] { return now; }};

	void open(PeerId me) {
		socket.now = WebSocket::Open;
		tell(text({Control::You, me, ""}));
	}
	void tell(const std::string& words) {
		socket.came.push_back({true, words});
		line.poll();
	}
	std::string events() {
		std::string all;
		while (auto event = line.next()) all += fill("%s%d%s ", event->kind == Line::Event::Joined ? "+" : event->kind == Line::Event::Left ? "-" : "", event->from, event->bytes);
		return all;
	}
	void wait(double seconds) {
		for (double t = 0; t < seconds; t += 0.1) now += 0.1, line.poll();
	}
};

}  // namespace

TEST(RelayFrames, keep_their_bytes) {
	EXPECT_EQ(make_flags(2, 0), 2);
	EXPECT_EQ(make_flags(1, 5), 21);
	EXPECT_EQ(make_flags(7, 70), 254);
	EXPECT_EQ(pack(1, 5, 2, "hi"), std::string("\1\0\0\0\5\0\0\0\2hi", 11));
	EXPECT_EQ(pack(-5, 1, 2, "").substr(0, 4), "\xFB\xFF\xFF\xFF");
	EXPECT_EQ(unpack(pack(-5, 1, 254, "x"))->to, -5);
	EXPECT_EQ(unpack(pack(-5, 1, 254, "x"))->channel, 63);

	struct { std::string bytes; bool good; } cases[] = {
		{std::string(8, '\0'), false}, {std::string(9, '\0'), true}, {std::string(65536, '\0'), true}, {std::string(65537, '\0'), false}, {pack(1, 2, 3, ""), false},
	};
	for (auto& [bytes, good] : cases) EXPECT_EQ(unpack(bytes).has_value(), good) << bytes.size();
}

TEST(RelayFrames, read_only_control_texts_that_they_know) {
	struct { std::string text, read; } cases[] = {
		{R"({"t": "id", "id": 7})", "0 7 "},
		{R"({"t":"kick","id":2})", "3 2 "},
		{R"({"t": "err", "reason": "왜"})", "4 0 왜"},
		{R"({"t": "err"})", "4 0 "},
		{R"({"t": "join", "id": 0})", ""},
		{R"({"t": "join", "id": 99999999999})", ""},
		{R"({"t": "join"})", ""},
		{R"({"t": "alive"})", ""},
		{R"(["id"])", ""},
		{"id", ""},
		{R"({"t": "err", "reason": ")" + std::string(512 - 26, 'x') + "\"}", "4 0 " + std::string(512 - 26, 'x')},
		{R"({"t": "err", "reason": ")" + std::string(513 - 26, 'x') + "\"}", ""},
	};
	for (auto& [text, read] : cases) {
		auto control = parse_control(text);
		EXPECT_EQ(control ? fill("%d %d %s", control->kind, control->id, control->reason) : "", read) << text;
	}
}

TEST(RelayRooms, pass_on_to_whom_it_is_meant) {
	Relay relay;
	auto &host = relay.enter("/room/ABC234", true), &second = relay.enter("/room/ABC234"), &third = relay.enter("/room/ABC234"), &stranger = relay.enter("/room/ABC235", true);
	EXPECT_EQ(host.read(), R"({"t":"id","id":1} {"t":"join","id":2} {"t":"join","id":3} )");
	EXPECT_EQ(second.read(), R"({"t":"id","id":2} )");
	third.read(), stranger.read();

	relay.say(host, 0, "all");
	relay.say(host, 3, "third");
	relay.say(host, -3, "not third");
	relay.say(host, 1, "myself");
	relay.say(host, 44, "nobody");
	relay.say(second, 1, "host");
	relay.say(second, 3, "past the host");
	relay.rooms.hear_text(*second.seat, R"({"t":"kick","id":3})");  // only the host may send a player away, so nothing happens
	EXPECT_EQ(host.read(), "2>host ");  // the relay adds who has written it
	EXPECT_EQ(second.read(), "1>all 1>not third ");
	EXPECT_EQ(third.read(), "1>all 1>third ");
	EXPECT_EQ(stranger.read(), "");

	relay.rooms.hear_text(*host.seat, R"({"t":"kick","id":3})");
	EXPECT_EQ(third.read(), R"({"t":"kick","id":3} .)");
	relay.rooms.leave(second.seat);
	EXPECT_EQ(host.read(), R"({"t":"leave","id":3} {"t":"leave","id":2} )");
	relay.rooms.leave(third.seat);
	EXPECT_EQ(host.read(), "");
}

TEST(RelayRooms, refuse_with_a_sentence) {
	Relay relay;
	auto& host = relay.enter("/room/ABC234", true);
	for (size_t i = 0; i < RelayRooms::GUESTS; i++) EXPECT_FALSE(contains(relay.enter("/room/ABC234").read(), "err"));
	struct { const char* address; bool host, clash; } cases[] = {
		{"/room/ABC234", true, true}, {"/room/ABC234", false, false}, {"/room/ABC235", false, false}, {"/room/abc", true, false}, {"/", true, false},
	};
	for (auto& [address, hosting, clash] : cases) {
		std::string read = relay.enter(address, hosting).read();
		EXPECT_TRUE(contains(read, R"({"t":"err","reason":")") && read.ends_with(" .")) << read;
		EXPECT_EQ(contains(read, "초대 코드"), clash) << read;  // with these words, the host would open a second room
	}
	relay.rooms.leave(host.seat);
	EXPECT_TRUE(contains(relay.players[7].read(), "방장이"));
	EXPECT_FALSE(contains(relay.enter("/room/ABC234", true).read(), "err"));  // the code can be used again
}

TEST(RelayRooms, a_slow_player_loses_steps_then_the_room_and_costs_nobody_else) {
	Relay relay;
	auto &host = relay.enter("/room/ABC234", true), &slow = relay.enter("/room/ABC234"), &quick = relay.enter("/room/ABC234");
	slow.read(), quick.read(), host.read();
	const std::string step(1000, 's'), word(1000, 'w');
	int steps = 0;
	for (int i = 0; i < 300; i++) {
		relay.say(host, 0, i % 10 ? step : word, i % 10 ? Ordered : RelayFrames::Reliable);
		steps += int(split(quick.read(), ">").size()) - 1;
	}
	EXPECT_EQ(steps, 300);
	std::string late = slow.read();
	EXPECT_LT(late.size(), 110'000u);
	EXPECT_EQ(split(late, ">w").size() - 1, 30u);  // every word

	for (int i = 0; i < 5000; i++) relay.say(host, 0, word), quick.read();
	EXPECT_TRUE(contains(slow.read(), "인터넷이 느려서"));
	EXPECT_EQ(host.read(), R"({"t":"leave","id":2} )");
	EXPECT_EQ(quick.seat->state(), RelayRooms::Seat::Taken);

	for (int i = 0; i < 60 * 30; i++) {  // a minute of an ordinary game
		relay.say(quick, 1, "");
		relay.rooms.hear_life(*host.seat);
		relay.rooms.tick(1 / 30.0);
	}
	EXPECT_EQ(quick.seat->state(), RelayRooms::Seat::Taken);
	for (int i = 0; i < 1100; i++) relay.say(quick, 1, "");  // a swarm of small messages doesn't bury the host, either
	EXPECT_TRUE(quick.read().ends_with("."));
	EXPECT_EQ(host.seat->state(), RelayRooms::Seat::Taken);
}

TEST(RelayRooms, let_nobody_guess_a_code) {
	Relay relay;
	relay.enter("/room/ABC234", true);
	auto let_in = [&](const char* code, bool host, const char* from) { return contains(relay.enter(std::string("/room/") + code, host, from).read(), "id"); };
	for (int friends = 0; friends < 10; friends++) EXPECT_FALSE(let_in("ABC235", false, "1.2.3.4"));  // who all look for one lost room don't guess
	EXPECT_TRUE(let_in("ABC234", false, "1.2.3.4"));
	for (const char* code : {"ABC237", "ABC238", "ABC239", "ABC23A"}) EXPECT_FALSE(let_in(code, false, "1.2.3.4"));
	EXPECT_FALSE(let_in("ABC234", false, "1.2.3.4"));  // this would be the sixth try in a second: even the right code is refused
	EXPECT_TRUE(let_in("ABC234", false, "1.2.3.5"));
	EXPECT_TRUE(let_in("ABC236", true, "1.2.3.4"));  // wrong codes of guests don't keep a host out, because these guests may be waiting for that host
	relay.rooms.tick(1);
	EXPECT_TRUE(let_in("ABC234", false, "1.2.3.4"));
}

TEST(RelayRooms, a_pulled_cable_empties_the_seat) {
	Relay relay;
	auto &host = relay.enter("/room/ABC234", true, "", "KEY"), &guest = relay.enter("/room/ABC234");
	for (int s = 0; s < 30; s++) {
		relay.rooms.tick(1);
		relay.rooms.hear_life(*guest.seat);
		if (s < 10) relay.rooms.hear_life(*host.seat);
	}
	EXPECT_EQ(host.seat->state(), RelayRooms::Seat::Lost);
	EXPECT_FALSE(contains(guest.read(), "방장이"));  // when no reason is given, a game looks for the way back into its room
	EXPECT_TRUE(contains(relay.enter("/room/ABC234", true, "", "THIEF").read(), "err"));  // and must not meet somebody else there
	for (int friends = 0; friends < 10; friends++) EXPECT_TRUE(contains(relay.enter("/room/ABC234", false, "school").read(), "돌아오면"));  // they don't guess: they wait for their host
	EXPECT_FALSE(contains(relay.enter("/room/ABC234", true, "", "KEY").read(), "err"));
}

TEST(RelayLine, is_open_when_the_relay_has_told_who_one_is) {
	Hand guest;
	guest.socket.now = WebSocket::Open;
	guest.line.poll();
	EXPECT_EQ(guest.line.state(), Line::Connecting);
	guest.open(7);
	guest.tell(text({Control::Joined, 9, ""}));  // the host itself tells about other guests, so this is ignored
	guest.line.send(3, true, "hello");
	guest.line.drop(3);
	ASSERT_EQ(guest.socket.sent.size(), 1u);
	EXPECT_EQ(guest.socket.sent[0].bytes, pack(1, 7, 2, "hello"));
	guest.socket.came.push_back({false, pack(7, 1, 2, "hi")});
	guest.line.poll();
	EXPECT_EQ(guest.events(), "1hi ");

	Hand host;
	host.open(1);
	host.tell(text({Control::Joined, 2, ""}));
	host.line.send(0, false, "all");
	host.line.drop(2);
	host.tell(text({Control::Left, 2, ""}));
	EXPECT_EQ(host.events(), "+2 -2 ");
	EXPECT_EQ(host.socket.sent[0].bytes, pack(0, 1, 1, "all"));
	EXPECT_EQ(host.socket.sent[1].bytes, R"({"t":"kick","id":2})");
}

TEST(RelayLine, ends_with_a_sentence) {
	struct { const char* what; void (*happens)(Hand&); std::string reason; } cases[] = {
		{"no answer", [](Hand& hand) { hand.wait(12.5); }, "중계 서버가 대답을 안 해. 인터넷을 확인해 봐."},
		{"nobody there", [](Hand& hand) { hand.socket.now = WebSocket::Closed, hand.line.poll(); }, "중계 서버에 못 붙었어. 인터넷을 확인해 봐."},
		{"kicked", [](Hand& hand) { hand.open(2), hand.tell(R"({"t":"kick","id":9})"); }, "방장이 돌려보냈어."},
		{"refused", [](Hand& hand) { hand.tell(R"({"t":"err","reason":"꽉 찼어"})"); }, "꽉 찼어"},
		{"a pulled cable", [](Hand& hand) { hand.open(2), hand.wait(16); }, ""},
		{"the relay is gone", [](Hand& hand) { hand.open(2), hand.socket.now = WebSocket::Closed, hand.line.poll(); }, ""},
		{"too many words", [](Hand& hand) {
			hand.open(2);
			for (int i = 0; i < 2049; i++) hand.socket.came.push_back({false, pack(2, 1, 2, "")});
			hand.line.poll();
		}, "쪽지가 너무 많이 밀렸어. 인터넷이 느린가 봐."},
		{"a host's line is too slow", [](Hand& hand) { hand.open(1), hand.socket.unsent = size_t(9) << 20, hand.line.poll(); }, ""},
	};
	for (auto& [what, happens, reason] : cases) {
		Hand hand;
		happens(hand);
		EXPECT_EQ(hand.line.state(), Line::Closed) << what;
		EXPECT_EQ(hand.line.reason(), reason) << what;
		EXPECT_FALSE(hand.socket.closed) << what;  // a goodbye would end a host's room
	}
}

TEST(RelayLine, outlives_a_game_that_stood_still) {
	Hand hand;
	hand.open(1);
	for (int i = 0; i < 5000; i++) hand.socket.came.push_back({false, pack(1, 2, make_flags(i % 5 ? Ordered : RelayFrames::Reliable, 0), "")});
	hand.now += 60;
	hand.line.poll();
	EXPECT_EQ(hand.line.state(), Line::Open);
	EXPECT_EQ(split(hand.events(), " ", false).size(), 1000u);
}
