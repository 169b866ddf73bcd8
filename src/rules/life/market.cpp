#include "rules/life/market.h"
#include <algorithm>
#include "core/geometry.h"
#include "rules/gear/gear_copies.h"
#include "rules/sky/game_time.h"

int Market::rented_slot(const CharacterState& state) {
	const MarketBooth& booth = state.market;
	return booth.slot >= 0 && booth.slot < SLOTS && booth.day == GameTime::total_days(state.clock) ? booth.slot : -1;
}

Result Market::can_rent(const Character& who, int slot) {
	if (!GameTime::is_market_day(who.state.clock)) return refuse("장은 매월 %d일에만 서. 오늘은 아니야.", GameTime::MARKET_DAY);
	if (slot < 0 || slot >= SLOTS) return refuse("그런 자리는 없어.");
	if (const int mine = rented_slot(who.state); mine >= 0)
		return mine == slot ? refuse("이미 내 자리인데?") : refuse("오늘은 %d번 자리를 이미 빌렸어.", mine + 1);
	if (who.wallet.gold < RENT) return refuse("자리값 %d골드가 있어야 해.", RENT);
	return ok();
}

Result Market::rent(Character& who, int slot) {
	if (const Result may = can_rent(who, slot); !may) return may;
	close(who);  // goods that still lie on the stall from another market day come back first, so that nothing is lost
	who.wallet.add(-RENT);
	who.state.market.slot = slot;
	who.state.market.day = GameTime::total_days(who.state.clock);
	return ok();
}

// Records of enhancement and wear of the goods stay in the character's list with those of the bag, so it must not be
// trimmed here.
Result Market::stock(Character& who, const std::string& item, int64_t count) {
	if (rented_slot(who.state) < 0) return refuse("먼저 자리를 빌려야지.");
	if (count <= 0 || who.inventory.count(item) < count) return refuse("가방에 그만큼 없어.");
	int64_t& there = who.state.market.goods[item];
	there = saturated_sum(std::max<int64_t>(0, there), count);
	who.inventory.take(item, count);  // taken out last: `item` may refer to a key of the bag
	return ok();
}

Result Market::unstock(Character& who, const std::string& item, int64_t count) {
	Counts& goods = who.state.market.goods;
	int64_t* there = goods.find(item);
	if (count <= 0 || !there || *there < count) return refuse("좌판에 그만큼 없어.");
	who.inventory.add(item, count);
	if ((*there -= count) == 0) goods.erase(std::string(item));
	return ok();
}

int64_t Market::price_of(const Item& item) { return std::max<int64_t>(1, saturated(static_cast<double>(item.price) * SELL_PERCENT / 100)); }

int64_t Market::booth_value(const CharacterState& state, const Table<Item>& items) {
	double sum = 0;
	for (const auto& [item, count] : goods(state)) sum += std::floor(static_cast<double>(items[item].price) * SELL_PERCENT / 100) * static_cast<double>(count);
	return std::max<int64_t>(0, saturated(sum));
}

Market::Sale Market::serve_customer(Character& who, const Table<Item>& items, int64_t which) {
	Texts ids;
	for (const auto& [item, count] : goods(who.state))
		if (count > 0) ids.push_back(item);
	if (ids.empty()) return {};
	std::sort(ids.begin(), ids.end());
	const std::string id = ids[static_cast<size_t>(positive_mod(which, static_cast<int64_t>(ids.size())))];

	const Sale sale{id, price_of(items[id])};
	Counts& left = who.state.market.goods;
	if (--left[id] == 0) left.erase(id);
	who.wallet.add(sale.gold);
	GearCopies::trim_bag(who);  // the records go with what was sold
	return sale;
}

Counts Market::close(Character& who) {
	const Counts back = std::exchange(who.state.market, {}).goods;
	for (const auto& [item, count] : back) who.inventory.add(item, count);
	return back;
}
