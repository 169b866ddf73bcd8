#include "screens/hud/build_palette.h"

#include "core/text.h"
#include "engine/ui/ui.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/home/building.h"
#include "rules/settings/platform.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"

namespace {

constexpr double TILE = 54, GAP = 4;  // px
constexpr int    LETTERS = 11;
constexpr Colour HOUSE{0.22, 0.42, 0.3}, HOUSE_EDGE{0.55, 0.85, 0.62}, MARK{1, 0.92, 0.45};

ButtonStyle tile_style(const Colour& fill, double wide) {
	ButtonStyle style;
	style.normal = {.fill = fill, .radius = 6, .margin = 3};
	style.hover = style.pressed = style.focus = {.fill = fill.lightened(0.18), .radius = 6, .margin = 3};
	style.text = style.text_hover = style.text_pressed = fill.luminance() > 0.55 ? Colour{0.05, 0.05, 0.07} : Colour{};
	style.size     = LETTERS;
	style.min_size = {wide, TILE};
	return style;
}

}  // namespace

BuildPalette::BuildPalette(Element* parent, const HudLinks& links)
	: Panel(parent, {.fill = {0.06, 0.06, 0.09, 0.82}, .radius = 10, .margin = 8}), _links(links) {
	auto& column = add<Column>(6);
	_help        = &column.add<Label>("", UiStyle::text(12, Tok::INK_BODY, Align::Start, true));
	auto& row    = column.add<Row>(GAP);
	row.add<Button>("◀", [this] { scroll(-5 * (TILE + GAP)); }, UiStyle::button(Tok::BODY, {Tok::TOUCH_MIN, TILE})).focusable = false;
	_window = &row.add<Element>();
	_window->clips    = true;
	_window->grow     = true;
	_window->pointer  = Pointer::Passes;
	_window->on_event = [this](const Event& event) {
		if (event.kind == Event::Wheel) scroll(-event.step.y * (TILE + GAP));
		return event.kind == Event::Wheel;
	};
	row.add<Button>("▶", [this] { scroll(5 * (TILE + GAP)); }, UiStyle::button(Tok::BODY, {Tok::TOUCH_MIN, TILE})).focusable = false;
	visible = false;
}

void BuildPalette::build() {
	_strip = &_window->add<Row>(GAP);
	for (auto& house : Building::blueprints()) {
		ButtonStyle style = tile_style(HOUSE, TILE + 14);
		style.normal.border = style.hover.border = HOUSE_EDGE;
		style.normal.border_width = style.hover.border_width = {0, 0, 0, 2};
		auto& button     = _strip->add<Button>(house.name, [this, &house] { _links.wishes.blueprint_picked(house.id); }, style);
		button.tooltip   = fill("%s를 한 번에 짓는다", house.name);
		button.focusable = false;
	}
	_strip->add<Fill>(Colour{1, 1, 1, 0.28}, Vec2{2, TILE});
	for (size_t i = 0; i < Building::kinds().size(); i++) add_tile(i);
}

void BuildPalette::add_tile(size_t number) {
	auto  kinds = Building::kinds();
	auto& kind  = kinds[number];
	if (number > 0 && std::string_view(kinds[number - 1].category) != kind.category) _strip->add<Fill>(Colour{1, 1, 1, 0.18}, Vec2{2, TILE});
	auto& button     = _strip->add<Button>(kind.name, [this, number] { _links.wishes.block_picked(int(number)); }, tile_style(kind.tint.with_alpha(1), TILE));
	button.tooltip   = ::fill("%s (%s)", kind.name, Building::category_name(kind.category));
	button.focusable = false;  // Tab is the builder's key
	_tiles.push_back(&button);
}

void BuildPalette::scroll(double by) {
	_offset       = clamp(_offset + by, 0, std::max(0.0, _strip->min_width() - _window->size().x));
	_strip->place = Place::at({-std::round(_offset), 0});
}

void BuildPalette::mark(size_t picked) {
	for (size_t i = 0; i < _tiles.size(); i++) {
		ButtonStyle style         = _tiles[i]->style;
		style.normal.border       = MARK;
		style.normal.border_width = i == picked ? 3 : 0;
		_tiles[i]->style          = style;
	}
	const Rect tile = _tiles[picked]->rect();
	scroll(std::min(0.0, tile.left() - _offset));  // no farther than it takes
	scroll(std::max(0.0, tile.right() - _offset - _window->size().x));
}

void BuildPalette::look() {
	const std::string& block = _links.surroundings.block;
	visible = !block.empty();
	if (!visible) {
		_picked.clear();
		return;
	}
	if (!_strip) build();
	_window->min_size = Vec2{TILE, std::max(TILE, ui().finger())};
	_help->text = fill(_links.game.platform.hint("집짓기 — [%s]  좌클릭 놓기 · 우클릭 부수기 · Tab 블록 바꾸기 · B 끝내기",
	                                             "집짓기 — [%s]  [놓기] · [다른물건] · [집짓기끄기]"), block);
	const double wide = _window->size().x;
	if (wide <= 0 || (_picked == block && _wide == wide)) return;  // 0 until the palette was laid out for the first time
	if (_wide != wide) scroll(-_offset);  // back to the beginning, where the ready-made houses are
	_picked = block;
	_wide   = wide;
	for (size_t i = 0; i < _tiles.size(); i++)
		if (block.starts_with(std::string(Building::kinds()[i].name) + " (")) mark(i);
}
