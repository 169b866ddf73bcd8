#include "desk.h"

#include "engine/ui/focus.h"

#include <map>

namespace {

struct Chat : Desk {
	Layer& layer  = ui.layer(Layers::HUD);
	Column& column = layer.add<Column>();
	Field& field  = column.add<Field>("할 말", 5);
	Field& other  = column.add<Field>();
	Button& send  = column.add<Button>("보내기");
	int    entered = 0;

	Chat() {
		field.entered.connect([this] { entered++; });
		ui.layout();
		field.take_focus();
	}
};

}  // namespace

TEST(Field, writes_counts_and_edits_characters) {
	Chat chat;
	chat.frame({typed("가나"), typed("다라마바사")});
	EXPECT_EQ(*chat.field.text, "가나다라마") << "no longer than five characters";
	chat.frame({key_down(Key::Left), key_down(Key::Backspace), key_down(Key::Home), key_down(Key::Delete)});
	EXPECT_EQ(*chat.field.text, "나다마");
	chat.frame({key_down(Key::A, false, true), key_down(Key::X, false, true)});
	EXPECT_EQ(*chat.field.text, "");
	chat.frame({key_down(Key::V, false, true)});
	EXPECT_EQ(*chat.field.text, "나다마");
	chat.window.set_clipboard("");
	chat.frame({key_down(Key::A, false, true), key_down(Key::V, false, true)});
	EXPECT_EQ(*chat.field.text, "나다마") << "an empty clipboard replaces nothing";
	chat.frame({typed("바")});
	EXPECT_EQ(*chat.field.text, "바");
}

TEST(Field, is_written_in_with_a_gamepad) {
	using enum PadButton;
	Chat chat;
	chat.field.by_pad = "ABC";
	auto press = [&](std::initializer_list<PadButton> buttons) {
		for (PadButton button : buttons) chat.frame({pad_down(button)});
	};
	press({A, Down, Right, Up, Right, Right, Left});
	EXPECT_EQ(*chat.field.text, "BCA");
	EXPECT_EQ(chat.entered, 0);
	press({A});
	EXPECT_EQ(chat.entered, 1);
	press({Down});
	EXPECT_FALSE(chat.field.has_focus()) << "it leads on again";
}

TEST(Field, a_syllable_in_the_making_is_seen_but_not_yet_text) {
	Chat chat;
	chat.frame({typed("가나"), composing("다")});
	EXPECT_EQ(*chat.field.text, "가나");
	EXPECT_EQ(chat.field.composition(), "다");
	EXPECT_EQ(chat.field.typed(), "가나다");
	chat.field.caret = 1;
	EXPECT_EQ(chat.field.typed(), "가다나");
}

// When the field loses the focus, the input method may send the last syllable before that, after that, or not at all.
TEST(Field, a_click_elsewhere_keeps_the_last_syllable_once) {
	for (int variant = 0; variant < 3; variant++) {
		Chat        chat;
		std::string seen;
		chat.send.pressed.connect([&] { seen = chat.field.typed(); });
		chat.frame({typed("가나"), composing("다")});
		if (variant == 1) chat.frame({composing(""), typed("다")});
		Vec2 at = chat.send.on_screen().centre();
		chat.frame({mouse_down(at)});
		if (variant == 2) chat.frame({composing(""), typed("다")});
		chat.other.take_focus();
		if (variant == 2) chat.frame({typed("다")});
		chat.frame({mouse_up(at)});
		EXPECT_EQ(seen, "가나다") << variant;
		EXPECT_EQ(*chat.field.text, "가나다") << variant;
	}
}

// Some input methods send it only when the next field is written in.
TEST(Field, doesnt_begin_with_the_last_syllable_of_another_one) {
	Chat chat;
	chat.frame({composing("다"), mouse_down(chat.send.on_screen().centre())});
	chat.frame({key_down(Key::T)});
	chat.other.take_focus();
	chat.frame({typed("다"), composing("라")});
	EXPECT_EQ(chat.other.typed(), "라");
}

TEST(Field, ctrl_a_ends_the_syllable_and_marks_it_too) {
	Chat chat;
	chat.frame({typed("가"), composing("나"), key_down(Key::A, false, true), composing(""), typed("나")});
	EXPECT_EQ(*chat.field.text, "가나");
	chat.frame({typed("다")});
	EXPECT_EQ(*chat.field.text, "다");
}

