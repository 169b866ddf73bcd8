// A window as data: a function makes a Page, the one panel draws it and looks after it.
// It asks for the rows ten times a second and after each press, and changes only what differs from before; where one
// has scrolled to, what is written in the field and who has the focus stay as they were.
#pragma once
#include "core/colour.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Element;

struct Page {
	struct Row {
		enum State { Ready, Dimmed, Off, Note } state = Ready;  // Dimmed: can be pressed, and then says why not. Note: only text
		std::string           text, value, item, tip, monster;  // value: at the right end; item, monster: whose picture
		std::function<void()> press  = {};                      // may open the next window
		std::optional<Colour> colour = {};
		std::vector<Row>      beside = {};                      // more buttons in its line: sell all, buy ready-made
	};
	struct Tab {
		std::string_view key, label;
	};
	struct Asked {
		std::string tab, text;  // the chosen tab; what stands in the field, an unfinished syllable too
	};

	std::string      title;
	std::string_view icon  = "";                                  // beside the title, where its words don't tell
	bool             purse = false;                               // in the title row, where one pays
	bool             snug  = false;                               // no taller than what was built and the rows below it
	std::vector<Tab> tabs  = {};
	std::string      tab   = "";                                  // the one to begin with; "" for the last one used
	std::string      field = "";                                  // the hint in it: a search, a name, a note; "" for none
	std::string      typed = "";                                  // what stands in it at first
	int              longest = 0;                                 // characters that fit into it, 0: any number
	int              lines = 1;                                   // of the field; with more it wraps, and Enter begins a new one
	std::function<void(Element& above_rows)>      build  = {};    // once, for what is no row: cells, a map, a wheel
	std::function<std::vector<Row>(const Asked&)> rows   = {};
	std::function<void()>                         closed = {};    // also when another window takes its place
};
