// A window is described by plain data: a function makes a Page, and one panel shows it. The panel asks for the rows ten
// times a second and after each click, and changes only what is different. So the list stays where it was scrolled to, a
// half-written text stays, and so does the focus.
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
		std::string           text, value, item, tip, monster;  // value: shown at the right end of the row; item, monster: the id whose picture is shown
		std::function<void()> press  = {};                      // may open the next window
		std::optional<Colour> colour = {};
		std::vector<Row>      beside = {};                      // more buttons in its line: sell all, buy ready-made
		bool                  takes_enter = false;              // Enter in the window's text field presses this row, too
	};
	struct Tab {
		std::string_view key, label;
	};
	struct Asked {
		std::string tab, text;  // the chosen tab; what stands in the field, an unfinished syllable too
	};

	std::string      title;
	std::string_view icon  = "";                                  // a picture beside the title
	bool             purse = false;                               // shows the player's gold in the title row
	bool             snug  = false;                               // the window is only as high as its content, instead of filling the screen
	bool             wary  = false;                               // asks before something is lost: the focus begins at the last row, the no, for who goes on pressing without reading
	std::vector<Tab> tabs  = {};
	std::string      tab   = "";                                  // the tab that is open at first; "" for the one that was used last
	std::string      field = "";                                  // a window with a text field: the hint in it, for a search, a name or a note; "" for no field
	std::string      typed = "";                                  // the text that the field contains at first
	int              longest = 0;                                 // how many characters the field takes; 0: any number
	int              lines = 1;                                   // how many lines the text field has; with more than one it wraps, and Enter starts a new line
	std::function<void(Element& above_rows)>      build  = {};    // once, for what is no row: cells, a map, a wheel
	std::function<void(Element& above_list)>      keep   = {};    // once, before `build`, for what stays in view while the list scrolls
	bool                                          refits = false; // `keep` and `build` look at the screen's size: they are called again when it changes
	std::function<std::vector<Row>(const Asked&)> rows   = {};
	std::function<Element*()>                     first  = {};    // where the focus begins; without one, or with null, at the first button
	std::function<void()>                         closed = {};    // called when the window closes, also when another one replaces it
};
