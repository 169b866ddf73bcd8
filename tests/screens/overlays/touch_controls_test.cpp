#include "rules/player/tutorial.h"
#include "rules/settings/hud_layout.h"
#include "screens/overlays/perf_overlay.h"
#include "screens/overlays/touch_controls.h"

#include <gtest/gtest.h>

namespace {

// A phone, and the fingers on it.
struct Phone {
	Input    input;
	Window   window{input, {.size = {1168, 540}, .headless = true}};
	Font     font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui       ui{window, input, font};
	Hardware hardware;
	Platform platform{Folders{}, hardware};
	Controls controls;
	TouchControls touch{ui, controls, platform};
	std::string keys;

	explicit Phone(std::vector<Key> unanswered = {}) {
		for (int key = 1; key < int(Key::COUNT); key++)
			if (std::find(unanswered.begin(), unanswered.end(), Key(key)) == unanswered.end()) input.answers(touch, Key(key));
		platform.mobile = true;
		controls.locked = false;
		input.listen(touch, [this](const Event& event) {
			if (event.kind == Event::KeyDown) keys += char(event.key);
			return false;
		});
		frame(), frame();
	}
	void frame(std::initializer_list<Event> events = {}, double seconds = 1) {
		for (auto& event : events) input.push(event);
		input.deliver();
		touch.tick(seconds);
		ui.layout();
	}
	Button* button(const std::string& label, const Element* in = nullptr) {
		for (auto& child : (in ? in : &touch.layer)->children()) {
			auto* button = dynamic_cast<Button*>(child.get());
			if (button && button->shown() && *button->text == label) return button;
			if (Button* found = this->button(label, child.get())) return found;
		}
		return nullptr;
	}
	void tap(const std::string& label, int finger = 5) {
		Button* found = button(label);
		ASSERT_TRUE(found) << label;
		Vec2 at = found->on_screen().centre();
		for (const Element* up = found; up; up = up->parent())  // panels are drawn scaled about their corner
			at = up->on_screen().at + (at - up->on_screen().at) * up->scale;
		frame({finger_down(finger, at)});
		frame({finger_up(finger, at)});
		frame();
	}
};

}  // namespace

TEST(TouchControls, leave_their_place_to_whoever_speaks) {
	Phone  p;
	Panel& speech = p.ui.layer(Layers::TUTORIAL).add<Panel>(BoxStyle{});
	speech.group  = "blocking_ui";
	p.frame();
	EXPECT_FALSE(p.button("때리기"));
	speech.visible = false;
	p.frame();
	EXPECT_TRUE(p.button("때리기"));
}

TEST(TouchControls, one_finger_walks_another_looks_a_third_jumps) {
	Phone p;
	p.frame({finger_down(0, {200, 300}), finger_down(1, {700, 330})});
	p.frame({finger_move(0, {200, 200}, {0, -100}), finger_move(1, {800, 330}, {100, 0})});
	EXPECT_NEAR(p.controls.move.y, -1, 1e-9);
	EXPECT_NEAR(p.controls.look.x, 0.45, 1e-9);

	Vec2 jump = p.button("점프")->on_screen().centre(), hit = p.button("때리기")->on_screen().centre();
	p.frame({finger_down(2, jump), finger_down(3, hit)});
	EXPECT_TRUE(p.input.held(Action::Jump) && p.input.held(Action::Attack));
	p.frame({finger_up(2, jump)});
	EXPECT_FALSE(p.input.held(Action::Jump));
	EXPECT_TRUE(p.input.held(Action::Attack));
	EXPECT_NEAR(p.controls.move.y, -1, 1e-9);

	p.frame({finger_down(4, {300, 300}), finger_move(4, {300, 400}, {0, 100})});  // the stick is taken
	EXPECT_NEAR(p.controls.move.y, -1, 1e-9);
	p.frame({finger_up(0, {200, 200})});
	EXPECT_EQ(p.controls.move, Vec2(0, 0));
}

TEST(TouchControls, the_stick_stays_under_the_thumb_while_the_screen_changes) {
	Phone p;
	p.frame({finger_down(0, {400, 200}), finger_move(0, {400, 80}, {0, -120})});
	p.touch.ask("선물을 받을까?");
	p.window.resize({1168, 600});
	p.frame();
	p.frame({finger_move(0, {400, 79}, {0, -1})});
	EXPECT_EQ(p.controls.move, Vec2(0, -1));
}

