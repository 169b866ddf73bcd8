// Starts, saves and loads a character, and keeps the world in step. Parts of the world that keep data of a character
// listen to Player::replaced, `arrived` and `saving`; the session doesn't know those parts.
#pragma once
#include "core/signal.h"
#include "rules/player/save_game.h"

#include <string>

struct Achievement;
struct Stage;

struct Saving {
	bool quiet   = false;
	bool put_off = false;  // a listener may set this to put a quiet save off until the next one; other saves never wait
};

class CharacterSession : public Tracked {
public:
	explicit CharacterSession(Stage& stage);

	Signal<Saving&> saving;   // listeners write into the character what only they know
	Signal<>        arrived;  // a loaded character stands on its ground: jail, tower and horse go on

	enum Loudness { Quiet, Loud, Sure };  // Loud: the player has asked, and is told when it went well. Quiet: nobody waits for the disk. Sure: somebody waits, as when the program ends

	bool save(Loudness loudness = Loud);
	void save_before_end();              // doesn't return before the save is on the disk, if that is possible at all
	bool load(const std::string& slot);  // false when it can't be loaded; then the old character plays on as before
	bool reload();                       // loads the slot that is being played
	bool start_new();                    // false when all slots are taken; then nothing has changed

private:
	Stage& _stage;

	void remember_place();
	void return_to_place();
	Vec3 out_of_boss_room(const Vec3& at) const;
	void register_name();
	void save_ended(SaveGame::Answer answer, bool asked_for);
	void ask_which_goes_on();
	bool save_apart();  // saves this version in a slot of its own
	void level_up(int from, int to);
	void check_codex();
	void reward(const Achievement* achievement);
};
