// The name of a skill across the screen, among strokes in its colour; their shape follows its element.
// It lets every click and touch through.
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

	// `tier` of SkillImpact: 0 for a blow into the air. Without a colour it takes the one of its name.
	void play(const std::string& title, const std::string& sub = "", std::optional<Colour> colour = {}, std::string_view element = "", int tier = 1);
	void play_ultimate(const std::string& title, const std::string& sub = "", std::optional<Colour> colour = {});  // charges first
	void set_sub(const std::string& sub);  // of the one on the screen
	bool is_playing() const { return _now.has_value(); }

private:
	struct Show {
		std::string      title, sub;
		Colour           hue;
		std::string_view shape;   // of the strokes
		int              tier = 0;
		double           charge = 0, life = 0;  // s; the charge comes first and only with the ultimate
		double           t = 0;   // s, scaled: hitstop and slow motion hold it, too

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
