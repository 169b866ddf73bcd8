// Whatever depends on its order stands here: what is built when, who hears whom, who acts first.
// A feature adds its rows in this file and nowhere else.
#include "core/text.h"
#include "rules/combat/ultimate.h"
#include "rules/player/codex.h"
#include "rules/player/save_game.h"
#include "rules/quests/quest_log.h"
#include "rules/sky/game_time.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/guild.h"
#include "world/combat/skill_cast.h"
#include "world/land/dungeon_mouths.h"
#include "world/village/signs.h"
#include "world/world.h"

namespace {

// ---- boot. Two drawn frames pass before each row, so that its caption is seen.

struct BootStep {
	const char* caption;
	double      done;  // how full the bar is
	void (*run)(World&);
};

const BootStep BOOT[] = {
	{"하늘과 땅을 만드는 중", 0.05, [](World& w) { w.ground.level_handmade_places(); w.environment.build(); w.sky.build(); }},
	{"땅을 빚는 중", 0.12, [](World& w) { w.ground.open(); }},
	{"마을을 짓는 중", 0.15, [](World& w) { w.village.build(); w.villagers.build(); w.avatar.enter(); }},
	{"사냥터를 만드는 중 (%d/%d)", 0.25, nullptr},  // a row for each zone, up to 0.65
	{"던전을 파는 중", 0.7, [](World& w) { build_dungeon_mouths(w.stage); }},
	// monsters and fallen adventurers 0.8
	{"땅을 넓히는 중", 0.92, [](World& w) { w.look_around(); }},
	{"거의 다 됐어요", 1.0, [](World& w) { w.start(); }},
};
constexpr size_t ZONES_ROW = 3;

// ---- every frame, top to bottom

struct Tick {
	const char* name;
	void (*run)(World&, double dt);
};

const Tick FRAME[] = {
	{"time", [](World& w, double) { w.time.tick(); }},
	{"graphics", [](World& w, double) { w.graphics.tick(w.stage.frame.real_seconds()); }},
	{"title", [](World& w, double dt) { w.title.tick(dt); }},
	{"input lock", [](World& w, double) { w.lock_input(); }},
	{"ground", [](World& w, double) { w.ground.tick(); }},
	{"sites", [](World& w, double) { w.sites.tick(); }},
	{"avatar", [](World& w, double) { w.avatar.tick(); }},
	{"water", [](World& w, double) { w.environment.watch_water(); }},
	{"daylight", [](World& w, double) { w.sky.tick(); }},
	// gathering, monsters on the net
	{"season", [](World& w, double dt) { w.sky.tick_season(dt); w.ground.snow_line(w.sky.snow_line()); }},
	// other players
	{"speech bubble", [](World& w, double dt) { w.chat.tick(dt); }},
	// gossip, duel, practice, jail, notice line
	{"fountain", [](World& w, double dt) { w.village.tick(dt); }},
	// ghost block, farm
	{"clock", [](World& w, double dt) { GameTime::advance(w.stage.character().clock, dt); }},  // the only place where it moves
	// market, fishing
	{"music", [](World& w, double dt) { w.music.tick(dt, w.environment.under_water()); }},
	{"warps", [](World& w, double dt) { w.warps.tick(dt); }},
	// social
	{"decoration", [](World& w, double dt) { w.zones.tick(dt); }},
	// tower, monsters' sleep, hunting streak
	{"hud", [](World& w, double dt) { w.stage.hud.tick(dt); }},
};

constexpr double LOOK_EVERY = 0.8;  // s
constexpr double SAVE_EVERY = 20;
constexpr double SIGN_EVERY = 0.2;

// The use key with nobody in front: the first that acts ends it.
using Use = bool (*)(World&);

const Use USE_KEY[] = {
	[](World& w) {
		if (!w.avatar.body()->riding) return false;
		w.avatar.body()->set_riding(false);
		w.stage.toast("말에서 내렸다.");
		return true;
	},
	// land for sale, treasure chest, boards, gathering, market booth, fishing
};

}  // namespace

void World::boot() { next_step(); }

void World::next_step() {
	std::vector<const Zone*> all;
	for (auto& zone : stage.game.data.zones) all.push_back(&zone);

	// The row of the zones counts once for each.
	size_t zone = _step - std::min(_step, ZONES_ROW);
	bool   at_zones = _step >= ZONES_ROW && zone < all.size();
	size_t row  = _step < ZONES_ROW ? _step : at_zones ? ZONES_ROW : _step - all.size() + 1;
	if (row >= std::size(BOOT)) return ready();

	const BootStep& step = BOOT[row];
	if (at_zones) building(fill(step.caption, zone + 1, all.size()), step.done + 0.4 * double(zone + 1) / double(all.size()));
	else building(step.caption, step.done);

	_step++;
	stage.frame.after_drawn(*this, 2, [this, &step, at = at_zones ? all[zone] : nullptr] {
		if (at) zones.build(*at);
		else step.run(*this);
		next_step();
	});
}