TEST(TouchControls, who_turns_the_phone_takes_the_stick_anew) {
	Phone p;
	p.frame({finger_down(0, {400, 200}), finger_move(0, {400, 80}, {0, -120})});
	p.window.resize({540, 1168});
	p.frame();
	EXPECT_EQ(p.controls.move, Vec2(0, 0));
}

TEST(TouchControls, every_button_does_its_job) {
	struct { const char* label; char key; } cases[] = {
		{"스킬", 'Q'}, {"물약", '1'}, {"마시기", '3'}, {"먹기", '2'}, {"바꾸기", char(Key::Tab)}, {"가방", 'I'}, {"채팅", 'T'}, {"순간이동", 'H'}};
	Phone p;
	for (auto [label, key] : cases) {
		p.keys.clear();
		p.tap(label);
		EXPECT_EQ(p.keys, std::string(1, key)) << label;
	}
	p.tap("더보기");
	p.keys.clear();
	p.tap("전직");
	EXPECT_EQ(p.keys, "J");
	EXPECT_FALSE(p.button("전직"));  // the panel closed
	p.tap("달리기");
	EXPECT_TRUE(p.controls.run);
	EXPECT_TRUE(p.button("달리는 중"));
	p.touch.ask("선물을 받을까?");
	p.frame();
	p.keys.clear();
	p.tap("아니오");
	EXPECT_EQ(p.keys, "N");
}

TEST(TouchControls, has_each_button_that_newcomers_read_about) {
	Phone p;
	int   read = 0;
	for (const std::string& line : Tutorial::controls_for(PlayedBy::Fingers))
		for (size_t at = line.find('['); at != line.npos; at = line.find('[', at + 1), read++) {
			const std::string label(line.substr(at + 1, line.find(']', at) - at - 1));
			EXPECT_TRUE(p.button(label)) << label;
		}
	EXPECT_GE(read, 8);
}

TEST(TouchControls, has_no_button_for_what_nothing_answers) {
	Phone p({Key::I, Key::J, Key::F});
	p.frame();
	p.tap("더보기");
	for (const char* label : {"가방", "전직", "줍기"}) EXPECT_FALSE(p.button(label)) << label;
	for (const char* label : {"채팅", "저장"}) EXPECT_TRUE(p.button(label)) << label;
	p.controls.riding = true;
	p.frame();
	EXPECT_TRUE(p.button("내리기"));
}

TEST(TouchControls, open_nothing_under_the_x_that_was_tapped_twice) {
	Phone p;
	p.controls.locked = true;
	p.frame();
	p.controls.locked = false;  // the first tap has closed the window
	p.frame({}, 0.1), p.frame({}, 0.1);
	p.keys.clear();
	const Vec2 at = p.button("가방")->on_screen().centre();
	p.frame({finger_down(5, at)}, 0.05), p.frame({finger_up(5, at)}, 0.05);
	EXPECT_EQ(p.keys, "");
	p.frame();
	p.tap("가방");
	EXPECT_EQ(p.keys, "I");
}

TEST(TouchControls, has_no_button_for_what_can_do_nothing_now) {
	Phone p;
	auto has = [&](const char* labels) {
		if (p.button("X")) p.tap("더보기");
		p.frame();
		p.tap("더보기");
		std::string seen;
		for (const char* label : {"반경보기", "창닫기", "메뉴", "예", "아니오"}) seen += p.button(label) ? std::string(label) + " " : "";
		EXPECT_EQ(seen, labels);
	};
	has("반경보기 메뉴 ");
	const Vec2 before = p.button("신호")->on_screen().at;
	p.controls.asked  = true;
	p.frame();
	EXPECT_EQ(p.button("신호")->on_screen().at, before) << "nothing moves under the finger when a question comes";
	p.keys.clear();
	p.tap("반경보기");
	EXPECT_EQ(p.keys, "") << "it would answer the question";
	has("메뉴 예 아니오 ");
	p.controls.asked = false;
	p.controls.notes = true;
	has("반경보기 창닫기 ");
	Button *close = p.button("X"), *last = p.button("강화");
	ASSERT_TRUE(close && last);
	EXPECT_GE(close->on_screen().right(), last->on_screen().right());  // where every window has it
}

TEST(TouchControls, tells_a_roll_from_a_guard) {
	Phone p;
	EXPECT_TRUE(p.button("구르기"));
	p.controls.shield = true;
	p.frame();
	EXPECT_TRUE(p.button("막기"));
}

