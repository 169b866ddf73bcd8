#include "ether.h"

#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

namespace {

// A street of houses, each with its own address. Single letters go from door to door, or to all doors at once.
struct Street {
	struct Box;
	std::vector<Box*> boxes;
	bool   carries_calls = true;  // to all at once
	size_t sent = 0;

	struct Box : Datagrams {
		Street&     street;
		std::string ip;
		int         port;
		std::deque<Letter> inbox;

		Box(Street& street, std::string ip, int port) : street(street), ip(std::move(ip)), port(port) { street.boxes.push_back(this); }
		~Box() override { std::erase(street.boxes, this); }
		bool send(const std::string& host, int to, std::string_view text) override {
			street.sent++;
			if (host == "255.255.255.255") return false;  // this machine can't send to all addresses at once
			const bool call = host.ends_with(".255"), home = host == "127.0.0.1";
			for (Box* box : street.boxes)
				if (box->port == to && (call ? street.carries_calls : home ? box->ip == ip : box->ip == host)) box->inbox.push_back({home ? host : ip, port, std::string(text)});
			return true;
		}
		std::optional<Letter> next() override {
			if (inbox.empty()) return {};
			Letter letter = inbox.front();
			inbox.pop_front();
			return letter;
		}
	};
};

struct House : Ether::Door {
	TempFolder   folder;
	Hardware     hardware;
	Game         game{{PACKAGE_DIR, folder.path}, hardware};
	Surroundings around;
	Street&      street;
	std::string  ip;
	Net          net{game, around, *this};
	Servers      servers{game, net, *this};
	int          next_port = 40000;

	House(Ether& ether, Street& street, std::string ip, const std::string& name) : Ether::Door(ether), street(street), ip(std::move(ip)) {
		game.player.reset_all();
		game.player.state.name = name;
	}
	std::vector<NetCard>       cards() const override { return {{"wlan0", {ip}}}; }
	std::unique_ptr<Datagrams> datagrams(int port) override { return std::make_unique<Street::Box>(street, ip, port ? port : next_port++); }
};

void pass(std::initializer_list<House*> houses, double seconds) {
	for (double t = 0; t < seconds; t += 0.05)
		for (House* house : houses) house->servers.tick(0.05);
}

TEST(Servers, find_each_other_on_one_network) {
	Ether  ether;
	Street street;
	House  host(ether, street, "192.168.0.5", "가람;별"), guest(ether, street, "192.168.0.9", "나리");
	ASSERT_TRUE(host.net.host_server(2, "우리|집 \n"));
	pass({&host}, 0.1);
	int changes = 0;
	guest.servers.list_changed.connect([&] { changes++; });
	guest.servers.start_browsing();
	pass({&guest, &host}, 0.2);

	auto row = guest.servers.rows()[2];
	EXPECT_TRUE(row.open);
	EXPECT_EQ(row.host, "192.168.0.5");
	EXPECT_EQ(row.text, "3. 우리집   1 / 30명 · 널널해");
	EXPECT_EQ(guest.servers.rows()[3].text, "4번 서버   비어 있음 (내가 열고 이름도 정하기)");
	EXPECT_EQ(changes, 1);
	ASSERT_EQ(guest.servers.others_rows().size(), 1u);
	EXPECT_EQ(guest.servers.others_rows()[0].name, "가람별");
	EXPECT_EQ(guest.servers.others_rows()[0].server, "우리집");
	host.game.player.state.name = "";  // on the title
	pass({&guest, &host}, 2.2);
	EXPECT_TRUE(guest.servers.others_rows().empty());

	host.servers.start_browsing();
	pass({&guest, &host}, 10);
	EXPECT_TRUE(host.servers.rows()[2].open);
	EXPECT_TRUE(host.servers.others_rows().empty()) << "one's own players are no others";
	EXPECT_TRUE(guest.servers.rows()[2].open) << "who is asked again and again stays in the list";

	host.net.leave();
	pass({&guest, &host}, 5);
	EXPECT_TRUE(guest.servers.rows()[2].open);
	pass({&guest, &host}, 3);
	EXPECT_FALSE(guest.servers.rows()[2].open);
	guest.servers.stop_browsing();
	size_t before = street.sent;
	pass({&guest}, 5);
	EXPECT_EQ(street.sent, before);
}

TEST(Servers, ask_every_address_once_where_a_call_reaches_nobody) {
	Ether  ether;
	Street street;
	House  host(ether, street, "192.168.0.5", "가람"), guest(ether, street, "192.168.0.9", "나리");
	street.carries_calls = false;
	host.net.host_server(9);
	guest.servers.start_browsing();
	pass({&guest, &host}, 3.9);
	EXPECT_FALSE(guest.servers.rows()[9].open);
	pass({&guest, &host}, 0.5);
	EXPECT_TRUE(guest.servers.rows()[9].open);
	EXPECT_FALSE(guest.servers.scanning()) << "somebody has answered";

	host.net.leave();
	pass({&guest, &host}, 8);
	size_t before = street.sent;
	pass({&guest}, 20);
	EXPECT_LT(street.sent - before, 500u) << "one scan is enough";
}

TEST(Servers, tell_strangers_nothing_and_believe_no_nonsense) {
	Ether  ether;
	Street street;
	House  host(ether, street, "192.168.0.5", "가람"), guest(ether, street, "192.168.0.9", "나리");
	host.net.host_server(0);
	pass({&host}, 0.1);
	struct { const char *ip, *text; bool heard; } questions[] = {
		{"192.168.0.77", "두룽?", true}, {"10.1.2.3", "두룽?", true}, {"8.8.8.8", "두룽?", false}, {"172.99.0.1", "두룽?", false},
		{"192.168.0.77", "두룽", false}, {"192.168.0.77", "두룽?\n", false}, {"192.168.0.77", "", false},
	};
	for (auto& question : questions) {
		Street::Box stranger(street, question.ip, 5);
		stranger.send("192.168.0.5", 27115, question.text);
		pass({&host}, 0.1);
		EXPECT_EQ(stranger.next().has_value(), question.heard) << question.ip << " " << question.text;
	}

	struct { std::string text; int players; } answers[] = {  // -1: none
		{"두룽!|3|4", 4}, {"두룽!|3|-4||", 0}, {"두룽!|3|많이||", 0}, {"두룽!|3|99999999999999||", 30}, {"두룽!|10|4||", -1}, {"두룽!|-1|4||", -1},
		{"두룽!|3", -1}, {"두룽?|3|4||", -1}, {"", -1}, {"두룽!|3|4||\xff\xfe", -1}, {"두룽!|3|4|" + std::string(60000, 'x'), -1},
	};
	for (auto& [text, players] : answers) {
		auto answer = Servers::read(text);
		EXPECT_EQ(answer ? answer->players : -1, players) << text.substr(0, 40);
	}
	EXPECT_EQ(Servers::read("두룽!|3|4|a:b|이름이 열두 글자보다 길다\n그렇지")->name.find('\n'), std::string::npos);

	guest.servers.start_browsing();
	Street::Box liar(street, "8.8.8.8", 6);
	liar.send("192.168.0.9", 40000, "두룽!|7|4||공짜 보석");
	pass({&guest, &host}, 0.1);
	EXPECT_FALSE(guest.servers.rows()[7].open);
}

}  // namespace
