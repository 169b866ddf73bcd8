// The workshop over the living game: what one changes there is so at once, and after the next start.
#include "played.h"

#include "rules/content/balance.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "screens/menu/windows.h"

#include <gtest/gtest.h>

namespace {

struct Tinkerer : Played {
	World&    world() { return program->world; }
	GameData& data() { return program->game.data; }

	explicit Tinkerer(bool headless = true) : Played("가람별", "{}", headless) {}

	// Goes to the zone of this kind of monster, and returns the first one there.
	Handle<MonsterBody> go_to(const std::string& id) {
		const Zone& zone = data().zones[data().monsters[id].zone];
		world().warps.go(world().stage.terrain.snap(zone.origin, 1), 0);
		hands->wait(60);
		for (auto& monster : world().monsters.all())
			if (monster->data.id == id) return monster;
		return {};
	}
	// Writes into the field that stands beside this title.
	void write(const char* title, const std::string& text) {
		Element* box = nullptr;
		for (auto& layer : program->ui.layers())
			if (layer->order == Layers::EDITOR && layer->visible) box = label(*layer, title);
		while (box && !field_in(*box)) box = box->parent();
		ASSERT_TRUE(box) << title;
		for (Element* up = box; up; up = up->parent())
			if (auto* scroll = dynamic_cast<Scroll*>(up)) scroll->show(*box);
		hands->wait(2);
		Field* field = field_in(*box);
		hands->click(field->on_screen().centre());
		field->select_all();
		hands->type(text);
	}

private:
	static Element* label(const Element& root, std::string_view text) {
		for (auto& child : root.children()) {
			if (auto* found = dynamic_cast<Label*>(child.get()); found && *found->text == text) return found;
			if (Element* found = label(*child, text)) return found;
		}
		return nullptr;
	}
	static Field* field_in(const Element& root) {
		for (auto& child : root.children()) {
			if (auto* field = dynamic_cast<Field*>(child.get())) return field;
			if (Field* field = field_in(*child)) return field;
		}
		return nullptr;
	}
};

}  // namespace

TEST(Workshop, makes_the_wolf_that_stands_there_stronger) {
	Tinkerer w(!std::getenv("DISPLAY"));
	auto wolf = w.go_to("forest_wolf");
	ASSERT_TRUE(wolf);
	const int64_t before = wolf->hp_max;

	w.open_workshop();
	w.hands->click("몬스터");
	w.hands->click("찾기 (이름");
	w.hands->type("forest_wolf");
	w.hands->wait(20);
	w.hands->click(w.data().monsters["forest_wolf"].name);
	w.write("체력", "1000");
	w.write("이름", "케이크 늑대");
	w.hands->click("저장하기");
	EXPECT_TRUE(w.hands->see("저장했어요!"));
	w.tap(Key::F1, SDLK_F1);
	EXPECT_FALSE(w.hands->see("만들기 창"));

	ASSERT_TRUE(wolf) << "it still stands there";
	EXPECT_EQ(wolf->hp_max, std::max<int64_t>(1, Balance::mob_hp(w.data().monsters["forest_wolf"])) * (wolf->rare() ? 3 : 1));
	EXPECT_GT(wolf->hp_max, before * 5);
	EXPECT_EQ(wolf->hp, wolf->hp_max) << "nobody hurt it";
	EXPECT_TRUE(contains(wolf->find("Name")->as<LabelNode>()->text, "케이크 늑대"));

	w.start();
	EXPECT_EQ(w.data().monsters["forest_wolf"].hp, 1000);
	EXPECT_EQ(w.data().monsters["forest_wolf"].name, "케이크 늑대");
}

TEST(Workshop, sends_a_new_rabbit_into_the_meadow) {
	Tinkerer w;
	ASSERT_TRUE(w.go_to("grass_rabbit"));
	EntryForm form(w.data());
	form.turn_to(Kind::Monsters);
	form.show("grass_rabbit");
	form.copy();
	form.save();
	w.hands->wait(120);
	auto all = w.world().monsters.all();
	EXPECT_TRUE(std::any_of(all.begin(), all.end(), [&](auto& monster) { return monster->data.id == form.id; }));
}

// Tries what players will try, in the running game, and opens every window that shows it.
TEST(Workshop, survives_what_people_try) {
	Tinkerer w;
	Player&   who  = w.program->game.player;
	GameData& data = w.data();
	auto      edit = [&](Kind kind, const std::string& id, const char* key, Json value) {
		Json record = data.get_entry(kind, id);
		record.set(key, std::move(value));
		data.set_entry(kind, id, std::move(record));
	};
	auto look_round = [&] {
		w.hands->wait(40);
		for (auto& entry : window_entries()) {
			w.world().hud.windows.open(entry.make(w.world().hud.desk));
			w.hands->wait(2);
		}
		w.world().hud.windows.close();
		w.program->input.push(mouse_down({0, 0}));
		w.hands->wait(30);
		w.program->input.push(mouse_up({0, 0}));
		EXPECT_TRUE(w.world().session.save());
		EXPECT_TRUE(w.world().session.reload());
		w.hands->wait(20);
	};
	who.equip_item("wooden_club");
	ASSERT_TRUE(w.go_to("grass_rabbit"));

	const std::string quest = who.active_quest.id;
	edit(Kind::Quests, quest, "target", quest);
	edit(Kind::Quests, quest, "count", -3);
	look_round();
	edit(Kind::Monsters, "grass_rabbit", "hp", -1);
	look_round();
	edit(Kind::Monsters, "grass_rabbit", "hp", 1e12);
	edit(Kind::Monsters, "grass_rabbit", "level", 1e12);
	look_round();
	edit(Kind::Items, "potion_small", "name", data.items["wooden_club"].name);
	look_round();
	data.delete_entry(Kind::Items, "wooden_club");     // what they wear
	data.delete_entry(Kind::Monsters, "grass_rabbit");  // what they fight
	data.delete_entry(Kind::Zones, "rabbit_meadow");    // what they stand in
	look_round();

	// The player dies while typing in the workshop.
	w.open_workshop();
	w.hands->click("찾기 (이름");
	w.hands->type("가");
	who.take_damage(1'000'000'000);
	w.hands->wait(600);
	w.hands->type("나");
	w.tap(Key::Escape, SDLK_ESCAPE);
	EXPECT_FALSE(w.hands->see("만들기 창"));
	w.hands->wait(600);
	EXPECT_GT(who.hp, 0);

	for (Kind kind : {Kind::Zones, Kind::Npcs, Kind::Dungeons, Kind::Monsters, Kind::Jobs, Kind::Skills, Kind::Quests}) {
		while (!data.get_all(kind).empty()) data.delete_entry(kind, std::string(data.get_all(kind).begin()->first));
		look_round();
	}
	EXPECT_TRUE(data.save_mods());
	w.start();  // the world must also start without zones, people and monsters
	w.hands->click("가람별");
	w.hands->wait(60);
	EXPECT_TRUE(w.hands->see("체력"));
}
