// The bag as one handles it: what lies in which cell, what is in the hand, and what one would use. It follows the
// inventory by itself, so whatever adds or takes things needn't know it.
#pragma once
#include "rules/gear/item_slots.h"
#include "screens/menu/desk.h"
#include "screens/widgets/item_grid.h"

class Satchel {
public:
	explicit Satchel(const HudLinks& links) : _links(links) {}

	void look();  // ten times a second, and before each press
	const ItemSlots::Layout& cells() const { return _cells; }
	const BagSlot&           held() const { return _held; }
	int chosen = -1;  // the cell that one points at

	void press(int index, ItemGrid::Press press);  // picks up, puts, splits
	void forget() { _held = {}, _cells.clear(); }  // another character's bag from now on
	void put_down();                               // what is in the hand goes back into the bag
	void tidy();
	void wear(GearSlot slot);                      // puts on what is in the hand, else takes off what is worn there

	std::string target() const;                    // what use() would use: what is in the hand, else the chosen cell's
	void        use();

	std::vector<ItemCell> quick_cells() const, bag_cells() const, worn_cells() const;  // worn: seven slots, then the pet

private:
	HudLinks          _links;
	ItemSlots::Layout _cells;
	Inventory         _seen;   // the inventory that the cells were fitted to
	BagSlot           _held;

	void keep();
	void tell_use(const struct ItemUse& used);
	ItemCell cell_of(const BagSlot& slot) const;
	void show_choice(ItemCell& cell, const std::string& id) const;
};
