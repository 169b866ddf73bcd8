// Photographs all that the title says about playing together, and the window for it: `title FOLDER [WIDTH HEIGHT [touch]]`.
// The network is made up.
#include "../net/ether.h"
#include "hands.h"

#include "rules/player/player.h"
#include "screens/menu/windows.h"

#include <cstdio>

int main(int count, char** words) {
	if (count < 2) return std::puts("usage: title FOLDER [WIDTH HEIGHT [touch]]"), 2;
	std::string folder = words[1], user = folder + "/user";
	Vec2        size   = count > 3 ? Vec2{std::atoi(words[2]), std::atoi(words[3])} : Vec2{1280, 720};
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);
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

	hands.wait_for("공개 서버 고르기");
	photo("servers");
	hands.click("3번 서버");
	photo("server_name");
	hands.click("이 이름으로");
	photo("server_opened");
	back();
	photo("title");
	hands.click("인터넷 방 만들기");
	photo("code");
	if (Element* field = hands.see("친구 방 주소")) field->take_focus();
	hands.type("집 주소");
	hands.tap(Key::Enter, SDLK_RETURN);
	photo("wrong_address");
	hands.click("새 캐릭터");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.type("가람별빛");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.click("알겠네");
	hands.wait(15, 0.1);
	photo("playing");
	auto& hud = program->world.hud;
	hud.windows.open(company_window(hud.desk));
	photo("room");
	program->net.leave();
	hud.windows.open(company_window(hud.desk));
	photo("alone");
	hud.windows.open(menu_hub(hud.desk));
	photo("menu");
}
