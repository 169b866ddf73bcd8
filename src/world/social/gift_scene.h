// Gifts between players: a thing leaves one bag, the other player is asked, and it goes into their bag. When they don't
// take it, it comes back.
#pragma once
#include "rules/social/gifts.h"

struct Stage;

class GiftScene : public Tracked {
public:
	explicit GiftScene(Stage& stage);

	void give(int peer, const std::string& item, int64_t count);
	void tick(double dt);  // each frame

private:
	Stage& _stage;
	Gifts  _gifts;

	void receive(int from, int64_t id, const std::string& item, int64_t count);
	void answer(const Gifts::Offer& offer, bool yes);
	void hand_over(int to, int64_t id, int64_t asked);
	void get(int from, int64_t id, bool given);
	void bring_back(const std::vector<PendingGift>& gifts, const std::string& why);
	std::string name_of(const std::string& item) const;
};
