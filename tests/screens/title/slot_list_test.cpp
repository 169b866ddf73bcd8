#include "screens/title/slot_list.h"

#include "../../temp_folder.h"

#include "core/text.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

struct Title {
	TempFolder  user;
	Hardware    hardware;
	Input       input;
	Window      window{input, {.headless = true}};
	Font        font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui          ui{window, input, font};
	std::unique_ptr<Game> game;
	SlotList*   slots = nullptr;

	Title() {
		SafeFile::make_folder(user.in("saves"));
		game = std::make_unique<Game>(Folders{PACKAGE_DIR, user.path}, hardware);
	}

	void save(const char* slot, const char* name) {
		game->player.state.name = name;
		game->names.register_name(name);
		ASSERT_TRUE(game->saves.save_to(game->saves.slot_path(slot), game->player.to_save()));
	}
	void open() { slots = &ui.layer(0).add<SlotList>(*game); }

	// Lists everything that can be read, one line each. What can't be pressed is in brackets.
	std::string read(const Element& in) const {
		std::string out;
		for (auto& child : in.children()) {
			auto* label  = dynamic_cast<Label*>(child.get());
			auto* button = dynamic_cast<Button*>(child.get());
			if (label) out += *label->text + "\n";
			else if (button && !button->text->empty()) out += (button->disabled ? "(" + *button->text + ")" : *button->text) + "\n";
			else out += read(*child);
		}
		return out;
	}
	std::string read() const { return read(*slots); }
	void press(const std::string& words, const char* name = "") {
		for (auto& row : slots->children())
			if (contains(read(*row), words))
				for (auto& child : row->children())
					if (auto* button = dynamic_cast<Button*>(child.get()); button && (*name ? child->name == name : contains(*button->text, words))) return button->press();
		ADD_FAILURE() << "no " << words;
	}
};

}  // namespace

TEST(SlotList, shows_saves_as_what_they_are) {
	Title title;
	title.open();
	EXPECT_EQ(title.read(), "+ 새 캐릭터 만들기\n");

	title.save("2", "가람");
	SafeFile::store(title.game->saves.slot_path("3"), "{");
	SafeFile::store(title.game->saves.slot_path("5"), R"({"version": 99, "state": {"name": "미래", "level": 7}})");
	title.slots->rebuild();
	EXPECT_EQ(title.read(), "내 캐릭터 (3/8)\n▶ 가람  Lv.1\n(⚠ 읽을 수 없는 저장 (3번 칸))\n(미래 — 더 새 버전 저장이야. 게임을 업데이트하면 열려.)\n+ 새 캐릭터 만들기\n");

	for (const char* slot : {"1", "3", "4", "5", "6", "7", "8"}) title.save(slot, "나무");
	title.slots->rebuild();
	EXPECT_TRUE(contains(title.read(), "(칸이 꽉 참 (하나 지우면 만들 수 있다))"));
}

TEST(SlotList, deletes_in_two_steps_and_frees_the_name) {
	Title title;
	title.save("1", "가람");
	title.save("2", "나무");
	title.open();
	title.press("가람", "Delete");
	title.press("나무", "Delete");  // the question moves
	EXPECT_EQ(title.read(), "내 캐릭터 (2/8)\n▶ 가람  Lv.1\n정말 지울까? [나무] 지운다\n그냥 둔다\n+ 새 캐릭터 만들기\n");
	title.press("그냥 둔다");
	EXPECT_TRUE(contains(title.read(), "▶ 나무"));

	std::string told;
	title.slots->deleted.connect([&](std::string who, bool gone) { told = who + (gone ? " gone" : " kept"); });
	title.press("나무", "Delete");
	title.press("정말 지울까?", "Gone");  // who meant to play, and hit the bin, presses at once where the name was
	for (int i = 0; i < 60; i++) title.slots->tick(1 / 120.0);  // 0.5 s on a screen with 120 frames a second
	title.press("정말 지울까?", "Gone");
	EXPECT_EQ(told, "");
	for (int i = 0; i < 72; i++) title.slots->tick(1 / 120.0);
	title.press("정말 지울까?", "Gone");
	EXPECT_EQ(told, "나무 gone");
	EXPECT_FALSE(contains(title.read(), "나무"));
	EXPECT_TRUE(title.game->names.check("나무"));
	EXPECT_FALSE(title.game->names.check("가람"));
}

TEST(SlotList, loses_no_character_to_a_second_press_on_the_bin) {
	enum Hand { Finger, Mouse, Enter, Pad };
	struct { const char* name; Hand hand; bool phone; } cases[] = {
		{"finger", Finger, true}, {"mouse", Mouse, false}, {"Enter", Enter, false}, {"Enter on a phone", Enter, true}, {"gamepad", Pad, false}};
	for (auto& [name, hand, phone] : cases) {
		Title title;
		title.game->platform.mobile = phone;
		title.save("1", "가나다라마바사아자차카타");
		SafeFile::store(title.game->saves.slot_path("2"), R"({"version": 99, "state": {"name": "미래", "level": 7}})");  // its name is no button
		title.open();
		title.slots->min_size = Vec2{340, 0};  // a phone's: the question needs several lines
		for (const char* who : {"가나다", "미래"}) {
			Element* bin = nullptr;
			for (auto& row : title.slots->children())
				if (contains(title.read(*row), who)) bin = row->find("Delete");
			ASSERT_TRUE(bin);
			title.ui.layout();
			const Vec2 at = bin->on_screen().centre();
			bin->take_focus();
			for (int press = 0; press < 2; press++) {
				auto push = [&](Event event) { title.input.push(std::move(event)); };
				if (hand == Finger) push(finger_down(0, at)), push(finger_up(0, at));
				if (hand == Mouse) push(mouse_move(at)), push(mouse_down(at)), push(mouse_up(at));
				if (hand == Enter) push(key_down(Key::Enter)), push(key_up(Key::Enter));
				if (hand == Pad) push(pad_down(PadButton::A));
				title.input.deliver();
				for (int i = 0; i < 30; i++) title.slots->tick(0.1);
				title.ui.layout();
				EXPECT_EQ(contains(title.read(), "정말 지울까?"), press == 0) << name << ", " << who;
			}
		}
		EXPECT_EQ(title.game->saves.list_slots().size(), 2) << name;
	}
}
