// Market day on the plaza: eight stalls with their sellers. The player can rent one for the day.
#pragma once
#include "rules/life/market.h"
#include "world/use_key.h"

struct Stage;

class MarketScene : public Tracked {
public:
	explicit MarketScene(Stage& stage);

	void tick(double dt);  // right after the clock

	std::optional<UseOffer> offer() const;
	void                    act();

private:
	Stage&       _stage;
	Handle<Node> _stalls;
	bool         _open     = false;
	double       _customer = Market::CUSTOMER_SEC;  // s until the next customer
	int64_t      _served   = 0;

	int  nearest() const;  // stall, -1 for none
	void open();
	void close();
	void clear();
	void serve();
	void build();
	void build_stall(int slot, bool mine);
	void ask_for(int slot);
};
