// Walks from the first start into the village and photographs every screen: `first_steps FOLDER [WIDTH HEIGHT [touch]]`.
#include "hands.h"

#include "rules/settings/platform.h"

#include <cstdio>
#include <cstring>

// Plays the same user folder through two runs of the program. The first starts from an empty
// folder, makes a character, walks the opening talk and chat, and closes its window; the second
// finds the character on the title screen and enters with it. Results of the waits are not looked
// at, so a text that never shows costs its frames and the walk goes on, leaving the pictures to
// tell.
int main(int count, char** words) {
	if (count < 2) return std::puts("usage: first_steps FOLDER [WIDTH HEIGHT [touch]]"), 2;
	std::string folder = words[1], user = folder + "/user";
	Vec2        size   = count > 3 ? Vec2{std::atoi(words[2]), std::atoi(words[3])} : Vec2{1280, 720};
	bool        touch  = count > 4;
	// Only the user folder is emptied. Pictures lie beside it, and those of an earlier walk stay
	// until the same name is written again.
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);

	// Counts on through both runs, so the file names sort in the order of the walk up to the
	// ninth.
	int  number = 0;
	auto photo  = [&](Hands& hands, const char* name) {
		hands.wait(3);
		hands.photograph(fill("%s/%d_%s.png", folder, ++number, name));
	};
	{
		auto  program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .size = size});
		Hands hands(*program);
		hands.wait_for("사냥터를");
		photo(hands, "loading");
		hands.wait_for("무엇으로");
		photo(hands, "mode");
		hands.click(touch ? "폰 · 태블릿" : "컴퓨터 —");
		hands.wait_for("새 캐릭터");
		photo(hands, "title_empty");
		hands.click("새 캐릭터");
		photo(hands, "name");
		hands.type("뉴비");
		hands.tap(Key::Enter, SDLK_RETURN);
		photo(hands, "name_refused");
		hands.type("가람별빛");
		hands.tap(Key::Enter, SDLK_RETURN);
		photo(hands, "controls");
		hands.click("알겠네");
		hands.wait(15, 0.1);
		photo(hands, "chief_comes");
		hands.wait_for("이장:", 400);
		hands.wait(10, 0.1);
		photo(hands, "chief_speaks");
		for (int line = 0; line < 4; line++) hands.tap(Key::Enter, SDLK_RETURN);
		hands.wait(20, 0.1);
		photo(hands, "practice");
		hands.tap(Key::T, SDLK_t);
		hands.type("안녕하세요! 같이 놀아요");
		photo(hands, "chat");
		hands.tap(Key::Enter, SDLK_RETURN);
		photo(hands, "said");
		hands.tap(Key::F9, SDLK_F9);
		photo(hands, "question");
		hands.close_window();
	}
	// The block above has destroyed the first program by now, so only one at a time uses the
	// folder.
	auto  program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .size = size});
	Hands hands(*program);
	hands.wait_for("내 캐릭터");
	photo(hands, "title");
	hands.click("만든 사람");
	photo(hands, "credits");
	hands.click("닫기");
	hands.click("가람별빛");
	hands.wait(12, 0.1);
	photo(hands, "back");
}
