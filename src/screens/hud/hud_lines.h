// Lines of text that other code fills: chat, mission, notice, mode.
#pragma once
#include "screens/hud/status_column.h"

// What was said, and the line to say something oneself.
class ChatLine : public Tracked {
public:
	ChatLine(Layer& layer, const HudLinks& links);

	Signal<bool> opened;  // false: closed

	bool is_open() const { return _field->visible; }
	void open();
	void close();
	void look();  // call it each frame: after some time without new lines the chat fades, until somebody writes again
	void show_log(bool on) { _log->visible = on; }
	void place(const Rect& log, const Rect& field);

private:
	static constexpr size_t LINES = 6;
	static constexpr double QUIET = 30, FADE = 2;  // s

	HudLinks _links;
	Label*   _log;
	Field*   _field;
	Button*  _close;
	Vec2     _room{0, 0};
	double   _said_at = 0;
	std::vector<std::string> _said;  // the last lines

	void submit();
	void write();
};

// A short list of what to do next. It is hidden during fights and talks.
class MissionPanel : public Panel {
public:
	static constexpr double COMBAT_HIDE = 4;  // s

	MissionPanel(Element* parent, const HudLinks& links);

	void   set(const std::vector<std::string>& lines);  // none: nothing to do
	void   note_combat();
	bool   should_show() const;
	double wanted_height() const;
	double wanted_width() const;

private:
	HudLinks _links;
	Label*   _text;
	double   _quiet_until = 0;
};
