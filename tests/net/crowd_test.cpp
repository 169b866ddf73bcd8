// A full room in real time, over the lines that players use: everybody walks, strikes, talks and changes clothes. Nobody
// drops out, each word arrives once and in order, and memory stays flat. CROWD_SECONDS lets it last longer.
#include "relay_process.h"
#include "robot.h"

#include "net/lines/machine_doors.h"

#include <gtest/gtest.h>

#include <malloc.h>

#include <chrono>
#include <thread>

extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace {

// The memory that is in use. The size of the whole process would also count what a sanitizer keeps after it was freed.
double megabytes() {
	const size_t bytes = __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
	return double(bytes) / (1 << 20);
}

struct Crowd {
	static constexpr double FRAME = 1 / 30.0;  // s

	std::shared_ptr<Doors>              doors = machine_doors(Reach::ThisMachine);
	std::vector<std::unique_ptr<Robot>> all;
	std::map<std::pair<PeerId, PeerId>, int64_t> heard;  // listener and speaker → the last word
	int64_t     said = 0;
	std::string trouble;

	Crowd() {
		for (int i = 1; i <= 30; i++) {
			Robot& robot = *all.emplace_back(std::make_unique<Robot>(*doors, i, Vec3{0, 0, 14}));
			Net&   net   = robot.net;
			net.join_failed.connect([this](std::string why) { trouble += why + "\n"; });
			net.left.connect([this, &net](PeerId, std::string name) { trouble += fill("%d lost %s\n", net.me(), name); });
			net.calls.duel_ult.heard.connect([this, &net](PeerId from, int64_t word) {
				int64_t& last = heard[{net.me(), from}];
				if (last && word != last + 1) trouble += fill("%d heard %d after %d of %d\n", net.me(), word, last, from);
				last = word;
			});
		}
	}
	void pass(double seconds) {
		using Clock = std::chrono::steady_clock;
		for (auto begin = Clock::now(), last = begin; Clock::now() - begin < std::chrono::duration<double>(seconds) && trouble.size() < 2000;) {
			std::this_thread::sleep_until(last + std::chrono::duration<double>(FRAME));
			auto now = Clock::now();
			for (auto& robot : all) robot->live(std::chrono::duration<double>(now - last).count());
			last = now;
		}
	}
	void talk(double seconds) {
		for (double t = 0; t < seconds && trouble.empty(); t += 0.25) {
			said++;
			for (auto& robot : all) robot->net.tell(robot->net.calls.duel_ult, EVERYBODY, said);
			pass(0.25);
		}
	}
	bool complete() const {
		return std::all_of(all.begin(), all.end(), [&](auto& robot) { return robot->net.player_count() == int(all.size()); });
	}
};

}  // namespace

TEST(Crowd, hears_each_word_once_and_loses_nobody) {
	const char*  asked   = std::getenv("CROWD_SECONDS");
	const double seconds = asked ? std::atof(asked) : 4;
	RelayProcess relay;
	setenv("DURUNG_RELAY", relay.url.c_str(), 1);
	for (bool online : {false, true}) {
		SCOPED_TRACE(online ? "over the relay" : "over the local network");
		Crowd crowd;
		Net&  host = crowd.all[0]->net;
		Net::Room room;
		for (int port = 28100; !host.connected() && port < 28110; port++) {  // another test on this machine may have taken the port
			room = online ? host.host_online() : host.host_game(port);
			crowd.pass(0.5);
		}
		ASSERT_TRUE(host.connected()) << room.reason;
		for (auto& robot : crowd.all)
			if (&robot->net != &host) online ? robot->net.join_online(host.room_code()) : robot->net.join_game(fill("127.0.0.1:%d", room.port));
		for (int i = 0; i < 40 && !crowd.complete(); i++) crowd.pass(0.5);
		ASSERT_TRUE(crowd.complete()) << crowd.trouble;

		crowd.talk(seconds / 4);
		const double before = megabytes();
		crowd.talk(seconds);
		EXPECT_LT(megabytes(), before + 4);
		crowd.pass(1);
		EXPECT_EQ(crowd.trouble, "");
		EXPECT_EQ(crowd.heard.size(), 30u * 29);
		for (auto& [who, last] : crowd.heard) EXPECT_EQ(last, crowd.said) << who.first << " of " << who.second;
		if (asked) std::printf("%s: %.0f s, %.1f MB, then %.1f MB\n", online ? "relay" : "ENet", seconds, before, megabytes());
	}
	unsetenv("DURUNG_RELAY");
}
