// Plots of land in the world: earth, posts and a sign, and the house if the plot belongs to the player or to a friend. A
// player who stands on a free plot can buy it there.
#pragma once
#include "core/signal.h"
#include "models/places/blocks.h"
#include "rules/home/realty.h"
#include "world/use_key.h"

#include <map>
#include <set>

struct Stage;

class Plots : public Tracked {
public:
	explicit Plots(Stage& stage);

	struct Here {
		std::string id;
		Vec3        origin{0};  // the lower corner of cell 0, 0, 0

		Vec3 local(const Vec3& at) const { return at - origin; }
	};
	std::optional<Here> own_here() const;  // the player's own plot, when they stand on it or at its edge

	std::optional<UseOffer> offer() const;  // land for sale
	void                    buy();

	// Call these after the rules have changed the blocks of a plot.
	void show(const Here& here, Building::Cell cell);  // one cell
	void renew(const std::string& land);               // builds the whole plot again: it was bought or sold, or got a ready-made house
	// Call it after the blocks `fresh` were added to the plot; `all` are its blocks now. True when the player was in their
	// way and has been moved.
	bool make_room(const Here& here, const Building::Blocks& fresh, const Building::Blocks& all);

	// One of the player's plots has been built again. Whatever grows there must be added to this node, whose origin is the
	// plot's, and which lasts as long as the plot.
	Signal<Node&, const Here&> built;

	struct Friend {
		std::string      owner;
		int              peer = 0;
		Building::Blocks blocks;
	};
	// The plots of other players, by id; call renew() when one is added or removed. If two bought the same before they met, each
	// sees their own, and the friend's after selling it.
	std::map<std::string, Friend> friends;
	void alter(const std::string& land, const Building::Blocks& blocks);  // a friend has built something: changes only the blocks that differ
	void raise();                           // each frame: the next blocks of friends' houses

	std::unique_ptr<Node> ghost(const Building::Block& block) { return _blocks.ghost(block); }
	void guide(std::string_view step);     // a step of the guide toward one's own house was done: find, buy, warp or build

private:
	struct Plot {
		Handle<Node>                        node;
		std::map<std::string, Handle<Node>> blocks;  // by cell
	};

	Stage&                      _stage;
	Blocks                      _blocks;
	std::map<std::string, Plot> _plots;
	std::map<std::string, std::set<std::string>> _rising;  // friends' plots whose houses are still being built up, and the cells that are left

	std::optional<MapSite> site_here() const;
	void  build(Node& holder, const MapSite& site);
	void  lay_ground(Node& plot, bool mine);
	void  put_sign(Node& plot, const std::string& title, const std::string& note);
	void  put_block(Plot& plot, const Building::Placed& block, const Building::Blocks& all);
	void  change(Plot& plot, Building::Cell cell, const Building::Blocks& blocks);
	void  replace(Plot& plot, Building::Cell cell, const Building::Blocks& blocks);  // that cell alone
	void  stand_at_once();
	void  bought(const std::string& land);
};
