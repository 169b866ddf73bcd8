// Square cells with things in them, for the bag, the quick slots and worn gear. It draws them and reports clicks; its
// owner knows what each cell means.
#pragma once
#include "engine/ui/boxes.h"
#include "models/items/icons.h"

struct ItemCell {
	std::string    name, tag, tip;     // name: written in the cell when there is no picture; tag: in its upper left corner
	Icons::Picture icon   = nullptr;
	int64_t        count  = 0;         // shown above 1
	Colour         colour = {0.16, 0.18, 0.22};
	int            grade  = 0;         // from grade 4 on the cell has a ring in the grade's colour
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

	void show(std::vector<ItemCell> cells);  // cells that are still there keep their place and the focus
	void set_clickable(bool on);             // off: clicks go to whatever is behind the cells
	void set_cell_size(double size);         // px

	int  shown() const;
	Element* first_thing() const;            // the first cell with something in it; without one, the first cell

	// Fingers need larger cells: then fewer stand in a row.
	struct Fit {
		double size;     // px
		int    columns;
		double left;     // px of the room beside them
	};
	static Fit fit(const Ui& ui, double size, int columns, double room);

	bool hides_empty = false;
	bool told_beside = false;  // the owner describes the cell's content beside the grid, so no tooltip appears by itself
	std::function<void(int index, Press)> pressed;
	std::function<void(int index)>        chosen;  // called when the mouse comes over a cell with something in it, or a cell gets the focus

private:
	class Cell;
	std::vector<Cell*> _cells;
	double             _size;
	bool               _clickable = true;
};
