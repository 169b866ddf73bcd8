// Square cells with things in them: bag, quick slots, worn gear. It draws and reports presses; what a cell means, its
// owner knows.
#pragma once
#include "engine/ui/boxes.h"
#include "models/items/icons.h"

struct ItemCell {
	std::string    name, tag, tip;     // the name shows when there is no picture; the tag stands in the upper left corner
	Icons::Picture icon   = nullptr;
	int64_t        count  = 0;         // shown above 1
	Colour         colour = {0.16, 0.18, 0.22};
	int            grade  = 0;         // from 4 on a ring of its colour
	bool           mark   = false;     // worn, or following
	bool           dim    = false;

	bool empty() const { return !icon && name.empty(); }
	bool operator==(const ItemCell&) const = default;
};

class ItemGrid : public Grid {
public:
	// Mouse: left, middle. Fingers: a tap picks. Keys: Enter, with Shift. Pad: A, X.
	// The right button, Ctrl+Enter and Y only tell what a cell holds.
	enum Press { Pick, Split };

	ItemGrid(Element* parent, int columns, double cell_size = 62);

	void show(std::vector<ItemCell> cells);  // cells that stay keep their place and the focus
	void set_clickable(bool on);             // off: the pointer reaches what lies below
	void set_cell_size(double size);         // px

	int  shown() const;

	// Fingers need larger cells: then fewer stand in a row.
	struct Fit {
		double size;     // px
		int    columns;
		double left;     // px of the room beside them
	};
	static Fit fit(const Ui& ui, double size, int columns, double room);

	bool hides_empty = false;
	bool told_beside = false;  // what a cell holds stands next to them: no tooltip lies over the cells unasked
	std::function<void(int index, Press)> pressed;
	std::function<void(int index)>        chosen;  // the mouse came over it and something is in it, or it got the focus

private:
	class Cell;
	std::vector<Cell*> _cells;
	double             _size;
	bool               _clickable = true;
};
