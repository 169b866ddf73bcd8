// Lets one play the whole game with fingers: a stick on the left, looking round on the right, and buttons that do the same
// as keys. It contains no rules.
#pragma once
#include "engine/ui/ui.h"
#include "rules/movement/controls.h"
#include "rules/settings/platform.h"
#include "screens/overlays/touch_buttons.h"

class TouchControls : public Tracked {
public:
	static constexpr int RANK = 500;  // hears what the UI leaves, before the HUD and the body

	TouchControls(Ui& ui, Controls& controls, Platform& platform);

	// Written by the world.
	double skill_wait = 0;  // s until the chosen skill is ready
	double ult_share  = 0;  // charge of the ultimate; 1: ready

	void tick(double seconds);  // each frame; real ones

	Layer& layer;

	void ask(const std::string& text);  // yes or no: sends Y or N. Only with touch controls.
	void close_ask();
	bool shown() const { return layer.visible; }

private:
	enum Group { Main, Build, Top };
	struct Placed {
		Button*                   button;
		const TouchButtons::Disc* disc;
		Group                     group;
		Vec2                      wanted{0, 0};  // where its middle should be, from the group's corner, when there is room for that
		double                    least = 0;     // radius: as large as its neighbours in a row

		Vec2 corner() const { return {1, group == Top ? 0 : 1}; }  // {1, 1}: lower right
	};

	Ui&       _ui;
	Controls& _controls;
	Platform& _platform;
	Panel    *_ring, *_knob, *_more, *_ask;
	Scroll*   _more_list;
	Grid*     _more_grid;
	Element*  _behind_row;  // the room of the upper buttons: the HUD asks where it ends
	Label*    _question;
	std::vector<Placed> _placed;
	Button*   _main[TouchButtons::MAIN] = {};
	std::vector<Button*> _build_row, _top_row;

	std::vector<std::pair<Button*, double>> _arranged;  // what shows, and how large
	double _shown_for = 0;  // s
	int    _stick = NO_POINTER, _look = NO_POINTER;
	Vec2   _centre{0, 0};
	double _scale = 1, _radius = 0;
	Rect   _room;       // free of notches
	bool   _upright = false, _farming = false;

	Button& disc(const TouchButtons::Disc& disc, Group group, const Colour& colour);
	void    build_panels();
	void    lay_out();
	void    place_stick(Vec2 knob);
	void    refresh();
	void    line_up();
	void    show_waiting(Button& button, bool waits);
	void    release_all();
	void    farm(bool on);
	void    press(Event key);
	void    tap(Key key, bool ctrl = false);
	bool    heard(Key key) const;  // does anything in the game react to this key? Only then its button is shown. Always true for Key::None
	bool    hear(const Event& event);
	void    pointer_down(int pointer, Vec2 at);
	void    pointer_move(int pointer, Vec2 at, Vec2 step);
	void    pointer_up(int pointer);
	double  radius(const Placed& placed) const;
	Rect    square(const Placed& placed) const;
	void    arrange();
	void    place_more();
};
