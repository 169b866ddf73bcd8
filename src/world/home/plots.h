// Plots of land: earth, posts and a sign; on one's own, or a friend's, the house that stands there. Who stands before a
// plot that nobody has may buy it on the spot.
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
		Vec3        origin{0};  // the low corner of the cell 0, 0, 0

		Vec3 local(const Vec3& at) const { return at - origin; }
	};
	std::optional<Here> own_here() const;  // one's own land, if one stands on it or at its edge

	std::optional<UseOffer> offer() const;  // land for sale
	void                    buy();

	// After the rules have changed what stands there.
	void show(const Here& here, Building::Cell cell);  // one cell
	void renew(const std::string& land);               // all of it: bought, sold, a whole house
	// After `fresh` has come to `all` that stands there: true when the player was in the way, and moved.
	bool make_room(const Here& here, const Building::Blocks& fresh, const Building::Blocks& all);

	// An own plot stands anew: what grows there goes on this node, at the plot's origin. It lasts as long as the plot.
	Signal<Node&, const Here&> built;

	struct Friend {
		std::string      owner;
		int              peer = 0;
		Building::Blocks blocks;
	};
	std::map<std::string, Friend> friends;  // lands of the other players, by id; say renew() when one comes or goes
	void alter(const std::string& land, const Building::Blocks& blocks);  // a friend has built: what differs follows
	void raise();                           // each frame: the next blocks of friends' houses

	std::unique_ptr<Node> ghost(const Building::Block& block) { return _blocks.ghost(block); }
	void guide(std::string_view step);     // toward a house of one's own: find, buy, warp, build

private:
	struct Plot {
		Handle<Node>                        node;
		std::map<std::string, Handle<Node>> blocks;  // by cell
	};

	Stage&                      _stage;
	Blocks                      _blocks;
	std::map<std::string, Plot> _plots;
	std::map<std::string, std::set<std::string>> _rising;  // friends' lands, and the cells that are still to be changed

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
