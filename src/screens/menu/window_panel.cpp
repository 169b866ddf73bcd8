#include "screens/menu/window_panel.h"

#include "core/text.h"
#include "core/wall_clock.h"
#include "engine/ui/tree.h"
#include "engine/ui/ui.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/row_line.h"
#include "screens/menu/window_icons.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

constexpr double LOOK_EVERY = 0.1;  // s
constexpr double HURRY = 0.35;  // s
constexpr int    TITLE_ICON = 28, ROW_ICON = 32;
constexpr int    ROW_OF_TABS = 8;  // at most

}  // namespace

struct WindowPanel::Inside {
	HudLinks links;
	Panel&   panel;
	Column*  column = nullptr;
	Column  *kept = nullptr, *built = nullptr;  // what the page itself has put above the list, and above its rows
	Scroll*  scroll = nullptr;
	Grid*    tabs   = nullptr;
	Label*   purse  = nullptr;
	Field*   field  = nullptr;
	Column*  list   = nullptr;
	std::vector<RowLine*> lines;
	RowHelp  help;

	Page        page;
	std::string tab, searched;
	std::map<std::string, std::string> last_tab;  // of the windows with these tabs
	struct Place {
		size_t      row;
		std::string about;   // what the row told, see RowLine
		double      offset;  // px scrolled down
	};
	std::map<std::string, Place> left;  // where the focus was in the windows that led to this one, by their titles: who comes back goes on there
	double      wait    = 0;      // s until the next look
	int         held    = 0;      // rows on which a pointer is pressed; they aren't changed until it is released
	int         opened  = 0;      // at which press the window opened
	bool        hurried = false;  // the last press belongs to the one before it
	double      pressed_at = -1;  // s
	Vec2        pointer{0, 0};

	// Who presses twice in a hurry means one press: the second must not reach what the first has brought there. With the
	// pointer that is whatever has moved under it. With keys it is only a new window, because Enter, Enter, Enter sells a
	// whole list.
	void note(const Event& event) {
		if (event.about_pointer()) pointer = event.at;
		const bool click = event.kind == Event::PointerDown, pad = event.kind == Event::PadDown && event.pad_button == PadButton::A;
		if (!click && !pad && !event.enter() && !event.tapped(Key::Space)) return;
		const double now = links.game.clock.seconds();
		hurried = now - pressed_at < HURRY && (click ? links.ui.taps_again(event) : opened == help.presses);
		if (!hurried) help.presses++;
		if (!hurried || click) pressed_at = now;  // clicks count again after a pause, keys also while one goes on tapping
	}

	Icons::Picture picture(const Page::Row& row) {
		if (const Item* item = row.item.empty() ? nullptr : links.game.data.items.find(row.item)) return links.icons.item_icon(row.item, *item);
		if (const Monster* monster = row.monster.empty() ? nullptr : links.game.data.monsters.find(row.monster)) return links.icons.monster_icon(*monster);
		if (row.state == Page::Row::Note) return nullptr;
		std::string_view icon = WindowIcons::of_row(row.text);
		if (icon.empty()) return nullptr;
		auto known = links.icons.panel_icon(icon, ROW_ICON);
		return known ? known : links.icons.glyph(icon, ROW_ICON);
	}

	std::string& kept_tab() {
		std::string keys;
		for (auto& one : page.tabs) keys += std::string(one.key) + " ";
		return last_tab[keys];
	}

	std::string first_tab() {
		std::string wanted = page.tab.empty() ? kept_tab() : page.tab;
		for (auto& one : page.tabs)
			if (one.key == wanted) return wanted;
		return page.tabs.empty() ? "" : std::string(page.tabs.front().key);
	}

	Row& add_head() {
		auto& head = column->add<Row>(8);
		if (auto icon = links.icons.panel_icon(page.icon.empty() ? WindowIcons::of_title(page.title) : page.icon, TITLE_ICON)) {
			auto& picture  = head.add<Image>(icon, Vec2{TITLE_ICON, TITLE_ICON});
			picture.smooth = false;
			picture.fit    = Align::Centre;
		}
		TextStyle big = UiStyle::text(Tok::HEAD, Tok::INK_TITLE);
		big.clip = big.wrap = true;
		big.upright   = Align::Centre;
		head.add<Label>(page.title, big).grow = true;
		if (page.purse) {
			TextStyle money = UiStyle::text(Tok::BODY, Tok::ACCENT, Align::End);
			money.upright   = Align::Centre;
			purse           = &head.add<Label>("", money);
		}
		return head;
	}

	void add_tabs(const std::function<void()>& turned) {
		tabs        = &column->add<Grid>(ROW_OF_TABS, Vec2{4, 4});
		tabs->folds = true;
		for (auto& one : page.tabs)
			tabs->add<Button>(std::string(one.label), [this, turned, key = one.key] {
				tab = key;
				show_tabs();
				scroll->to_top();
				turned();
			}).grow = true;
		show_tabs();
	}

