// What lies over the running game. It looks at the character and its surroundings by itself; it is told only what
// neither of them knows. Windows are opened with `hud.windows.open(shop_window(hud.desk))`.
#pragma once
#include "core/handle.h"
#include "screens/menu/window_panel.h"

#include <vector>

class  ChatLine;
struct Destination;

class Hud : public Tracked {
public:
	static constexpr int RANK = 300;  // hears keys after fingers and the speed display, before the body

	explicit Hud(const HudLinks& links);
	~Hud();

	WindowPanel& windows;
	const Desk&  desk;
	ChatLine&    chat;
	bool         hands_free() const;  // for the game: no window and no text line needs them

	void toast(const std::string& text, const std::string& icon = "");
	void set_notice(const std::string& text, bool warns = false);  // top middle
	void set_mode(const std::string& text);                   // lower right
	void set_mission(const std::vector<std::string>& lines);  // none: nothing to do
	void set_destination(const Destination& place);           // without a name: no way is shown
	void show_quest_popup(const std::string& text);           // ScreenGuide::quest_line
	void step_map();                                          // how far the small map reaches
	double turn_wheel(int slot, const std::string& prize);    // s until it stands still there; 0 when nobody sees it
	void make_room(double px);                                // at the top, for the bars of a duel; nobody looks at maps then
	void note_combat();                                       // the mission steps aside for a while

	void tick(double seconds);  // each frame
	void cover(bool on);        // a whole screen is up: nothing of us shows, no key reaches us

	std::string place_name(double x, double z) const;  // "토끼굴 안"

private:
	struct Inside;
	std::unique_ptr<Inside> _in;

	explicit Hud(std::unique_ptr<Inside> in);
};
