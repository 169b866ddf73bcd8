// One record that is being edited in the workshop, from opening to saving it. The form writes only the fields that the
// player has touched into `record`: all others are saved exactly as they were, and missing ones stay missing.
#pragma once
#include "rules/content/content_schema.h"

class EntryForm {
public:
	struct Answer {
		enum Tone { Good, Bad, Hint } tone = Good;
		std::string text;
	};

	static constexpr const char* SAVED = "저장했어요! 게임에 바로 들어갔어요.";  // a plain success
	static constexpr const char* LOST  = "바뀌긴 했는데 파일에 적지 못했어요. 게임을 끄면 사라져요!";

	// What the player can choose in a field. Where `value` is null, choosing it removes the key from the record.
	struct Options {
		std::vector<std::string> labels;
		std::vector<Json>        values;
		int                      chosen = 0;

		void   put_first(const std::string& label, Json value);
		size_t find(std::string_view text) const;  // the place of the value with this text; values.size() when there is none
		void   choose(const Json& value);
	};
	struct Range {
		double low, high, step;
	};

	explicit EntryForm(GameData& data) : _data(data) { turn_to(Kind::Items); }

	// -- what is shown
	Kind                     kind = Kind::Items;
	std::vector<SchemaField> fields;
	std::string              id;               // "": there is nothing
	Json                     record;           // with the player's changes
	bool                     unsaved = false;  // a new or copied record that was never saved

	bool changed() const { return unsaved || record != _before; }  // and not saved yet
	bool renamed() const;  // saving puts another record in the place of the one that the game knows
	void turn_to(Kind kind);  // and to its first record
	void show(const std::string& id);

	// -- the buttons
	void   create();
	Answer copy();
	Answer save();
	Answer revert();
	Answer remove();
	bool   lost();  // true once when the browser, which answers later, hasn't kept the last change

	// -- for the form's fields. `holder` is the record, or a row of a list in it
	Options options(const SchemaField& field, const Json& holder) const;
	Options names_of(std::string_view ref_kind, const std::string& chosen) const;  // for a row of counts
	static Range range(const SchemaField& field, double stored);                   // always wide enough for the stored value
	static void  choose(Json& holder, const std::string& key, const Json& value);
	static std::string free_text(const Json& value);                    // the value as the text that the player edits
	static Json        from_free_text(const std::string& text);         // the result may be the mark for a broken text
	static Json        new_row(const std::vector<SchemaField>& fields);

	static std::string title_of(const std::string& id, const Json& record);
	static std::string kind_label(const GameData& data, Kind kind);

private:
	GameData& _data;
	Json      _before;  // the record as it was when the form was opened
	std::optional<Kind> _stored;  // until we know whether it is kept

	void    begin(Json record);
	Options all_of(std::string_view ref_kind) const;
	Answer  stored(const std::string& well);  // asks the disk
};
