// Two machines on one cable: each half of this test runs in a network of its own, from which nothing leads outside.
#include "net/lines/machine_doors.h"
#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

constexpr const char* IN_NAMESPACE = "MORAKAN_ON_A_CABLE";

constexpr const char* SCRIPT = R"(unshare -Urn bash -c '
set -e
ip link set lo up
unshare -n sleep 60 & other=$!
trap "kill $other" EXIT
until ip link add wlan0 type veth peer name wlan0 netns $other 2> /dev/null; do sleep 0.05; done
there() { nsenter -t $other -n "$@"; }
ip address add 192.168.77.1/24 dev wlan0
there ip address add 192.168.77.2/24 dev wlan0
ip link set wlan0 up
there ip link set lo up
there ip link set wlan0 up
export MORAKAN_ON_A_CABLE=yes GTEST_ALSO_RUN_DISABLED_TESTS=1 GTEST_BRIEF=1
%s --gtest_filter=Neighbours.DISABLED_host & host=$!
there %s --gtest_filter=Neighbours.DISABLED_guest
wait $host')";

struct Neighbour {
	TempFolder   folder;
	Hardware     hardware;
	Game         game{{PACKAGE_DIR, folder.path}, hardware};
	Surroundings around;
	std::shared_ptr<Doors> doors = machine_doors();
	Net          net{game, around, *doors};
	Servers      servers{game, net, *doors};

	explicit Neighbour(const char* name) {
		game.player.reset_all();
		game.player.state.name = name;
	}
	template <class What>
	bool soon(What what) {
		for (int i = 0; i < 1500 && !what(); i++) {
			std::this_thread::sleep_for(std::chrono::milliseconds(10));
			net.hear();
			net.tick(0.01);
			servers.tick(0.01);
		}
		return what();
	}
};

}  // namespace

TEST(Neighbours, find_each_other_by_name_and_meet) {
	if (std::system("unshare -Urn ip link set lo up > /dev/null 2>&1") != 0) GTEST_SKIP() << "this machine allows no networks of one's own";
	const std::string self = std::filesystem::read_symlink("/proc/self/exe");
	EXPECT_EQ(std::system(fill(SCRIPT, self, self).c_str()), 0);
}

TEST(Neighbours, DISABLED_host) {
	if (!std::getenv(IN_NAMESPACE)) GTEST_SKIP();
	Neighbour host("가람");
	ASSERT_TRUE(host.net.host_server(4, "옆집"));
	EXPECT_EQ(host.net.my_join_addresses(), std::vector<std::string>{"192.168.77.1:27019"});
	EXPECT_TRUE(host.soon([&] { return host.net.peers.size() == 1; }));
	EXPECT_TRUE(host.soon([&] { return host.net.peers.empty(); })) << "the guest has gone home";
}

TEST(Neighbours, DISABLED_guest) {
	if (!std::getenv(IN_NAMESPACE)) GTEST_SKIP();
	Neighbour guest("나리");
	guest.servers.start_browsing();
	ASSERT_TRUE(guest.soon([&] { return guest.servers.rows()[4].open; }));
	const auto server = guest.servers.rows()[4];
	EXPECT_EQ(server.host, "192.168.77.1");
	EXPECT_EQ(server.name, "옆집");
	ASSERT_TRUE(guest.net.join_server(4, server.host, server.name));
	ASSERT_TRUE(guest.soon([&] { return guest.net.peers.size() == 1; }));
	EXPECT_EQ(guest.net.peers[0].name, "가람");
	int frames = 0;
	guest.soon([&] { return ++frames > 150; });  // long enough for the guest to introduce itself as well
}
