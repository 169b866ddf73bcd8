#include "../all_windows.h"

#include "rules/dungeon/run_tracker.h"
#include "rules/settings/screen_layout.h"
#include "screens/hud/minimap.h"
#include "screens/menu/satchel.h"
#include "screens/overlays/skill_banner.h"
#include "screens/overlays/touch_controls.h"
#include "screens/widgets/item_grid.h"

#include <gtest/gtest.h>

TEST(Hud, leaves_a_thumb_its_stick_and_covers_nothing_of_its_own) {
	for (Vec2 size : {Vec2{1168, 540}, Vec2{540, 1168}}) {
		HudAlone p(size);
		p.game.platform.mobile = true;
		p.hud->set_mission({"하나씩 해 보자! (0/5)", "걸어 보기 (왼쪽 아래 동그라미 끌기)", "뛰어 보기", "휘둘러 보기", "말 걸어 보기", "가방 열어 보기"});
		p.hud->set_notice("물고기가 물었다! 지금이야!");
		p.surroundings.streak      = 25;
		p.surroundings.streak_left = 1;
		for (int i = 0; i < 3; i++) p.run();

		bool heard = false;
		p.input.listen(*p.hud, [&](const Event& event) { return heard |= event.kind == Event::PointerDown; }, 1);
		auto walks = [&](Vec2 at) {
			heard = false;
			p.run({finger_down(0, at)});
			p.run({finger_up(0, at)});
			return heard;
		};

		Vec2   screen = p.ui.size();
		double scale = ScreenLayout::ui_scale(screen), r = ScreenLayout::STICK_RADIUS * scale;
		Vec2   stick{r + 60 * scale, screen.y - r - 50 * scale};
		for (Vec2 off : {Vec2{0, 0}, {0, -1}, {0.7, -0.7}, {-1, 0}, {1, 0}, {0, 1}})
			EXPECT_TRUE(walks(stick + off * r)) << off.x << ", " << off.y << " on " << size.x << " × " << size.y;

		std::vector<Element*> plates;
		for (auto& child : p.hud_layer()->children())
			if (child->visible && (dynamic_cast<Panel*>(child.get()) || dynamic_cast<ItemGrid*>(child.get()) || dynamic_cast<Minimap*>(child.get())))
				plates.push_back(child.get());
		EXPECT_GE(plates.size(), 5u);
		for (Element* a : plates) {
			EXPECT_EQ(a->rect().common({{0, 0}, screen}).size, a->rect().size) << "cut on " << size.x << " × " << size.y;
			for (Element* b : plates)
				EXPECT_TRUE(a == b || a->rect().common(b->rect()).empty())
					<< a->rect().left() << ", " << a->rect().top() << " and " << b->rect().left() << ", " << b->rect().top() << " on " << size.x << " × " << size.y;
		}
	}
}

TEST(Hud, tells_of_the_trials_during_a_fight_with_a_boss) {
	HudAlone        p;
	CharacterState& state = p.game.player.state;
	p.game.player.active_quest = ActiveQuest(*p.game.data.quests.find("chief_liver"));
	state.job_goal             = "thief";
	RunTracker::begin(state, "rabbit_den", 0);
	RunTracker::boss_engage(state, false, 0);
	p.run();
	EXPECT_TRUE(p.see("토끼 간 스무 개"));
	EXPECT_TRUE(p.see("이어짐"));
}

TEST(Hud, keeps_telling_how_far_the_job_goal_is) {
	for (Vec2 size : {Vec2{1280, 720}, {800, 600}, {844, 390}}) {
		HudAlone        p(size);
		CharacterState& state  = p.game.player.state;
		p.game.platform.mobile = size.y < 480;
		state.level            = 10;
		state.job_goal         = "warrior";
		for (const char* quest : {"", "chief_liver", "smith_stones"})
			for (bool in_dungeon : {false, true}) {
				p.game.player.active_quest = *quest ? ActiveQuest(*p.game.data.quests.find(quest)) : ActiveQuest();
				state.run.reset();
				if (in_dungeon) RunTracker::begin(state, "rabbit_den", 0);
				p.run();
				EXPECT_TRUE(p.see("전사 0/30")) << quest << " on " << size.x << " × " << size.y;
				EXPECT_EQ(bool(p.see("[던전 한 판]")), in_dungeon) << quest << " on " << size.x << " × " << size.y;
			}
	}
}

