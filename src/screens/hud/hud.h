// Everything that lies over the running game. It reads the character and its surroundings by itself, and is told only what
// those two don't know. Open a window with `hud.windows.open(shop_window(hud.desk))`.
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
	bool         hands_free() const;  // true when neither a window nor a text field needs the player's hands

	void toast(const std::string& text, const std::string& icon = "");
	void set_notice(const std::string& text, bool warns = false);  // top middle
	std::string notice() const;                               // what can be read there now: a window may cover it
	void set_mode(const std::string& text);                   // lower right
	void set_mission(const std::vector<std::string>& lines);  // none: nothing to do
	void set_destination(const Destination& place);           // without a name: no way is shown
	void show_quest_popup(const std::string& text);           // ScreenGuide::quest_line
	void step_map();                                          // how far the small map reaches
	double turn_wheel(int slot, const std::string& prize);    // starts the daily wheel and returns in how many seconds it will stop; 0 when nobody sees it
	void make_room(double px);                                // leaves room at the top for the bars of a duel; the maps are hidden meanwhile
	void note_combat();                                       // the mission steps aside for a while

	void tick(double seconds);  // each frame
	void cover(bool on);        // another screen covers the whole window: nothing of the HUD is shown, and it hears no keys

	std::string place_name(double x, double z) const;  // "토끼굴 안"

private:
	struct Inside;
	std::unique_ptr<Inside> _in;

	explicit Hud(std::unique_ptr<Inside> in);
};