TEST(TouchControls, every_button_can_be_hit_and_read_on_every_screen) {
	struct { double width, height; const char* dots; } screens[] = {{1168, 540, "1.385"}, {540, 1168, "1.385"}, {960, 540, "1"}, {1280, 720, "1"}, {1920, 1080, "1"}, {2293, 1290, "1"}, {1000, 800, "1"}, {800, 600, "1"}};
	for (bool building : {false, true})
		for (auto [width, height, dots] : screens) {
			setenv("DOTS", dots, 1);
			Phone p;
			p.window.resize({width, height});
			p.controls.building = p.controls.swimming = building;
			p.frame();
			p.frame();
			std::vector<Button*> shown;
			for (auto& child : p.touch.layer.children())
				if (auto* button = dynamic_cast<Button*>(child.get()); button && button->shown()) shown.push_back(button);
			EXPECT_GE(shown.size(), 14u);
			const Vec2   screen = p.ui.size();
			const double status = HudLayout::compute(screen, {}, HudLayout::ui_scale(screen)).status.right();
			for (Button* a : shown) {
				EXPECT_TRUE(a->on_screen().left() >= status || a->on_screen().top() > screen.y / 2) << *a->text << " lies on the status column on " << width << " × " << height;
				EXPECT_GE(a->style->size, 14) << *a->text;
				EXPECT_GE(a->size().x, p.ui.finger()) << *a->text;
				EXPECT_GT(a->size().x, p.font.width(*a->text, a->style->size)) << *a->text;
				for (Button* b : shown) {
					double apart = glm::distance(a->on_screen().centre(), b->on_screen().centre());
					EXPECT_TRUE(a == b || apart > (a->size().x + b->size().x) / 2 - 1)
						<< *b->text << " covers " << *a->text << " on " << width << " × " << height;
				}
			}
			if (!building) continue;
			p.tap("부수기");
			EXPECT_TRUE(p.controls.break_block) << width;
			p.keys.clear();
			p.tap("집짓기끄기");
			EXPECT_EQ(p.keys, "B") << width;
		}
}

TEST(TouchControls, a_window_takes_the_fingers_off) {
	Phone p;
	p.controls.swimming = true;
	p.frame();
	Vec2 dive = p.button("잠수")->on_screen().centre(), hit = p.button("때리기")->on_screen().centre();
	p.frame({finger_down(0, {200, 300}), finger_move(0, {200, 200}, {0, -100}), finger_down(1, dive), finger_down(2, hit)});
	EXPECT_TRUE(p.controls.dive);
	p.controls.locked = true;
	p.frame();
	EXPECT_FALSE(p.touch.shown() || p.controls.dive || p.input.held(Action::Attack));
	EXPECT_EQ(p.controls.move, Vec2(0, 0));
	p.controls.locked = false;
	p.frame({finger_move(0, {200, 100}, {0, -100})});
	EXPECT_EQ(p.controls.move, Vec2(0, 0));  // the finger must first let the stick go and take it again
}

TEST(TouchControls, opens_windows_without_a_sign_of_the_focus) {
	Phone p;
	p.frame({key_down(Key::I)});
	EXPECT_TRUE(p.ui.shows_focus());
	p.keys.clear();
	p.tap("가방");
	EXPECT_EQ(p.keys, "I");
	EXPECT_FALSE(p.ui.shows_focus());
}

TEST(TouchControls, a_tap_into_the_world_is_no_blow) {
	Phone p;
	p.frame({mouse_down({700, 330})});
	EXPECT_FALSE(p.input.held(Action::Attack));
}

TEST(PerfOverlay, tells_how_the_game_runs_until_escape) {
	Phone       p;
	PerfOverlay overlay(p.ui);
	int         asked = 0;
	auto numbers = [&] {
		asked++;
		return PerfOverlay::Numbers{.draw_calls = 90, .triangles = 45678, .nodes = 3, .level = "보통"};
	};
	overlay.tick(0.016, numbers);
	EXPECT_EQ(asked, 0);
	EXPECT_TRUE(overlay.toggle());
	for (int i = 0; i < 30; i++) overlay.tick(0.016, numbers);
	EXPECT_EQ(asked, 2);  // the numbers are asked for four times a second
	p.keys.clear();
	p.frame({key_down(Key::Escape)});
	EXPECT_FALSE(overlay.shown());
	EXPECT_EQ(p.keys, "");
	struct { int number; const char* text; } cases[] = {{999, "999"}, {45678, "46천"}, {1234567, "1.2백만"}};
	for (auto [number, text] : cases) EXPECT_EQ(PerfOverlay::short_count(number), text);
}
