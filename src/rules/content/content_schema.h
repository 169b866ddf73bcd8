// Which fields each kind of content has, as data/schema.json says. It makes blank records and new ids, and tells an editor
// in sentences what is wrong with a record.
#pragma once
#include "rules/content/game_data.h"

struct SchemaField {
	std::string key, label;
	std::string type = "text";  // id, text, multiline, int, float, bool, choice, ref, int_pair, dict_int, list_text, list_dict, dict_free
	std::string desc;
	bool        optional = false;
	std::optional<Json> standard;  // "default"
	std::optional<Json> min, max;  // shown as the schema writes them
	std::vector<std::string> choices, choice_labels;
	std::string ref_kind;
	std::vector<SchemaField> item_fields;  // of each row of a list_dict
};

namespace ContentSchema {

std::vector<SchemaField> schema_for(const GameData& data, Kind kind);
std::string label_for(const GameData& data, Kind kind);
std::string sanitize_id(std::string_view text);  // a to z, 0 to 9 and "_"
std::string new_id(const GameData& data, Kind kind, std::string_view base);
Json        default_of(const SchemaField& field);
Json        blank_entry(const GameData& data, Kind kind);
std::vector<std::string> validate(const GameData& data, Kind kind, const Json& record);  // empty when all is well

}  // namespace ContentSchema
