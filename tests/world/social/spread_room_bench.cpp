// A frame of the host whose 29 guests hunt all over the land, without drawing; and the same frame alone. Measured beside
// a reference of 170 µs.
#include "../../bench.h"
#include "../../net/ether.h"
#include "../whole_world.h"

#include "world/combat/monsters.h"

#include <chrono>

namespace {

struct Somebody {
	Hardware     hardware;
	Game         game{{PACKAGE_DIR, std::filesystem::temp_directory_path().string() + "/morakan_guest"}, hardware};
	Surroundings around;
	Ether::Door  door;
	Net          net;

	Somebody(Ether& ether, int number) : door(ether), net(game, around, door) {
		game.player.reset_all();
		game.player.state.name = fill("손님%d", number);
		around.here            = true;
		net.join_game("127.0.0.1");
	}
};

struct Room {
	Ether       ether;
	Ether::Door door{ether};
	WholeWorld  host{"1", {.headless = true}, &door};
	std::vector<std::unique_ptr<Somebody>> guests;

	explicit Room(int count) {
		host.game.clock             = {};  // the real one: this measures
		host.game.player.state.name = "철수";
		if (count == 0) {
			host.run(300);
			return;
		}
		host.net.host_game();
		std::vector<Vec3> places;
		for (auto& site : host.world->warps.sites()) places.push_back(site.origin);
		for (int x = -12; x <= 12 && int(places.size()) < count; x++)
			for (int z = -12; z <= 12 && int(places.size()) < count; z += 2)
				if (MapSite site = host.world->map.site_for({x, z}); site.kind == "high_field") places.push_back(site.center);
		for (int i = 0; i < count; i++) {
			auto& guest     = *guests.emplace_back(std::make_unique<Somebody>(ether, i));
			guest.around.at = host.world->terrain.snap(places[size_t(i) % places.size()], 0.9);
		}
		double longest = 0;
		for (int i = 0; i < 60 * 20; i++) {
			others();
			const auto before = std::chrono::steady_clock::now();
			host.run(1);
			longest = std::max(longest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - before).count());
		}
		std::printf("longest frame while they come: %.1f ms\n", longest);
		int awake = 0;
		for (auto& monster : host.world->monsters.all()) awake += !monster->asleep() && !monster->dead();
		std::printf("%d guests, %d monsters, %d awake, %d nodes\n", int(host.net.peers.size()), int(host.world->monsters.all().size()), awake, host.world->scene.node_count());
	}
	void others() {
		ether.pass(1 / 60.0);
		for (auto& guest : guests) guest->net.hear(), guest->net.tick(1 / 60.0);
	}
};

void measure_room(benchmark::State& state, int guests) {
	static std::map<int, std::unique_ptr<Room>> rooms;
	auto& room = rooms[guests];
	if (!room) room = std::make_unique<Room>(guests);
	for (auto _ : state) {
		state.PauseTiming();
		room->others();
		state.ResumeTiming();
		room->host.run(1);
	}
}
void host_alone(benchmark::State& state) { measure_room(state, 0); }
void host_of_29(benchmark::State& state) { measure_room(state, 29); }
BENCHMARK(host_alone);
BENCHMARK(host_of_29);

}  // namespace

int main(int count, char** words) { return measure(count, words, {{"host_alone", 3}, {"host_of_29", 15}}); }