TEST(Field, an_enter_that_ends_a_syllable_submits_once) {
	Chat chat;
	chat.frame({typed("가"), composing("나"), key_down(Key::Enter), composing(""), typed("나"), key_up(Key::Enter)});
	EXPECT_EQ(chat.entered, 1);
	EXPECT_EQ(*chat.field.text, "가나");
	chat.frame({{.kind = Event::KeyDown, .key = Key::Enter, .repeat = true}});
	EXPECT_EQ(chat.entered, 1);
}

TEST(Field, hot_keys_sleep_while_it_is_written_in) {
	Chat        chat;
	std::string heard;
	chat.input.listen(chat.ui, [&](const Event& event) {
		if (event.kind == Event::KeyDown) heard += event.key == Key::F5 ? '5' : event.key == Key::Escape ? 'e' : '?';
		return false;
	});
	chat.frame({key_down(Key::I), key_down(Key::Space), key_down(Key::F5), key_down(Key::Escape), key_down(Key::Enter)});
	EXPECT_EQ(heard, "5e");
	EXPECT_FALSE(chat.input.held(Action::Jump));
	EXPECT_FALSE(chat.input.held(Action::Interact));
}

TEST(Field, the_key_that_opens_it_writes_nothing) {
	Chat chat;
	chat.ui.focus(nullptr);
	chat.input.listen(chat.ui, [&](const Event& event) {
		if (event.pressed(Key::T)) chat.field.take_focus();
		return event.pressed(Key::T);
	});
	chat.frame({key_down(Key::T), typed("t")});
	EXPECT_TRUE(chat.ui.is_typing());
	chat.frame({typed("ㅎ")});
	EXPECT_EQ(*chat.field.text, "ㅎ");
}

TEST(Focus, never_stays_on_something_hidden) {
	struct { std::function<void(Chat&)> hide; } cases[] = {
		{[](Chat& chat) { chat.field.visible = false; }},
		{[](Chat& chat) { chat.column.visible = false; }},
		{[](Chat& chat) { chat.layer.visible = false; }},
		{[](Chat& chat) { chat.field.remove(); }},
		{[](Chat& chat) { chat.layer.remove(); }},
	};
	for (auto& c : cases) {
		Chat chat;
		ASSERT_TRUE(chat.ui.is_typing());
		c.hide(chat);
		EXPECT_FALSE(chat.ui.is_typing()) << "at once, not only with the next frame";
		chat.frame({key_down(Key::Space)});
		EXPECT_TRUE(chat.input.held(Action::Jump));
	}
}

TEST(Focus, a_rebuilt_list_leaves_the_field_above_it_alone) {
	Chat chat;
	chat.frame({typed("가"), composing("나")});
	auto& list = chat.column.add<Column>();
	for (int round = 0; round < 3; round++) {
		list.clear();
		for (int i = 0; i < 5; i++) list.add<Button>("줄");
		chat.frame();
	}
	EXPECT_TRUE(chat.field.has_focus());
	EXPECT_EQ(chat.field.typed(), "가나");
}

TEST(Focus, goes_to_what_takes_the_place_of_a_removed_row) {
	Desk  desk;
	auto& list = desk.ui.layer(0).add<Column>();
	auto  fill_with = [&](std::initializer_list<const char*> names) {
		list.clear();
		for (auto* name : names) list.add<Button>(name);
		desk.frame();
	};
	auto focused = [&] {
		auto* button = dynamic_cast<Button*>(desk.ui.focused());
		return button ? *button->text : std::string();
	};
	fill_with({"가", "나", "다"});
	list.children()[1]->take_focus();
	fill_with({"가", "다"});
	EXPECT_EQ(focused(), "다");
	fill_with({"가"});
	EXPECT_EQ(focused(), "가");
	fill_with({});
	EXPECT_EQ(focused(), "");
}

