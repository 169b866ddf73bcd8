// Takes pictures of the running game from fixed places, as large as the screen, up to 1920 × 1080:
// postcards FOLDER [light|0|1|2] [part of a name …]
// With "bare" no names float in them; with "summer" it rains in all of them, with "winter" it snows.
// "postcards . walk" and "postcards . warps" take no pictures. The first walks for minutes and tells for how long each frame was
// busy with building; the second jumps from place to place, and tells how long each stayed black and what was still missing then.
#include "app/program.h"
#include "core/text.h"

#include "rules/dungeon/dungeon.h"
#include "rules/home/building.h"
#include "rules/home/farming.h"
#include "rules/home/realty.h"
#include "rules/player/player.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/weather_fx.h"
#include "world/village/signs.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

enum When : unsigned { Dawn = 1, Noon = 2, Dusk = 4, Night = 8, AllDay = 15 };
constexpr struct {
	When        when;
	const char* name;
	double      hour;
} HOURS[] = {{Dawn, "dawn", 6.4}, {Noon, "noon", 12}, {Dusk, "dusk", 19.2}, {Night, "night", 22}};

struct View {
	std::string name;
	Vec3        from, at;  // m; heights are counted from the ground
	unsigned    when   = AllDay;
	Season::Id  season = Season::Spring;
	int         day    = 1;  // of the season
};
const View PLACES[] = {
	{"village",   {14, 13, 44},    {-2, 2, 0}},
	{"plaza",     {7, 2.4, 20},   {0, 2.5, 0}},
	{"forest",    {-52, 2.2, -74}, {-72, 2, -98}},
	{"marsh",     {-96, 2.5, 12},  {-122, 1, 12}},
	{"mine",      {58, 3, -78},    {60, 2, -112}},
	{"lake",      {648, 3, 150},   {720, 0, 200}},
	{"mountain",  {900, 6, -640},  {1120, 20, -600}},
	{"bandits",   {98, 3, -8},     {120, 1, -10},    Noon | Night},
	{"frost",     {78, 3, -128},   {90, 1, -150},    Noon | Night},
	{"coral",     {-38, 3, 156},   {-45, 1, 180},    Noon | Night},
	{"clockwork", {-156, 3, 16},   {-180, 1, 18},    Noon | Night},
	{"volcano",   {-92, 3, -122},  {-108, 1, -144},  Noon | Night},
	{"rift",      {-54, 3, 216},   {-60, 1, 240},    Noon | Night},
	{"meadow",    {-24, 3, 96},    {-30, 1, 120},    Noon | Night},
	{"above",     {60, 45, 60},    {0, 0, 0},        Noon},
	{"gate",      {0, 2.2, 45},    {0, 2, 90},       Noon},
	{"cherries",  {30, 3, 66},     {62, 4, 36},      Noon},
	{"hall",      {0, 2.6, -25.6}, {0, 1.8, -36},    Noon | Night},
	{"smithy",    {23, 2.4, -12},  {30, 1.6, -16},   Noon},
	{"shop",      {-23, 2.4, -12}, {-30, 1.6, -16},  Noon},
	{"wood",      {-150, 3, -60},  {-170, 3, -90},   Noon},
	{"hills",     {330, 4, -300},  {400, 8, -360},   Noon | Dusk},
	{"title",     {-8, 16, 62},   {0, 5, -4},      Dawn},  // assets/ui/title_bg.png, taken at 1920 × 1080: without the floating names
	{"street",    {26, 1.7, 2},    {6, 2.5, -30},    Noon | Night},
	{"rain",      {7, 2.4, 20},   {0, 2.5, 0},      Noon, Season::Summer},
	{"autumn",    {-52, 2.2, -74}, {-72, 2, -98},    Noon, Season::Autumn},
	{"snow",      {14, 13, 44},    {-2, 2, 0},       Noon, Season::Winter},
	{"snowplaza", {7, 2.4, 20},   {0, 2.5, 0},      Noon, Season::Winter},
	{"market",    {9, 4, 24},     {-1, 1.5, 2},     Noon | Dusk, Season::Autumn, 0},
};