void World::start() {
	connect();
	stage.game.player.refresh_hp(true);
	stage.frame.every(*this, LOOK_EVERY, [this] { look_around(); });
	stage.frame.every(*this, SIGN_EVERY, [this] {
		if (stage.scene.camera) hide_covered_signs(stage.scene, stage.scene.camera->world_at(), stage.avatar.get());
		Node* listener = avatar.body()->listener();
		talks.point_out(listener ? listener->as<NpcBody>() : nullptr);
	});
	stage.frame.every(*this, SAVE_EVERY, [this] { session.save(CharacterSession::Quiet); });
	hot_keys.listen();
}

void World::look_around() {
	if (!stage.avatar) return;
	Vec3 player = stage.avatar->world_at();
	environment.follow(player);
	ground.follow(player);
	sites.visit(player);
	// dungeons, monsters, fallen adventurers
	sites.follow(player);
}

// No input reaches the body while something else needs it.
void World::lock_input() {
	PlayerBody& body  = *avatar.body();
	body.ui_covering  = title.covers() || tutorial.covers();
	stage.hud.cover(body.ui_covering);
	body.input_locked = !stage.hud.hands_free() || stage.game.player.hp <= 0;
}

void World::tick(double dt) {
	if (!stage.avatar) return;
	for (auto& tick : FRAME) tick.run(*this, dt);
}

// ---- who announces, who acts

void World::connect() {
	Game&       game = stage.game;
	Player&     who  = game.player;
	PlayerBody& body = *avatar.body();

	// -- the HUD
	stage.wishes.chat_submitted.connect(*this, [this](std::string text) { chat.submit(text); });
	stage.wishes.warp_requested.connect(*this, [this](std::string id) { warps.request(id); });

	// -- the avatar
	// strikes: monsters, other players, villagers
	body.interacted.connect(*this, [this](Node* somebody) { talks.talk_to(somebody->as<NpcBody>()); });
	body.interact_empty.connect(*this, [this] {
		for (Use use : USE_KEY)
			if (use(*this)) return;
	});
	body.view_changed.connect(*this, [this](bool first_person) {
		stage.character().first_person = first_person;
		stage.toast(first_person ? "1인칭! 내 눈으로 본다." : "3인칭! 내 뒤에서 본다.");
	});
	body.ride_blocked.connect(*this, [this](std::string why) {
		avatar.body()->set_riding(false);
		stage.toast(why);
	});
	body.used_skill.connect(*this, [this] { cast_skill(stage, *avatar.body()); });
	body.cycled_skill.connect(*this, [this] {
		const LearnedSkill* skill = stage.game.player.cycle_skill();
		stage.toast(fill(stage.game.platform.hint("스킬: %s (Q로 사용)", "스킬: %s ([스킬] 로 사용)"), skill ? skill->name : "없음"));
	});
	body.capture_toggled.connect(*this, [this] { stage.game.platform.toggle_capture(); });
	body.moved_on.connect(*this, [this](double moved, double seconds, double speed, double now, bool grace) {
		stage.game.anti_cheat.check_move(moved, seconds, speed, now, grace);
	});
	// potions, food, the ultimate, building, farming

	// -- the character
	who.equipment_changed.connect(*this, [this] { avatar.dress(); });
	who.leveled_up.connect(*this, [this](int from, int to) { session.level_up(from, to); });
	game.codex.unlocked.connect(*this, [this](const Achievement* achievement) { session.reward(achievement); });
	game.guild.changed.connect(*this, [&who] { who.refresh_hp(); });
	game.saves.save_failed.connect(*this, [this](std::string) { stage.toast("저장 실패... 저장할 곳을 못 찾았어."); });
	who.quest_progressed.connect(*this, [this](ActiveQuest quest) {
		if (QuestLog::is_complete(quest)) stage.sfx.play("unlock", -2);
		else stage.sfx.play("coin", -4, 1.2);
	});
	who.loot_dropped.connect(*this, [this](Counts items, int64_t) {
		for (auto& [item, count] : items) stage.game.codex.see_item(item);
	});
	who.cheat_punished.connect(*this, [this](CheatPunishment punishment) { stage.toast(punishment.message); });
	// jobs, death, broken gear, pets

	// -- the world
	game.platform.brightness_changed.connect(*this, [this](std::string) { sky.repaint(); });
	game.platform.gfx_changed.connect(*this, [this](bool) { graphics.begin(); });
	graphics.changed.connect(*this, [this] { environment.apply_graphics(); });
	sky.season_came.connect(*this, [this](Season::Id season) {
		stage.toast(Season::look(season).notice);
		stage.sfx.play("levelup");
	});
	warps.moved.connect(*this, [this] { look_around(); });
	game.data.data_changed.connect(*this, [this](std::string kind) {
		if (kind == "dungeons" || kind == "all") stage.dungeons.forget_all_but({});  // those whose walls stand
		if (kind == "zones" || kind == "npcs" || kind == "dungeons") stage.toast("바뀐 사냥터/사람은 게임을 껐다 켜면 보여요");
	});
	// jail, the net, the HUD's wishes
}
