// Shown while one builds: a strip with ready-made houses and all kinds of blocks. The chosen one is marked and always in
// view.
#pragma once
#include "engine/ui/widgets.h"
#include "screens/menu/desk.h"

class BuildPalette : public Panel {
public:
	BuildPalette(Element* parent, const HudLinks& links);

	void look();  // each frame

private:
	HudLinks             _links;
	Label*               _help;
	Element*             _window;  // what of the strip can be seen
	Row*                 _strip = nullptr;
	std::vector<Button*> _tiles;   // one for each kind of block
	std::string          _picked;
	double               _offset = 0;  // px scrolled to the right
	double               _wide = 0;    // px of the strip that shows

	void build();
	void add_tile(size_t number);
	void mark(size_t number);
	void scroll(double by);
};
