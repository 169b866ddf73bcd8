// What blows do to the screen: red flashes, arcs that show where a blow came from, edges that darken with great blows and
// turn red when little health is left, and the words over a dead player.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Canvas;
class Frame;
class Painter;
class Platform;
class Player;
class Ui;
struct Texture;

// The arcs round the middle of the screen. Angles are radians, 0 ahead, growing to the right.
struct HitArcs {
	struct Arc {
		double angle, at;  // at: s
	};
	std::vector<Arc> arcs;

	void          add(double angle, double now);  // replaces an arc that points in nearly the same direction
	static double alpha(double age);              // 0 when it is over
	static double angle(const Vec3& player, const Vec3& attacker, double camera_yaw);
};

class HitSigns : public Tracked {
public:
	HitSigns(Ui& ui, Frame& frame, const Platform& platform, const Player& who);

	void damage_flash(double severity = 0.5);    // 0..1
	void show_hit_from(double angle);            // as HitArcs::angle
	void impact_vignette(std::string_view kind); // "skill", "ult" or "boss"; a weaker one never ends a stronger one early
	void show_dead(const std::string& text);     // "" when the player is alive again

	double dark_edge() const;  // for post-processing: it costs nothing there, while a picture over the whole screen costs a lot

private:
	Frame&          _frame;
	const Platform& _platform;
	const Player&   _who;
	Canvas&         _canvas;
	std::shared_ptr<const Texture> _rim, _edge;

	HitArcs     _from;
	double      _flash = 0, _flash_at = -9;  // how strong the flash was at first, and when it began
	std::string _pulse, _dead;
	double      _pulse_at = -9;

	double now() const;  // real s
	void   paint(Painter& painter);
	void   paint_arcs(Painter& painter, Vec2 size, double now) const;
};
