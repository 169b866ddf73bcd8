// An evening for two in pictures: `evening FOLDER [844x390] [part of a name …]`; on a screen as low as a phone's with
// fingers. 철수 has the window, 영희 plays without one. Each scene begins with both before each other at the plaza.
#include "../net/ether.h"
#include "../temp_folder.h"
#include "hands.h"

#include "actors/player/player_body.h"
#include "rules/combat/ultimate.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/social/board.h"
#include "rules/social/guild.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/world.h"

#include <cstdio>

namespace {

struct Evening {
	TempFolder folders[2];
	Ether      ether;
	std::unique_ptr<Program> me, other;
	std::string folder, scene;
	int         taken = 0;
	bool        phone;

	Evening(std::string folder, Vec2 size) : folder(folder), phone(size.y < 480) {
		auto play = [&](int number, const char* name, bool headless) {
			const std::string& user = folders[number].path;
			SafeFile::store(user + "/settings.json", phone && !headless ? R"({"asked": true, "mobile": true, "light_gfx": true})" : R"({"asked": true, "gfx_tier": 1, "auto_gfx": false})");
			auto program = std::make_unique<Program>(Program::Options{
				.folders = {PACKAGE_DIR, user}, .headless = headless, .size = size, .doors = std::make_shared<Ether::Door>(ether), .title = false});
			bool ready = false;
			program->world.ready.connect([&ready] { ready = true; });
			while (!ready) program->frame(1 / 30.0);
			program->game.player.state.name  = name;
			program->game.player.state.clock = GameTime::DAY_SECONDS * (1 + Daylight::t_of_hour(11));
			program->world.sky.repaint();
			return program;
		};
		me    = play(0, "철수", false);
		other = play(1, "영희", true);
		other->game.player.state.level = 7;
		for (Program* each : {&*me, &*other}) {
			each->game.player.wallet.gold = 3000;
			each->game.player.equipment[GearSlot::Hand] = "iron_sword";
			each->game.player.equipment_changed();
			each->game.player.add_item("potato", 5);
			each->game.player.add_item("potion_small", 12);
		}
	}

