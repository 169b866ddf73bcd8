// Everything that has an order stands in this file: in which order the world is built, who acts first in a frame, and who
// answers the use key first. Parts that only listen to signals connect in their own constructors.
#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/ui.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/advice.h"
#include "rules/settings/platform.h"
#include "rules/sky/game_time.h"
#include "rules/social/jail.h"
#include "screens/hud/hud.h"
#include "screens/hud/notice_line.h"
#include "sound/music.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/world.h"

namespace {

// ---- boot: a row a frame, and its caption is drawn before.

struct BootStep {
	const char* caption;
	double      done;  // how full the bar is
	void (*run)(World&);
};

const BootStep BOOT[] = {
	{"하늘과 땅을 만드는 중", 0.05, [](World& w) { w.ground.level_handmade_places(); w.environment.build(); w.sky.build(); }},
	{"땅을 빚는 중", 0.12, [](World& w) { w.ground.open(); }},
	{"마을을 짓는 중", 0.15, [](World& w) { w.village.build(); w.villagers.build(); w.avatar.enter(); }},
	{"사냥터를 만드는 중 (%d/%d)", 0.25, nullptr},  // builds some zones each frame, until 0.65 of all is done
	{"던전을 파는 중", 0.7, [](World& w) { w.dungeon_scene.build_revealed(); w.dungeon_scene.look(); }},
	{"몬스터를 부르는 중", 0.8, [](World& w) { w.population.look(); w.fallen.build(); }},
	{"빛과 불꽃을 챙기는 중", 0.85, [](World& w) { w.effects_scene.build(); }},
	{"땅을 넓히는 중", 0.92, [](World& w) { w.look_around(); w.sites.finish_round(w.stage.body.world_at()); }},
	{"거의 다 됐어요", 1.0, [](World& w) { w.start(); }},
};
constexpr size_t ZONES_AT_ONCE = 4;

// ---- every frame, top to bottom

struct Tick {
	const char* name;
	void (*run)(World&, double dt);
};

const Tick FRAME[] = {
	{"time", [](World& w, double) {
		w.time.online = !w.stage.net.alone();
		w.time.tick();
	}},
	{"graphics", [](World& w, double) { w.graphics.tick(w.stage.frame.real_seconds()); }},
	{"title", [](World& w, double dt) { w.title.tick(dt); }},
	{"input lock", [](World& w, double) { w.lock_input(); }},
	{"ground", [](World& w, double) { w.ground.tick(); }},
	{"sites", [](World& w, double) { w.sites.tick(); }},
	{"avatar", [](World& w, double) { w.avatar.tick(); }},
	{"water", [](World& w, double) { w.environment.watch_water(); }},
	{"dungeons", [](World& w, double dt) { w.dungeon_scene.tick(dt); }},  // it is dark in there
	{"daylight", [](World& w, double) { w.sky.tick(); }},
	{"gathering", [](World& w, double dt) { w.gathering.tick(dt); }},
	{"monsters for all", [](World& w, double dt) { w.monster_sync.tick(dt); }},
	{"season", [](World& w, double dt) { w.sky.tick_season(dt); w.ground.snow_line(w.sky.snow_line()); }},
	{"other players", [](World& w, double) { w.peers.tick(w.stage.frame.real_seconds()); }},
	{"speech bubble", [](World& w, double dt) { w.chat.tick(dt); }},
	{"gossip", [](World& w, double dt) { w.talks.gossip(dt); }},
	{"duel", [](World& w, double dt) { w.duels.tick(dt); }},
	{"practice", [](World& w, double) { w.practice.tick(); }},
	{"jail", [](World& w, double dt) { w.jail.tick(dt); }},
	{"notice line", [](World& w, double) { w.tell_notice(); }},
	{"fountain", [](World& w, double dt) { w.village.tick(dt); }},
	{"ghost block", [](World& w, double) { w.building_mode.tick(); }},
	{"farm", [](World& w, double dt) { w.farming.tick(dt); }},
	{"clock", [](World& w, double dt) { GameTime::advance(w.stage.character().clock, dt); }},  // nothing else changes the game's clock
	{"market", [](World& w, double dt) { w.market.tick(dt); }},
	{"fishing", [](World& w, double dt) { w.fishing.tick(dt); }},
	{"music", [](World& w, double dt) { w.music.tick(dt, w.environment.under_water()); }},
	{"warps", [](World& w, double dt) { w.warps.tick(dt); }},
	{"friends", [](World& w, double dt) { w.social.tick(dt); w.gifts.tick(dt); w.party.tick(dt); }},
	{"decoration", [](World& w, double dt) { w.zones.tick(dt); }},
	{"monsters", [](World& w, double dt) { w.population.tick(); w.monsters.tick(dt); }},
	{"hunting streak", [](World& w, double) { w.fights.kills.tick(); }},
	{"dark edge", [](World& w, double) { w.stage.scene.environment.dark_edge = w.fights.signs.dark_edge(); }},
	{"effects", [](World& w, double dt) { w.effects.tick(dt); }},
	{"lookout", [](World& w, double dt) { w.lookout.tick(dt); }},
	{"tower", [](World& w, double dt) { w.tower.tick(dt); }},
	{"photos", [](World& w, double) { w.photos.tick(); }},
	{"hud", [](World& w, double dt) { w.stage.hud.tick(dt); }},
	// A page that is being closed has half a second to answer, or the browser ends it, and nothing tells the game. So while
	// frames take about that long, each one saves.
	{"saves between slow frames", [](World& w, double) {
		if (w.stage.window.device().web && w.stage.frame.real_seconds() > 0.3) w.session.save(CharacterSession::Quiet);
	}},
};

constexpr double LOOK_EVERY = 0.8;  // s
constexpr double SAVE_EVERY = 20;
constexpr double SIGN_EVERY = 0.2;

// What the use key does when nobody stands in front of the player: the first row that offers something here.
const UseRow USE_KEY[] = {
	{[](World& w) { return w.stage.body.riding ? std::optional(UseOffer{}) : std::nullopt; },  // no sign is needed: the player knows that they are riding
	 [](World& w) { w.mount.dismount("말에서 내렸다."); }},
	{[](World& w) { return w.fishing.line(); }, [](World& w) { w.fishing.pull(); }},
	{[](World& w) { return w.plots.offer(); }, [](World& w) { w.plots.buy(); }},
	{[](World& w) { return w.dungeon_scene.offer(); }, [](World& w) { w.dungeon_scene.open_chest(); }},
	{[](World& w) { return w.boards.offer(w.market.offer()); }, [](World& w) { w.boards.read(); }},
	{[](World& w) { return w.gathering.offer(); }, [](World& w) { w.gathering.act(); }},
	{[](World& w) { return w.market.offer(); }, [](World& w) { w.market.act(); }},
	{[](World& w) { return w.fishing.lake(); }, [](World& w) { w.fishing.cast(); }},
	{[](World& w) { return w.duels.duel().active() ? std::nullopt : w.party.offer(); }, [](World& w) { w.party.greet(); }},
};

}  // namespace

