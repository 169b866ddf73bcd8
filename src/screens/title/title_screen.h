// The title before a picture of the village: play on, begin anew, set up the device.
#pragma once
#include "screens/title/slot_list.h"
#include "screens/title/title_board.h"

class Net;
class Platform;
class Servers;
class TitleNetwork;

class TitleScreen : public Tracked {
public:
	TitleScreen(Ui& ui, Game& game, Net& net, Servers& servers);
	~TitleScreen();

	Signal<std::string> continue_game;  // the slot. A listener may destroy this screen
	Signal<>            start_new;      // likewise
	Signal<std::string> slot_deleted;   // the name of the character
	Signal<std::string> net_started;    // what the player reads

	void tick(double seconds);  // each frame

private:
	Ui&       _ui;
	Game&     _game;
	Servers&  _servers;
	Layer*    _layer;
	TitleBoard _board;
	Scroll*   _page;
	Gap*      _above;
	Gap*      _breath[2];  // gaps below the title and above the settings, used when there is room for them
	Column*   _column;
	Label*    _title;
	SlotList* _slots;
	Label*    _message;
	TitleNetwork* _network;
	Column*   _foot;      // buttons that are rarely needed
	Grid*     _settings;
	Label*    _help;
	std::vector<Button*> _switches, _small;  // settings; and the credits
	double    _age = 0;  // s
	double    _turned_for = 0;  // s since other buttons have appeared
	bool      _begun = false;

	void say(const std::string& text, const Colour& colour);
	void begin_somewhere();
	void build_settings();
	void write_settings();
	void lay_out();
	void show_credits();
	bool hear(const Event& event);
};
