#include "bad_wire.h"

#include "net/lines/enet_line.h"

#include <gtest/gtest.h>

namespace {

using Event = Line::Event;

std::string numbers(int from, int to) {
	std::string text;
	for (int i = from; i < to; i++) text += fill("%d ", i);
	return text;
}

// A host and guests on this machine, with all that each of them heard.
struct Room {
	BadWire wire;
	int     port = 0;
	std::unique_ptr<EnetLine> host;
	std::vector<std::unique_ptr<EnetLine>> guests;
	std::map<const Line*, std::string> sure, joined, left;
	std::map<const Line*, std::vector<int>> loose;

	explicit Room(int guests = 29) {
		for (port = 20000 + int(unpredictable_seed() % 20000); !host; ) host = EnetLine::host(++port, guests);
		wire.open(port);
	}
	EnetLine& add(bool over_the_wire = false) { return *guests.emplace_back(EnetLine::join("127.0.0.1", over_the_wire ? wire.port() : port)); }

	void hear(EnetLine& line) {
		line.poll();
		while (auto event = line.next()) {
			if (event->kind == Event::Joined) joined[&line] += fill("%d ", event->from);
			if (event->kind == Event::Left) left[&line] += fill("%d ", event->from);
			if (event->kind != Event::Packet) continue;
			if (event->bytes[0] == '~') loose[&line].push_back(int(read_real(event->bytes.substr(1))));
			else sure[&line] += event->bytes;
		}
		line.flush();
	}
	void pass(double seconds) {
		for (double t = 0; t < seconds; t += 0.02) {
			wire.pass(0.02);
			if (host) hear(*host);
			for (auto& guest : guests) hear(*guest);
		}
	}
};

TEST(EnetLine, gives_each_guest_an_id_and_tells_whoever_comes_too_many) {
	Room room(29);
	for (int i = 0; i < 30; i++) {
		room.add();
		room.pass(0.1);
	}
	for (int i = 0; i < 29; i++) {
		EXPECT_EQ(room.guests[size_t(i)]->state(), Line::Open);
		EXPECT_EQ(room.guests[size_t(i)]->me(), i + 2);
	}
	EXPECT_EQ(room.guests[29]->state(), Line::Closed);
	EXPECT_EQ(room.guests[29]->reason(), "방이 꽉 찼어. 한 명이 나가면 다시 들어가 보자.");
	EXPECT_EQ(room.joined[room.host.get()], numbers(2, 31));

	room.host->drop(5);
	room.guests[0]->close();
	room.pass(0.3);
	EXPECT_EQ(room.left[room.host.get()], "5 2 ");
	EXPECT_EQ(room.guests[3]->state(), Line::Closed);
	EXPECT_EQ(room.guests[0]->state(), Line::Closed);
	room.add();
	room.pass(0.2);
	EXPECT_EQ(room.guests.back()->me(), 31) << "nobody gets the id of somebody who has just gone";

	EXPECT_FALSE(EnetLine::host(room.port, 29)) << "the port is taken";
	room.host.reset();
	room.pass(0.1);
	for (auto& guest : room.guests) EXPECT_EQ(guest->state(), Line::Closed) << "a host that quits is missed at once";
	EXPECT_EQ(room.guests.back()->reason(), "방장이 게임을 껐어. 혼자 하기로 돌아간다.");
}

TEST(EnetLine, carries_packets_to_whom_they_are_for) {
	Room      room;
	EnetLine &one = room.add(), &two = room.add();
	room.pass(0.2);
	const std::string large(Line::MAX_PACKET, 'x');
	one.send(HOST, true, "from one ");
	room.host->send(EVERYBODY, true, "to all ");
	room.host->send(two.me(), true, "to two ");
	room.host->send(77, true, "to nobody ");
	room.host->send(one.me(), true, large);
	room.pass(0.5);
	EXPECT_EQ(room.sure[room.host.get()], "from one ");
	EXPECT_EQ(room.sure[&two], "to all to two ");
	EXPECT_TRUE(room.sure[&one] == "to all " + large);
}

TEST(EnetLine, keeps_its_promises_over_a_bad_line) {
	Room room;
	room.wire.loss = 0.1, room.wire.twice = 0.1, room.wire.delay = 0.2, room.wire.jitter = 0.1;
	EnetLine& guest = room.add(true);
	room.pass(6);
	ASSERT_EQ(guest.state(), Line::Open);
	for (int i = 0; i < 400; i++) {
		for (Line* line : {static_cast<Line*>(room.host.get()), static_cast<Line*>(&guest)}) {
			line->send(line->me() == HOST ? EVERYBODY : HOST, true, fill("%d ", i));
			line->send(line->me() == HOST ? EVERYBODY : HOST, false, fill("~%d", i));
		}
		if (i == 200) room.wire.silent = true;   // a tunnel of two seconds
		if (i == 240) room.wire.silent = false;
		room.pass(0.05);
	}
	room.pass(10);
	for (Line* line : {static_cast<Line*>(room.host.get()), static_cast<Line*>(&guest)}) {
		EXPECT_EQ(room.sure[line], numbers(0, 400)) << "each once and in order";
		auto& heard = room.loose[line];
		EXPECT_TRUE(std::is_sorted(heard.begin(), heard.end()));
		EXPECT_GT(heard.size(), 100u);
	}

	room.wire.silent = true;  // for good
	room.pass(6);
	EXPECT_EQ(guest.state(), Line::Open);
	room.pass(14);
	EXPECT_EQ(guest.state(), Line::Closed);
	EXPECT_EQ(guest.reason(), "") << "then a game looks for the way back";
	EXPECT_EQ(room.left[room.host.get()], "2 ");
}

TEST(EnetLine, gives_up_soon_where_nobody_hosts) {
	Room room;
	room.wire.silent = true;
	EnetLine& guest = room.add(true);
	room.pass(8);
	EXPECT_EQ(guest.state(), Line::Closed);
	EXPECT_FALSE(EnetLine::join("somewhere", 27015));
}

}  // namespace
