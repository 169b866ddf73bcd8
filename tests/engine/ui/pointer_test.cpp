#include "desk.h"
#include "engine/ui/painter.h"

TEST(Button, fires_only_when_press_and_release_were_on_it) {
	Desk  desk;
	int   fired = 0, clicks = 0;
	auto& row   = desk.ui.layer(Layers::HUD).add<Row>(0);
	desk.ui.clicked.connect([&] { clicks++; });
	auto& one   = row.add<Button>("하나", [&] { fired += 1; });
	auto& two   = row.add<Button>("둘", [&] { fired += 10; });
	desk.ui.layout();
	Vec2 a = one.on_screen().centre(), b = two.on_screen().centre();
	struct { std::vector<Event> events; int fired; } cases[] = {
		{{mouse_down(a), mouse_up(a)}, 1},
		{{mouse_down(a), mouse_move(b), mouse_up(b)}, 0},
		{{mouse_down(a), mouse_move(b), mouse_move(a), mouse_up(a)}, 1},
		{{mouse_down(a, MouseButton::Right), mouse_up(a, MouseButton::Right)}, 0},
		{{finger_down(0, a), finger_down(1, b), finger_up(0, a), finger_up(1, b)}, 11},
	};
	for (auto& c : cases) {
		fired = 0;
		for (auto& event : c.events) desk.frame({event});
		EXPECT_EQ(fired, c.fired);
	}
	one.disabled = true;
	fired        = 0;
	desk.click(one);
	EXPECT_EQ(fired, 0);
	EXPECT_EQ(clicks, 4) << "one can hear a button act";
}

TEST(Button, its_handler_may_remove_the_screen_it_stands_on) {
	Desk            desk;
	Handle<Layer>   layer  = desk.ui.layer(Layers::TITLE);
	Handle<Button>  button = layer->add<Column>().add<Button>("시작");
	std::string     name   = "철수";
	button->pressed.connect([&, name] {
		layer->remove();
		EXPECT_FALSE(button->shown());
		EXPECT_EQ(name, "철수") << "the handler itself must outlive its button's screen";
		desk.ui.layer(Layers::TITLE).add<Label>("다음");
	});
	desk.ui.layout();
	desk.click(*button);
	EXPECT_FALSE(layer);
	EXPECT_FALSE(button);
}

TEST(Button, a_list_rebuilt_under_the_finger_fires_nothing) {
	Desk  desk;
	int   fired = 0;
	auto& list  = desk.ui.layer(Layers::HUD).add<Column>(0);
	auto  build = [&] {
		list.clear();
		list.add<Button>("줄", [&] { fired++; });
	};
	build();
	desk.ui.layout();
	Vec2 at = list.on_screen().centre();
	desk.frame({mouse_down(at)});
	build();
	desk.frame({mouse_up(at)});
	EXPECT_EQ(fired, 0);
}

TEST(Button, hidden_while_held_it_lets_go_but_removed_it_is_silent) {
	for (bool removes : {false, true}) {
		Desk   desk;
		int    ups = 0, fired = 0, left = 0;
		Layer& layer  = desk.ui.layer(Layers::TOUCH);
		auto&  column = layer.add<Column>();
		auto&  button = column.add<Button>("때리기", [&] { fired++; });
		auto&  field  = column.add<Field>();
		button.focusable = false;
		button.up.connect([&] { ups++; });
		field.left.connect([&] { left++; });
		desk.ui.layout();
		field.take_focus();
		desk.frame({finger_down(3, button.on_screen().centre())});
		if (removes) layer.remove();
		else layer.visible = false;
		desk.frame({finger_up(3, {20, 20})});
		EXPECT_EQ(ups, removes ? 0 : 1);
		EXPECT_EQ(left, removes ? 0 : 1);
		EXPECT_EQ(fired, 0);
	}
}

TEST(Pointer, what_the_ui_takes_never_reaches_the_game) {
	Desk desk;
	struct { Pointer mode; bool game_hears; } cases[] = {{Pointer::Takes, false}, {Pointer::Passes, true}, {Pointer::Ignores, true}};
	for (auto& c : cases) {
		Layer& layer = desk.ui.layer(Layers::HUD);
		auto&  board = layer.add<Fill>(Colour{}, Vec2{100, 100});
		board.pointer = c.mode;
		desk.ui.layout();
		desk.frame({mouse_down({50, 50})});
		EXPECT_EQ(desk.input.held(Action::Attack), c.game_hears);
		desk.frame({mouse_up({50, 50})});
		layer.remove();
	}
}

TEST(Pointer, gives_way_to_the_arrow_keys_until_it_moves) {
	Desk  desk;
	auto& list = desk.ui.layer(Layers::HUD).add<Column>(0);
	auto &one = list.add<Button>("하나", [] {}), &two = list.add<Button>("둘", [] {});
	desk.ui.layout();
	const Vec2 at = one.on_screen().centre();
	desk.frame({mouse_move(at)});
	desk.ui.focus(&one);
	desk.frame({key_down(Key::Down)});
	EXPECT_EQ(desk.ui.focused(), &two);
	EXPECT_EQ(desk.ui.hovered(), nullptr) << "two would look chosen";
	desk.frame({mouse_move(at + Vec2{1, 0})});
	EXPECT_EQ(desk.ui.hovered(), &one);
}

