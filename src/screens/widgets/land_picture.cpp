#include "screens/widgets/land_picture.h"

#include "rules/land/terrain.h"
#include "rules/land/terrain_chunk.h"
#include "rules/sky/season.h"

void LandPicture::look(const Rect& seen, double clock) {
	constexpr double SNOW_MOVED = 1;      // m
	constexpr double IN_HASTE   = 0.006;  // s a frame, while there is nothing to show: at the start, and after a jump
	constexpr double SOON       = 0.08;   // the picture must reach so much beyond what is seen, or a new one is begun, which will be ready in time

	if (_baking && _baking->area.common(seen).empty()) _baking.reset();  // the player has jumped away meanwhile
	if (!_baking) {
		double snow_line = TerrainChunk::snow_line_y(Season::value_now(clock, &Season::Look::snow));
		Rect   wanted{seen.at - seen.size * SOON, seen.size * (1 + 2 * SOON)};
		bool   good = _texture && MapTerrain::still_good(_baked, wanted) && std::abs(snow_line - _snow_line) <= SNOW_MOVED && _levelled == _terrain.flat_count();
		if (good) return;
		_levelled_then = _terrain.flat_count();
		_baking.emplace(MapTerrain::with_rim(seen), _side, snow_line, [this](double x, double z) {
			const double ground = _terrain.height(x, z), water = _terrain.water(x, z);
			return ground < water ? Terrain::WATER_Y - (water - ground) : ground;  // the picture takes everything below the sea's surface for water, so a pond is drawn as deep as it is, but at the height of the sea
		});
	}
	if (!_baking->step(covers(seen) ? _budget : IN_HASTE, _clock)) return;

	auto picture     = std::make_shared<Texture>();
	picture->width   = picture->height = _baking->side;
	picture->rgba    = _baking->pixels();
	picture->mipmaps = false;
	_texture   = std::move(picture);
	_baked     = _baking->area;
	_snow_line = _baking->snow_line;
	_levelled  = _levelled_then;
	_baking.reset();
}

// The middles of the outermost pixels lie on the rim of what was baked.
Rect LandPicture::area() const {
	Vec2 pixel = _baked.size / double(_side - 1);
	return {_baked.at - pixel / 2.0, _baked.size + pixel};
}

Rect LandPicture::part(const Rect& seen) const {
	Rect whole = area();
	return {(seen.at - whole.at) / whole.size, seen.size / whole.size};
}

bool LandPicture::covers(const Rect& seen) const {
	Rect inside = area().common(seen);
	return _texture && inside.size.x >= seen.size.x - 1e-6 && inside.size.y >= seen.size.y - 1e-6;
}
