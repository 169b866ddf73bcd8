#include <gtest/gtest.h>
#include "core/text.h"
#include "packaged.h"
#include "rules/content/content_schema.h"

namespace {

// Checks that the editor's form has a field for each key of a record: other keys couldn't be seen there.
void compare(const Json& record, const Json& fields, const std::string& where) {
	for (const auto& [key, value] : record.members()) {
		const Json* field = nullptr;
		for (const Json& one : fields.items())
			if (one["key"].str() == key) field = &one;
		if (!field) {
			ADD_FAILURE() << where << ": data/schema.json has no field \"" << key << "\". Add one, or mend the spelling.";
		} else if ((*field)["type"].str() == "list_dict") {
			for (const Json& row : value.items()) compare(row, (*field)["item_fields"], where + ", " + key);
		}
	}
	for (const Json& field : fields.items())
		if (!field["optional"].truth() && !record.has(field["key"].str()))
			ADD_FAILURE() << where << " lacks \"" << field["key"].str() << "\". Write it, or make the field optional in data/schema.json.";
}

}  // namespace

TEST(Packaged, every_key_has_a_field_in_the_editor) {
	const GameData& data = packaged();
	for (int kind = 0; kind < KINDS; kind++) {
		std::string key(kind_key(Kind(kind)));
		const std::optional<Json> file = Json::load(SOURCE_DIR "/data/" + key + ".json");
		ASSERT_TRUE(file && !file->items().empty()) << "data/" << key << ".json is empty or damaged";
		EXPECT_EQ(file->items().size(), data.get_all(Kind(kind)).size()) << "in data/" << key << ".json two records share an id, or one has none";
		for (const auto& [id, record] : data.get_all(Kind(kind))) compare(record, data.schema()[key]["fields"], key + " " + id);
	}
}

TEST(Packaged, the_editor_finds_nothing_wrong) {
	const GameData& data = packaged();
	for (int kind = 0; kind < KINDS; kind++)
		for (const auto& [id, record] : data.get_all(Kind(kind)))
			for (const std::string& problem : ContentSchema::validate(data, Kind(kind), record)) ADD_FAILURE() << kind_key(Kind(kind)) << " " << id << ": " << problem;
}

TEST(Packaged, a_new_record_lacks_nothing_but_words) {
	const GameData& data = packaged();
	for (int kind = 0; kind < KINDS; kind++)
		for (const std::string& problem : ContentSchema::validate(data, Kind(kind), ContentSchema::blank_entry(data, Kind(kind))))
			EXPECT_TRUE(contains(problem, "적어 주세요")) << kind_key(Kind(kind)) << ": " << problem << " Give the field a better default in data/schema.json.";
}

// Two descriptions must not share a long piece of text.
TEST(Packaged, no_two_descriptions_sound_alike) {
	constexpr size_t LETTERS = 12 * 3;  // bytes of twelve Hangul letters
	std::map<std::string, std::string> heard;
	auto listen = [&](const Record& record) {
		const std::string& text = record.desc;
		for (size_t at = 0; at + LETTERS <= text.size(); at++) {
			if ((text[at] & 0xC0) == 0x80) continue;  // inside a letter
			auto [first, fresh] = heard.insert({text.substr(at, LETTERS), record.id});
			if (fresh || first->second == record.id) continue;
			ADD_FAILURE() << record.id << " says the same as " << first->second << ": \"" << first->first << "\". Find another joke.";
			return;
		}
	};
	for (const Item& item : packaged().items) listen(item);
	for (const Monster& monster : packaged().monsters) listen(monster);
}