	void show_tabs() {
		kept_tab() = tab;
		if (!tabs) return;
		for (size_t i = 0; i < page.tabs.size(); i++) {
			auto&       button = static_cast<Button&>(*tabs->children()[i]);
			ButtonStyle style  = UiStyle::button(Tok::BODY);
			bool        chosen = page.tabs[i].key == tab;
			if (chosen) style.normal = style.pressed, style.text = style.text_pressed;
			style.min_size     = {0, help.least_height};
			style.normal.margin = {6, 6};
			button.style       = style;
		}
	}

	size_t focused_row() const {  // the number of rows when the focus is elsewhere
		size_t row = 0;
		while (row < lines.size() && !is_inside(links.ui.focused(), *lines[row])) row++;
		return row;
	}

	// Who comes back goes on at the row that has led away, as long as it still does the same. After an answered question
	// something else may stand there, such as buying back the land just sold. Then the list has the focus: one press too many
	// does nothing, and the cross leads to the first row in sight.
	void take_focus(bool answered = false) {
		if (page.wary) return lines.back()->main().take_focus();
		const auto back  = left.find(page.title);
		const bool known = back != left.end();
		RowLine*   line  = known && back->second.row < lines.size() ? lines[back->second.row] : nullptr;
		if (line && (line->about() != back->second.about || !line->main().useful())) line = nullptr;
		Element* first = page.first ? page.first() : nullptr;
		if (!first) first = first_button(*scroll);
		if (line) line->main().take_focus();
		else if (first && !(known && answered)) return first->take_focus();
		else scroll->take_focus();
		if (known) scroll->scroll_to(back->second.offset);
	}

	void build() {
		kept->clear();
		built->clear();
		if (page.keep) page.keep(*kept);
		if (page.build) page.build(*built);
		kept->visible  = !kept->children().empty();
		built->visible = !built->children().empty();
	}

	void turn_tab(int by) {
		auto now = std::find_if(page.tabs.begin(), page.tabs.end(), [&](auto& one) { return one.key == tab; });
		auto at  = (now - page.tabs.begin() + by + ptrdiff_t(page.tabs.size())) % ptrdiff_t(page.tabs.size());
		tab      = page.tabs[size_t(at)].key;
		show_tabs();
		if (is_inside(links.ui.focused(), *tabs)) tabs->children()[size_t(at)]->take_focus();
	}
};

WindowPanel::WindowPanel(Layer& layer, const HudLinks& links) : _in(new Inside{links, layer.add<Panel>()}) {
	Inside& in = *_in;
	BoxStyle frame = UiStyle::panel_frame(links.game.platform.light_gfx);
	frame.margin   = 10;
	in.panel.style = frame;
	in.panel.visible = false;
	in.panel.frees_pointer = true;
	in.panel.name  = "window";
	in.help.picture = [&in](const Page::Row& row) { return in.picture(row); };
	in.help.hold    = [&in](bool held) { in.held = std::max(0, in.held + (held ? 1 : -1)); };
	in.help.press   = [this, &in](const Page::Row& row, int born) {
		if (!in.hurried || born != in.help.presses) press(row);
	};
	links.ui.input.listen(*this, [&in](const Event& event) { return in.note(event), false; }, Input::UI_FIRST + 1);
	links.ui.resized.connect(*this, [this, &in](Vec2) {
		if (!is_open() || !in.page.refits) return;
		in.build();
		refresh();
	});
}

WindowPanel::~WindowPanel() = default;

bool WindowPanel::is_open() const { return _in->panel.visible; }

const std::string& WindowPanel::title() const {
	static const std::string NONE;
	return is_open() ? _in->page.title : NONE;
}

void WindowPanel::open(Page page) {
	Inside& in = *_in;
	if (auto closed = std::exchange(in.page.closed, nullptr)) closed();
	const bool   answered = !is_open();  // if one comes back
	const bool   chats    = in.links.ui.is_typing() && !is_inside(in.links.ui.focused(), in.panel);  // and must not press something here
	const size_t row      = in.focused_row();
	if (row < in.lines.size()) in.left[in.page.title] = {row, in.lines[row]->about(), in.scroll->offset()};
	if (!in.links.ui.by_keys()) in.links.ui.focus(nullptr);
	in.panel.clear();
	in.lines.clear();
	in.held   = 0;
	in.opened = in.help.presses;
	in.tabs   = nullptr;
	in.purse  = nullptr;
	in.field  = nullptr;
	in.page   = std::move(page);
	in.tab    = in.first_tab();
	in.help.least_height = std::max(34.0, in.links.ui.finger());

	in.column = &in.panel.add<Column>(6);
	UiStyle::close_button(in.add_head(), [this] { close(); });
	if (!in.page.tabs.empty()) in.add_tabs([this] { refresh(); });
	if (!in.page.field.empty()) {
		in.field           = &in.column->add<Field>(in.page.field, in.page.longest);
		in.field->min_size = Vec2{0, in.help.least_height};
		in.field->text     = in.page.typed;
		in.field->rows     = in.page.lines;
		in.field->entered.connect(*this, &WindowPanel::enter);
	}
	in.kept         = &in.column->add<Column>(6);
	in.scroll       = &in.column->add<Scroll>(8);
	in.scroll->grow = true;
	in.built        = &in.scroll->add<Column>(8);
	in.list         = &in.scroll->add<Column>(4);
	in.list->visible = bool(in.page.rows);  // else it would take a gap
	in.build();

	in.panel.visible = true;
	refresh();
	if (in.links.ui.by_keys() && !chats) in.take_focus(answered);
	in.links.game.platform.release_mouse();
	toggled(true);
}

