#include "../../reference.h"
#include "../hud_alone.h"

#include "engine/ui/painter.h"
#include "screens/hud/minimap.h"
#include "screens/menu/map_view.h"
#include "screens/menu/window_memory.h"
#include "screens/widgets/map_marks.h"

#include <gtest/gtest.h>

struct OpenMap : HudAlone {
	MapView* view = nullptr;

	OpenMap() {
		surroundings.here = true;
		tap(Key::M);
		run();
		view = dynamic_cast<MapView*>(hud_layer()->find("map"));
	}
	Vec2 middle() const { return view->on_screen().centre(); }
	void drag(int finger, Vec2 from, Vec2 by) {
		run({finger_down(finger, from)});
		for (int i = 1; i <= 4; i++) run({finger_move(finger, from + by * (i / 4.0), by / 4.0)});
		run({finger_up(finger, from + by)});
	}
};

TEST(MapView, tells_what_lies_under_a_press_but_not_under_a_drag) {
	OpenMap h;
	ASSERT_TRUE(h.view);
	h.view->reset_view();  // puts the village in the middle
	h.drag(0, h.middle(), {3, 2});
	ASSERT_TRUE(h.view->picked);
	EXPECT_EQ(h.view->picked->id, "village");
	h.run();
	EXPECT_TRUE(h.see("«시작의 마을»로 안내"));

	// A drag upward moves the land, not the list round it.
	Vec2 at = h.view->on_screen().at;
	h.view->picked.reset();
	h.drag(0, h.middle(), {0, -120});
	EXPECT_FALSE(h.view->picked);
	EXPECT_EQ(h.view->on_screen().at, at);
	h.drag(0, h.middle() - Vec2{0, 120}, {0, 0});
	EXPECT_EQ(h.view->picked->id, "village");
}

TEST(MapView, two_fingers_zoom_and_pick_nothing) {
	OpenMap h;
	h.view->reset_view();
	Vec2 left = h.middle(), right = left + Vec2{80, 0};
	h.run({finger_down(0, left), finger_down(1, right)});
	h.run({finger_move(1, right + Vec2{80, 0}, {80, 0})});
	h.run({finger_up(0, left), finger_up(1, right + Vec2{80, 0})});
	EXPECT_FALSE(h.view->picked);
	h.drag(2, left, {0, 0});
	EXPECT_EQ(h.view->picked->id, "village") << "what lay under the finger that rested is still there";
}

TEST(MapView, leads_where_one_wants_to_go) {
	OpenMap h;
	MapPlace place = h.view->places[1];
	h.view->show(place);
	h.run();
	ASSERT_TRUE(h.click("«" + place.name + "»"));
	EXPECT_FALSE(h.hud->windows.is_open());
	EXPECT_EQ(h.hud->desk.memory.destination.id, place.id);
	h.tap(Key::M);
	h.run();
	EXPECT_TRUE(h.see("안내 그만두기"));
}

namespace {

struct Small : Minimap { using Minimap::paint; };

Minimap* small_map(const HudAlone& h) {
	for (auto& child : h.hud_layer()->children())
		if (auto* found = dynamic_cast<Minimap*>(child.get())) return found;
	return nullptr;
}

}  // namespace

TEST(MapView, the_small_map_points_to_where_the_player_fell) {
	HudAlone h;
	h.surroundings.here = true;
	h.run();
	Minimap* small = small_map(h);
	ASSERT_TRUE(small);
	for (const Vec2& way : {Vec2{0, -1}, Vec2{1, 0}}) {  // north, east
		h.game.player.state.death_pos = {{900 * way.x, 900 * way.y}};
		Painter painter;
		painter.begin(h.font, h.ui.size(), 1);
		(small->*&Small::paint)(painter);
		double farthest = -1;
		for (auto& dot : painter.vertices())
			if (dot.r == float(MapMarks::FELL.r) && dot.g == float(MapMarks::FELL.g))
				farthest = std::max(farthest, glm::dot(Vec2{dot.x, dot.y} - small->size() / 2.0, way));
		EXPECT_GT(farthest, small->size().x * 0.4) << way.x;
	}
}

// Draws both maps with everything that is on them after a minute in the real land.
TEST(MapView, both_maps_are_cheap_to_draw) {
	struct Open : MapView { using MapView::paint; };
	OpenMap h;
	for (int i = 0; i < 200; i++) h.run();
	Minimap* small = small_map(h);
	ASSERT_TRUE(small);
	Painter painter;
	auto draw = [&] {
		painter.begin(h.font, {1280, 720}, 1);
		(h.view->*&Open::paint)(painter);
		(small->*&Small::paint)(painter);
	};
	draw();
	EXPECT_LE(painter.batches().size(), 4u);
	double quickest = 1;
	for (int i = 0; i < 200; i++) {
		WallClock clock;
		double from = clock.seconds();
		draw();
		quickest = std::min(quickest, clock.seconds() - from);
	}
	WallClock clock;
	double from = clock.seconds(), sum = reference_work(), reference = clock.seconds() - from;
	std::printf("both maps draw in %.3f ms\n", quickest * 1000);
	EXPECT_LT(quickest, 20 * reference * (sum > 0)) << "ten times what it may take: machines are busy at times";
}