// One picture for each kind of wild site: of the nearest one whose name contains `part`.
constexpr struct {
	const char *name, *part;
} SITES[] = {
	{"burning", "불타는 벌판"}, {"canyon", "메아리 협곡"}, {"gravel", "검은 자갈밭"}, {"castle", "무너진 성터"}, {"misty", "안개 언덕"}, {"salt", "소금 사막"},
	{"ice", "얼음 고원"}, {"briars", "가시덤불 지대"}, {"struck", "번개 맞은 들"}, {"graves", "잊힌 무덤가"}, {"healing", "healing"},
};

// The tourist owns a house of each kind, a field that is half grown, and whatever else one can build.
void settle(World& world, std::vector<View>& views) {
	CharacterState& state = world.stage.character();
	int             kind  = 0;
	for (Chunk chunk : WorldMap::chunks_around({}, 3)) {
		MapSite site = world.stage.map.site_for(chunk);
		if (site.kind != "healing" || kind == 5) continue;
		Land& land = state.lands[Realty::land_id(chunk)] = {.kind = "healing"};
		if (kind < 3) {
			land.blocks = Building::blueprint_blocks(Building::blueprints()[size_t(kind)]);
			for (int x = -8; x < 8; x += 2) land.blocks[Building::key_of({x, 0, 8})] = "fence";
		} else if (kind == 3) {
			const char* seeds[] = {"carrot", "cabbage", "potato", "tomato", "strawberry", "corn", "wheat", "pumpkin", "watermelon"};
			for (int x = -9; x < 9; x++)
				for (int z = -9; z < 9; z++) land.crops[Farming::key_of({x, z})] = {std::string("seed_") + seeds[(x + 9) / 2], world.stage.game.clock.unix_time() - (z + 9) * 200, 1};
		} else {
			for (int i = 0; i < 22; i++) land.blocks[Building::key_of({i % 6 * 3 - 8, 0, i / 6 * 4 - 7})] = Building::make_value(Building::kinds()[size_t(i)], 2);
		}
		Vec3 plot = Realty::plot_center(site);
		views.push_back({fill("home%d", kind), plot + Vec3{8, 5, 15}, plot + Vec3{0, 1.5, 0}, Noon | Night});
		views.push_back({fill("door%d", kind), plot + Vec3{3, 1.9, 10}, plot + Vec3{0, 1.5, 0}, Noon});
		kind++;
	}
	world.sites.pin_lands();
}

// The list above, each hunting zone and dungeon as one sees it on arriving, and one site of each kind.
std::vector<View> all_views(World& world) {
	std::vector<View> views(std::begin(PLACES), std::end(PLACES));
	settle(world, views);
	const GameData&   data = world.stage.game.data;
	for (auto& zone : data.zones) {
		Vec3 home = -glm::normalize(zone.origin * Vec3{1, 0, 1});
		views.push_back({"way_" + zone.id, zone.origin + home * 52.0 + Vec3{0, 4, 0}, zone.origin + Vec3{0, 4, 0}, Noon});
	}
	for (auto& dungeon : data.dungeons) {
		const DungeonLayout& layout = world.stage.dungeons.of(dungeon);
		Vec3 door = Dungeon::origin(data, dungeon) + Vec3{layout.entrance.x, 3, layout.entrance.y};
		Vec2 out  = step_of(layout.entrance_side) * 17.0;
		views.push_back({"door_" + dungeon.id, door + Vec3{out.x + 4, 0, out.y + 4}, door, Noon});
	}
	Random dice(28);  // 28 places at random, as a player might see them
	for (int i = 0; i < 28; i++) {
		double round = dice.real() * TAU, away = 420 * std::sqrt(dice.real()), way = dice.real() * TAU;
		Vec3   from{std::cos(round) * away, 2.6, std::sin(round) * away};
		views.push_back({fill("tour%02d", i), from, from + Vec3{std::cos(way) * 30, -1.6, std::sin(way) * 30}, Noon});
	}
	for (auto& [name, part] : SITES)
		for (Chunk chunk : WorldMap::chunks_around({}, 8)) {
			MapSite site = world.stage.map.site_for(chunk);
			if (site.kind != part && !contains(site.name, part)) continue;
			views.push_back({name, site.center + Vec3{12, 9, 46}, site.center + Vec3{0, 1, 0}, Noon});
			break;
		}
	return views;
}

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

