// The large map: land, grid, places with their names, and the way to a destination. It can be dragged, pinched, turned
// with the wheel, or moved with a gamepad's right stick and triggers. A click that doesn't drag chooses the place under
// it.
#pragma once
#include "engine/ui/ui.h"
#include "rules/travel/map_sheet.h"
#include "screens/menu/desk.h"
#include "screens/widgets/land_picture.h"

#include <optional>

class MapView : public Element {
public:
	MapView(Element* parent, const Desk& desk, std::vector<MapPlace> places);

	const std::vector<MapPlace> places;
	std::optional<MapPlace>     picked;  // of kind Empty where there is nothing

	void zoom_step(bool closer);
	void reset_view();                 // to the player
	void show(const MapPlace& place);  // picks it

protected:
	void arrange() override;
	void paint(Painter& painter) override;
	bool hear(const Event& event) override;

private:
	struct Finger {
		int  pointer;
		Vec2 at;
	};
	struct Name {
		std::vector<std::string> lines;  // from the bare name to all there is to tell
		MapNames::Wish           wish;
		MapNames::Spot           spot;
		Colour                   ink;
	};

	const Desk&         _desk;
	LandPicture         _land;
	MapSheet            _sheet;
	MapSheet            _named_for;  // the sheet for which the names have found their places
	std::vector<Name>   _names;      // one for each place, and the last one for the destination
	Vec2                _flag{0};    // m: where the flag was when the names were placed
	int                 _crowded_out = 0;
	std::vector<Finger> _fingers;
	double              _moved   = 0;  // px that the fingers have moved since the first one came down
	bool                _pinched = false;

	Vec2 me() const;
	Name name_of(const MapPlace& place) const;
	void tick();
	void drag(const Event& event);
	void pick(Vec2 at);
	double reach_of_lakes(size_t count) const;  // m
	Name name_of_goal() const;
	void find_room_for_names();
	Rect room_for_names(bool notice) const;

	double bar() const;        // px: the height of a legend's line
	double head() const;
	std::string scale_text() const;
	bool   fits_behind(double left, const std::string& text) const;
	std::vector<std::string> help() const;
	double grid_step() const;  // m
	void   paint_land(Painter& painter);
	void   paint_grid(Painter& painter);
	void   paint_places(Painter& painter);
	void   paint_names(Painter& painter);
	void   paint_way(Painter& painter);
	void   paint_picked(Painter& painter);
	void   paint_legend(Painter& painter);
};
