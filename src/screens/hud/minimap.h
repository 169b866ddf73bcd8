// The small round map in the corner: the land around the player with north at the top, and dots for people and monsters. A
// place outside of it is shown as an arrow at its edge.
#pragma once
#include "rules/character/surroundings.h"
#include "screens/menu/desk.h"
#include "screens/widgets/land_picture.h"

#include "engine/ui/ui.h"

class Minimap : public Element {
public:
	Minimap(Element* parent, const HudLinks& links, const WindowMemory& memory);

	void        look(double seconds);  // each frame
	std::string step_range();          // "지도 240m까지"

protected:
	void paint(Painter& painter) override;

private:
	struct Place {
		Vec2   at;          // m
		double radius = 0;  // m; 0: shown only as an arrow
		Colour colour;
	};

	HudLinks            _links;
	const WindowMemory& _memory;
	LandPicture         _land;
	double              _range = 120;  // m, on open land
	double              _wait  = 0;    // s until the next look at the places
	std::vector<Place>  _places;
	Label&              _range_line;

	Vec2 me() const;
	Rect seen() const;
	double range() const;              // m from the middle to the rim
	void note_places();
	void paint_hall(Painter& painter, const Surroundings::Hall& hall);
	void paint_places(Painter& painter);
	void paint_beings(Painter& painter);
	void paint_marks(Painter& painter);
	void paint_rim(Painter& painter);

	std::optional<Vec2> spot(Vec2 at) const;  // px from the middle of the map; none when the place is outside
	void arrow(Painter& painter, Vec2 at, const Colour& colour);
	std::string range_text() const;
};
