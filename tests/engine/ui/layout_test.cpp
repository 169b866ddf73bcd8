#include "desk.h"


namespace {

// Counts how often it is arranged.
struct Counter : Element {
	static inline int arranged = 0;
	using Element::Element;
	void arrange() override { arranged++; }
};

}  // namespace

TEST(Layout, a_column_gives_the_free_room_to_the_one_that_grows) {
	Desk  desk;
	auto& column = desk.ui.layer(Layers::HUD).add<Column>(10);
	column.place = Place::at({100, 50}, {300, 400});
	auto& head = column.add<Fill>(Colour{}, Vec2{50, 40});
	auto& list = column.add<Fill>(Colour{}, Vec2{50, 40});
	auto& foot = column.add<Fill>(Colour{}, Vec2{50, 40});
	list.grow = true;
	foot.fit  = Align::End;
	desk.ui.layout();
	EXPECT_EQ(head.on_screen(), Rect(100, 50, 300, 40));
	EXPECT_EQ(list.on_screen(), Rect(100, 100, 300, 300));
	EXPECT_EQ(foot.on_screen(), Rect(350, 410, 50, 40));

	head.visible = false;
	desk.ui.layout();
	EXPECT_EQ(list.on_screen(), Rect(100, 50, 300, 350)) << "what is hidden takes no room";
}

TEST(Layout, places_hold_on_to_their_corner_and_grow_with_their_content) {
	Desk   desk;
	Layer& layer = desk.ui.layer(Layers::HUD);
	struct { Place place; Rect rect; } cases[] = {
		{Place::whole(12), {12, 12, 1256, 696}},
		{Place::middle({400, 100}), {440, 310, 400, 100}},
		{Place::middle(), {615, 350, 50, 20}},
		{Place::at({16, -210}, {520, 140}, {0, 1}), {16, 510, 520, 140}},
		{Place::at({-70, 5}, {10, 10}, {1, 0}), {1210, 5, 50, 20}},
	};
	for (auto& c : cases) {
		auto& fill = layer.add<Fill>(Colour{}, Vec2{50, 20});
		fill.place = c.place;
		desk.ui.layout();
		EXPECT_EQ(fill.rect(), c.rect);
	}
}

TEST(Layout, a_minimum_is_right_at_once) {
	Desk  desk;
	auto& panel = desk.ui.layer(Layers::HUD).add<Panel>(BoxStyle{.margin = {11, 9}});
	auto& label = panel.add<Label>("가", TextStyle{.size = 24});
	double one  = panel.minimum().x;
	label.text  = "가나다";
	EXPECT_EQ(panel.minimum().x - 22, 3 * (one - 22));
	EXPECT_EQ(panel.minimum().y, desk.font.line_height(24) + 18);
}

TEST(Layout, wrapped_text_asks_for_the_height_that_its_width_needs) {
	Desk  desk;
	auto& column = desk.ui.layer(Layers::HUD).add<Column>(0);
	double em    = desk.font.advance(U'가', 20);
	column.place = Place::at({0, 0}, {em * 3.5, 0});
	auto& label  = column.add<Label>("가나다 라마바 사", TextStyle{.size = 20, .wrap = true});
	auto& below  = column.add<Fill>(Colour{}, Vec2{1, 1});
	label.min_size = {em * 3.5, 0};
	desk.ui.layout();
	EXPECT_EQ(below.rect().at.y, 3 * desk.font.line_height(20));
}

TEST(Layout, a_scroll_area_shrinks_and_keeps_its_place) {
	Desk  desk;
	auto& column = desk.ui.layer(Layers::HUD).add<Column>(0);
	column.place = Place::at({0, 0}, {300, 200});
	column.add<Fill>(Colour{}, Vec2{10, 50});
	auto& list = column.add<Scroll>(0);
	list.grow  = true;
	auto fill  = [&](int rows) {
		list.clear();
		for (int i = 0; i < rows; i++) list.add<Fill>(Colour{}, Vec2{10, 20});
	};
	fill(50);
	desk.ui.layout();
	EXPECT_EQ(column.size().y, 200);
	EXPECT_EQ(list.size().y, 150);

	list.scroll_to(400);
	desk.ui.layout();
	fill(50);  // a list that is filled anew stays where it was scrolled to…
	EXPECT_EQ(list.offset(), 400);
	desk.ui.layout();
	EXPECT_EQ(list.offset(), 400);
	fill(10);  // …unless it has become too short for that
	desk.ui.layout();
	EXPECT_EQ(list.offset(), 50);
}

TEST(Layout, a_scroll_area_has_a_bar_only_while_it_needs_one) {
	Desk  desk;
	auto& list = desk.ui.layer(Layers::HUD).add<Scroll>(0);
	const double wide = 4 * desk.font.advance(U'가', 20), line = desk.font.line_height(20);
	list.add<Label>("가나 다라", TextStyle{.size = 20, .outline = 0, .wrap = true});  // beside a bar it needs two lines
	for (double tall : {line / 2, line, line / 2}) {
		list.place = Place::at({0, 0}, {wide + 10, tall});
		desk.ui.layout();
		EXPECT_EQ(list.can_scroll(), tall < line);
	}
}

TEST(Layout, nothing_is_arranged_when_nothing_changed) {
	Desk  desk;
	auto& column = desk.ui.layer(Layers::HUD).add<Column>();
	auto& label  = column.add<Label>("가");
	column.add<Counter>();
	desk.ui.layout();
	Counter::arranged = 0;
	desk.ui.layout();
	label.text = "가";
	desk.ui.layout();
	EXPECT_EQ(Counter::arranged, 0);
}

TEST(Layout, a_grid_folds_into_even_rows_where_there_is_no_room) {
	struct { double width; int columns; } cases[] = {{390, 6}, {389, 3}, {192, 3}, {191, 2}, {125, 1}, {10, 1}};
	for (auto [width, columns] : cases) {
		Desk  desk;
		auto& column = desk.ui.layer(Layers::TITLE).add<Column>();
		auto& grid   = column.add<Grid>(6, Vec2{6, 6});
		column.place = Place::at({0, 0}, {width, 0});
		grid.folds   = true;
		for (int i = 0; i < 6; i++) grid.add<Gap>(i == 4 ? 60.0 : 20.0);
		desk.ui.layout();
		EXPECT_EQ(std::count_if(grid.children().begin(), grid.children().end(), [](auto& cell) { return cell->rect().top() == 0; }), columns) << width;
	}
}
