// Photographs all that the title says about playing together, and the window for it: `title FOLDER [WIDTH HEIGHT [touch]]`.
// The network is made up.
#include "../net/ether.h"
#include "hands.h"

#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "screens/menu/windows.h"

#include <cstdio>

int main(int count, char** words) {
	if (count < 2) return std::puts("usage: title FOLDER [WIDTH HEIGHT [touch]]"), 2;
	std::string folder = words[1], user = folder + "/user";
	Vec2        size   = count > 3 ? Vec2{std::atoi(words[2]), std::atoi(words[3])} : Vec2{1280, 720};
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user + "/saves");
	SafeFile::store(user + "/settings.json", count > 4 ? R"({"asked": true, "mobile": true, "light_gfx": true})" : R"({"asked": true, "light_gfx": true})");

	Ether ether;
	auto  program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .size = size, .doors = std::make_shared<Ether::Door>(ether)});
	Hands hands(*program);
	int   number = 0;
	auto  photo  = [&](const char* name) {
		hands.wait(3);
		hands.photograph(fill("%s/%d_%s.png", folder, ++number, name));
	};
	auto back = [&] { hands.tap(Key::Escape, SDLK_ESCAPE); };

	hands.wait_for("친구랑 같이 하기");
	photo("stranger");
	for (const char* name : {"가람별빛", "나리", "긴이름을가진용사열두자"}) {
		Player& who    = program->game.player;
		who.state.name = name;
		program->game.saves.save_to(program->game.saves.slot_path(program->game.saves.next_slot_id()), who.to_save());
	}
	hands.wait(70);
	photo("title");
	hands.click("친구랑 같이 하기");
	photo("ways");
	hands.click("공개 서버 고르기");
	photo("servers");
	hands.click("3번 서버");
	photo("server_name");
	hands.click("이 이름으로");
	photo("server_opened");
	back();
	photo("server");
	hands.click("방에서 나가기");
	hands.click("친구랑 같이 하기");
	hands.click("인터넷 방 만들기");
	photo("code");
	hands.click("방에서 나가기");
	hands.click("친구랑 같이 하기");
	if (Element* field = hands.see("친구 방 주소")) field->take_focus();
	hands.type("집 주소");
	hands.tap(Key::Enter, SDLK_RETURN);
	photo("wrong_address");
	back();
	hands.click("새 캐릭터");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.type("다솜");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.click("알겠네");
	hands.wait(15, 0.1);
	photo("playing");
	auto& hud = program->world.hud;
	hud.windows.open(room_window(hud.desk));
	photo("room");
	program->net.leave();
	hud.windows.open(room_window(hud.desk));
	photo("alone");
	hud.windows.open(menu_hub(hud.desk));
	photo("menu");
}
