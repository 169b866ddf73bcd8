// What the character wears and carries, cell by cell.
#include "core/text.h"
#include "engine/ui/ui.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/gear/equipment.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/settings/screen_layout.h"
#include "screens/menu/item_text.h"
#include "screens/menu/satchel.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"
#include "screens/widgets/ui_style.h"

namespace {

constexpr double BAG_CELL = 48;  // px: small enough to show a whole bag at once, large enough for a finger

struct View {
	ItemGrid *worn = nullptr, *quick = nullptr, *bag = nullptr;
	Label*    about = nullptr;  // what the chosen cell holds
	Button*   use   = nullptr;  // above the cells, where it is always in sight and no hand covers it; a gamepad finds it below them
	bool      beside = false;   // the words stand beside the cells, and may be many
	ItemGrid::Fit cells{};
};

ItemGrid& add_cells(Element& room, Satchel& satchel, int first, const ItemGrid::Fit& cells) {
	auto& grid   = room.add<ItemGrid>(cells.columns, cells.size);
	grid.pressed = [&satchel, first](int index, ItemGrid::Press press) { satchel.press(index + first, press); };
	grid.chosen  = [&satchel, first](int index) { satchel.chosen = index + first; };
	return grid;
}

int letters(const Desk& desk) { return desk.game.platform.mobile ? 15 : 12; }

Label& add_words(const Desk& desk, Element& room) { return room.add<Label>("", UiStyle::text(letters(desk), {1, 0.95, 0.8}, Align::Start, true)); }

// Small screens show only a part of the cells at once. What the chosen one holds, and the button that uses it, stay above them.
void keep(const Desk& desk, View& view, Element& above_list) {
	constexpr double FRAME = 40, WORDS = 150;  // px
	const bool fingers = desk.game.platform.mobile;
	view.use    = nullptr;
	view.cells  = ItemGrid::fit(desk.ui, BAG_CELL, ItemSlots::COLS, ScreenLayout::panel_rect(desk.ui.size()).size.x - FRAME);
	view.beside = !fingers && view.cells.left >= WORDS;
	if (!view.beside) {
		view.about           = &add_words(desk, above_list);
		view.about->min_size = Vec2{0, 2.0 * desk.ui.font.line_height(letters(desk))};  // always two lines high, so that the cells below don't move when the text changes
	}
	if (desk.game.platform.played_by() == PlayedBy::Pad) return;
	ButtonStyle style = UiStyle::button(Tok::BODY);
	style.clip        = true;
	view.use          = &above_list.add<Button>("", [&desk] { desk.satchel.use(); }, style);
}

void build(const Desk& desk, View& view, Element& window) {
	const ItemGrid::Fit& cells  = view.cells;
	Element&             halves = view.beside ? static_cast<Element&>(window.add<Row>(16)) : window;
	auto&                room   = halves.add<Column>(6);
	if (view.beside) {
		view.about       = &add_words(desk, halves);
		view.about->grow = true;
	}
	TextStyle label = UiStyle::text(letters(desk), {0.85, 0.92, 0.78});
	label.clip      = true;
	view.worn = &room.add<ItemGrid>(std::min(GEAR_SLOTS + 1, cells.columns), cells.size);
	view.worn->pressed = [&desk](int index, ItemGrid::Press) {
		if (index < GEAR_SLOTS) return desk.satchel.wear(ALL_SLOTS[index]);
		if (ItemSlots::is_empty(desk.satchel.held())) return desk.windows.open(pets_window(desk));
		desk.toast("펫 칸에는 물건을 놓을 수 없어. 알은 가방에서 쓰면 부화한다.");
	};
	auto add_quick = [&] {
		const Vec2 screen = desk.ui.size();  // on a phone held upright the quick places are no row at the bottom
		room.add<Label>(screen.x > screen.y ? "── 빠른칸 1~9 (화면 아래 줄 · 2 = 먹기 · 3 = 마시기) ──" : "── 빠른칸 1~9 (2 = 먹기 · 3 = 마시기) ──", label);
		view.quick = &add_cells(room, desk.satchel, 0, cells);
	};
	const bool fingers = desk.game.platform.mobile;  // phones show only the first rows: those with what one has found
	if (!fingers) add_quick();
	room.add<Label>("── 가방 (보관용 — 빠른칸과 다른 칸이다) ──", label);
	view.bag = &add_cells(room, desk.satchel, ItemSlots::HOTBAR, cells);
	if (fingers) add_quick();
	view.quick->told_beside = view.bag->told_beside = true;
}

std::string about(const Desk& desk, bool long_words) {
	const Satchel& satchel = desk.satchel;
	std::string    id      = satchel.target();
	if (id.empty()) return desk.game.platform.hint("칸에 마우스를 올리면 그게 무엇인지 여기에 나온다.", "칸을 누르면 그게 무엇인지 여기에 나온다.", "칸을 고르면 그게 무엇인지 여기에 나온다.");
	int64_t count = ItemSlots::is_empty(satchel.held()) ? satchel.cells()[size_t(satchel.chosen)].count : satchel.held().count;
	const Item item = desk.game.data.items.or_placeholder(id);
	return long_words ? ItemText::info(desk.game, item, count) : fill("%s x%d   %s   %s", item.name, count, ItemText::extra(item, desk.game.platform.played_by()), item.desc);
}

std::string use_words(const Desk& desk) {
	const Platform&  platform = desk.game.platform;
	const Item       target   = desk.game.data.items.or_placeholder(desk.satchel.target());
	std::string      what     = platform.hint("먼저 칸에 마우스를 올리자", "먼저 물건을 한 번 탭해 집자", "먼저 칸을 고르자");
	if (!target.empty()) {
		std::string does = Equipment::slot_of(target) != GearSlot::None ? "입는다" : ItemText::use(target, platform.played_by());
		what = cut(target.name, 0, 20) + (does.empty() ? "" : fill(" (%s)", does));  // the button for a thumb has one line
	}
	return "쓰기 / 입기 — " + what;
}

std::vector<Page::Row> rows_of(const Desk& desk, const View& view) {
	Satchel&               satchel  = desk.satchel;
	const Platform&        platform = desk.game.platform;
	const Item             target   = desk.game.data.items.or_placeholder(satchel.target());
	std::vector<Page::Row> rows;
	if (!view.use) rows.push_back({.text = use_words(desk), .press = [&satchel] { satchel.use(); }});
	if (!target.empty() && !desk.surroundings.friends.empty())
		rows.push_back({.text = "선물하기 — " + target.name, .press = [&desk, id = target.id] { desk.windows.open(gift_window(desk, id)); }});
	if (platform.mobile)
		rows.push_back({.text = "반으로 나누기 / 하나씩 놓기", .press = [&satchel] { satchel.press(satchel.chosen, ItemGrid::Split); }});
	rows.push_back({.text = "가방 정리하기 — 같은 물건 합치고 종류대로 줄 세우기", .press = [&satchel] { satchel.tidy(); }});
	if (desk.game.creative.enabled())
		rows.push_back({.text = fill("무기 목록 보기%s — 크리에이티브", platform.hint(" (V)", "", "")), .press = [&desk] { desk.windows.open(creative_window(desk)); }});
	const std::string help[] = {
		"칸을 누르면 집고, 다른 칸을 누르면 놓는다.",
		platform.hint("오른쪽 단추 = 이게 뭔지 설명 보기. 휠(가운데 단추) = 반으로 나누기 / 하나씩 놓기.", "꾹 누르면 이게 뭔지 설명이 나온다.",
		              "Ⓨ = 이게 뭔지 설명 보기. Ⓧ = 반으로 나누기 / 하나씩 놓기."),
		"맨 위 일곱 칸은 장비칸 — 들고 누르면 입고, 빈손으로 누르면 벗는다.",
		"그 줄 맨 끝은 [펫] 칸 — 지금 데리고 다니는 친구가 보인다. 누르면 펫 창이 열린다.",
		platform.hint("빠른칸 2번 = 먹기, 3번 = 마시기. 여기 놓고 2번·3번 키를 누르면 바로 쓴다.", "빠른칸 2번 = 먹기, 3번 = 마시기. 여기 놓고 [먹기]·[마시기]를 누르면 바로 쓴다.",
		              "쓰거나 입으려면 칸을 고르고 맨 위 줄 [쓰기 / 입기]를 누른다. LB는 체력 물약을 바로 마신다."),
		"알을 쓰면 펫이 태어나고, 씨앗은 밭에 심는다.",
	};
	for (const std::string& line : help) rows.push_back({.state = Page::Row::Note, .text = line, .colour = Tok::INK_SUB});
	return rows;
}

}  // namespace

