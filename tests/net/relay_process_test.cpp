// Real sockets: games that meet over the relay's own program.
#include "relay_process.h"

#include "core/safe_file.h"
#include "net/lines/machine_doors.h"
#include "net/lines/relay_line.h"
#include "net/net.h"
#include "net/relay_rooms.h"
#include "net/room_code.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <thread>

#include <arpa/inet.h>
#include <sys/socket.h>

namespace {

struct Visitor {
	TempFolder   folder;
	Hardware     hardware;
	std::unique_ptr<Game>  game;
	Surroundings around;
	std::shared_ptr<Doors> doors = machine_doors();
	std::unique_ptr<Net>   net;
	std::string  failed;

	Visitor(const std::string& relay, const std::string& name) {
		std::ofstream(folder.path + "/config.json") << "{\"relay\": \"" << relay << "\"}";
		game = std::make_unique<Game>(Folders{PACKAGE_DIR, folder.path}, hardware);
		net  = std::make_unique<Net>(*game, around, *doors);
		game->player.reset_all();
		game->player.state.name = name;
		around.here             = true;
		net->join_failed.connect([this](std::string why) { failed = why; });
	}
};

// Runs frames of all visitors in real time until `what` is true.
template <class What>
bool soon(std::initializer_list<Visitor*> all, What what, double seconds = 20) {
	for (double t = 0; t < seconds; t += 0.01) {
		for (auto* one : all) one->net->hear(), one->net->tick(0.01);
		if (what()) return true;
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	}
	return false;
}

int free_port() {
	int         handle = socket(AF_INET, SOCK_STREAM, 0);
	sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
	socklen_t   size = sizeof here;
	bind(handle, reinterpret_cast<sockaddr*>(&here), size);
	getsockname(handle, reinterpret_cast<sockaddr*>(&here), &size);
	close(handle);
	return ntohs(here.sin_port);
}

// Polls the line in real time until `what` is true.
template <class What>
bool soon(Line& line, What what, double seconds = 10) {
	for (double t = 0; t < seconds; t += 0.002) {
		line.poll();
		if (what()) return true;
		std::this_thread::sleep_for(std::chrono::milliseconds(2));
	}
	return false;
}

}  // namespace

TEST(RelayProcess, lets_games_meet_until_it_ends) {
	RelayProcess relay;
	ASSERT_GT(relay.port, 0);
	Visitor host(relay.url, "철수"), guest(relay.url + "/", "영희"), other(relay.url, "민수");
	std::string code = host.net->host_online().code;
	ASSERT_TRUE(soon({&host}, [&] { return host.net->connected(); }));
	guest.net->join_online(lower(code));
	ASSERT_TRUE(soon({&host, &guest}, [&] { return host.net->name_of(2) == "영희" && guest.net->name_of(HOST) == "철수"; }));

	std::string heard;
	host.net->said.connect([&](PeerId, std::string name, std::string words) { heard = name + ": " + words; });
	guest.net->tell(guest.net->calls.chat, EVERYBODY, "안녕");
	EXPECT_TRUE(soon({&host, &guest}, [&] { return heard == "영희: 안녕"; }));

	other.net->host_online(code);  // the code is taken, so the game opens a room with another one
	EXPECT_TRUE(soon({&other}, [&] { return other.net->connected() && other.net->room_code() != code; }));
	other.net->join_online(code == "ABC234" ? "ABC235" : "ABC234");
	EXPECT_TRUE(soon({&other}, [&] { return contains(other.failed, "그런 방이 없어"); })) << other.failed;

	relay.end(SIGKILL);
	EXPECT_TRUE(soon({&host, &guest}, [&] { return host.net->alone() && guest.net->alone(); }));
	EXPECT_EQ(guest.failed, "인터넷이 끊겼어. 이어지면 방으로 저절로 돌아간다.");
	RelayProcess again("15", relay.port);
	EXPECT_TRUE(soon({&host, &guest}, [&] { return host.net->player_count() == 2 && guest.net->player_count() == 2; }));
	EXPECT_EQ(host.net->room_code(), code);

	again.end(SIGKILL);
	EXPECT_TRUE(soon({&guest}, [&] { return guest.net->alone(); }));
	guest.net->join_online(code);
	EXPECT_TRUE(soon({&guest}, [&] { return guest.net->alone(); }));
	EXPECT_TRUE(contains(guest.failed, "못 붙었어")) << guest.failed;
}

TEST(RelayProcess, says_goodbye_before_a_guest_is_out) {
	RelayProcess relay;
	Visitor host(relay.url, "철수"), guest(relay.url, "영희");
	std::string code = host.net->host_online().code;
	ASSERT_TRUE(soon({&host}, [&] { return host.net->connected(); }));
	guest.net->join_online(code);
	ASSERT_TRUE(soon({&host, &guest}, [&] { return host.net->player_count() == 2; }));
	host.net->kick(2, "잘 가");
	EXPECT_TRUE(soon({&host, &guest}, [&] { return guest.failed == "잘 가"; })) << guest.failed;

	guest.net->join_online(code);
	ASSERT_TRUE(soon({&host, &guest}, [&] { return host.net->player_count() == 2; }));
	host.net->leave();
	EXPECT_TRUE(soon({&host, &guest}, [&] { return guest.net->alone(); }, 3));
	EXPECT_TRUE(contains(guest.failed, "방장이")) << guest.failed;
}

