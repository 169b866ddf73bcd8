// One record in the workshop, from "show me" to "saved". Whoever edits writes into `record`, and only what the player
// touched: all else goes back as it was stored, and what was absent stays absent.
#pragma once
#include "rules/content/content_schema.h"

class EntryForm {
public:
	struct Answer {
		enum Tone { Good, Bad, Hint } tone = Good;
		std::string text;
	};

	static constexpr const char* SAVED = "저장했어요! 게임에 바로 들어갔어요.";  // a plain success

	// What a field lets one choose from. The value is null where choosing takes the key away.
	struct Options {
		std::vector<std::string> labels;
		std::vector<Json>        values;
		int                      chosen = 0;

		void   put_first(const std::string& label, Json value);
		size_t find(std::string_view text) const;  // how many there are: none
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
	bool                     unsaved = false;  // new or copied: nobody knows it yet

	void turn_to(Kind kind);  // and to its first record
	void show(const std::string& id);

	// -- the buttons
	void   create();
	Answer copy();
	Answer save();
	Answer revert();
	Answer remove();

	// -- for the fields; `holder` is the record or a row inside it
	Options options(const SchemaField& field, const Json& holder) const;
	Options names_of(std::string_view ref_kind, const std::string& chosen) const;  // for a row of counts
	static Range range(const SchemaField& field, double stored);                   // never without what is stored
	static void  choose(Json& holder, const std::string& key, const Json& value);
	static std::string free_text(const Json& value);                    // as one edits it
	static Json        from_free_text(const std::string& text);         // may hold the mark that it is broken
	static Json        new_row(const std::vector<SchemaField>& fields);

	static std::string title_of(const std::string& id, const Json& record);
	static std::string kind_label(const GameData& data, Kind kind);

private:
	GameData& _data;
	Json      _before;  // as it was when it was shown

	void    begin(Json record);
	Options all_of(std::string_view ref_kind) const;
	Answer  stored(const std::string& well) const;  // asks the disk
};