void WindowPanel::close() {
	_in->left.clear();
	hide();
}

void WindowPanel::hide() {
	if (!is_open()) return;
	Inside& in = *_in;
	in.panel.visible = false;
	if (auto closed = std::exchange(in.page.closed, nullptr)) closed();
	in.links.game.platform.capture_mouse();  // unless something else needs it
	toggled(false);
}

void WindowPanel::confirm(const std::string& question, const std::string& yes, std::function<void()> on_yes) {
	open({.title = yes, .wary = true, .rows = [=, this](const Page::Asked&) {
		return std::vector<Page::Row>{
			{.state = Page::Row::Note, .text = question},
			{.text = fill("[%s]", yes), .press = [=, this] {
				hide();
				on_yes();  // may open the window again that has led here
				if (!is_open()) _in->left.clear();
			}},
			{.text = "[그만두기]", .press = [this] { close(); }},
		};
	}});
}

void WindowPanel::press(const Page::Row& row) {
	auto act = row.press;  // a copy: the row may get other content before it has finished
	if (act) act();
	refresh();
}

// Asks for the rows anew: those on the screen may not know the last letter yet.
void WindowPanel::enter() {
	const auto rows = _in->page.rows({_in->tab, _in->field->typed()});
	const auto row  = std::find_if(rows.begin(), rows.end(), [](auto& one) { return one.takes_enter; });
	if (row != rows.end()) press(*row);
}

void WindowPanel::refresh() {
	Inside& in = *_in;
	if (!is_open()) return;
	in.wait = LOOK_EVERY;
	if (in.purse) in.purse->text = fill("%d골드", in.links.game.player.wallet.gold);
	if (!in.page.rows || in.held > 0) return;
	in.searched = in.field ? in.field->typed() : "";
	auto rows   = in.page.rows({in.tab, in.searched});

	const Element* focus   = in.links.ui.focused();
	const bool     in_list = is_inside(focus, *in.list);

	while (in.lines.size() > rows.size()) {
		in.lines.back()->remove();
		in.lines.pop_back();
	}
	while (in.lines.size() < rows.size()) in.lines.push_back(&in.list->add<RowLine>(in.help));
	for (size_t i = 0; i < rows.size(); i++) in.lines[i]->show(rows[i]);

	if (in_list && focus->shown() && !focus->focusable) in.scroll->take_focus();  // the row has become plain text
}

void WindowPanel::to_top() {
	if (is_open()) _in->scroll->to_top();
}

void WindowPanel::tick(double seconds) {
	Inside& in = *_in;
	if (!is_open()) return;
	in.wait -= seconds;
	if (in.wait <= 0 || (in.field && in.field->typed() != in.searched)) refresh();
}

// A window with only a few lines is made smaller. One with tabs or a search always has the full size, or it would jump
// while one types.
void WindowPanel::place(const Rect& rect) {
	constexpr size_t A_FEW = 20;  // more fill any window, and take time to measure
	Inside& in     = *_in;
	Rect    fitted = rect;
	if (is_open() && (!in.page.build || in.page.snug) && in.page.tabs.empty() && in.page.field.empty() && in.lines.size() <= A_FEW) {
		Vec2   margin = in.panel.style->margin.both();
		double wide   = std::round(rect.right()) - std::round(rect.left()) - margin.x;  // as it will be laid out
		fitted.size.y = std::min(rect.size.y, margin.y + in.column->min_height(wide) + in.scroll->full_height(wide));
	}
	in.panel.place = Place::at(fitted);
}

Vec2 WindowPanel::pointed_at() const {
	const Element* focus = _in->links.ui.by_keys() ? _in->links.ui.focused() : nullptr;
	return focus ? focus->on_screen().centre() : _in->pointer;
}

bool WindowPanel::hear(const Event& event) {
	Inside& in = *_in;
	if (!is_open()) return false;
	bool pad = event.kind == Event::PadDown;
	if (event.tapped(Key::Escape) || (pad && event.pad_button == PadButton::B)) return close(), true;
	if (pad && (event.pad_button == PadButton::LB || event.pad_button == PadButton::RB)) {
		if (in.page.tabs.empty()) return true;
		in.turn_tab(event.pad_button == PadButton::LB ? -1 : 1);
		in.scroll->to_top();
		refresh();
		if (Button* first = first_button(*in.scroll); first && in.scroll->has_focus()) first->take_focus();
		return true;
	}
	bool moves = event.kind == Event::KeyDown && (event.key == Key::Tab || (event.key >= Key::Left && event.key <= Key::Down) || event.enter());
	if (!pad && !moves) return false;
	if (in.links.ui.focused()) return pad;
	in.take_focus();
	return true;
}
