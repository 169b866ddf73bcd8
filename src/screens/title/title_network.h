// Playing together, on the title screen. One row opens the ways to do it: by code over the internet, or at home by the
// list of servers or by address. When the player is in a room already, it tells in which one.
#pragma once
#include "screens/title/server_list.h"

class TitleNetwork : public Column {
public:
	TitleNetwork(Element* parent, TitleBoard& board, Net& net, Servers& servers, const Platform& platform);

	Signal<std::string, bool> said;     // a text for the player, and whether it is good news
	Signal<std::string>       started;  // a room was opened or entered

	void begin();                 // follows the invitation in the page's address, or listens for servers around us
	void tick();                  // each frame

	bool     is_open() const { return _ways->visible; }  // then it covers the rest of the page
	void     open();
	void     close();
	Button&  first() const { return *_pairs.front(); }  // the first button of the ways to play together
	Signal<> turned;              // the ways have been opened or closed

private:
	TitleBoard& _board;
	Net&        _net;
	Servers&    _servers;
	ServerList  _list;
	Row*        _room;            // while we are in one
	Label*      _room_text;
	Row*        _code_row;
	Label*      _code;
	Button*     _friends;         // opens the ways
	Column*     _ways;
	std::vector<Button*> _pairs;  // side by side
	Field*      _code_field;
	Field*      _address = nullptr;  // none in a browser
	Handle<Field> _tried;            // the field in which the player wrote which room they want to join
	bool        _on_the_way = false;  // into a friend's room: the player is told when we are in

	void add_pair(const char* left, void (TitleNetwork::*act_left)(), const char* right, void (TitleNetwork::*act_right)());
	void count_friends();
	void host_online();
	void join_online();
	void host_here();
	void join_here();
	void copy_code();
	void show_addresses(const std::string& heading);
	void fail(const std::string& reason);
	void succeed(const std::string& news, const std::string& told);
	void set_out(const std::string& told);  // into a friend's room, which hasn't answered yet
};