TEST(RelayProcess, keeps_the_room_of_a_host_whose_line_broke) {
	RelayProcess relay;
	auto doors = machine_doors(Reach::ThisMachine);
	for (bool breaks : {true, false}) {  // else the host's player closes the game
		double now  = 0;
		auto   host = std::make_unique<RelayLine>(WebSocket::open(RoomCode::url(relay.url, "ABC234", true, "KEY")), [&] { return now; });
		ASSERT_TRUE(soon(*host, [&] { return host->state() == Line::Open; }));
		auto guest = doors->join_relay(RoomCode::url(relay.url, "ABC234", false));
		ASSERT_TRUE(soon(*guest, [&] { return guest->state() == Line::Open; }));
		while (breaks && host->state() == Line::Open) now += 0.25, host->poll();
		host.reset();
		ASSERT_TRUE(soon(*guest, [&] { return guest->state() == Line::Closed; }));
		EXPECT_EQ(contains(guest->reason(), "방장이"), !breaks) << guest->reason();  // without a reason, the friend's game looks for the way back
		auto thief = doors->join_relay(RoomCode::url(relay.url, "ABC234", true, "THIEF"));
		ASSERT_TRUE(soon(*thief, [&] { return thief->state() != Line::Connecting; }));
		EXPECT_EQ(thief->state() == Line::Closed, breaks);
	}
}

TEST(RelayProcess, is_near_and_needs_no_proxy) {
	RelayProcess relay;
	auto doors = machine_doors(Reach::ThisMachine);
	setenv("http_proxy", "127.0.0.1:1", 1);
	auto host = doors->join_relay(RoomCode::url(relay.url, "ABC234", true));
	EXPECT_TRUE(soon(*host, [&] { return host->state() != Line::Connecting; }));
	EXPECT_EQ(host->state(), Line::Open);
	unsetenv("http_proxy");
}

