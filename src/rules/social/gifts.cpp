#include "rules/social/gifts.h"

#include "rules/gear/gear_copies.h"

#include <algorithm>
#include <functional>

namespace {

std::vector<PendingGift> take_if(CharacterState& state, const std::function<bool(const std::string& id, PendingGift& gift)>& goes) {
	OrderedMap<PendingGift>  stay;
	std::vector<PendingGift> gone;
	for (auto& [id, gift] : state.gift_pending) {
		if (goes(id, gift)) gone.push_back(gift);
		else stay[id] = gift;
	}
	if (!gone.empty()) state.gift_pending = std::move(stay);
	return gone;
}

}  // namespace

int64_t Gifts::spare(const Character& who, std::string_view item) {
	return std::max<int64_t>(0, who.inventory.count(item) - int64_t(GearCopies::bag_entries(who.state, item).size()));
}

Gifts::Given Gifts::give(Character& who, int peer, const std::string& item, int64_t count, const Table<Item>& items) {
	count = std::clamp<int64_t>(count, 1, MOST);
	if (trim(item).empty()) return {refuse("뭘 줄지 골라야 해.")};
	if (!items.has(item)) return {refuse("그건 줄 수 없는 물건이야.")};
	if (who.inventory.count(item) < count) return {refuse("그만큼 안 갖고 있어.")};
	if (spare(who, item) < count) return {refuse("강화했거나 쓰던 건 줄 수 없어.")};

	who.inventory.take(item, count);
	who.state.gift_pending[std::to_string(++_last)] = {peer, item, count, WAIT_GIVER};
	return {ok(), _last, count};
}

std::vector<PendingGift> Gifts::close(CharacterState& state, int64_t id, int peer) {
	return take_if(state, [name = std::to_string(id), peer](auto& key, auto& gift) { return key == name && gift.peer == peer; });
}

std::vector<PendingGift> Gifts::tick(CharacterState& state, double dt) {
	return take_if(state, [dt](auto&, auto& gift) { return (gift.left -= dt) <= 0; });
}

std::vector<PendingGift> Gifts::drop(CharacterState& state, int peer) {
	return take_if(state, [peer](auto&, auto& gift) { return peer == 0 || gift.peer == peer; });
}

std::vector<PendingGift> Gifts::restore(CharacterState& state, const Table<Item>& items) {
	auto gifts = drop(state);
	std::erase_if(gifts, [&](auto& gift) { return gift.count <= 0 || !items.has(gift.item); });
	for (auto& gift : gifts) gift.count = std::min(gift.count, MOST);
	return gifts;
}

Gifts::Heard Gifts::receive(Offer offer, const Table<Item>& items) {
	auto& seen = _seen[offer.from];
	if (!seen.insert(offer.id).second) return Known;
	if (seen.size() > SEEN) seen.erase(seen.begin());

	const auto waiting = std::count_if(_offers.begin(), _offers.end(), [&](auto& other) { return other->from == offer.from; });
	if (!items.has(offer.item) || size_t(waiting) >= QUEUE) return SendBack;
	offer.count = std::clamp<int64_t>(offer.count, 1, MOST);
	offer.left  = WAIT;
	_offers.push_back(std::make_unique<Offer>(std::move(offer)));
	return Waits;
}

std::unique_ptr<Gifts::Offer> Gifts::take(const Offer& offer) {
	for (auto at = _offers.begin(); at != _offers.end(); ++at) {
		if (at->get() != &offer) continue;
		auto taken = std::move(*at);
		_offers.erase(at);
		return taken;
	}
	return nullptr;
}

void Gifts::accept(std::unique_ptr<Offer> offer) {
	const std::pair whose{offer->from, offer->id};
	_accepted[whose] = std::move(offer);
}

std::unique_ptr<Gifts::Offer> Gifts::accepted(int from, int64_t id) {
	auto found = _accepted.extract(std::pair{from, id});
	return found ? std::move(found.mapped()) : nullptr;
}

std::vector<std::unique_ptr<Gifts::Offer>> Gifts::tick_offers(double dt) {
	std::vector<std::unique_ptr<Offer>> late;
	for (auto& offer : _offers)
		if ((offer->left -= dt) <= 0) late.push_back(std::move(offer));
	std::erase(_offers, nullptr);
	return late;
}

void Gifts::forget(int peer) {
	_seen.erase(peer);
	std::erase_if(_offers, [peer](auto& offer) { return offer->from == peer; });
}

void Gifts::forget_all() { _offers.clear(), _accepted.clear(), _seen.clear(); }
