// The living sky: sun, stars, moon, clouds and distant hills follow the clock and the player; leaves, ground and
// weather follow the season; the lamps come on at dusk.
#pragma once
#include <optional>
#include <vector>

#include "core/signal.h"
#include "engine/scene/things.h"
#include "rules/sky/season.h"
#include "world/land/zone_air.h"
#include "world/sky/environment.h"

struct Stage;

class SkyScene : public Tracked {
public:
	SkyScene(Stage& stage, WorldEnvironment& environment);

	Signal<Season::Id> season_came;  // a new season has begun; isn't sent for the season of a loaded character

	void build();
	void tick();                  // every frame
	void tick_season(double dt);  // twice a second
	void repaint();               // paints the sky now, because the brightness setting has changed
	void roof(double share);      // 0 under the sky .. 1 deep inside a dungeon, where little of its light comes

	void   add_night_light(Node& node);                       // shown from dusk to dawn
	// By day the shining parts of this building hardly glow. They must have materials of their own, or other buildings
	// would change, too. `late`, 0..1: how long after the first lights these go on.
	void   glow_at_night(Node& built, double late = 0);
	void   show_daylight(const MaterialRef& pane);             // as bright as the sky behind it, dark at night
	void   tint_with_season(Node& ground, double share);     // `share`: how far the ground takes on the season's colour; in winter it is also covered with snow
	void   bloom_in_spring(Node& tree);                       // a cherry tree
	bool   is_night() const;
	bool   is_eclipse() const;
	double snow_line() const;

private:
	struct Tinted {
		Handle<MeshNode> surface;
		Colour           own;
		double           share;
	};

	Stage&            _stage;
	WorldEnvironment& _air;

	BatchNode*             _stars  = nullptr;
	MeshNode*              _moon   = nullptr;
	MeshNode*              _clouds = nullptr;  // a dome; in light graphics cards instead
	Node*                  _cards  = nullptr;
	Node*                  _hills  = nullptr;
	double                 _far    = 0;        // of stars and moon
	Handle<EmitterNode>    _weather;
	int                    _most_flakes = 0;

	struct Lamp {  // or the pool of light below it
		Handle<Node> node;
		MaterialRef  pool = nullptr;
		double       full = 0;  // its strength in the dark

		void burn(bool on, double share);
	};
	std::vector<Lamp>         _lamps;
	bool                      _lamps_on = true;
	double                    _lamps_share = 1;
	struct Glow {
		std::weak_ptr<Material> of;
		double                  energy, late;  // late: how long after the first lights these go on, 0..1
	};
	std::vector<Glow>         _glows;
	std::vector<std::weak_ptr<Material>> _panes;
	std::vector<Tinted>       _tinted, _cherries;

	double                    _painted_t = -1, _roof = 0;
	ZoneAir                   _zone;
	std::optional<Season::Id> _season;
	Colour                    _leaves{0, 0, 0, 0};
	double                    _season_wait = 0;

	void build_stars();
	void build_cloud_dome();
	void build_cloud_cards();
	void build_hills();
	void follow_player(double t);

	struct Moment;  // what the hour, the rain and the snow make of the sky
	Moment moment(double t) const;
	void paint(double t);
	void paint_clouds(const Moment& now);
	void paint_hills(const Moment& now);
	void paint_sun(const Moment& now);
	void paint_air(const Moment& now);
	void expose(const Moment& now);
	void dim_under_roof();
	void mix_in_rain(const Moment& now);
	void mix_in_zone(double lit);
	void paint_stars(const Moment& now);
	void paint_windows(const Moment& now);
	void switch_lamps(const Moment& now);

	void tint_season();
	void start_weather(Season::Id season);
	void tick_weather();
	double rain() const;  // 0..1
};
