// The title's rows for playing together: by code over the internet, by the list of servers or by address at home.
#pragma once
#include "screens/title/server_list.h"

class TitleNetwork : public Column {
public:
	TitleNetwork(Element* parent, TitleBoard& board, Net& net, Servers& servers, const Platform& platform);

	Signal<std::string, bool> said;     // for the player; whether it is good news
	Signal<std::string>       started;  // a room was opened or entered

	void begin();                 // follows the invitation in the page's address, or shows the servers around us
	void tick();                  // each frame

private:
	TitleBoard& _board;
	Net&        _net;
	Servers&    _servers;
	ServerList  _list;
	Row*        _room;            // while we are in one
	Label*      _room_text;
	Row*        _code_row;
	Label*      _code;
	Field*      _code_field;
	Field*      _address = nullptr;  // none in a browser
	Handle<Field> _tried;            // where the player wrote the room that they wanted

	void add_pair(const char* left, void (TitleNetwork::*act_left)(), const char* right, void (TitleNetwork::*act_right)());
	void host_online();
	void join_online();
	void host_here();
	void join_here();
	void copy_code();
	void show_addresses(const std::string& heading);
	void fail(const std::string& reason);
	void succeed(const std::string& news, const std::string& told);
};
