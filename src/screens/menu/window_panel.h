// The one panel in which every window appears. At most one is open: the next takes the place of the last.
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
	// Takes the place of what is open and doesn't bring it back. It is closed before `on_yes` runs.
	void confirm(const std::string& question, const std::string& yes, std::function<void()> on_yes);

	Signal<bool> toggled;  // open; true also when one window takes the place of another

	const std::string& title() const;  // "" when closed
	void               refresh();      // now, not only within a tenth of a second
	void               to_top();

	// ---- for the HUD
	void tick(double seconds);
	void place(const Rect& rect);
	Vec2 pointed_at() const;   // the pointer, or the corner of what has the focus when one plays with keys
	bool hear(const Event& event);  // what the UI left: Escape, buttons of the pad, the first arrow key

private:
	struct Inside;
	std::unique_ptr<Inside> _in;
};