std::span<const UseRow> use_rows() { return USE_KEY; }

World::World(const Machine& machine)
	: gfx(machine.game.platform.gfx_preset()),
	  hud({machine.ui, machine.game, machine.frame, machine.icons, machine.sfx, machine.surroundings, map, terrain, dungeons, wishes, machine.net, machine.servers, toast}),
	  prompt(machine.touch, machine.game.platform),
	  effects(scene, terrain, machine.models, machine.game.platform),
	  popups(scene, machine.frame),
	  banner(machine.ui, machine.frame, machine.game.platform),
	  fanfare(machine.ui, machine.frame, machine.game.platform),
	  newcomer(Avatar::make(machine, *this)),
	  stage(machine, *this),
	  time(machine.frame, scene.environment, machine.game.platform) {
	graphics.changed.connect(*this, [this] {
		environment.apply_graphics();
		effects.set_burst_scale(gfx.burst_fx);
	});
	warps.moved.connect(*this, [this] {
		look_around();
		zones.tick(LOOK_EVERY);
	});
	stage.game.data.data_changed.connect(*this, [this](std::string kind) {
		if (kind == "dungeons" || kind == "all") dungeons.forget_all_but(dungeon_scene.standing());  // dungeons that stand keep their old layout, because their monsters must fit their walls
	});
}

