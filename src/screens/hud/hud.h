// What lies over the running game. It shows the character by itself; all else is told to it.
#pragma once
#include "screens/hud/hud_lines.h"

class Hud : public Tracked {
public:
	static constexpr int RANK = 300;  // hears keys after fingers and the speed display, before the body

	explicit Hud(const HudLinks& links);

	void toast(const std::string& text, const std::string& icon = "");
	void refresh();               // the character has changed
	void tick(double seconds);    // each frame
	void cover(bool on);          // a whole screen is up: nothing of us shows, no key reaches us

	StatusColumn* status;
	ChatLine*     chat;
	MissionPanel* mission;
	bool          hands_free() const { return !_covered && !chat->is_open(); }  // for the game

	void set_notice(const std::string& text);  // top middle
	void set_mode(const std::string& text) { _mode->text = text; }  // lower right

	std::string place_name(double x, double z) const;  // "토끼굴 안"

private:
	HudLinks _links;
	Layer&   _layer;
	std::unique_ptr<ChatLine> _chat;
	Panel   *_right, *_notice_plate;
	Label   *_date, *_where, *_help, *_notice, *_mode;
	double   _text_wait = 0, _where_wait = 0, _refresh_wait = 0;  // s
	bool     _covered = false;

	void lay_out();
	Rect safe_area() const;
	void write_place();
	bool hear(const Event& event);
};
