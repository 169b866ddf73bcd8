// All records of a kind to choose from, with a search. A mark tells what was changed and what was made here.
#pragma once
#include "core/signal.h"
#include "engine/ui/widgets.h"
#include "rules/content/entry_form.h"

class EntryList : public Column {
public:
	EntryList(Element* parent, const GameData& data, const EntryForm& form);

	Signal<std::string> picked;  // id

	void fill();        // builds the list again: call it when another kind is shown, or records have come or gone
	void mark();        // marks the record whose form is open
	void look();        // call it often: shows only what fits the text in the search field
	void forget_search();
	Element* current() const;  // its row; null when none is open

private:
	struct Line {
		Button*     button;
		std::string id, words;  // words: what the search looks at
	};

	const GameData&   _data;
	const EntryForm&  _form;
	Field*            _search;
	Scroll*           _scroll;
	Label*            _none;
	std::vector<Line> _lines;
	std::string       _searched;
	size_t            _marked = SIZE_MAX;

	void sift();
};