void World::boot() {
	for (auto& zone : stage.game.data.zones) _unbuilt.push_back(&zone);
	building(BOOT[0].caption, 0);
	stage.frame.after_drawn(*this, 1, [this] { next_step(); });
}

void World::next_step() {
	if (_row == std::size(BOOT)) return ready();

	const BootStep& step = BOOT[_row];
	const size_t    all = stage.game.data.zones.size(), now = all - _unbuilt.size() + std::min(_unbuilt.size(), ZONES_AT_ONCE);
	if (step.run) building(step.caption, step.done);
	else building(fill(step.caption, now, all), step.done + 0.4 * double(now) / double(std::max<size_t>(all, 1)));

	stage.frame.next_frame(*this, [this, &step] {
		if (step.run) step.run(*this);
		else build_zones();
		if (step.run || _unbuilt.empty()) _row++;
		next_step();
	});
}

void World::build_zones() {
	for (size_t i = 0; i < ZONES_AT_ONCE && !_unbuilt.empty(); i++) {
		zones.build(*_unbuilt.front());
		_unbuilt.erase(_unbuilt.begin());
	}
}

void World::start() {
	stage.game.player.refresh_hp(true);
	stage.frame.every(*this, LOOK_EVERY, [this] { look_around(); });
	stage.frame.every(*this, SIGN_EVERY, [this] {
		if (scene.camera) hide_covered_signs(scene, scene.camera->world_at(), &stage.body);
		Node* listener = stage.body.input_locked ? nullptr : stage.body.listener();
		talks.point_out(listener ? listener->as<NpcBody>() : nullptr);
		use_key.look();
	});
	stage.frame.every(*this, SAVE_EVERY, [this] { session.save(CharacterSession::Quiet); });
}

void World::look_around() {
	if (!stage.body.scene()) return;
	Vec3 player = stage.body.world_at();
	environment.follow(player);
	ground.follow(player);
	sites.visit(player);
	dungeon_scene.look();
	population.look();
	fallen.look();
	sites.follow(player);
}

// No input reaches the body while something else needs it, such as a window or a talk.
void World::lock_input() {
	stage.body.ui_covering  = stage.ui.covers_hud();
	stage.body.input_locked = stage.ui.needs_pointer() || tutorial.holds() || stage.game.player.hp <= 0;
	hud.cover(stage.body.ui_covering);
	tutorial.step_aside(hud.windows.is_open());
}

void World::tell_notice() {
	Game& game = stage.game;
	hud.set_mode(creative.mode());
	const std::string question = prompt.open() ? prompt.notice() : "";
	stage.controls.asked = prompt.open() && (game.platform.mobile ? !stage.controls.locked : hud.notice() == question);
	const std::string danger = Advice::warning(game.player.level(), stage.surroundings.at, game.data);
	const std::string notice = notice_line({
		.jail     = game.jail.locked() ? game.jail.clock_text() : "",
		.question = question,
		.duel     = duels.notice(),
		.danger   = danger,
		.fishing  = game.fishing.line(),
		.block    = game.platform.mobile ? "" : stage.surroundings.block,  // there the palette says it
		.by       = game.platform.played_by(),
	});
	hud.set_notice(notice, !danger.empty() && notice == danger);
}

void World::tick(double dt) {
	if (!stage.body.scene()) return;
	for (auto& tick : FRAME) tick.run(*this, dt);
}
