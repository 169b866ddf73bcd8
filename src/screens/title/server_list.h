// The ten servers of the local network: who plays there. For an empty one, a field for the name under which the player
// opens it.
#pragma once
#include "screens/title/title_board.h"

class Net;
class Servers;

class ServerList : public Tracked {
public:
	ServerList(TitleBoard& board, Net& net, Servers& servers, const Platform& platform);

	void open();
	void close();
	void tick();  // each frame
	bool is_open() const { return _list; }

	Signal<std::string>       failed;          // what the player reads
	Signal<std::string, bool> entered;         // the server's name, and whether it is the player's own

private:
	TitleBoard&     _board;
	Net&            _net;
	Servers&        _servers;
	const Platform& _platform;
	Scroll*         _list = nullptr;  // while it is open
	Label*          _tip  = nullptr;
	Column*         _rows = nullptr;
	Column*         _form = nullptr;
	Field*          _name = nullptr;
	std::vector<Button*> _buttons;

	double row_height() const;
	void   write_rows();
	void   show_rows();
	void   pick(int slot);
	void   ask_name(int slot);
	void   host(int slot);
};
