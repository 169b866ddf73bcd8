#include <gtest/gtest.h>
#include "rules/content/content_schema.h"
#include "../../temp_folder.h"

namespace {

struct Schema : TempFolder {
	Schema() {
		put_empty_tables();
		put("packaged/data/items.json", R"([{"id": "iron_sword"}, {"id": "tail"}])");
		put("packaged/data/schema.json", R"({"items": {"label": "아이템", "fields": [
			{"key": "id", "label": "번호", "type": "id"},
			{"key": "name", "label": "이름", "default": ""},
			{"key": "level", "label": "레벨", "type": "int", "min": 1, "max": 9},
			{"key": "kind", "label": "종류", "type": "choice", "choices": ["a", {"value": "b", "label": "나"}]},
			{"key": "gold", "label": "돈", "type": "int_pair", "min": 5, "optional": true},
			{"key": "parts", "label": "재료", "type": "dict_int", "ref_kind": "items", "optional": true},
			{"key": "rows", "label": "줄", "type": "list_dict", "optional": true, "item_fields": [{"key": "item", "label": "물건", "type": "ref", "ref_kind": "items"}]},
			{"key": "talk", "label": "말", "type": "list_text", "optional": true},
			{"label": "no key"}]}})");
	}
};

}  // namespace

TEST(ContentSchema, makes_new_ids) {
	Schema files;
	GameData data(files.folders());
	struct { const char* base; const char* id; } cases[] = {{"Iron Sword!", "iron_sword_2"}, {"검", "new"}, {" __a-B__ ", "a_b"}, {"", "new"}};
	for (const auto& c : cases) EXPECT_EQ(ContentSchema::new_id(data, Kind::Items, c.base), c.id) << c.base;
	data.delete_entry(Kind::Items, "tail");
	EXPECT_EQ(ContentSchema::new_id(data, Kind::Items, "tail"), "tail_2");
}

TEST(ContentSchema, makes_a_blank_record_without_problems) {
	Schema files;
	GameData data(files.folders());
	const Json blank = ContentSchema::blank_entry(data, Kind::Items);
	EXPECT_EQ(blank.text(), R"({"id":"my_items","name":"새 아이템","level":1,"kind":"a"})");
	EXPECT_TRUE(ContentSchema::validate(data, Kind::Items, blank).empty());
	EXPECT_EQ(ContentSchema::blank_entry(data, Kind::Guide).text(), R"({"id":"my_guide"})");
}

TEST(ContentSchema, tells_what_is_wrong) {
	Schema files;
	GameData data(files.folders());
	struct { const char* change; std::vector<std::string> problems; } cases[] = {
		{R"("id": "Iron")", {"'번호'는 영어 소문자·숫자·밑줄(_)만 쓸 수 있어요: Iron"}},
		{R"("name": " ")", {"'이름'을 적어 주세요."}},
		{R"("level": 0.9)", {"'레벨'은 1보다 작으면 안 돼요."}},
		{R"("level": "3")", {"'레벨'은 숫자여야 해요."}},
		{R"("kind": "c")", {"'종류'는 a, b 중에서 골라야 해요."}},
		{R"("gold": [5, 3])", {"'돈'의 최소가 최대보다 커요."}},
		{R"("gold": [1, 3])", {"'돈'은 5보다 커야 해요."}},
		{R"("parts": {"wing": 1, "tail": 0})", {"'재료'에 없는 것이 적혀 있어요: wing", "'재료'의 tail 개수는 1 이상이어야 해요."}},
		{R"("rows": [{"item": "tail"}, 5, {}, {"item": "wing"}])", {"'줄'의 2번째가 이상해요.", "'줄 3번째 물건' 칸이 비어 있어요.", "'줄 4번째 물건'에 없는 아이템이 적혀 있어요: wing"}},
		{R"("talk": ["a", 1, 2])", {"'말' 안에는 글자만 넣을 수 있어요."}},
	};
	for (const auto& c : cases) {
		const std::string text = R"({"id": "x", "name": "이름", "level": 2, "kind": "b", )" + std::string(c.change) + "}";
		EXPECT_EQ(ContentSchema::validate(data, Kind::Items, *Json::parse(text)), c.problems) << text;
	}
	EXPECT_EQ(ContentSchema::validate(data, Kind::Zones, *Json::parse(R"({"color": "green", "radius": 0, "level_min": 3})")).size(), 3u);
	EXPECT_EQ(ContentSchema::validate(data, Kind::Dungeons, *Json::parse(R"({"id": "a", "wall_color": "#fff", "reveal_clear": "a"})")).size(), 3u);
	EXPECT_EQ(ContentSchema::validate(data, Kind::Quests, *Json::parse(R"({"type": "hunt", "target": "토끼", "reward": {"items": {"검": 1, "tail": 1}}})")).size(), 2u);
}
