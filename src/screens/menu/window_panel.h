// The panel in which every window is shown. At most one window is open: the next one replaces it.
#pragma once
#include "core/handle.h"
#include "core/rect.h"
#include "core/signal.h"
#include "screens/menu/desk.h"
#include "screens/menu/page.h"

#include <memory>

class  Layer;
struct Event;

class WindowPanel : public Tracked {
public:
	WindowPanel(Layer& layer, const HudLinks& links);
	~WindowPanel();

	void open(Page page);
	void close();
	bool is_open() const;
	// Asks before something is lost or paid, in place of the open window, which doesn't come back. The focus begins at no. The
	// question is closed before `on_yes` runs.
	void confirm(const std::string& question, const std::string& yes, std::function<void()> on_yes);

	Signal<bool> toggled;  // whether a window is open now; also sent, with true, when one window replaces another

	const std::string& title() const;  // "" when closed
	void               refresh();      // now, not only within a tenth of a second
	void               to_top();

	// ---- for the HUD
	void tick(double seconds);
	void place(const Rect& rect);
	Vec2 pointed_at() const;   // where the pointer is; for a player with keys, the corner of the focused element
	bool hear(const Event& event);  // what the UI left: Escape, buttons of the pad, the first arrow key

private:
	struct Inside;
	std::unique_ptr<Inside> _in;
	void hide();   // like close(), but one may still come back to the windows before
	void press(const Page::Row& row);
	void enter();  // in the text field
};
