// Plays a little and takes pictures through the player's own eyes: `play FOLDER [name …]`.
#include "hands.h"
#include "rules/player/player.h"

#include "actors/people/npc_body.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/social/jail.h"
#include "rules/dungeon/dungeon.h"
#include "screens/menu/windows.h"

#include <cstdio>

namespace {

struct Answerer : Tracked {};  // of keys that do nothing yet

struct Play {
	Program&    game;
	PlayerBody& body = game.world.stage.body;
	std::optional<Answerer> answerer = {};

	void wait(double seconds) {
		for (int i = 0; i < seconds * 20; i++) game.frame(1 / 20.0);
	}
	void press(Key key) { game.input.push(key_down(key)); }
	void release(Key key) { game.input.push(key_up(key)); }
	void go(const Vec3& to, double yaw = 0) { game.world.warps.go(game.world.stage.terrain.snap(to, 1), yaw); }
	void go_to(const std::string& npc, double away = 2.2) {  // face to face
		for (Node* node : game.world.stage.scene.group("npc"))
			if (auto* who = node->as<NpcBody>(); who && who->npc_id == npc) go(who->world_at() + Vec3{0, 0, away}, 0);
		wait(0.6);
	}
	void talk_to(const std::string& npc) {
		game.game.player.state.name = "가람별빛";
		go_to(npc);
		body.interact();
		wait(0.5);
	}
	void go_to_dungeon(const char* id, double before) {  // m before its mouth, looking in
		const DungeonDef&    def    = *game.game.data.dungeons.find(id);
		const DungeonLayout& layout = game.world.dungeons.of(def);
		Vec2                 out    = step_of(layout.entrance_side), at = layout.entrance + out * before;
		body.warp_to(Dungeon::origin(game.game.data, def) + Vec3{at.x, 1.3, at.y}, std::atan2(out.x, out.y));
		wait(3);
	}
	void go_to_hall(const char* id) {
		const DungeonDef&    def  = *game.game.data.dungeons.find(id);
		const DungeonLayout& layout = game.world.dungeons.of(def);
		auto& hall = layout.rooms.back();
		body.warp_to(Dungeon::origin(game.game.data, def) + Vec3{hall.cx, 1.3, hall.cz + hall.hd - 2}, 0);
		wait(3);
	}
	void go_before(const char* thing, double away) {  // so that it stands between the player and the eye
		Vec3 at = game.world.stage.root().find(thing)->world_at();
		go(at - Vec3{PlayerCamera::HOME.x, 0, away}, 0);
		wait(1);
	}
};

const struct {
	const char* name;
	void (*act)(Play&);
} SCENES[] = {
	{"begin", [](Play& p) { p.body.warp_to(Village::REVIVE_POINT, 0); p.wait(1.5); }},
	{"run", [](Play& p) { p.press(Key::W); p.press(Key::Shift); p.wait(1.2); }},
	{"jump", [](Play& p) { p.press(Key::W); p.press(Key::Space); p.wait(0.25); }},
	{"strike", [](Play& p) { p.game.input.push(mouse_down({0, 0})); p.wait(0.25); p.game.input.push(mouse_up({0, 0})); }},
	{"skill", [](Play& p) { p.game.input.tap(Key::Q); p.wait(0.15); }},
	{"level_up", [](Play& p) { p.game.game.player.gain_exp(5000); p.wait(0.2); }},
	{"talk", [](Play& p) { p.go(p.game.world.villagers.find("village_chief")->world_at() + Vec3{0, 0, 3}); p.wait(1); }},
	{"quest", [](Play& p) { p.talk_to("gossip_aunt"); }},
	{"gossip", [](Play& p) {
		p.game.game.player.state.name = "가람별빛";
		p.game.game.gossip.record("died_to", {"풀토끼"});
		p.go_to("gossip_aunt", 4);
		p.wait(10);
	}},
	{"fallen", [](Play& p) { p.game.game.player.add_item("potion_small"); p.talk_to("fallen_rabbit_meadow"); }},
	{"wanderer", [](Play& p) {
		Chunk lake = WorldMap::chunk_of(720, 200);
		p.go({690, 0, 200});
		p.wait(2);
		p.talk_to(fill("wander_%d_%d", lake.x, lake.z));
	}},
	{"jail", [](Play& p) { p.game.game.jail.send("장난을 쳤다"); p.wait(1); }},
	{"first_person", [](Play& p) { p.body.set_first_person(true); p.wait(0.5); }},
	{"dungeon_door", [](Play& p) { p.go_to_dungeon("rabbit_den", 14); }},
	{"dungeon_gate", [](Play& p) { p.go_to_dungeon("rabbit_den", 3); }},
	{"dungeon_room", [](Play& p) { p.go_to_dungeon("rabbit_den", -14); }},
	{"dungeon_hall", [](Play& p) { p.go_to_hall("rabbit_den"); }},
	{"dungeon_clocks", [](Play& p) { p.go_to_dungeon("clock_vault", -14); }},
	{"dungeon_prison", [](Play& p) { p.go_to_dungeon("prison_depths", -14); }},
	{"hunt", [](Play& p) { p.go((*p.game.game.data.zones.begin()).origin + Vec3{0, 0, 8}); p.wait(4); }},
	{"swim", [](Play& p) { p.go({720, 0, 200}); p.press(Key::W); p.wait(3); }},
	{"wall", [](Play& p) { p.go({0, 0, 24}, 0); p.wait(1); }},
	{"lamp_behind", [](Play& p) { p.go_before("StreetLamp", 1); }},
	{"tree_behind", [](Play& p) { p.go_before("Tree", 1.5); }},
	{"tree_at_the_eye", [](Play& p) { p.go_before("Tree", 4); }},
	{"stall_behind", [](Play& p) { p.go_before("Stall", 2.5); }},
	{"touch_all", [](Play& p) {
		p.answerer.emplace();
		for (int key = 1; key < int(Key::COUNT); key++) p.game.input.answers(*p.answerer, Key(key));
		p.game.game.platform.mobile = true;
		p.wait(0.5);
	}},
	{"touch", [](Play& p) { p.game.game.platform.mobile = true; p.wait(0.5); }},
	{"touch_roll", [](Play& p) {
		p.game.game.platform.mobile = true;
		p.wait(0.1);
		Vec2 at = Hands(p.game).see("구르기")->on_screen().centre();
		p.game.input.push(finger_down(1, at));
		p.wait(0.05);
		p.game.input.push(finger_up(1, at));
		p.wait(0.15);
	}},
	{"touch_build", [](Play& p) { p.game.game.platform.mobile = true; p.body.build_mode = true; p.wait(0.5); }},
	{"question", [](Play& p) { p.game.input.tap(Key::F9); p.wait(0.5); }},
	{"touch_question", [](Play& p) { p.game.game.platform.mobile = true; p.game.input.tap(Key::F9); p.wait(0.5); }},
	{"shore", [](Play& p) { p.go({648, 0, 150}, -1.6); p.wait(3); }},
	{"map", [](Play& p) { p.game.input.tap(Key::M); p.wait(1); }},
	{"map_far", [](Play& p) { p.go({7000, 0, 900}); p.wait(1); p.game.input.tap(Key::M); p.wait(1); }},
	{"photo", [](Play& p) { p.game.input.tap(Key::F12); p.wait(1); p.game.world.stage.hud.windows.open(album_window(p.game.world.stage.hud.desk)); p.wait(1); }},
	{"wheel", [](Play& p) { p.game.input.tap(Key::F2); p.wait(0.3); p.game.world.stage.hud.turn_wheel(3, "100골드"); p.wait(1); }},
	{"speed", [](Play& p) { p.game.speed.toggle(); p.wait(0.5); }},
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: play FOLDER [name …]\n"), 2;
	std::string folder = words[1], user = std::filesystem::temp_directory_path() / "morakan_play";
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);
	std::filesystem::create_directories(folder);
	auto  game = std::make_unique<Program>(Program::Options{{PACKAGE_DIR, user}});
	Hands hands(*game);
	for (const char* words : {"컴퓨터 —", "새 캐릭터"}) {
		hands.wait_for(words);
		hands.click(words);
	}
	hands.wait(3);
	hands.type("가람별빛");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.wait_for("알겠네");
	hands.click("알겠네");

	for (auto& scene : SCENES) {
		bool wanted = count == 2;
		for (int i = 2; i < count; i++) wanted |= std::string(words[i]) == scene.name;
		if (!wanted) continue;
		Play play{*game};
		play.go({0, 0, 12});
		play.wait(1);
		scene.act(play);
		auto picture = game->photograph();
		if (!picture) return std::fprintf(stderr, "no window: run it under Xvfb\n"), 1;
		std::ofstream(folder + "/" + scene.name + ".png", std::ios::binary) << png_bytes(*picture);
		std::printf("%s\n", scene.name);
		for (Key key : {Key::W, Key::Shift, Key::Space}) play.release(key);
		play.body.set_first_person(false);
		play.body.build_mode         = false;
		game->game.platform.mobile   = false;
		if (game->speed.shown()) game->speed.close();
	}
}
