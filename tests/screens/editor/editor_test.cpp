#include <gtest/gtest.h>

#include "../../reference.h"
#include "../screen_faults.h"
#include "core/random.h"
#include "screens/editor/entry_fields.h"
#include "workshop.h"

namespace {

void collect(const Element& root, std::vector<Element*>& all) {
	for (auto& child : root.children()) {
		if (!child->visible) continue;
		all.push_back(child.get());
		collect(*child, all);
	}
}

}  // namespace

// Each of the thousand packaged records is opened, walked through field by field, and saved.
TEST(Workshop, gives_every_record_back_as_it_was) {
	HudAlone h;
	h.user.put("mods", "no folder: nothing is written to the disk");
	EntryForm form(h.game.data);
	Layer&    layer = h.ui.layer(Layers::EDITOR);
	int       seen = 0;
	for (int kind = 0; kind < KINDS; kind++) {
		form.turn_to(Kind(kind));
		std::vector<std::string> ids;
		for (auto& [id, record] : h.game.data.get_all(form.kind)) ids.push_back(id);
		for (auto& id : ids) {
			form.show(id);
			const Json before = form.record;
			layer.clear();
			add_fields(layer.add<Column>(), form, form.fields, [&]() -> Json& { return form.record; });
			std::vector<Element*> all;
			collect(layer, all);
			for (Element* element : all)
				if (dynamic_cast<Field*>(element)) h.ui.focus(element);
			h.ui.focus(nullptr);
			EXPECT_EQ(form.record.text(), before.text());
			const auto answer = form.save();
			EXPECT_TRUE(contains(answer.text, "파일에 적지 못했어요")) << id << ": " << answer.text;
			EXPECT_EQ(h.game.data.get_entry(form.kind, id), before) << id;
			seen++;
			if (seen % 50 == 0) h.ui.layout();
		}
	}
	EXPECT_GT(seen, 1000);
}

TEST(Workshop, fits_every_screen_and_hand) {
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Workshop      w(screen.size, screen.touch);
		auto look = [&](const char* where) {
			for (auto& fault : ScreenFaults::of(w.ui, w.layer())) ADD_FAILURE() << screen.name << ", " << where << ": " << fault.what;
		};
		look("kinds");
		ASSERT_TRUE(w.press("몬스터"));
		look("records");
		ASSERT_TRUE(w.press(w.game.data.monsters["grass_rabbit"].name));
		look("form");
		EXPECT_TRUE(w.see("체력"));
		ASSERT_TRUE(w.press("지우기"));
	}
}

TEST(Workshop, finds_changes_and_saves) {
	Workshop w;
	ASSERT_TRUE(w.press("몬스터"));
	w.ui.focus(w.see("찾기 (이름"));
	w.run({typed("grass_rab")});
	w.tick();
	EXPECT_FALSE(w.see(w.game.data.monsters["rabbit_princess"].name));
	ASSERT_TRUE(w.press(w.game.data.monsters["grass_rabbit"].name));
	auto* hp = dynamic_cast<Field*>(w.see(fill("%d", w.game.data.monsters["grass_rabbit"].hp)));
	ASSERT_TRUE(hp);
	for (auto& child : w.see("체력")->parent()->parent()->children()) {
		std::vector<Element*> all;
		collect(*child, all);
		for (Element* element : all)
			if (auto* field = dynamic_cast<Field*>(element)) hp = field;
	}
	w.ui.focus(hp);
	hp->select_all();
	w.run({typed("777")});
	w.run({key_down(Key::F1)});
	EXPECT_TRUE(w.see("저장하지 않은 게 있어요"));
	ASSERT_TRUE(w.press("아니오"));
	w.click("저장하기");
	EXPECT_TRUE(w.see("저장했어요!"));
	EXPECT_EQ(w.game.data.monsters["grass_rabbit"].hp, 777);
	for (int i = 0; i < 25; i++) w.tick(0.1);
	EXPECT_FALSE(w.see("저장했어요!"));

	ASSERT_TRUE(w.press("되돌리기"));
	w.run({key_down(Key::Escape)});
	EXPECT_TRUE(w.editor.is_open()) << "it closed only the question";
	ASSERT_TRUE(w.press("되돌리기"));
	ASSERT_TRUE(w.press("예"));
	EXPECT_NE(w.game.data.monsters["grass_rabbit"].hp, 777);
	w.run({key_down(Key::F1)});
	EXPECT_FALSE(w.editor.is_open());
}