TEST(Hud, shows_health_above_a_window_and_messages_below_it) {
	HudAlone p({540, 1169});
	p.game.platform.mobile = true;
	for (auto* news : {"농사는 내 땅에서만! 부동산에서 땅부터 사자.", "가까이에 결투할 사람이 없다. 사람 옆에 가서 [더보기]▸[결투].", "몽둥이는 가방에 있다. [가방]을 눌러 손에 들자! 그러면 토끼도 무섭지 않다."}) p.hud->toast(news);
	for (int i = 0; i < 3; i++) p.run();
	p.game.player.hp        = p.game.player.hp_max / 2;
	p.game.player.state.exp = Leveling::exp_to_next(1) / 2;
	p.run();
	for (const char* bar : {"체력 ", "다음 레벨까지 "}) {
		Element* text = p.see(bar);
		ASSERT_TRUE(text) << bar;
		EXPECT_NEAR(dynamic_cast<Bar&>(*text->parent()).value, 0.5, 0.02) << bar;
	}
	p.tap(Key::I);
	for (int i = 0; i < 3; i++) p.run();
	ASSERT_TRUE(p.hud->windows.is_open());
	EXPECT_TRUE(p.see("체력 "));
	Element* news = p.see("농사는");
	ASSERT_TRUE(news);
	EXPECT_GE(news->on_screen().top(), ScreenLayout::panel_rect(p.ui.size()).bottom()) << "over the window's buttons";
}

TEST(Hud, keeps_what_is_said_beside_a_window) {
	HudAlone p;
	p.game.chat.hear({"이름이 긴 사람", "말이 많아서 한 줄로는 모자라고 두 줄은 되어야 하는 그런 이야기를 또 한다."});
	p.tap(Key::I);
	p.run();
	Element* said = p.see("이름이 긴 사람:");
	ASSERT_TRUE(said);
	EXPECT_LT(said->on_screen().right(), p.hud_layer()->find("window")->on_screen().left());
}

TEST(Hud, lets_a_builder_talk_with_friends) {
	const struct { Vec2 size; bool mobile; } screens[] = {{{1280, 720}, false}, {{800, 600}, false}, {{540, 1168}, true}, {{1024, 768}, true}};
	for (auto [size, mobile] : screens) {
		HudAlone p(size);
		p.game.platform.mobile = mobile;
		p.surroundings.block   = "나무 판자 (벽·바닥)";
		p.surroundings.at      = {327, 0, 0};  // far away, so that the right column is wide
		p.game.chat.hear({"달", "어디야? 나는 토끼굴 앞에 있는데, 여기 대장이 너무 세서 혼자서는 도저히 못 잡겠어. 지금 와 줄래?"});
		auto look = [&] {
			p.hud->set_notice("집짓기 — [나무 판자 (벽·바닥)]  좌클릭 놓기 · 우클릭 부수기 · Tab 물건 · Z 분류 · R 돌리기 · B 끝내기");
			p.run();
			std::vector<Element*> seen;
			for (const char* words : {"어디야?", "할 말을 쓰고", "작은 오두막", "Z 분류"})
				if (Element* one = p.see(words)) seen.push_back(one);
			for (Element* a : seen)
				for (Element* b : seen) EXPECT_TRUE(a == b || a->on_screen().common(b->on_screen()).empty()) << size.x << " × " << size.y;
			EXPECT_TRUE(p.see("어디야?")) << size.x << " × " << size.y;
		};
		look();
		look();
		EXPECT_TRUE(p.see("작은 오두막"));
		p.tap(Key::T);
		look();
		EXPECT_TRUE(p.see("할 말을 쓰고"));
	}
}

