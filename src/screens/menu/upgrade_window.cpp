// At the anvil: worn gear raised level by level, and everything mended at once.
#include "rules/game.h"
#include "rules/gear/durability.h"
#include "rules/gear/upgrade.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

namespace {

using Rows::note;

constexpr Colour RISKY{1, 0.62, 0.55}, CAREFUL{1, 0.88, 0.55};

void mend(const Desk& desk) {
	Player& who  = desk.game.player;
	auto    done = Upgrade::repair_all(who, desk.game.data.items);
	if (!done) return desk.toast(done.reason.empty() ? "못 고쳤어" : done.reason);
	who.equipment_changed();
	desk.toast(fill("장비 %d개를 싹 고쳤다! 반짝반짝 (%d골드)", done.fixed, done.cost));
}

Page::Row mend_row(const Desk& desk) {
	int64_t cost = Upgrade::repair_all_cost(desk.game.player, desk.game.data.items);
	if (cost <= 0) return note("장비가 전부 새것처럼 튼튼해! 고칠 게 없다.");
	return {.text = fill("장비 몽땅 고치기 — %d골드 (튼튼함이 꽉 찬다)", cost), .press = [&desk] { mend(desk); }};
}

void attempt(const Desk& desk, const Item& item, GearSlot slot, int level) {
	auto ask = [&desk, id = item.id, slot] { desk.wishes.upgrade_requested(id, slot); };
	if (level < Upgrade::RISK_PLUS) return ask();
	desk.windows.confirm(fill("%s +%d → +%d\n\n실패하면 깨져서 없어질 수도 있어! (%d%%)\n정말 할까?", item.name, level, level + 1, round_half_away(Upgrade::BREAK_CHANCE * 100)),
	                     "그래도 한다", [&desk, ask] {
		ask();
		desk.windows.open(upgrade_window(desk));  // opened again, so that the player can go on trying
	});
}

void add_rows(const Desk& desk, GearSlot slot, Rows::List& rows) {
	const Player& who  = desk.game.player;
	const Item&   item = desk.game.data.items[who.equipment[slot]];
	if (item.atk + item.def <= 0) return;
	int  level = Upgrade::level_of(who, item);
	auto left  = who.dur_in_slot(slot);
	rows.push_back({.state = Page::Row::Note, .text = fill("[%s] %s%s%s", Equipment::slot_name(slot), item.name, Equipment::plus_label(level),
	                left ? "   " + Durability::label(left->left, left->max) : ""), .item = item.id});
	auto colour = level >= Upgrade::RISK_PLUS ? std::optional(RISKY) : level >= Upgrade::SAFE_PLUS ? std::optional(CAREFUL) : std::nullopt;
	rows.push_back(note(Upgrade::preview_text(level, item.price), colour));
	if (Result can = Upgrade::can_attempt(who, item)) rows.push_back({.text = "[강화 도전!]", .press = [&desk, &item, slot, level] { attempt(desk, item, slot, level); }});
	else rows.push_back({.state = Page::Row::Off, .text = "[못 함] " + can.reason});
}

}  // namespace

Page upgrade_window(const Desk& desk) {
	return {.title = "강화", .purse = true, .rows = [&desk](const Page::Asked&) {
		const Player& who = desk.game.player;
		Rows::List rows{Rows::heading(fill("가진 돈 %d골드 · 강화석 %d개", who.wallet.gold, who.count_of(Upgrade::STONE))), mend_row(desk)};
		size_t before = rows.size();
		for (GearSlot slot : ALL_SLOTS) add_rows(desk, slot, rows);
		if (rows.size() == before) rows.push_back(note("강화할 장비가 없어. 무기나 갑옷을 먼저 장착하자!"));
		rows.push_back(note(fill("+%d까지는 실패해도 그대로. +%d부터는 한 단계 내려가고, +%d부터는 깨질 수도 있어.", Upgrade::SAFE_PLUS, Upgrade::SAFE_PLUS + 1, Upgrade::RISK_PLUS)));
		rows.push_back(note("강화석은 도적 고개부터 곡괭이로 캘 수 있다."));
		rows.push_back(note("장비는 쓰면 조금씩 닳는다. 튼튼함이 0이 되면 부서져서 힘이 안 나와 — 여기서 고치자."));
		return rows;
	}};
}