TEST(Pointer, turned_and_scaled_elements_are_hit_where_they_are_seen) {
	Desk  desk;
	auto& board   = desk.ui.layer(Layers::HUD).add<Fill>(Colour{}, Vec2{200, 20});
	board.place   = Place::at({100, 100});
	board.pointer = Pointer::Takes;
	board.turn    = PI / 2;
	board.scale   = 0.5;
	desk.ui.layout();
	struct { Vec2 at; bool hit; } cases[] = {{{200, 110}, true}, {{200, 155}, true}, {{200, 165}, false}, {{120, 110}, false}};
	for (auto& c : cases) {
		desk.frame({mouse_down(c.at)});
		EXPECT_EQ(desk.ui.held_by(MOUSE) != nullptr, c.hit) << c.at.x << ", " << c.at.y;
		desk.frame({mouse_up(c.at)});
	}
}

TEST(Scroll, a_finger_that_moves_scrolls_and_presses_nothing) {
	Desk  desk;
	int   fired = 0;
	auto& list  = desk.ui.layer(Layers::HUD).add<Scroll>(0);
	list.place  = Place::at({0, 0}, {200, 100});
	for (int i = 0; i < 20; i++) list.add<Button>("줄", [&] { fired++; }).min_size = {0, 40};
	desk.ui.layout();
	desk.frame({finger_down(0, {50, 80})});
	desk.frame({finger_move(0, {50, 60}, {0, -20})});
	desk.frame({finger_move(0, {50, 30}, {0, -30})});
	desk.frame({finger_up(0, {50, 30})});
	EXPECT_EQ(list.offset(), 30);
	EXPECT_EQ(fired, 0);
	desk.frame({wheel({50, 50}, -1)});
	EXPECT_EQ(list.offset(), 90) << "the wheel turns the list, not the button above it";
	desk.frame({mouse_down({50, 50})});
	desk.frame({wheel({50, 50}, -1)});
	desk.frame({mouse_up({50, 50})});
	EXPECT_EQ(fired, 0) << "another row is under the mouse now";
	desk.frame({mouse_move({50, 50})});
	const Element* row = desk.ui.hovered();
	desk.frame({wheel({50, 50}, -1)});
	EXPECT_NE(desk.ui.hovered(), row) << "whose tip would be shown";
}

TEST(Scroll, lets_go_of_its_bar_when_the_list_became_short) {
	Desk  desk;
	auto& list = desk.ui.layer(Layers::HUD).add<Scroll>(0);
	list.place = Place::at({0, 0}, {200, 100});
	auto& row  = list.add<Fill>(Colour{}, Vec2{10, 1000});
	desk.ui.layout();
	desk.frame({mouse_down({195, 5})});
	row.min_size = {10, 50};
	desk.frame();
	desk.frame({mouse_up({195, 5})});
	row.min_size = {10, 1000};
	desk.frame();
	desk.frame({mouse_move({100, 50}, {0, 20})});
	EXPECT_EQ(list.offset(), 0);
}

TEST(Painter, clips_a_turned_element_by_the_frame_round_it) {
	Desk    desk;
	Painter painter;
	painter.begin(desk.font, {400, 400}, 1);
	painter.turn(PI / 4, {200, 200});
	painter.clip({150, 150, 100, 100});
	painter.rectangle({150, 150, 100, 100}, {});
	EXPECT_NEAR(painter.batches().back().clip.left(), 200 - 50 * std::sqrt(2), 1e-9);
	EXPECT_NEAR(painter.batches().back().clip.size.y, 100 * std::sqrt(2), 1e-9);
}

TEST(Scroll, leaves_the_finger_to_what_wants_to_be_dragged) {
	Desk  desk;
	auto& list = desk.ui.layer(Layers::HUD).add<Scroll>(0);
	list.place = Place::at({0, 0}, {200, 100});
	double dragged = 0;
	int    ends    = 0;
	auto   hears   = [&](const Event& event) {
		if (event.kind == Event::PointerMove) dragged += event.step.y;
		ends += event.kind == Event::PointerUp;
		return true;
	};
	Element* fills[2];
	for (auto& fill : fills) {
		fill           = &list.add<Fill>(Colour{}, Vec2{200, 90});
		fill->pointer  = Pointer::Takes;
		fill->on_event = hears;
	}
	fills[0]->keeps_drag = true;
	desk.ui.layout();
	auto drag = [&](double from) {
		dragged = ends = 0;
		desk.frame({finger_down(0, {50, from})});
		for (int i = 1; i <= 4; i++) desk.frame({finger_move(0, {50, from - i * 5}, {0, -5})});
		desk.frame({finger_up(0, {50, from - 20})});
	};
	drag(60);
	EXPECT_EQ(dragged, -20);
	EXPECT_EQ(ends, 1);
	EXPECT_EQ(list.offset(), 0);
	drag(95);
	EXPECT_EQ(ends, 1) << "it hears that the list took the finger away";
	EXPECT_GT(list.offset(), 0);
}