TEST(Hud, tells_of_a_quest_when_the_name_of_a_skill_has_gone) {
	HudAlone    p;
	SkillBanner banner{p.ui, p.frame, p.game.platform};
	p.game.clock.stop_at(1'800'000'000);
	auto run = [&](double seconds) {
		for (int i = 0; i < std::lround(seconds * 20); i++) {
			p.game.clock.advance(0.05);
			p.frame.run(0.05, {});
			p.run();
		}
	};
	banner.play("불꽃 베기");
	p.hud->show_quest_popup("목표 달성!");
	struct { double seconds; bool seen; } moments[] = {{0.5, false}, {0.5, true}, {1.5, true}, {1, false}};
	for (auto [seconds, seen] : moments) {
		run(seconds);
		EXPECT_EQ(bool(p.see("목표 달성!")), seen) << seconds;
	}
}

TEST(Hud, keeps_off_the_touch_buttons) {
	for (auto& [screen, builds] : {std::pair{SCREENS[4], false}, {SCREENS[5], false}, {SCREENS[4], true}, {SCREENS[5], true}}) {
		const Vec2    size = screen.size;
		const Density density(screen);
		HudAlone      p(size);
		Controls      controls{.locked = false, .building = builds};
		TouchControls touch{p.ui, controls, p.game.platform};
		for (int key = 1; key < int(Key::COUNT); key++) p.input.answers(touch, Key(key));
		p.input.touch_mode = p.game.platform.mobile = true;
		p.surroundings.block = builds ? "돌벽" : "";
		p.run();
		p.font.smallest = 17;  // as on a phone with few pixels, where words make the buttons larger
		auto& bag = p.game.player.state.bag_slots;
		for (auto& item : p.game.data.items)
			if (bag.size() < ItemSlots::HOTBAR) bag.push_back({item.id, 1}), p.game.player.inventory.add(item.id, 1);
		p.hud->desk.satchel.forget();
		p.hud->set_mission({"하나씩 해 보자! (0/5)", "걸어 보기 (왼쪽 아래 동그라미 끌기)", "뛰어 보기", "휘둘러 보기", "말 걸어 보기", "가방 열어 보기"});
		p.game.player.active_quest = ActiveQuest(*p.game.data.quests.find("chief_liver"));
		p.hud->toast("몽둥이는 가방에 있다. [가방]을 눌러 손에 들자!");
		for (int i = 0; i < 4; i++) touch.tick(1), p.run();

		for (auto& plate : p.hud_layer()->children()) {
			if (!plate->shown() || !(dynamic_cast<Panel*>(plate.get()) || dynamic_cast<ItemGrid*>(plate.get()))) continue;
			for (auto& child : touch.layer.children()) {
				auto* button = dynamic_cast<Button*>(child.get());
				EXPECT_TRUE(!button || !button->shown() || plate->rect().common(button->rect()).empty())
					<< *button->text << " over " << plate->rect().left() << ", " << plate->rect().top() << " on " << size.x << " × " << size.y;
			}
			for (auto& other : p.hud_layer()->children())
				EXPECT_TRUE(other == plate || !other->shown() || !dynamic_cast<Panel*>(other.get()) || plate->rect().common(other->rect()).empty())
					<< plate->rect().top() << " over " << other->rect().top() << " on " << size.x << " × " << size.y << (builds ? " while building" : "");
		}
	}
}

TEST(Hud, shows_newcomers_their_task_on_every_touch_screen) {
	for (Vec2 size : {Vec2{1168, 540}, {540, 1168}, {1024, 768}, {1067, 800}, {800, 1067}}) {
		HudAlone      p(size);
		Controls      controls{.locked = false};
		TouchControls touch{p.ui, controls, p.game.platform};
		for (int key = 1; key < int(Key::COUNT); key++) p.input.answers(touch, Key(key));
		p.input.touch_mode = p.game.platform.mobile = true;
		p.game.player.active_quest = ActiveQuest(*p.game.data.quests.find("chief_liver"));
		p.hud->set_mission({"하나씩 해 보자! (1/5)", "  ○ 걸어 보기 (왼쪽 아래 동그라미 끌기)"});
		p.game.chat.hear({"나리", "안녕!"});
		for (int i = 0; i < 4; i++) touch.tick(1), p.run();
		Element *task = p.see("걸어 보기"), *said = p.see("안녕!");
		EXPECT_TRUE(task && said && task->on_screen().common(said->on_screen()).empty()) << size.x << " × " << size.y;
		for (const char* news : {"영희 님이 들어왔다!", "업적! [주머니가 짤랑] +50골드", "몽둥이는 가방에 있다. [가방]을 눌러 손에 들자!"}) p.hud->toast(news);
		p.tap(Key::T);
		p.run();
		EXPECT_LE(p.see("할 말을 쓰고")->on_screen().bottom(), size.y / 2 + 1) << "below begins the keyboard of " << size.x << " × " << size.y;
	}
}
