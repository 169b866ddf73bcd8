// The ground that one sees and walks on, in squares round the player. It is made some rows each frame, so that walking
// never makes a frame long. Round villages, dungeons and the like the land must be levelled before its height is first
// used.
#pragma once
#include <map>
#include <vector>

#include "engine/scene/bodies.h"
#include "rules/content/game_data.h"
#include "rules/land/terrain_chunk.h"
#include "rules/land/world_map.h"
#include "world/land/far_land.h"

struct Stage;

class TerrainStream {
public:
	explicit TerrainStream(Stage& stage) : _stage(stage), _far(stage) {}

	// At boot, in this order.
	void level_handmade_places();  // levels the land under the village, hunting zones and dungeons, and keeps the map's own sites away from them
	void open();                   // makes the first squares at once

	void follow(const Vec3& player);  // call it about twice a second: builds squares that are missing and removes those that are too far away
	void tick();                      // call it every frame: makes the next rows
	void build_now(const Vec3& at);   // builds the ground under somebody who arrives there in this frame; the squares around it follow soon

	void level_site(Chunk chunk);     // levels the ground of a square's site, if there is one
	void snow_line(double y);

	bool   meets_the_sea() const { return _far.meets_the_sea(); }  // true when the sea can be seen from here
	double surface(double x, double z) const;  // the height on which one stands; where no ground is built yet, the land's own height
	bool   ready_at(const Vec3& at) const { return _ground.count(WorldMap::chunk_of(at.x, at.z)) > 0; }
	bool   stands_round(const Vec3& at) const;  // is everything built that one sees in detail?
	size_t waiting() const { return _queue.size() + _bare.size(); }

private:
	Stage&                                      _stage;
	MaterialRef                                 _material;
	int                                         _cells = 48, _rings = 2;
	std::map<Chunk, StaticBody*>                _ground;
	std::vector<Chunk>                          _queue;  // nearest first
	std::map<Chunk, TerrainChunk::Heights>      _sampling;
	std::vector<TerrainChunk::Heights>          _bare;   // one can stand on these squares, but they aren't drawn yet
	double                                      _snow_line = -9999;
	FarLand                                     _far;
	Chunk                                       _here;
	bool                                        _changed = false;  // the squares that are built have changed, so the far land must be cut anew

	void next_rows();
	void build(TerrainChunk::Heights heights);  // what carries feet
	void build_whole(Chunk chunk);
	void draw_next();                           // what one sees of it
	bool drawn(Chunk chunk) const;
	void look_far();
	void level_sites_around(Chunk chunk, int rings);
};

// From the village toward each zone, as x and z.
std::vector<Vec2> road_directions(const GameData& data);
