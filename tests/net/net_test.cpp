#include "net/net.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// A host and a guest who hear each other at once.
struct Pair {
	Net host, guest;
	Pair() {
		host.open(Net::Host, [this](PeerId, Way, const std::string& message) { guest.arrive(HOST, message); });
		guest.open(Net::Guest, [this](PeerId, Way, const std::string& message) { host.arrive(2, message); });
	}
};

}  // namespace

TEST(Net, carries_a_message_to_the_other_side_and_nobody_hears_who_is_alone) {
	Pair pair;
	std::string heard;
	pair.host.calls.mob_hit.heard.connect([&](PeerId who, std::string key, int64_t damage) { heard += std::to_string(who) + key + std::to_string(damage) + " "; });
	for (int64_t damage : {0L, 7L, -3L, 1L << 40}) pair.guest.tell(pair.guest.calls.mob_hit, HOST, "rabbit#1", damage);
	EXPECT_EQ(heard, "2rabbit#10 2rabbit#17 2rabbit#10 2rabbit#11099511627776 ");
	Net alone;
	alone.tell(alone.calls.mob_hit, HOST, "rabbit#1", 5);
}

TEST(Net, keeps_numbers_within_their_row) {
	Pair pair;
	double mult = -1; int64_t sharers = -1;
	pair.guest.calls.mob_award.heard.connect([&](PeerId, std::string, double m, int64_t s) { mult = m, sharers = s; });
	pair.host.tell(pair.host.calls.mob_award, 2, "wolf", 25.0, 0);
	EXPECT_EQ(mult, 10);
	EXPECT_EQ(sharers, 1);
	mult = -1;
	pair.host.tell(pair.host.calls.mob_award, 2, "wolf", std::nan(""), 1);
	EXPECT_EQ(mult, -1);  // not a number: dropped
}

TEST(Net, believes_nobody_who_speaks_for_the_host) {
	Pair pair;
	int deaths = 0;
	pair.host.calls.mob_dead.heard.connect([&](PeerId, std::string, std::string) { deaths++; });
	pair.guest.tell(pair.guest.calls.mob_dead, HOST, "wolf#1", "wolf");
	EXPECT_EQ(deaths, 0);
}

TEST(Net, drops_what_is_cut_off_or_too_long) {
	Net net;
	int heard = 0;
	net.calls.mob_hit.heard.connect([&](PeerId, std::string, int64_t) { heard++; });
	std::string good = std::string(1, '\0') + net.calls.mob_hit.bytes("wolf#1", 300);
	for (size_t length = 0; length < good.size(); length++) net.arrive(2, good.substr(0, length));
	net.arrive(2, good + "x");
	net.arrive(2, std::string(1, '\0') + "\xff\xff\xff\xff\xff\xff\xff\xff\x01");  // a text as long as the sea
	EXPECT_EQ(heard, 0);
	net.arrive(2, good);
	EXPECT_EQ(heard, 1);
}
