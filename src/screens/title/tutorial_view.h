// What a new character sees first: the page for the name, the page with the controls, and the chief's lines. It contains
// no rules; the player's answers are sent as signals.
#pragma once
#include "core/signal.h"
#include "engine/ui/ui.h"

class Platform;

class TutorialView : public Tracked {
public:
	TutorialView(Ui& ui, Platform& platform);
	~TutorialView();

	void show_name_step(std::string_view suggestion = "");  // a free name that only needs confirming
	void show_name_error(std::string_view reason, std::string_view suggestion = "");
	void show_controls(const std::vector<std::string>& lines);
	void hide_panel();
	bool is_showing() const { return _panel->visible; }

	void show_line(std::string_view text);  // a line of the chief's; it stays until the player goes on
	void hide_dialog();
	void step_aside(bool yes) { _dialog->visible = _waiting && !yes; }  // hides the chief's line while a window is open

	Signal<std::string> name_confirmed;
	Signal<>            controls_done, line_requested;

private:
	Ui&       _ui;
	Platform& _platform;
	Layer*    _layer;
	Panel*    _panel;
	Scroll*   _page;
	Panel*    _dialog;
	Label*    _line;
	Field*    _name  = nullptr;  // only on the name page
	Label*    _error = nullptr;
	bool      _controls = false, _waiting = false;

	void place();
	bool hear(const Event& event);
	void open_page(std::string_view title);
	void confirm_name();
};
