// Saving, loading and beginning a character, with the world kept in step.
#pragma once
#include "rules/player/save_game.h"
#include "world/land/site_stream.h"
#include "world/land/warp_scene.h"

class CharacterSession {
public:
	CharacterSession(Stage& stage, Avatar& avatar, WarpScene& warps, SiteStream& sites)
		: _stage(stage), _avatar(avatar), _warps(warps), _sites(sites) {}

	enum Loudness { Quiet, Loud, Last };  // only a loud save tells that it went well; a quiet one doesn't wait for the disk

	bool save(Loudness loudness = Loud);
	void save_before_end();              // on the disk when it returns, if there is any way
	void save_ended(SaveGame::Answer answer, bool asked_for);
	bool load(const std::string& slot);  // false: nothing has changed, the old character plays on
	bool reload();                       // the slot that is being played
	bool start_new();                    // false: all slots are taken, and nothing has changed

	void level_up(int from, int to);
	void reward(const Achievement* achievement);
	void check_codex();

private:
	void forget_last();
	void remember_place();
	void return_to_place();
	void register_name();
	void ask_which_goes_on();
	bool save_apart();  // into a slot of its own

	Stage&      _stage;
	Avatar&     _avatar;
	WarpScene&  _warps;
	SiteStream& _sites;
};
