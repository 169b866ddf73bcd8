// What stands on the squares of the map round the player: high fields, healing lakes, wild fields. The floor is built at
// once; everything on it comes in small jobs during the next frames.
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

	// Everything of a site is built except what lives there: plots, travellers and monsters come now. The node is removed
	// when the player is far away.
	Signal<Node&, const MapSite&> dressed;
	Signal<>                      found;    // land for sale, seen for the first time

	void follow(const Vec3& player);  // every 0.8 s
	void tick();                      // every frame: the next jobs
	void visit(const Vec3& player);   // every 0.8 s: healing sites heal, land for sale is found

	void pin_lands();         // fixes the kind of the squares on which the player owns land; call it after loading, buying and selling
	void rebuild(Chunk chunk);  // does nothing when the site isn't built
	void clear();               // everything is built again at the next look
	Node* holder(Chunk chunk) const;  // the node of a square's site; null while it isn't built
	size_t waiting() const { return _jobs.size(); }
	bool   stands_round(const Vec3& player) const;  // true when everything stands that is too near to be seen appearing
	void   finish_round(const Vec3& player);        // builds it at once, behind a loading screen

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
