// The ground that is drawn and walked on: squares of it round the player, made a few rows a frame so that walking
// never stalls. Where something handmade stands, the ground is levelled before anybody samples it.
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
	void level_handmade_places();  // village, zones, dungeons; no map site will touch them
	void open();                   // the first squares, at once

	void follow(const Vec3& player);  // twice a second or so: what is missing, what is too far
	void tick();                      // every frame: the next rows
	void build_now(const Vec3& at);   // solid ground under somebody who arrives there in this frame; the rest follows fast

	void level_site(Chunk chunk);     // under the map site of a square, if it has one
	void snow_line(double y);

	bool   meets_the_sea() const { return _far.meets_the_sea(); }  // as far as one sees
	double surface(double x, double z) const;  // what one stands on; the land's own height where nothing is built yet
	bool   ready_at(const Vec3& at) const { return _ground.count(WorldMap::chunk_of(at.x, at.z)) > 0; }
	bool   stands_round(const Vec3& at) const;  // as far as one sees it in detail
	size_t waiting() const { return _queue.size(); }

private:
	Stage&                                      _stage;
	MaterialRef                                 _material;
	int                                         _cells = 48, _rings = 2;
	std::map<Chunk, StaticBody*>                _ground;
	std::vector<Chunk>                          _queue;  // nearest first
	std::map<Chunk, TerrainChunk::Heights>      _sampling;
	double                                      _snow_line = -9999;
	FarLand                                     _far;
	Chunk                                       _here;
	bool                                        _changed = false;  // other squares stand now than the far land leaves out

	void next_rows();
	void build(const TerrainChunk::Heights& heights);
	void build_whole(Chunk chunk);
	void look_far();
	void level_sites_around(Chunk chunk, int rings);
};

// From the village toward each zone, as x and z.
std::vector<Vec2> road_directions(const GameData& data);
