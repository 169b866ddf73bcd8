// The way to everything: a tile for each window.
#include "engine/ui/widgets.h"
#include "models/items/icons.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"
#include "screens/widgets/ui_style.h"

namespace {

constexpr Vec2 TILE{112, 104};  // px
constexpr int  PICTURE = 40;

void add_tile(Element& grid, const Desk& desk, const WindowEntry& entry) {
	auto& tile   = grid.add<Button>("", [&desk, &entry] { desk.windows.open(entry.make(desk)); }, UiStyle::button(Tok::BODY, TILE));
	tile.name    = entry.label;
	tile.tooltip = entry.about;
	tile.grow    = true;
	auto& column = tile.add<Column>(2);
	column.align = Align::Centre;
	auto icon    = desk.icons.panel_icon(entry.icon, PICTURE);
	if (!icon) icon = desk.icons.glyph(entry.icon, PICTURE);
	if (icon) column.add<Image>(icon, Vec2{PICTURE, PICTURE}).smooth = false;
	column.add<Label>(std::string(entry.label), UiStyle::text(Tok::BODY, Tok::INK_TITLE, Align::Centre));
	column.add<Label>(std::string(entry.about), UiStyle::text(Tok::SUB, Tok::INK_SUB, Align::Centre, true));
}

}  // namespace

Page menu_hub(const Desk& desk) {
	return {
		.title = "메뉴",
		.snug  = true,
		.build = [&desk](Element& room) {
			auto& grid = room.add<Grid>(4, Vec2{8, 8});
			for (auto& entry : window_entries()) add_tile(grid, desk, entry);
			room.add<Label>(desk.game.platform.hint("눌러서 열기. ESC로 닫기.", "눌러서 열기. X로 닫기."), UiStyle::text(Tok::SUB, Tok::INK_SUB));
		},
	};
}