// Presses whatever there is, in any order, on every screen, as a child would.
TEST(Workshop, outlives_a_child) {
	Random random(7);
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Workshop      w(screen.size, screen.touch);
		for (int i = 0; i < 400; i++) {
			if (!w.editor.is_open()) w.editor.open();
			std::vector<Element*> all, useful;
			for (auto& layer : w.ui.layers())
				if (layer->order == Layers::EDITOR && layer->visible) all.clear(), collect(*layer, all);
			for (Element* element : all)
				if (dynamic_cast<Button*>(element) || dynamic_cast<Field*>(element)) useful.push_back(element);
			ASSERT_FALSE(useful.empty());
			Element* one = useful[size_t(random.whole(0, int64_t(useful.size()) - 1))];
			if (auto* button = dynamic_cast<Button*>(one)) {
				button->press();
			} else {
				w.ui.focus(one);
				w.input.push(typed(random.real() < 0.5 ? "-7" : "{\"토끼\""));
			}
			w.tick();
		}
	}
}

TEST(Workshop, needs_no_more_than_a_gamepad) {
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Workshop      w(screen.size, screen.touch);
		for (const char* page : {"새로 만들기", "저장하기"}) {
			w.pad(PadButton::A);
			EXPECT_TRUE(w.see(page)) << screen.name;
		}
		for (int i = 0; i < 4 && w.focused() != "저장하기"; i++) w.pad(PadButton::RB);
		ASSERT_EQ(w.focused(), "저장하기") << screen.name;
		w.pad(PadButton::A);
		EXPECT_TRUE(w.see("저장했어요!")) << screen.name;
		for (int i = 0; i < 3; i++) w.pad(PadButton::B);
		EXPECT_FALSE(w.editor.is_open()) << screen.name;
	}
}

TEST(Workshop, leads_back_to_what_is_not_saved) {
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Workshop      w(screen.size, screen.touch);
		for (const char* button : {"몬스터", "새로 만들기"}) ASSERT_TRUE(w.press(button));
		for (int i = 0; i < 3 && !w.see("저장하지 않은 게 있어요"); i++) w.pad(PadButton::B);
		w.pad(PadButton::A);  // no
		EXPECT_TRUE(w.see("저장하기")) << screen.name;
		EXPECT_NE(w.focused(), "") << screen.name;
	}
}

TEST(Workshop, opens_and_turns_at_once) {
	Workshop w;
	WallClock clock;
	double slowest = 0;
	auto took = [&](const char* what, auto act) {
		double quickest = 1;
		for (int i = 0; i < 5; i++) {
			double from = clock.seconds();
			act();
			w.ui.layout();
			quickest = std::min(quickest, clock.seconds() - from);
		}
		std::printf("%-12s %.2f ms\n", what, quickest * 1000);
		slowest = std::max(slowest, quickest);
	};
	took("opens", [&] { w.editor.close(), w.editor.open(); });
	took("monsters", [&] { dynamic_cast<Button*>(w.see("몬스터"))->press(); });
	took("items", [&] { dynamic_cast<Button*>(w.see("아이템"))->press(); });
	took("one item", [&] { dynamic_cast<Button*>(w.see(w.game.data.items["wooden_club"].name))->press(); });
	double from = clock.seconds(), sum = reference_work(), reference = clock.seconds() - from;
	EXPECT_LT(slowest, 500 * reference * (sum > 0)) << "ten times what it may take: machines are busy at times";
}