Page bag_window(const Desk& desk) {
	auto view = std::make_shared<View>();
	return {
		.title = desk.game.platform.hint("가방 (I)", "가방"),
		.build = [&desk, view](Element& room) {
			if (!view->bag) desk.satchel.chosen = -1;  // who turns the phone keeps what was chosen
			build(desk, *view, room);
		},
		.keep   = [&desk, view](Element& above_list) { keep(desk, *view, above_list); },
		.refits = true,
		.rows   = [&desk, view](const Page::Asked&) {
			desk.satchel.look();
			view->worn->show(desk.satchel.worn_cells());
			auto quick = desk.satchel.quick_cells();
			for (size_t i = 0; i < quick.size(); i++) {
				quick[i].tag = std::to_string(i + 1);  // the line above tells what 2 and 3 are for
				if (std::exchange(quick[i].dim, false)) quick[i].icon = nullptr, quick[i].count = 0;  // the bag below shows these things already
			}
			view->quick->show(std::move(quick));
			view->bag->show(desk.satchel.bag_cells());
			view->about->text = about(desk, view->beside);
			if (view->use) view->use->text = use_words(desk);
			return rows_of(desk, *view);
		},
		.first  = [&desk, view] { return desk.game.platform.pad ? view->bag->first_thing() : view->use; },  // who has a mouse points at a thing and presses Enter
		.closed = [&desk] { desk.satchel.put_down(); },
	};
}
