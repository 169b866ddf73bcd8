// Rows that many windows have.
#pragma once
#include "core/text.h"
#include "screens/menu/page.h"
#include "screens/menu/window_panel.h"
#include "screens/widgets/ui_tokens.h"

namespace Rows {

using List = std::vector<Page::Row>;

inline Page::Row note(std::string text, std::optional<Colour> colour = {}) { return {.state = Page::Row::Note, .text = std::move(text), .colour = colour}; }
inline Page::Row heading(std::string text) { return note(std::move(text), Tok::INK_TITLE); }

// A row that leads to another window.
template <class Make>
Page::Row to(const Desk& desk, std::string text, Make make) {
	return {.text = std::move(text), .press = [&desk, make] { desk.windows.open(make(desk)); }};
}
template <class Make>
Page::Row back(const Desk& desk, Make make) { return to(desk, "← 뒤로", make); }

inline bool hit(std::string_view name, std::string_view search) { return contains(lower(name), lower(trim(search))); }

}  // namespace Rows