	void wait(double seconds) {
		for (int i = 0; i < seconds * 30; i++) {
			ether.pass(1 / 30.0);
			me->frame(1 / 30.0);
			other->frame(1 / 30.0);
		}
	}
	void tap(Program& who, Key key) {
		who.input.push(key_down(key));
		wait(0.07);
		who.input.push(key_up(key));
		wait(0.2);
	}
	void hold_attack(Program& who, double seconds) {
		who.input.press(Action::Attack, false);
		wait(seconds);
		who.input.release(Action::Attack);
	}
	void click(const char* words) {
		Hands hands(*me);
		if (!hands.see(words)) std::printf("  %s: no \"%s\" to press\n", scene.c_str(), words);
		hands.click(words);
		wait(0.3);
	}
	void meet() {
		if (!me->net.alone()) return;
		me->net.host_online("ABC234");
		other->net.join_online("ABC234");
		wait(2);
	}
	void face(double away = 2) {
		auto stand = [&](Program& who, const Vec3& at, double yaw) { who.world.warps.go(who.world.stage.terrain.snap(at, 1), yaw); };
		stand(*me, {6, 0, 16 + away}, 0);
		stand(*other, {7.2, 0, 16}, PI);  // not hidden behind me
		wait(1);
	}
	void show(bool on) { me->input.push({.kind = on ? Event::Shown : Event::Hidden}); }  // nothing is drawn between two pictures
	void photo(const char* what) {
		show(true);
		wait(0.1);
		show(false);
		Hands(*me).photograph(fill("%s/%s_%d_%s.png", folder, scene, ++taken, what));
	}
	Hud& hud() { return me->world.hud; }
	void open(Page page) { hud().windows.open(std::move(page)), wait(0.3); }
};

const struct {
	const char* name;
	void (*act)(Evening&);
} SCENES[] = {
	{"alone", [](Evening& e) {
		e.me->net.leave(), e.other->net.leave();
		e.wait(0.5);
		e.open(company_window(e.hud().desk));
		e.photo("window");
		e.open(menu_hub(e.hud().desk));
		e.photo("menu");
	}},
	{"meet", [](Evening& e) {
		e.wait(0.5);
		e.photo("before_each_other");
		e.tap(*e.me, Key::F);
		e.photo("window");
		e.hud().windows.close();
		e.face(20);
		e.open(company_window(e.hud().desk));
		e.photo("from_afar");
	}},
	{"wave", [](Evening& e) {
		e.other->world.social.emote(0);
		e.wait(0.7);
		e.photo("she_waves");
		e.me->world.social.emote(7);
		e.wait(0.7);
		e.photo("i_love");
	}},
	{"sign", [](Evening& e) {
		e.other->world.warps.go(e.other->world.stage.terrain.snap({0, 0, -20}, 1), 0);
		e.wait(1);
		e.tap(*e.other, Key::Num5);
		e.wait(0.5);
		e.photo("hers");
		e.wait(1);
		e.tap(*e.me, Key::Num5);
		e.wait(0.3);
		e.photo("mine");
	}},
	{"duel", [](Evening& e) {
		e.tap(*e.other, Key::P);
		e.wait(0.3);
		e.photo("asked");
		e.tap(*e.me, Key::Y);
		e.wait(0.1);
		e.photo("begins");
		e.wait(1);
		e.hold_attack(*e.me, 0.35);
		e.photo("my_blow");
		e.wait(0.6);
		e.face(1.8);
		e.hold_attack(*e.other, 0.35);
		e.photo("her_blow");
		for (int i = 0; i < 40 && e.me->world.duels.duel().me.rounds + e.me->world.duels.duel().foe.rounds == 0; i++) {
			e.hold_attack(*e.me, 0.6);
			if (i % 4 == 3) e.face(1.8);
		}
		e.photo("round");
		e.face(1.8);
		e.me->game.ultimate.add(100);
		e.tap(*e.me, Key::R);
		e.wait(0.4);
		e.photo("great_blow");
		for (int i = 0; i < 60 && e.me->world.duels.duel().active(); i++) {
			e.hold_attack(*e.me, 0.6);
			if (i % 4 == 3) e.face(1.8);
		}
		e.photo("over");
		e.wait(3);
		e.photo("after");
	}},
	{"gift", [](Evening& e) {
		e.open(gift_window(e.hud().desk, "potato"));
		e.photo("whom");
		e.click("영희");
		e.photo("how_many");
		e.click("3개");
		e.photo("given");
		e.tap(*e.other, Key::Y);
		e.other->world.stage.wishes.gift_requested(e.other->net.peers.begin()->id, "potion_small", 3);
		e.wait(0.3);
		e.photo("got");
		e.tap(*e.me, Key::Y);
		e.photo("thanks");
	}},
	{"guild", [](Evening& e) {
		e.open(guild_window(e.hud().desk));
		e.photo("none");
		e.me->world.stage.wishes.guild_create_requested("토끼단");
		e.wait(0.3);
		e.photo("founded");
		e.open(company_window(e.hud().desk));
		e.photo("friends");
		e.me->world.stage.wishes.guild_invite_requested(e.me->net.peers.begin()->id);
		e.wait(0.2);
		e.tap(*e.other, Key::Y);
		e.open(guild_window(e.hud().desk));
		e.photo("together");
	}},
	{"evening", [](Evening& e) {
		e.other->world.stage.wishes.note_written("큰 물고기는 다리 밑에 있다");
		e.other->world.stage.wishes.party_invite_requested(e.other->net.peers.begin()->id);
		e.wait(0.3);
		e.photo("hunting_together");
		e.open(company_window(e.hud().desk));
		e.photo("friends");
		e.open(board_window(e.hud().desk));
		e.photo("board");
		e.open(ranking_window(e.hud().desk));
		e.photo("fame");
	}},
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: evening FOLDER [WIDTHxHEIGHT] [part of a name …]\n"), 2;
	int wide = 1280, tall = 720, first = 2;
	if (count > 2 && std::sscanf(words[2], "%dx%d", &wide, &tall) == 2) first = 3;
	std::filesystem::create_directories(words[1]);
	Evening e(words[1], Vec2{wide, tall});
	if (e.me->window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;
	e.show(false);
	for (auto& scene : SCENES) {
		if (count > first && std::none_of(words + first, words + count, [&](const char* part) { return contains(scene.name, part); })) continue;
		e.scene = scene.name, e.taken = 0;
		e.meet();
		e.face();
		scene.act(e);
		e.hud().windows.close();
		std::printf("%s\n", scene.name);
	}
}
