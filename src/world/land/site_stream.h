// What stands on the map's squares round the player: high fields, healing lakes, wild fields. The floor comes at once,
// everything that grows on it in small jobs over the next frames.
#pragma once
#include <map>

#include "core/random.h"
#include "core/signal.h"
#include "rules/land/build_queue.h"
#include "rules/land/world_map.h"
#include "world/land/terrain_stream.h"
#include "world/land/zone_decor.h"

struct Stage;

class SiteStream : public Tracked {
public:
	explicit SiteStream(Stage& stage);

	// The last job of a site: plots, wanderers and monsters move in. The node goes when the player is far away.
	Signal<Node&, const MapSite&> dressed;
	Signal<>                      found;    // land for sale, seen for the first time

	void follow(const Vec3& player);  // every 0.8 s
	void tick();                      // every frame: the next jobs
	void visit(const Vec3& player);   // every 0.8 s: healing sites heal, land for sale is found

	void pin_lands();         // own land keeps its kind; after loading, buying, selling
	void rebuild(Chunk chunk);  // if it stands
	void clear();               // the next look builds them anew
	Node* holder(Chunk chunk) const;  // on which a site stands; null: it doesn't
	size_t waiting() const { return _jobs.size(); }
	bool   stands_round(const Vec3& player) const;  // all that is near enough to be seen coming
	void   finish_round(const Vec3& player);        // at once, behind a loading screen

private:
	Stage&                 _stage;
	std::map<Chunk, Node*> _sites;
	BuildQueue             _jobs;

	void build(Chunk chunk);
	void remove(Chunk chunk);
	void build_high_field(Node& holder, const MapSite& site);
	void build_healing(Node& holder, const MapSite& site);
	void add_decor(Node& holder, const MapSite& site, std::span<const DecorRow> rows, double radius);
	void build_wild(Node& holder, const MapSite& site);
	void later(const MapSite& site, std::function<void()> job);
};