double megabytes() {
	std::ifstream sizes("/proc/self/statm");
	double        all = 0, resident = 0;
	sizes >> all >> resident;
	return resident * 4096 / 1e6;
}

struct Tour {
	Program& program;
	World&   world = program.world;
	Scene&   scene = world.stage.scene;

	void run(int frames, double seconds = 1 / 60.0) {
		for (int i = 0; i < frames; i++) {
			scene.camera = nullptr;  // draws nothing
			program.frame(seconds);
		}
	}

	Vec3 over_ground(const Vec3& at) { return at + Vec3{0, world.stage.terrain.height(at.x, at.z), 0}; }

	void set_time(Season::Id season, double hour, int day = 1) {
		double& clock = world.stage.character().clock;
		clock = (season * Season::SEASON_DAYS + day + Daylight::t_of_hour(hour)) * GameTime::DAY_SECONDS;
		// After 60 days, date and season are the same again. So this goes on by 60 days at a time until it rains at
		// this hour, or close to it.
		const double then = clock;
		for (int year = 1; season == Season::Summer && falling(Season::Fall::Rain, clock) < 1; year++)
			clock = then + year * 60 * GameTime::DAY_SECONDS + (year % 2 ? 1 : -1) * (year / 8);
		world.sky.repaint();
	}

	// Jumps to places all over the world, as players do, at the speed of this machine.
	void warps() {
		std::vector<std::pair<std::string, Vec3>> places{{"the village", {4, 0, 14}}};
		for (auto& zone : world.stage.game.data.zones) places.push_back({zone.id, zone.origin * 0.98});
		for (Vec3 far : {Vec3{700, 0, 100}, Vec3{-900, 0, 640}, Vec3{1400, 0, -1100}}) places.push_back({"the wild", far});
		scene.camera = &world.stage.body.camera.eye();
		for (auto& [name, to] : places) {
			Player& who = world.stage.game.player;
			who.hp = who.hp_max = 1'000'000;  // some arrive among monsters
			double last = now();
			auto   pass = [&] {  // returns the frame's ms
				const double began = now();
				program.frame((began - std::exchange(last, began)) / 1000);
				return now() - began;
			};
			const double left = last;
			world.warps.go(to);
			while (world.warps.veiled()) pass();
			const double shown = now();
			double whole = world.warps.all_stands() ? shown : 0, longest = 0;
			int    frames = 0;
			for (; !whole || now() < shown + 1000; frames++) {
				longest = std::max(longest, pass());
				if (!whole && world.warps.all_stands()) whole = now();
			}
			std::printf("%-18s black for %4.1f s, whole after %4.1f s; then %4.1f frames a second, the longest %.0f ms\n", name.c_str(), (shown - left) / 1000,
			            (whole - left) / 1000, frames * 1000 / (now() - shown), longest);
			std::fflush(stdout);
		}
	}

	// Runs for two minutes at ten metres a second, in several directions.
	void walk() {
		for (Vec3 way : {Vec3{1, 0, 0}, Vec3{-0.6, 0, 0.8}, Vec3{0, 0, -1}, Vec3{-1, 0, 0}, Vec3{0.8, 0, 0.6}}) {
			std::vector<double> took;
			world.warps.go(way * 60.0);
			for (int i = 0; i < 120 * 60; i++) {
				world.stage.body.warp_to(over_ground(way * (60 + i / 6.0)) + Vec3{0, 1, 0});
				double begin = now();
				run(1);
				took.push_back(now() - begin);
			}
			std::sort(took.begin(), took.end());
			std::printf("toward %.1f %.1f: half of the frames %.2f ms, 99 %% %.2f ms, longest %.2f ms; %d nodes, %.0f MB\n", way.x, way.z,
			            took[took.size() / 2], took[took.size() * 99 / 100], took.back(), scene.node_count(), megabytes());
		}
	}
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: postcards FOLDER [light|0|1|2] [part of a name …]\n"), 2;
	std::string              folder = words[1], level = "1";
	std::vector<std::string> parts(words + 2, words + count);
	if (!parts.empty() && (parts[0] == "light" || parts[0].size() == 1)) {
		level = parts[0];
		parts.erase(parts.begin());
	}
	const bool bare = std::erase(parts, "bare") > 0;
	std::optional<Season::Id> season;
	if (std::erase(parts, "summer") > 0) season = Season::Summer;
	if (std::erase(parts, "winter") > 0) season = Season::Winter;
	auto wanted = [&](const std::string& name) {
		return parts.empty() || std::any_of(parts.begin(), parts.end(), [&](auto& part) { return name.find(part) != std::string::npos; });
	};