TEST(Focus, moves_with_tab_arrows_and_pad_and_presses) {
	Desk  desk;
	auto& grid  = desk.ui.layer(Layers::TITLE).add<Grid>(2);
	int   fired = 0;
	Button* button[5];
	for (int i = 0; i < 5; i++) button[i] = &grid.add<Button>("칸", [&fired, i] { fired = i; });
	button[3]->disabled = true;
	button[4]->focusable = false;
	desk.ui.layout();
	desk.frame({key_down(Key::Tab), key_down(Key::Space)});
	EXPECT_EQ(desk.ui.focused(), nullptr);
	EXPECT_TRUE(desk.input.held(Action::Jump)) << "without a focus these keys are the game's";

	button[0]->take_focus();
	struct { Event event; int focus; } cases[] = {
		{key_down(Key::Right), 1}, {key_down(Key::Left), 0}, {pad_down(PadButton::Down), 2}, {key_down(Key::Tab), 0},
		{key_down(Key::Tab, true), 2}, {key_down(Key::Down), 2}, {key_down(Key::Up), 0}, {pad_down(PadButton::Right), 1},
	};
	for (auto& c : cases) {
		desk.frame({c.event});
		EXPECT_EQ(desk.ui.focused(), button[c.focus]);
	}
	for (auto& press : {key_down(Key::Enter), key_down(Key::Space), pad_down(PadButton::A)}) {
		fired = -1;
		desk.frame({press});
		EXPECT_EQ(fired, 1);
	}
}

TEST(Focus, follows_the_eye_from_row_to_row_and_within_them) {
	Desk  desk;
	auto& shop = desk.ui.layer(Layers::TITLE).add<Column>(4);
	shop.place = Place::at({0, 0}, {400, 0});
	std::map<std::string, Button*> button;
	for (auto& row : std::vector<std::vector<std::string>>{{"tab 1", "tab 2", "tab 3", "tab 4"}, {"club", "all clubs"}, {"sword"}, {"potion", "all potions"}}) {
		auto& line = shop.add<Row>(4);
		for (auto& name : row) (button[name] = &line.add<Button>(name))->grow = !name.starts_with("all");
	}
	desk.ui.layout();
	struct { const char* from; PadButton way; const char* to; } cases[] = {
		{"club", PadButton::Right, "all clubs"}, {"all clubs", PadButton::Left, "club"},          {"club", PadButton::Down, "sword"},
		{"all clubs", PadButton::Down, "sword"}, {"sword", PadButton::Down, "potion"},            {"sword", PadButton::Up, "club"},
		{"sword", PadButton::Right, "sword"},    {"all potions", PadButton::Right, "all potions"}, {"all clubs", PadButton::Up, "tab 4"},
		{"tab 1", PadButton::Down, "club"},      {"tab 1", PadButton::Right, "tab 2"},            {"tab 4", PadButton::Right, "tab 4"},
	};
	for (auto& c : cases) {
		button[c.from]->take_focus();
		desk.frame({pad_down(c.way)});
		EXPECT_EQ(desk.ui.focused(), button[c.to]) << "from " << c.from << " to " << c.to;
	}
}

TEST(Focus, stops_to_read_what_stands_between_two_buttons) {
	Desk  desk;
	auto& list = desk.ui.layer(Layers::TITLE).add<Scroll>(0);
	list.place = Place::at({0, 0}, {200, 100});
	auto& above = list.add<Button>("위");
	list.add<Label>("글").min_size = Vec2{0, 500};
	auto& below = list.add<Button>("아래");
	desk.ui.layout();
	above.take_focus();
	for (auto [way, from, to] : {std::tuple{PadButton::Down, &above, &below}, std::tuple{PadButton::Up, &below, &above}}) {
		EXPECT_EQ(desk.ui.focused(), from);
		int presses = 0;
		for (double before = list.offset(); desk.ui.focused() != to && presses < 99; before = list.offset(), presses++) {
			desk.frame({pad_down(way)});
			EXPECT_LT(std::abs(list.offset() - before), 100) << "a part of the text was left out";
			EXPECT_TRUE(desk.ui.focused() == &list || !Focus::hiding(*desk.ui.focused())) << "nobody sees where they are";
		}
		EXPECT_LT(presses, 15);
	}
}

TEST(Focus, reaches_what_is_scrolled_away_before_it_leaves_the_list) {
	Desk  desk;
	auto& layer = desk.ui.layer(Layers::TITLE);
	auto& above = layer.add<Button>("탭");
	auto& list  = layer.add<Scroll>();
	list.place  = Place::at({0, 40}, {200, 60});
	Button* row[10];
	for (Button*& one : row) one = &list.add<Button>("줄");
	desk.ui.layout();
	row[9]->take_focus();
	list.show(*row[9]);
	for (int i = 8; i >= 0; i--) {
		desk.frame({pad_down(PadButton::Up)});
		EXPECT_EQ(desk.ui.focused(), row[i]) << i;
	}
	desk.frame({pad_down(PadButton::Up)});
	EXPECT_EQ(desk.ui.focused(), &above);
}
