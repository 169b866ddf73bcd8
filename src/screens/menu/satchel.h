// The bag as the player handles it: which thing is in which cell, what the pointer is carrying, and what would be used. It
// follows the inventory by itself, so code that adds or takes things doesn't need to tell it.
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
	int chosen = -1;  // the cell under the pointer

	void press(int index, ItemGrid::Press press);  // picks up, puts, splits
	void forget() { _held = {}, _cells.clear(); }  // another character's bag from now on
	void put_down();                               // what is in the hand goes back into the bag
	void tidy();
	void wear(GearSlot slot);                      // puts on what the pointer carries; when it carries nothing, takes off what is worn in this slot

	std::string target() const;                    // the item that use() would use: what the pointer carries, else the one in the chosen cell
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
