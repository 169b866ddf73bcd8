#include "engine/ui/forms.h"

#include "desk.h"

TEST(Field, several_lines_wrap_grow_and_are_walked_through) {
	Desk  desk;
	auto& column = desk.ui.layer(Layers::EDITOR).add<Column>();
	auto& field  = column.add<Field>();
	double em    = desk.font.advance(U'가', field.style.size);
	column.place = Place::at({0, 0}, {4 * em + field.style.normal.margin.both().x, 0});
	field.rows   = 2;
	desk.ui.layout();
	double low = field.size().y;
	field.take_focus();
	desk.frame({typed("가나다라마바"), key_down(Key::Enter), typed("사")});
	EXPECT_EQ(*field.text, "가나다라마바\n사");
	EXPECT_EQ(field.size().y, low + desk.font.line_height(field.style.size)) << "three lines now";

	struct { Key key; int caret; } cases[] = {{Key::Up, 5}, {Key::Up, 1}, {Key::End, 4}, {Key::Home, 4}, {Key::Down, 7}, {Key::End, 8}};
	for (auto& c : cases) {
		desk.frame({key_down(c.key)});
		EXPECT_EQ(field.caret, c.caret) << int(c.key);
	}
}

TEST(NumberBox, reads_steps_and_keeps_its_limits) {
	Desk  desk;
	auto& box   = desk.ui.layer(Layers::EDITOR).add<NumberBox>(5.0, 0.0, 99.0, 0.01);
	auto& field = static_cast<Field&>(*box.children()[0]);
	desk.ui.layout();
	struct { std::string written; double value; } cases[] = {{"7.126", 7.13}, {"-3", 0}, {"1000", 99}, {"뷁", 99}};
	for (auto& c : cases) {
		field.take_focus();
		field.select_all();
		desk.frame({typed(c.written), key_down(Key::Enter)});
		EXPECT_NEAR(box.value(), c.value, 1e-9) << c.written;
	}
	desk.click(*box.children()[1]);
	EXPECT_EQ(*field.text, "98.99");
}

TEST(Choice, opens_a_list_and_keeps_what_was_picked) {
	Desk desk;
	std::vector<std::string> many;
	for (int i = 0; i < 300; i++) many.push_back(std::to_string(i));
	auto& choice = desk.ui.layer(Layers::EDITOR).add<Choice>(many, 200);
	int   news   = 0;
	choice.picked.connect([&] { news++; });
	choice.place = Place::at({100, 400}, {200, 0});
	desk.ui.layout();
	desk.click(choice);
	ASSERT_NE(desk.ui.focused(), nullptr);
	desk.frame({key_down(Key::Down), key_down(Key::Enter)});
	EXPECT_EQ(choice.chosen(), 201);
	EXPECT_EQ(*choice.text, "▼ 201");

	desk.click(choice);
	desk.frame({mouse_down({1000, 10})});
	desk.frame({mouse_up({1000, 10})});
	EXPECT_EQ(choice.chosen(), 201) << "a click beside the list only closes it";
	EXPECT_TRUE(choice.has_focus());
	EXPECT_EQ(news, 1);
}
