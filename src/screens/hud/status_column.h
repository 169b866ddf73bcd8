// The corner that tells how the character stands: name, level, health, errand, skill, blessings, and what just happened.
#pragma once
#include "engine/frame/frame.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/land/world_map.h"
#include "screens/hud/toast_log.h"
#include "sound/sfx.h"

class DungeonLayouts;

// What the HUD looks at.
struct HudLinks {
	Ui&                 ui;
	Game&               game;
	Frame&              frame;
	Icons&              icons;
	Sfx&                sfx;
	const Surroundings& surroundings;
	const WorldMap&     map;
	DungeonLayouts&     dungeons;
};



class StatusColumn : public Panel {
public:
	StatusColumn(Element* parent, const HudLinks& links);

	ToastStack* toasts;

	void refresh();        // after any change to the character
	void refresh_often();  // ten times a second: what runs down
	void place_in(const Rect& frame, Vec2 screen);

	void set_hp(int64_t hp, int64_t hp_max);
	void set_ultimate(double share, bool ready, const std::string& label);
	void set_guard(bool on);
	void set_net_status(const std::string& text);

	double inner_width() const { return _inner; }
	double health() const { return _hp.bar->value; }  // 0..1

private:
	struct TextBar {
		Bar*   bar;
		Label* text;
	};

	HudLinks _links;
	Column*  _stack;
	Label   *_name, *_standing, *_quest, *_skill, *_net, *_guard, *_buffs;
	TextBar  _hp, _exp, _ult;
	Row*     _signs;
	std::string _signs_shown;
	Vec2     _screen{1280, 720};
	double   _inner     = 274;  // px for a text
	bool     _ult_ready = false;

	Label&  add_line(int size, const Colour& colour);
	TextBar add_bar(double height, const Colour& colour, int size);
	void    write(Label& line, const std::string& text);
	void    write_quest();
	void    show_signs();
};