	// A user folder of its own, whose settings ask for these graphics.
	std::string user = std::filesystem::temp_directory_path() / ("morakan_postcards_" + std::to_string(unpredictable_seed()));
	std::filesystem::create_directories(user);
	std::filesystem::create_directories(folder);
	std::ofstream(user + "/settings.json") << "{\"auto_gfx\": false, \"light_gfx\": " << (level == "light" ? "true" : "false")
	                                       << ", \"gfx_tier\": " << (level == "light" ? "0" : level) << "}";
	double start   = now();
	auto   program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .size = {1920, 1080}, .title = false});
	if (program->window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;

	Tour tour{*program};
	bool ready = false;
	program->world.ready.connect([&] { ready = true; });
	while (!ready) tour.run(1);
	std::printf("booted in %.0f ms, %d nodes\n", now() - start, tour.scene.node_count());
	if (!parts.empty() && parts[0] == "walk") return tour.walk(), 0;
	if (!parts.empty() && parts[0] == "warps") return tour.warps(), 0;

	World&      world = program->world;
	Renderer    renderer(&program->font);  // a renderer of its own draws the world alone, without the HUD
	auto&       eye = tour.scene.root().make<CameraNode>("Postcard");
	std::string stands_at;
	const int   wide = int(program->window.device_size().x), high = int(program->window.device_size().y);
	eye.fov = 60;
	eye.far = world.stage.gfx.far_plane;
	for (auto& place : all_views(world)) {
		if (season) place.season = *season;
		for (auto& hour : HOURS) {
			std::string name = place.name + "_" + hour.name;
			if (!(place.when & hour.when) || !wanted(name)) continue;

			tour.set_time(place.season, hour.hour, place.day);
			if (stands_at != place.name) {
				stands_at = place.name;
				world.warps.go(place.from - glm::normalize((place.at - place.from) * Vec3{1, 0, 1}) * 5.0);  // out of the picture
				for (int i = 0; i < 400 && (i < 60 || world.sites.waiting() > 0 || world.ground.waiting() > 0); i++) tour.run(1);
			}
			tour.run(60, 0.01);
			tour.set_time(place.season, hour.hour, place.day);
			tour.run(2);

			Vec3 from = tour.over_ground(place.from), way = tour.over_ground(place.at) - from;
			eye.at(from);
			eye.turn({std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(-way.x, -way.z), 0});
			tour.scene.camera  = &eye;
			tour.scene.view_on = true;
			tour.scene.root().each([&](Node& node) {
				if (node.kind() == Node::Kind::Label) node.visible = !bare && place.name != "title";
			});

			hide_covered_signs(tour.scene, from, nullptr);

			double  took = 1e9, work = 1e9;  // ms: by the clock, and of all processors together
			Texture picture;
			for (int i = 0; i < (place.season == Season::Spring ? 10 : 12); i++) {
				double begin = now(), worked = double(std::clock());
				renderer.draw(tour.scene, world.stage.quality, wide, high);
				picture = Renderer::read_back(wide, high);
				tour.scene.time += 0.25;  // so that rain and snow are under way
				took = std::min(took, now() - begin);
				work = std::min(work, (double(std::clock()) - worked) * 1000 / CLOCKS_PER_SEC);
			}
			auto& drawn = renderer.last();
			std::printf("%-16s %6.1f ms, %6.1f of work  %4d draws %8d triangles %6d nodes\n", name.c_str(), took, work, drawn.draw_calls, drawn.triangles, tour.scene.node_count());
			std::fflush(stdout);
			std::ofstream(folder + "/" + name + ".png", std::ios::binary) << png_bytes(picture);
		}
	}
	program.reset();
	std::filesystem::remove_all(user);
}
