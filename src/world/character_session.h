// Saving, loading and beginning a character, with the world kept in step. Whoever keeps something of a character's own
// hears Player::replaced, `arrived` and `saving`; the session knows none of them.
#pragma once
#include "core/signal.h"
#include "rules/player/save_game.h"

#include <string>

struct Achievement;
struct Stage;

struct Saving {
	bool quiet   = false;
	bool put_off = false;  // set it to let a quiet save wait for the next one; a loud one never waits
};

class CharacterSession : public Tracked {
public:
	explicit CharacterSession(Stage& stage);

	Signal<Saving&> saving;   // write into the character what only you hold
	Signal<>        arrived;  // a loaded character stands on its ground: jail, tower and horse go on

	enum Loudness { Quiet, Loud, Last };  // only a loud save tells that it went well; a quiet one doesn't wait for the disk

	bool save(Loudness loudness = Loud);
	void save_before_end();              // on the disk when it returns, if there is any way
	bool load(const std::string& slot);  // false: nothing has changed, the old character plays on
	bool reload();                       // the slot that is being played
	bool start_new();                    // false: all slots are taken, and nothing has changed

private:
	Stage& _stage;

	void remember_place();
	void return_to_place();
	void register_name();
	void save_ended(SaveGame::Answer answer, bool asked_for);
	void ask_which_goes_on();
	bool save_apart();  // into a slot of its own
	void level_up(int from, int to);
	void check_codex();
	void reward(const Achievement* achievement);
};
