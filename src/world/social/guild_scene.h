// The guild among players: invitations, who has come and gone, and what its members say among themselves.
#pragma once
#include "rules/character/character_state.h"

#include "core/handle.h"

#include <set>

struct Stage;

class GuildScene : public Tracked {
public:
	explicit GuildScene(Stage& stage);

	void say(const std::string& text);  // to the members in the room

private:
	Stage&        _stage;
	std::set<int> _invited;
	int           _inviter = 0;  // who waits for my answer; 0: nobody
	std::set<int> _met;          // members in the room who have got our list
	std::string   _met_as;       // of this guild
	std::set<int> _impostors;    // of whom the player has been warned

	Texts here() const;  // the members who are in this room, by the names of their characters
	void  found(const std::string& name);
	void  leave();
	void  set_notice(const std::string& text);
	void  put_out(const std::string& who);
	void  invite(int peer);
	void  hear(int from, const std::string& what, const GuildRecord& record);
	void  be_invited(int from, GuildRecord record);
	void  meet();
	void  tell(int peer, const char* what, GuildRecord news);  // under our seal
	void  tell_all(const GuildRecord& news);
	void  show_window();
};
