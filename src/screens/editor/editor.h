// The workshop, in which the game's content can be changed while the game runs. It has three columns: the kinds of
// content, the records of a kind, and the form of one record. On a small screen it shows one after the other.
#pragma once
#include "core/signal.h"
#include "engine/ui/widgets.h"
#include "rules/content/entry_form.h"

class EntryList;
class Frame;
class Platform;

class Editor : public Tracked {
public:
	static constexpr int RANK = 600;  // its rank among listeners to keys: it hears them before the game does

	Editor(Ui& ui, Frame& frame, GameData& data, Platform& platform);
	~Editor();

	Signal<bool> toggled;  // open

	bool is_open() const { return _layer->visible; }
	void toggle() { is_open() ? close() : open(); }
	void open();
	void close();

private:
	enum Page { Kinds, Entries, Form, PAGES };

	Ui&             _ui;
	Frame&          _frame;
	GameData&       _data;
	Platform&       _platform;
	EntryForm       _form;
	Layer*          _layer;

	bool            _wide = true;
	Page            _page = Kinds;        // the column that a small screen shows
	Element*        _pages[PAGES] = {};
	std::vector<Button*> _kinds;          // one for each of KINDS_SHOWN
	EntryList*      _list    = nullptr;
	Label*          _title   = nullptr;
	Scroll*         _fields  = nullptr;
	Scroll*         _told    = nullptr;   // round the message, which may be long
	Label*          _message = nullptr;
	Button*         _back    = nullptr;
	Label*          _help    = nullptr;
	std::vector<Button*> _buttons;

	void build();
	void build_columns(Element& room);
	void build_foot(Element& column);
	void go_to(Page page);
	void turn_to(Kind kind);
	void show(const std::string& id);
	void show_form();
	void say(const EntryForm::Answer& answer);
	void ask(const std::string& question, std::function<void()> yes);
	void leave(std::function<void()> then);  // the record that is shown
	Layer* above() const;
	void uncover();
	void save();
	void act(size_t button);
	bool hear(const Event& event);
	void focus_first();
	void hop(int by);  // with a pad: to the next column, and to the buttons
};
