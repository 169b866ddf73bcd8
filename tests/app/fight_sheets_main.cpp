// What a fight looks like, 24 frames at 60 a second on one sheet for each moment: `fight_sheets FOLDER [moment …]`.
#include "hands.h"

#include "actors/monsters/monster_body.h"
#include "rules/combat/crit.h"
#include "rules/combat/ultimate.h"
#include "rules/character/character_state.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include <cstdio>

namespace {

constexpr int  ACROSS = 6, DOWN = 4, WIDE = 400, TALL = 270;
constexpr Vec2 WINDOW = {800, 450}, CORNER = {200, 130};  // the part of the window that is cut out: the fight without the signs around it
constexpr Vec3 GROUND = {-40, 0, 84};  // open grass where nobody else hunts

struct Moment {
	Program&     game;
	World&       w    = game.world;
	Player&      who  = game.game.player;
	PlayerBody&  body = w.stage.body;
	MonsterBody* foe  = nullptr;

	void frames(int count) {
		for (int i = 0; i < count; i++) {
			game.game.clock.advance(1 / 60.0);
			game.frame(1 / 60.0);
		}
	}
	MonsterBody& place(const char* id, double ahead, double aside = 0, int64_t hp = 100000) {
		Monster record = game.game.data.monsters[id];
		record.hp      = hp;
		record.boss    = true;
		record.poise   = 1000000;
		Vec3 at        = body.world_at() + Vec3{aside, 0, -ahead};
		auto& made     = w.monsters.make(record, w.terrain.snap(at), {}, w.stage.root());
		made.sleep(false);
		made.turn_y(0);
		if (!foe) foe = &made;
		return made;
	}
	void wield(const char* item) {
		who.add_item(item);
		who.equip_item(item);
		frames(2);
	}
	void click() {
		game.input.push(mouse_down({0, 0}));
		game.input.push(mouse_up({0, 0}));
	}
	void next_blow(bool lucky) {  // which blows of a character are lucky is fixed: skips rolls until the next one is as wanted
		auto& rolls = who.state.stats;
		while (Crit::roll(rolls.get("crit_rolls") + 1, who.state.save_seed, Crit::chance(who.weapon_shape())) != lucky) who.bump("crit_rolls");
	}
	void until(const std::function<bool()>& seen, int most = 600) {
		for (int i = 0; i < most && !seen(); i++) frames(1);
	}
};

const struct {
	const char* name;
	void (*act)(Moment&);
	int every = 1;  // frames between two pictures
} MOMENTS[] = {
	{"hit", [](Moment& s) { s.place("forest_wolf", 2.6); s.frames(20); s.next_blow(false); s.click(); s.frames(4); }},
	{"crit", [](Moment& s) { s.place("forest_wolf", 2.6); s.frames(20); s.next_blow(true); s.click(); s.frames(4); }},
	{"calm", [](Moment& s) { s.game.game.platform.juice_level = 0; s.place("grass_rabbit", 2.6, 0, 120); s.frames(20); s.next_blow(true); s.click(); s.frames(4); }, 3},
	{"back", [](Moment& s) { s.place("forest_wolf", 2.6).turn_y(PI); s.next_blow(false); s.click(); s.frames(4); }},
	{"kill", [](Moment& s) { s.place("grass_rabbit", 2.4, 1.4, 1); s.frames(20); s.click(); s.frames(5); }, 2},
	{"stagger", [](Moment& s) { s.place("orc_raider", 2.6).data.poise = 1; s.foe->poise.left = 0.1; s.frames(20); s.click(); s.frames(5); }, 2},
	{"strike", [](Moment& s) { s.place("forest_wolf", 2); s.until([&] { return s.foe->winding_up(); }); }, 2},
	{"club", [](Moment& s) { s.place("orc_raider", 1.6, 1.2); s.until([&] { return s.foe->winding_up(); }); }, 3},
	{"goblin", [](Moment& s) { s.place("mine_goblin", 1.6, 1.2); s.until([&] { return s.foe->winding_up(); }); }, 3},
	{"crowd", [](Moment& s) {  // prints how long it takes to draw so many monsters
		for (int i = 0; i < 28; i++) s.place(i % 3 ? "grass_rabbit" : i % 2 ? "forest_wolf" : "mine_goblin", 6 + i / 7 * 1.5, i % 7 * 1.6 - 5);
		s.game.speed.toggle();
		s.game.world.scene.view_on = true;
		s.frames(40);
		if (auto* text = dynamic_cast<Label*>(Hands(s.game).see("그리기"))) std::puts((*text->text).c_str());
		s.game.speed.close();
	}, 2},
	{"shot", [](Moment& s) { s.place("night_owl", 7); s.until([&] { return s.foe->winding_up(); }); }, 4},
	{"charge", [](Moment& s) { s.place("wild_boar", 8); s.until([&] { return s.foe->winding_up(); }); }, 4},
	{"call", [](Moment& s) { s.place("goblin_shaman", 7); s.until([&] { return s.foe->winding_up(); }); }, 4},
	{"hurt", [](Moment& s) { s.place("forest_wolf", 2); s.until([&] { return s.who.hp < s.who.hp_max; }); }, 2},
	{"guard", [](Moment& s) {
		s.wield("pot_lid");
		s.place("forest_wolf", 2);
		s.game.input.push(mouse_down({0, 0}, MouseButton::Right));
		int64_t before = s.who.hp;
		s.until([&] { return s.who.hp < before || s.body.recoil() > 0; });
	}, 2},
	{"roll", [](Moment& s) { s.place("forest_wolf", 2); s.until([&] { return s.foe->winding_up(); }); s.frames(20); s.game.input.tap(Key::E); }, 2},
	{"plunge", [](Moment& s) { s.place("mud_slime", 1.5); s.place("mud_slime", 1, 1.5); s.body.warp_to(s.body.world_at() + Vec3{0, 5, 0}); s.frames(20); s.click(); s.until([&] { return !s.body.plunging; }); }, 2},
	{"skill", [](Moment& s) { s.place("forest_wolf", 3); s.frames(10); s.game.input.tap(Key::Q); s.frames(2); }, 2},
	{"ultimate", [](Moment& s) {
		for (int i = 0; i < 5; i++) s.place("mine_goblin", 3 + i % 2, i * 1.5 - 3, 50);
		s.game.game.ultimate.add(100);
		s.game.input.tap(Key::R);
		s.frames(10);
	}, 3},
	{"death", [](Moment& s) { s.place("forest_wolf", 2).data.atk = 100000; s.until([&] { return s.who.hp <= 0; }); }, 4},
	{"pack", [](Moment& s) { for (int i = 0; i < 4; i++) s.place("grass_rabbit", 9, i * 1.4 - 2); s.frames(5); }, 8},
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::puts("usage: fight_sheets FOLDER [moment …]"), 2;
	std::string folder = words[1], user = folder + "/user";
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);
	Program program({.folders = {PACKAGE_DIR, user}, .size = WINDOW, .title = false});
	bool ready = false;
	program.world.ready.connect([&] { ready = true; });
	for (int i = 0; i < 4000 && !ready; i++) program.frame(1 / 20.0);
	program.game.platform.auto_gfx = false;
	program.game.clock.stop_at(1800000000);
	program.game.player.state.name  = "그림";
	program.game.player.state.level = 20;  // high enough for every weapon that is shown here
	program.game.platform.capture_mouse();  // else the first click only takes the mouse
	for (auto& moment : MOMENTS) {
		bool wanted = count == 2;
		for (int i = 2; i < count; i++) wanted |= std::string(words[i]) == moment.name;
		if (!wanted) continue;
		Moment scene{program};
		program.game.platform.juice_level = 0.6;
		scene.who.revive();
		program.world.scene.view_on = false;
		scene.frames(150);  // a player who died in the moment before wakes up in the village
		program.world.warps.go(program.world.terrain.snap(GROUND));
		program.game.player.state.clock = 0.45 * 600;
		scene.frames(40);
		scene.wield("rusty_sword");
		program.world.scene.view_on = false;  // what isn't photographed needn't be drawn
		moment.act(scene);
		Texture sheet(ACROSS * WIDE, DOWN * TALL);
		for (int i = 0; i < ACROSS * DOWN; i++) {
			program.world.scene.view_on = false;
			scene.frames(moment.every - 1);
			program.world.scene.view_on = true;
			scene.frames(1);
			auto picture = program.photograph();
			if (!picture) return std::puts("no window: run it under Xvfb"), 1;
			for (int y = 0; y < TALL; y++)
				std::copy_n(&picture->rgba[(size_t(y + int(CORNER.y)) * size_t(picture->width) + size_t(CORNER.x)) * 4], WIDE * 4, &sheet.rgba[size_t(((i / ACROSS * TALL) + y) * ACROSS * WIDE + i % ACROSS * WIDE) * 4]);
		}
		std::ofstream(folder + "/" + moment.name + ".png", std::ios::binary) << png_bytes(sheet);
		std::printf("%s\n", moment.name);
		std::fflush(stdout);
		program.input.push(mouse_up({0, 0}, MouseButton::Right));
		for (auto& monster : program.world.monsters.all())
			if (monster->parent() == &program.world.stage.root()) monster->remove_later();
		scene.frames(2);
	}
}
