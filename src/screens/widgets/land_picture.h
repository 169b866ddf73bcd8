// A picture of the land from above, for the maps. When the map shows another part, a new picture is made, a little each
// frame; until it is ready, the old one is shown at its right place.
#pragma once
#include "engine/scene/texture.h"
#include "rules/travel/map_terrain.h"

#include <memory>
#include <optional>

class Terrain;

class LandPicture {
public:
	LandPicture(const Terrain& terrain, const WallClock& clock, int side, double budget)  // px; s a frame
		: _terrain(terrain), _clock(clock), _side(side), _budget(budget) {}

	void look(const Rect& seen, double clock);  // each frame; x and z in m, and the game time, which brings the snow

	const std::shared_ptr<const Texture>& texture() const { return _texture; }  // null until the first is ready
	Rect area() const;                        // m that the whole texture covers
	Rect part(const Rect& seen) const;        // of the texture, 0..1
	bool covers(const Rect& seen) const;

private:
	const Terrain&   _terrain;
	const WallClock& _clock;
	int              _side;
	double           _budget;

	std::optional<MapTerrain::Baking> _baking;
	size_t                            _levelled = 0, _levelled_then = 0;  // how many flats the land had for the picture that is shown, and for the one that is being made
	std::shared_ptr<const Texture>    _texture;
	Rect                              _baked;
	double                            _snow_line = 0;
};