TEST(RelayProcess, carries_houses_whole) {  // they come to it in several parts
	RelayProcess relay;
	auto doors = machine_doors(Reach::ThisMachine);
	auto host  = doors->join_relay(RoomCode::url(relay.url, "ABC234", true));
	ASSERT_TRUE(soon(*host, [&] { return host->state() == Line::Open; }));
	auto guest = doors->join_relay(RoomCode::url(relay.url, "ABC234", false));
	ASSERT_TRUE(soon(*guest, [&] { return guest->state() == Line::Open; }));
	const std::string house = "floor" + std::string(40'000, 'w') + "roof";
	guest->send(HOST, true, house);
	EXPECT_TRUE(soon(*host, [&] {
		auto event = host->next();
		return event && event->bytes == house;
	}));
}

TEST(RelayProcess, waits_for_who_says_nothing_but_not_for_the_dead) {
	RelayProcess relay("3");
	auto doors = machine_doors(Reach::ThisMachine);
	auto host = doors->join_relay(RoomCode::url(relay.url, "ABC234", true));
	ASSERT_TRUE(soon(*host, [&] { return host->state() == Line::Open; }));
	pid_t guest = fork();
	if (guest == 0) {  // a process of its own can be stopped, which is as silent as a pulled cable
		auto line = doors->join_relay(RoomCode::url(relay.url, "ABC234", false));
		soon(*line, [] { return false; }, 60);
		_exit(0);
	}
	auto heard = [&](Line::Event::Kind kind) {
		auto event = host->next();
		return event && event->kind == kind;
	};
	ASSERT_TRUE(soon(*host, [&] { return heard(Line::Event::Joined); }));
	EXPECT_FALSE(soon(*host, [&] { return heard(Line::Event::Left); }, 4.5));
	kill(guest, SIGSTOP);
	EXPECT_TRUE(soon(*host, [&] { return heard(Line::Event::Left); }));
	kill(guest, SIGKILL);
	waitpid(guest, nullptr, 0);
	EXPECT_EQ(host->state(), Line::Open);
}

TEST(RelayProcess, tells_a_crowd_at_one_address_that_it_is_too_large) {
	RelayProcess relay;
	auto doors = machine_doors(Reach::ThisMachine);
	std::vector<std::unique_ptr<Line>> lines;
	while (lines.size() <= RelayRooms::NEIGHBOURS) {
		auto& line = *lines.emplace_back(doors->join_relay(RoomCode::url(relay.url, RoomCode::fresh(), true)));
		ASSERT_TRUE(soon(line, [&] { return line.state() != Line::Connecting; }));
		EXPECT_EQ(line.state() == Line::Open, lines.size() <= RelayRooms::NEIGHBOURS) << lines.size();
	}
	EXPECT_TRUE(contains(lines.back()->reason(), "예순네 명")) << lines.back()->reason();
}

TEST(RelayProcess, serves_a_page_over_slow_lines_and_while_it_changes) {
	constexpr size_t SIZE = 32 << 20;  // more than the system's own buffers take
	TempFolder site;
	site.put("index.html", "");
	site.put("game.data", std::string(SIZE, 'x'));
	RelayProcess relay("15", 0, false, site.path);
	auto fetch = [&](auto meanwhile) {  // how many bytes come
		const int   visitor = socket(AF_INET, SOCK_STREAM, 0);
		sockaddr_in there{.sin_family = AF_INET, .sin_port = htons(uint16_t(relay.port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
		timeval     patience{.tv_sec = 10};
		setsockopt(visitor, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
		constexpr std::string_view WISH = "GET /game.data HTTP/1.1\r\nHost: x\r\nConnection: close\r\n\r\n";
		std::string bytes(1 << 16, ' ');
		size_t      all = 0;
		if (!connect(visitor, reinterpret_cast<sockaddr*>(&there), sizeof there) && ::send(visitor, WISH.data(), WISH.size(), 0) > 0)
			for (ssize_t some; (some = recv(visitor, bytes.data(), bytes.size(), 0)) > 0; all += size_t(some))
				if (all == 0) meanwhile();
		close(visitor);
		return all;
	};
	EXPECT_GT(fetch([] { std::this_thread::sleep_for(std::chrono::seconds(8)); }), SIZE);
	EXPECT_LT(fetch([&] { std::filesystem::resize_file(site.in("game.data"), SIZE - 1000); }), SIZE);
	auto host = machine_doors(Reach::ThisMachine)->join_relay(RoomCode::url(relay.url, "ABC234", true));
	EXPECT_TRUE(soon(*host, [&] { return host->state() == Line::Open; }));
	relay.end(SIGKILL);  // one that hangs hears nothing else
}

TEST(RelayProcess, starts_only_as_it_was_meant) {
	for (const char* words : {"--prot 8000", "--port", "--port abc", "--port 70000", "--site /nowhere", "--only-here maybe", "--silence 1", "8000"}) {
		const int end = std::system(fill("timeout 5 %s/relay %s 2> /dev/null", PACKAGE_DIR, words).c_str());
		EXPECT_EQ(WEXITSTATUS(end), 1) << words;
	}
}

// Runs HAProxy with the very lines that docs/relay.md gives.
TEST(RelayProcess, shares_its_rooms_with_another_one) {
	if (std::system("command -v haproxy > /dev/null")) GTEST_SKIP() << "HAProxy is not installed";
	RelayProcess one("15", 0, true), two("15", 0, true);
	TempFolder   folder;
	const int    port = free_port();
	std::string  docs = *SafeFile::load(SOURCE_DIR "/docs/relay.md");
	std::string  lines = split(split(docs, "```\ndefaults\n")[1], "```")[0];
	lines = replace_all(lines, ":443 ssl crt /etc/ssl/private/relay.pem", fill("127.0.0.1:%d", port));
	lines = replace_all(lines, "127.0.0.1:8001", fill("127.0.0.1:%d", one.port));
	lines = replace_all(lines, "127.0.0.1:8002", fill("127.0.0.1:%d", two.port));
	lines = replace_all(lines, "127.0.0.1:10000", fill("127.0.0.1:%d", free_port()));
	folder.put("haproxy.cfg", "defaults\n" + lines);
	pid_t proxy = fork();
	if (proxy == 0) {
		execlp("haproxy", "haproxy", "-db", "-q", "-f", folder.in("haproxy.cfg").c_str(), nullptr);
		_exit(1);
	}
	auto doors = machine_doors(Reach::ThisMachine);
	auto enter = [&](int port, const std::string& code, bool host) { return doors->join_relay(RoomCode::url(fill("ws://127.0.0.1:%d", port), code, host)); };
	bool up = false;
	for (int tries = 0; tries < 200 && !up; tries++) {
		auto first = enter(port, "AAAAAA", true);
		up = soon(*first, [&] { return first->state() != Line::Connecting; }) && first->state() == Line::Open;
	}
	ASSERT_TRUE(up);
	int met = 0, at_one = 0;
	for (int i = 0; i < 40; i++) {
		std::string code = RoomCode::fresh();
		auto host = enter(port, code, true);
		ASSERT_TRUE(soon(*host, [&] { return host->state() == Line::Open; }));
		auto guest = enter(port, code, false), second_host = enter(one.port, code, true);
		met += soon(*guest, [&] { return guest->state() == Line::Open; });
		ASSERT_TRUE(soon(*second_host, [&] { return second_host->state() != Line::Connecting; }));
		at_one += second_host->state() == Line::Closed;  // refused, because this relay already has the room
	}
	EXPECT_EQ(met, 40);
	EXPECT_GT(at_one, 0);
	EXPECT_LT(at_one, 40);
	kill(proxy, SIGTERM);
	waitpid(proxy, nullptr, 0);
}
