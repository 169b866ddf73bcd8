// Real sockets: games that meet over the relay's own program.
#include "relay_process.h"

#include "core/safe_file.h"
#include "net/lines/machine_doors.h"
#include "net/lines/relay_line.h"
#include "net/net.h"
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

namespace {

constexpr const char* RELAY = PACKAGE_DIR "/relay";

struct Somebody {
	TempFolder   folder;
	Hardware     hardware;
	std::unique_ptr<Game>  game;
	Surroundings around;
	std::shared_ptr<Doors> doors = machine_doors();
	std::unique_ptr<Net>   net;
	std::string  failed;

	Somebody(const std::string& relay, const std::string& name) {
		std::ofstream(folder.path + "/config.json") << "{\"relay\": \"" << relay << "\"}";
		game = std::make_unique<Game>(Folders{PACKAGE_DIR, folder.path}, hardware);
		net  = std::make_unique<Net>(*game, around, *doors);
		game->player.reset_all();
		game->player.state.name = name;
		around.here             = true;
		net->join_failed.connect([this](std::string why) { failed = why; });
	}
};

// Frames of all, in real time, until it is so.
template <class What>
bool soon(std::initializer_list<Somebody*> all, What what, double seconds = 20) {
	for (double t = 0; t < seconds; t += 0.01) {
		for (auto* one : all) one->net->hear(), one->net->tick(0.01);
		if (what()) return true;
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	}
	return false;
}

}  // namespace

TEST(RelayProcess, lets_games_meet_until_it_ends) {
	RelayProcess relay(RELAY);
	ASSERT_GT(relay.port, 0);
	Somebody host(relay.url, "철수"), guest(relay.url + "/", "영희"), other(relay.url, "민수");
	std::string code = host.net->host_online().code;
	ASSERT_TRUE(soon({&host}, [&] { return host.net->connected(); }));
	guest.net->join_online(lower(code));
	ASSERT_TRUE(soon({&host, &guest}, [&] { return host.net->name_of(2) == "영희" && guest.net->name_of(HOST) == "철수"; }));

	std::string heard;
	host.net->said.connect([&](PeerId, std::string name, std::string words) { heard = name + ": " + words; });
	guest.net->tell(guest.net->calls.chat, EVERYBODY, "안녕");
	EXPECT_TRUE(soon({&host, &guest}, [&] { return heard == "영희: 안녕"; }));

	other.net->host_online(code);  // taken: opens another room
	EXPECT_TRUE(soon({&other}, [&] { return other.net->connected() && other.net->room_code() != code; }));
	other.net->join_online(code == "ABC234" ? "ABC235" : "ABC234");
	EXPECT_TRUE(soon({&other}, [&] { return contains(other.failed, "그런 방이 없어"); })) << other.failed;

	relay.end(SIGKILL);
	EXPECT_TRUE(soon({&host, &guest}, [&] { return host.net->alone() && guest.net->alone(); }));
	EXPECT_EQ(guest.failed, "인터넷 방이 끊겼어. 다시 들어가 보자.");
	guest.net->join_online(code);
	EXPECT_TRUE(soon({&guest}, [&] { return guest.net->alone(); }));
	EXPECT_TRUE(contains(guest.failed, "못 붙었어")) << guest.failed;
}

TEST(RelayProcess, says_goodbye_before_a_guest_is_out) {
	RelayProcess relay(RELAY);
	Somebody host(relay.url, "철수"), guest(relay.url, "영희");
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
