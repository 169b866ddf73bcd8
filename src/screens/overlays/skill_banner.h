// Shows a skill's name across the screen, among strokes in its colour whose shape follows its element. Clicks go through
// it.
#pragma once
#include "core/colour.h"
#include "core/handle.h"

#include <optional>
#include <string>
#include <string_view>

class Canvas;
class Frame;
class Layer;
class Painter;
class Platform;
class Ui;

class SkillBanner : public Tracked {
public:
	SkillBanner(Ui& ui, Frame& frame, const Platform& platform);

	// `element` chooses the shape of the strokes, `tier` their size: both are those of SkillImpact, and tier 0 is a skill
	// that hits nobody. Without `colour` each title gets a colour of its own.
	void play(const std::string& title, const std::string& sub = "", std::optional<Colour> colour = {}, std::string_view element = "", int tier = 1);
	void play_ultimate(const std::string& title, const std::string& sub = "", std::optional<Colour> colour = {});  // charges first
	void set_sub(const std::string& sub);  // sets the line below the skill's name that is being shown
	bool is_playing() const { return _now.has_value(); }

private:
	struct Show {
		std::string      title, sub;
		Colour           hue;
		std::string_view shape;   // of the strokes
		int              tier = 0;
		double           charge = 0, life = 0;  // s; the charge comes first and only with the ultimate
		double           t = 0;   // s since it began, in the game's time: hitstop and slow motion slow it down, too

		bool ult() const { return charge > 0; }
	};

	Frame&              _frame;
	const Platform&     _platform;
	Layer&              _layer;
	Canvas&             _canvas;
	std::optional<Show> _now;

	void begin(Show show);
	void paint(Painter& painter) const;
	void write(Painter& painter, double main) const;
};
