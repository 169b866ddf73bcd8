// The corner that tells how the character is: name, level, health, quest, skill, blessings, and the latest messages.
#pragma once
#include "screens/hud/toast_log.h"
#include "screens/menu/desk.h"

class StatusColumn : public Panel {
public:
	StatusColumn(Element* parent, const HudLinks& links);

	ToastStack* toasts;

	void look();  // each frame
	void show_news(bool on);  // off: its messages are shown elsewhere
	void place_in(const Rect& frame, Vec2 screen, double lowest);  // lowest: px to which its messages may reach down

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
	double   _inner     = 274, _news_tall = 1e9;  // px for a text, and for the toasts
	int      _largest   = 99;                     // px: when the quest's text had to be made smaller, the lines below it are made as small
	bool     _ult_ready = false, _has_news = true;

	Label&  add_line(const Colour& colour);
	TextBar add_bar(double height, const Colour& colour, int size);
	void    write(Label& line, const std::string& text);
	void    write(Label& line, const std::string& text, int size);  // a line below the quest
	void    write_name();
	void    write_bars();
	void    write_quest();
	void    write_skill();
	void    show_signs();
	void    pulse(Bar& bar);
};
