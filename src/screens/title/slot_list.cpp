#include "screens/title/slot_list.h"

#include "core/text.h"
#include "engine/ui/painter.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"
#include "screens/widgets/even_letters.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

namespace {

constexpr Colour RED{1, 0.66, 0.6};
constexpr int    SLOT_LETTERS = 22;  // px
constexpr double READING = 1;        // s: nobody has read the question sooner

const TextStyle QUESTION{.size = SLOT_LETTERS, .colour = RED, .outline = 0, .align = Align::Centre, .upright = Align::Centre, .wrap = true};

std::string caption(const SlotStatus& slot) {
	switch (slot.status) {
	case SlotStatus::Ok: return fill("▶ %s  Lv.%d", slot.name, slot.level);
	case SlotStatus::Future: return fill("%s — 더 새 버전 저장이야. 게임을 업데이트하면 열려.", slot.name);
	case SlotStatus::Broken: break;
	}
	return fill("⚠ 읽을 수 없는 저장 (%s번 칸)", slot.id);
}

ButtonStyle row_style() {
	ButtonStyle style = UiStyle::button(SLOT_LETTERS, {0, 48});
	style.clip        = true;
	return style;
}

void draw_bin(Painter& painter, Vec2 size) {
	const Colour& ink = Tok::INK_SUB;
	Vec2 at = glm::floor(size / 2.0) - Vec2{8, 10};
	painter.rectangle({at + Vec2{0, 3}, {16, 2}}, ink);
	painter.rectangle({at + Vec2{5, 0}, {6, 2}}, ink);
	painter.lines({at + Vec2{2, 7}, at + Vec2{3, 19}, at + Vec2{13, 19}, at + Vec2{14, 7}}, 2, ink);
	for (double x : {6.0, 10.0}) painter.line(at + Vec2{x, 8}, at + Vec2{x, 16}, 1.5, ink);
}

}  // namespace

SlotList::SlotList(Element* parent, Game& game) : Column(parent, 6), _game(game) { rebuild(); }

void SlotList::rebuild() {
	clear();
	_rows.clear();
	_question  = nullptr;
	auto slots = _game.saves.list_slots();
	_shown     = _game.saves.slot_ids();
	if (!slots.empty()) add<Label>(fill("내 캐릭터 (%d/%d)", slots.size(), SaveGame::MAX_SLOTS), UiStyle::text(17, Tok::INK_TITLE));
	for (auto& slot : slots) slot.id == _asked ? add_question(slot) : add_row(slot);

	bool  free  = !_game.saves.next_slot_id().empty();
	auto& fresh = add<Button>(free ? "+ 새 캐릭터 만들기" : "칸이 꽉 참 (하나 지우면 만들 수 있다)", [this] { new_wanted(); }, row_style());
	fresh.name     = "NewCharacter";
	fresh.disabled = !free;
	_rows.push_back(&fresh);

	// For players with keyboard or gamepad, the focus starts on the most useful button. While we ask, that is "keep it", also on
	// a phone: it may have a keyboard, and Enter pressed twice must not delete anything.
	if (_game.platform.mobile && ui().input.pads.empty() && _asked.empty()) return;
	Element* first = find("First");
	(first ? *first : fresh).take_focus();
}

void SlotList::look_again() {
	if (_game.saves.slot_ids() != _shown) rebuild();
}

void SlotList::add_row(const SlotStatus& slot) {
	auto&       row   = add<Row>(6);
	ButtonStyle style = row_style();
	style.align       = Align::Start;
	auto& play        = row.add<Button>(caption(slot), [this, id = slot.id] { continued(id); }, style);
	play.grow         = true;
	_rows.push_back(&play);
	play.disabled     = slot.status != SlotStatus::Ok;
	if (!play.disabled && _asked.empty() && !find("First")) play.name = "First";

	auto& bin   = row.add<Button>("", [this, id = slot.id] {
		_asked = id;
		rebuild();
	}, UiStyle::button(SLOT_LETTERS, {72, 48}));
	bin.name    = "Delete";
	bin.tooltip = "지우기";
	bin.add<Canvas>([&bin](Painter& painter) { draw_bin(painter, bin.size() - bin.style->normal.margin.both()); });
}

void SlotList::add_question(const SlotStatus& slot) {
	auto& row  = add<Row>(6);
	auto& gone = row.add<Button>("", [this, slot] {
		if (_asked_for > READING) remove_slot(slot);
	}, row_style());
	_question  = &gone.add<Label>(fill("정말 지울까? [%s] 지운다", slot.name), QUESTION);  // a button's own text has only one line
	// This button covers the place of the bin: who presses there once more, soon or late, must not lose a character.
	auto& stay = row.add<Button>("그냥 둔다", [this] { keep(); }, UiStyle::button(SLOT_LETTERS, {120, 48}));
	gone.grow  = true;
	gone.name  = "Gone";
	stay.name  = "First";
	_asked_for = 0;
	_rows.push_back(&stay);
}

void SlotList::tick(double seconds) {
	_asked_for += std::min(seconds, 0.1);  // a long frame doesn't count fully, because during it the player couldn't read the question
	even_letters(_rows, SLOT_LETTERS);
	if (!_question) return;
	TextStyle words  = _question->style;
	words.size       = _rows.back()->style->size;
	_question->style = words;
}

bool SlotList::keep() {
	if (_asked.empty()) return false;
	_asked.clear();
	rebuild();
	return true;
}

void SlotList::remove_slot(const SlotStatus& slot) {
	_asked.clear();
	bool gone = _game.saves.delete_slot(slot);
	if (gone) _game.names.release(slot.raw_name.empty() ? slot.name : slot.raw_name);
	rebuild();
	deleted(slot.name, gone);
}
