#include "rules/life/shop.h"
#include <algorithm>
#include "core/geometry.h"
#include "rules/gear/gear_copies.h"

static int64_t times(int64_t price, int64_t count) { return saturated(static_cast<double>(price) * static_cast<double>(count)); }

std::vector<const Item*> Shop::stock(const Table<Item>& items) {
	std::vector<const Item*> goods;
	for (const Item& item : items)
		if (item.shop) goods.push_back(&item);
	std::stable_sort(goods.begin(), goods.end(), [](const Item* a, const Item* b) { return a->price < b->price; });
	return goods;
}

int64_t Shop::sell_price(const Item& item) { return std::max<int64_t>(1, times(item.price, SELL_PERCENT) / 100); }

Shop::Deal Shop::buy(Character& who, const Item& item, int64_t count) {
	if (item.paid) return {refuse("그건 안 팔아. 어른의 사정이야.")};
	if (!item.shop) return {refuse("그건 안 파네.")};
	if (count <= 0) return {refuse("몇 개를 달라는 건가.")};
	const int64_t cost = times(std::max<int64_t>(0, item.price), count);
	if (who.wallet.gold < cost) return {refuse("골드가 %d 부족하네.", cost - who.wallet.gold)};

	who.wallet.add(-cost);
	who.inventory.add(item.id, count);
	return {ok(), cost};
}

Shop::Deal Shop::sell(Character& who, const Item& item, int64_t count) {
	if (count <= 0 || who.inventory.count(item.id) < count) return {refuse("그만큼 없는데?")};
	const int64_t gain = times(sell_price(item), count);
	who.wallet.add(gain);
	return {ok(), gain, who.take(item.id, count)};
}

Result Shop::buy_back(Character& who, const Sale& sale) {
	if (sale.item.empty() || sale.count <= 0) return refuse("되살 것이 없네.");
	if (who.wallet.gold < sale.gold) return refuse("받은 돈을 벌써 써 버렸어. 되살 수가 없네.");
	who.wallet.add(-sale.gold);
	who.inventory.add(sale.item, sale.count);
	for (auto& copy : sale.copies) GearCopies::push_bag(who.state, sale.item, copy);
	return ok();
}
