#include <gtest/gtest.h>
#include "packaged.h"

namespace {

// A record's own keys against the form that the editor shows: what has no field would be invisible there.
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
		EXPECT_FALSE(data.get_all(Kind(kind)).empty()) << "data/" << key << ".json is empty or damaged";
		for (const auto& [id, record] : data.get_all(Kind(kind))) compare(record, data.schema()[key]["fields"], key + " " + id);
	}
}

TEST(Packaged, choices_and_references_hold) {
	const GameData& data = packaged();
	std::function<void(const Json&, const Json&, const std::string&)> look = [&](const Json& record, const Json& fields, const std::string& where) {
		for (const Json& field : fields.items()) {
			std::string key = field["key"].str(), type = field["type"].str();
			if (!record.has(key)) continue;
			const Json& value = record[key];
			auto need = [&](const std::string& id) {
				if (id.empty() && field["optional"].truth()) return;
				if (!data.get_all(*kind_of_key(field["ref_kind"].str())).has(id))
					ADD_FAILURE() << where << ", " << key << ": there is no \"" << id << "\" in data/" << field["ref_kind"].str() << ".json";
			};
			if (type == "ref") need(value.str());
			if (type == "dict_int")
				for (const auto& [id, count] : value.members()) need(id);
			if (type == "list_dict")
				for (const Json& row : value.items()) look(row, field["item_fields"], where + ", " + key);
			if (type == "choice" && std::count(field["choices"].items().begin(), field["choices"].items().end(), value) == 0)
				ADD_FAILURE() << where << ", " << key << ": \"" << value.str() << "\" is not one of the choices in data/schema.json";
			if ((type == "int" || type == "float") && (value.real() < field["min"].real() || value.real() > field["max"].real()))
				ADD_FAILURE() << where << ", " << key << " must lie between " << field["min"].text() << " and " << field["max"].text();
			if ((type == "text" || type == "multiline") && !field["optional"].truth() && value.str().empty())
				ADD_FAILURE() << where << ", " << key << " is empty";
		}
	};
	for (int kind = 0; kind < KINDS; kind++) {
		std::string key(kind_key(Kind(kind)));
		for (const auto& [id, record] : data.get_all(Kind(kind))) look(record, data.schema()[key]["fields"], key + " " + id);
	}
}

// Long jokes are told once.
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
