#include "world/social/gift_scene.h"

#include "core/text.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/social/prompt.h"
#include "world/stage.h"

GiftScene::GiftScene(Stage& stage) : _stage(stage) {
	Net& net = _stage.net;
	_stage.wishes.gift_requested.connect(*this, [this](int64_t peer, std::string item, int64_t count) { give(int(peer), item, count); });
	net.calls.gift.heard.connect(*this, [this](PeerId from, int64_t id, std::string item, int64_t count) { receive(from, id, item, count); });
	net.calls.gift_back.heard.connect(*this, [this](PeerId from, int64_t id) {
		for (auto& gift : Gifts::close(_stage.character(), id, from)) {
			_stage.game.player.add_item(gift.item, gift.count);
			_stage.toast(fill("선물이 돌아왔다 — %s %d개", name_of(gift.item), gift.count));
		}
	});
	net.calls.gift_taken.heard.connect(*this, &GiftScene::hand_over);
	net.calls.gift_there.heard.connect(*this, [this](PeerId from, int64_t id, int64_t asked) { _stage.net.tell(_stage.net.calls.gift_taken, from, id, asked); });
	net.calls.gift_given.heard.connect(*this, &GiftScene::get);
	net.calls.gifts_void.heard.connect(*this, [this](PeerId from) { _gifts.forget(from); });
	net.left.connect(*this, [this](PeerId id, std::string name) {
		_gifts.forget(id);  // and its questions with it
		bring_back(Gifts::drop(_stage.character(), id), fill("%s 님이 나갔어", name));
	});
	net.status_changed.connect(*this, [this](std::string) {
		if (_stage.net.alone()) _gifts.forget_all();
	});
	_stage.game.player.replaced.connect(*this, [this] {
		for (auto& offer : _gifts.tick_offers(Gifts::WAIT)) _stage.net.tell(_stage.net.calls.gift_back, offer->from, offer->id);  // lets all open offers run out at once and sends them back: they were for the character who was played before
		_stage.net.tell(_stage.net.calls.gifts_void, EVERYBODY);  // the older save has these things in the bag
		bring_back(Gifts::restore(_stage.character(), _stage.game.data.items), "보내다 만 선물");
	});
}

std::string GiftScene::name_of(const std::string& item) const { return _stage.game.data.items.name_of(item); }

void GiftScene::give(int peer, const std::string& item, int64_t count) {
	const Net& net = _stage.net;
	if (!net.peer(peer)) return _stage.toast("그 친구가 지금 없어.");
	if (!net.connected()) return _stage.toast("아직 연결이 안 됐어. 잠깐만!");
	const Gifts::Given given = _gifts.give(_stage.game.player, peer, item, count, _stage.game.data.items);
	if (!given) return _stage.toast(given.reason);
	_stage.net.tell(net.calls.gift, peer, given.id, item, given.count);
	_stage.toast(fill("%s에게 %s %d개를 줬다!", net.name_of(peer), name_of(item), given.count));
}

void GiftScene::bring_back(const std::vector<PendingGift>& gifts, const std::string& why) {
	if (gifts.empty()) return;
	for (auto& gift : gifts) _stage.game.player.add_item(gift.item, gift.count);
	_stage.toast(gifts.size() == 1 ? fill("%s — %s가 돌아왔다.", why, name_of(gifts[0].item)) : fill("%s — 선물 %d개가 돌아왔다.", why, gifts.size()));
}

void GiftScene::receive(int from, int64_t id, const std::string& item, int64_t count) {
	Gifts::Offer offer;
	offer.from = from, offer.id = id, offer.item = item, offer.count = count;
	offer.who  = _stage.net.name_of(from);
	switch (_gifts.receive(std::move(offer), _stage.game.data.items)) {
	case Gifts::Known: return;
	case Gifts::SendBack: return _stage.net.tell(_stage.net.calls.gift_back, from, id);
	case Gifts::Waits: break;
	}
	const Gifts::Offer& waits = *_gifts.offers().back();
	_stage.prompt.ask(waits, {.rank = Prompt::Gift, .text = fill("%s의 선물! %s %d개", waits.who, name_of(item), waits.count), .yes = "받기", .no = "사양"},
	                  [this, &waits](bool yes) { answer(waits, yes); });
}

// The question lives as long as its offer does.
void GiftScene::answer(const Gifts::Offer& offer, bool yes) {
	Net& net   = _stage.net;
	auto taken = _gifts.take(offer);
	if (!yes) {
		net.tell(net.calls.gift_back, taken->from, taken->id);
		return _stage.toast("선물을 사양했다.");
	}
	net.tell(net.calls.gift_taken, taken->from, taken->id, 0);
	_gifts.accept(std::move(taken));
}

// `asked`: when we asked whether they are there; 0: not yet. By the calendar, which goes on while the computer sleeps.
// The record must be gone from the disk first: else our next start would bring the thing back, although the other player has it.
// (A browser's store answers later. But what the game has saved outlives a crash there, too: app/page/files.js.)
void GiftScene::hand_over(int to, int64_t id, int64_t asked) {
	const int64_t now = _stage.game.clock.unix_time();
	if (now - asked > Gifts::FRESH) return _stage.net.tell(_stage.net.calls.gift_there, to, id, now);
	const auto gift  = Gifts::close(_stage.character(), id, to);
	const bool given = !gift.empty() && _stage.session.save(CharacterSession::Sure);
	if (!given) bring_back(gift, "저장을 못 했어");
	_stage.net.tell(_stage.net.calls.gift_given, to, id, given);
}

void GiftScene::get(int from, int64_t id, bool given) {
	const auto gift = _gifts.accepted(from, id);
	if (!gift) return;
	if (!given) return _stage.toast(fill("한발 늦었다 — 선물이 %s에게 돌아갔다.", gift->who));
	_stage.game.player.add_item(gift->item, gift->count);
	_stage.toast(fill("%s %d개를 받았다! 고맙다고 해 보자 (/고마워)", name_of(gift->item), gift->count));
	_stage.sfx.play("levelup");
	_stage.session.save(CharacterSession::Quiet);
}

void GiftScene::tick(double dt) {
	bring_back(Gifts::tick(_stage.character(), dt), "대답이 없네");
	for (auto& late : _gifts.tick_offers(dt)) _stage.net.tell(_stage.net.calls.gift_back, late->from, late->id);
}
