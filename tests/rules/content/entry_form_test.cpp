#include <gtest/gtest.h>
#include "rules/content/entry_form.h"
#include "../../temp_folder.h"

namespace {

struct Bench : TempFolder {
	GameData data{{PACKAGE_DIR, path}};
	EntryForm form{data};

	std::string say(EntryForm::Answer answer) { return answer.text; }
};

using Tone = EntryForm::Answer;

}  // namespace

TEST(EntryForm, saves_what_was_touched_and_nothing_else) {
	Bench b;
	b.form.turn_to(Kind::Monsters);
	b.form.show("grass_rabbit");
	const Json before = b.form.record;
	b.form.record.set("hp", 1000);
	EXPECT_EQ(b.form.save().tone, Tone::Good);
	Json wanted = before;
	wanted.set("hp", 1000);
	EXPECT_EQ(b.data.get_entry(Kind::Monsters, "grass_rabbit"), wanted);
	EXPECT_EQ(b.data.monsters["grass_rabbit"].hp, 1000);
	EXPECT_EQ(GameData(Folders{PACKAGE_DIR, b.path}).monsters["grass_rabbit"].hp, 1000) << "after a restart";

	EXPECT_EQ(b.form.revert().tone, Tone::Good);
	EXPECT_EQ(b.form.record, before);
	EXPECT_EQ(b.data.get_entry(Kind::Monsters, "grass_rabbit"), before);
}

TEST(EntryForm, refuses_with_a_reason) {
	Bench b;
	struct { const char* key; Json value; const char* said; } cases[] = {
		{"id", "rabbit_princess", "'rabbit_princess'는 이미 있는 이름표예요. 다른 이름표를 써 주세요."},
		{"hp", -1, "고칠 게 있어요!\n· '체력'은 1보다 작으면 안 돼요."},
		{"hp", 1e12, "고칠 게 있어요!\n· '체력'은 1000000보다 크면 안 돼요."},
		{"zone", "nowhere", "고칠 게 있어요!\n· '사는 곳'에 없는 사냥터가 적혀 있어요: nowhere"},
		{"drops", EntryForm::from_free_text("{"), "이 칸의 글자 모양이 이상해요(JSON): drops"}};
	b.form.turn_to(Kind::Monsters);
	for (auto& c : cases) {
		b.form.show("grass_rabbit");
		const Json before = b.form.record;
		b.form.record.set(c.key, c.value);
		EXPECT_EQ(b.form.save().text, c.said);
		EXPECT_EQ(b.data.get_entry(Kind::Monsters, "grass_rabbit"), before);
	}
}

TEST(EntryForm, copies_renames_and_deletes) {
	Bench b;
	b.form.turn_to(Kind::Monsters);
	b.form.show("grass_rabbit");
	b.form.copy();
	EXPECT_TRUE(b.form.unsaved);
	EXPECT_EQ(b.form.id, "grass_rabbit_2");
	EXPECT_FALSE(b.data.monsters.has("grass_rabbit_2"));
	b.form.record.set("id", "cake_rabbit");
	b.form.save();
	EXPECT_EQ(b.data.monsters["cake_rabbit"].name, b.data.monsters["grass_rabbit"].name + " 복사본");

	b.form.show("grass_rabbit");
	b.form.record.set("id", "old_rabbit");
	b.form.save();
	EXPECT_FALSE(b.data.monsters.has("grass_rabbit"));
	EXPECT_TRUE(b.data.monsters.has("old_rabbit"));
	b.form.remove();
	EXPECT_FALSE(b.data.monsters.has("old_rabbit"));
	EXPECT_EQ(b.data.deleted(Kind::Monsters), std::vector<std::string>{"grass_rabbit"});
	b.form.show("grass_rabbit");
	b.form.revert();
	EXPECT_TRUE(b.data.monsters.has("grass_rabbit"));

	b.form.create();
	EXPECT_EQ(b.form.id, "new");
	b.form.remove();
	EXPECT_FALSE(b.data.is_taken(Kind::Monsters, "new"));
	EXPECT_FALSE(b.form.id.empty()) << "back to the first record";
}

TEST(EntryForm, takes_no_name_that_another_window_has_given) {
	Bench     b;
	GameData  elsewhere({PACKAGE_DIR, b.path});
	EntryForm other(elsewhere);
	b.form.create();
	other.create();
	EXPECT_EQ(b.form.save().tone, Tone::Good);
	EXPECT_EQ(other.save().tone, Tone::Good);
	EXPECT_EQ(b.form.id, "new");
	EXPECT_EQ(other.id, "new_2");

	b.form.record.set("id", "new_2");
	EXPECT_EQ(b.form.save().tone, Tone::Bad);
	b.form.show("wooden_club");
	b.form.record.set("id", "new_3");
	b.form.save();
	b.form.record.set("id", "wooden_club");
	EXPECT_EQ(b.form.save().tone, Tone::Good) << "its own old name is free again";
}

TEST(EntryForm, tells_when_the_disk_refuses) {
	Bench b;
	b.put("mods", "a file where the folder should be");
	const EntryForm::Answer answer = b.form.save();
	EXPECT_EQ(answer.tone, Tone::Bad);
	EXPECT_EQ(answer.text, "바뀌긴 했는데 파일에 적지 못했어요. 게임을 끄면 사라져요!");
}

// `first`, `chosen`, `count`: the first option, the chosen one, and how many there are.
TEST(EntryForm, offers_what_one_may_choose) {
	Bench b;
	SchemaField zone{.key = "zone", .type = "ref", .ref_kind = "zones"}, ai{.key = "ai", .type = "choice", .choices = {"", "melee"}, .choice_labels = {"", "melee"}};
	const size_t zones = b.data.zones.size();
	struct { SchemaField field; bool optional; Json record; const char *first, *chosen; size_t count; } cases[] = {
		{zone, true, Json::map(), "(없음)", "(없음)", zones + 1},
		{zone, false, Json::map(), "(아직 안 골랐어요)", "(아직 안 골랐어요)", zones + 1},
		{zone, true, Json::Map{{"zone", "gone"}}, "gone", "gone", zones + 2},
		{ai, true, Json::Map{{"ai", "melee"}}, "(없음)", "melee", 2},
		{ai, true, Json::map(), "(없음)", "(없음)", 2},
		{{.key = "x", .type = "ref", .ref_kind = "dragons"}, false, Json::map(), "", "", 0}};
	for (auto& c : cases) {
		c.field.optional = c.optional;
		const auto options = b.form.options(c.field, c.record);
		ASSERT_EQ(options.labels.size(), c.count) << c.field.key << c.first;
		if (c.count == 0) continue;
		EXPECT_EQ(options.labels.front(), c.first);
		EXPECT_EQ(options.labels[size_t(options.chosen)], c.chosen);
	}
}
