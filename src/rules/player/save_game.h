// Eight slots for characters in the user folder. A crash or a full disk never harms what a slot holds, and files that
// can't be read are kept beside it. Several windows of the game don't harm each other's saves either: a character is only
// written over the save from which it was loaded, and a new one only into a slot that is free at that moment.
#pragma once
#include <future>
#include "core/json.h"
#include "core/safe_file.h"
#include "core/signal.h"

class Player;

// A row of the character list.
struct SlotStatus {
	enum Status { Ok, Broken, Future } status = Broken;  // Future: from a newer version of the game
	std::string id;
	std::string name = "읽을 수 없는 저장";  // for the list
	std::string raw_name;                    // the character's name, "" when the file can't be read
	int         level = 1;
	std::string job;
	int64_t     seed = 0;                    // different for each character; 0 when the file can't be read
};

class SaveGame : public Tracked {
public:
	static constexpr int VERSION = 2, MAX_SLOTS = 8;
	static constexpr const char* LEGACY_ID = "old";  // the single save.json of early versions

	enum Answer {
		Saved,      // saved, and it will still be there tomorrow
		Failed,
		NoRoom,     // for a new character: all slots are taken
		Elsewhere,  // nothing was written, because another window has saved this character since we last did
	};

	std::string current_slot;  // "1".."8", "old", or "" for a new character, which takes a free slot when it is first saved

	Signal<Answer, bool> answered;  // how a save ended, and whether the player had asked for it

	explicit SaveGame(Folders folders);  // moves an early save into a slot
	~SaveGame();

	std::string slot_path(const std::string& id) const;
	std::vector<std::string> slot_ids() const;
	SlotStatus  slot_status(const std::string& id) const;
	// When a save is still being written, these wait until it is done, because a new character may be taking its slot.
	std::vector<SlotStatus> list_slots();
	std::vector<SlotStatus> playable_slots();
	std::string next_slot_id();                  // "" when all are taken
	bool        delete_slot(const SlotStatus& seen);  // false also when another character has moved in since
	bool        delete_slot(const std::string& id) { return delete_slot(slot_status(id)); }

	// Loads a character from its file; its slot is the current one from then on.
	bool load(Player& player, const std::string& slot);  // false, and nothing changed, when the slot holds no character
	void leave_slot();  // the next save takes a free slot, like that of a new character

	// Saves the character that is being played. The file is written while the game goes on; the frame only has to make its
	// text. `answered` tells how it ended.
	void   save(const Json& record, bool asked_for = false);
	void   tick();
	Answer settle();           // waits for the disk, as before quitting, but not for a browser's store: the last save's answer
	bool   played_on() const;  // true when the last save differs from the file in more than the time and the place

	bool save_to(const std::string& path, const Json& record);  // writes whatever `record` holds; true when it is on the disk

	static bool is_valid(const Json& record);
	static Json migrate(Json record);  // turns a record of an older version into the present form; null when that isn't possible
	static Json load_raw(const std::string& path);   // null for anything but a JSON object
	static Json load_from(const std::string& path);  // null for anything but a valid record

private:
	struct Save {
		std::string slot;
		std::string text;
		int64_t     seed = 0;
		bool        asked_for = false;
	};
	struct Written {
		Answer      answer = Failed;
		std::string slot;
	};

	Folders _folders;
	std::vector<std::string> _damaged;  // files that were partly unreadable: they are copied before they are written anew
	std::string          _base;  // what was in the current slot's file when we last read or wrote it
	Save                 _save;  // the last one
	Answer               _answer = Saved;
	std::future<Written> _writing;
	bool                 _keeping = false;  // written, but the browser's store has not answered

	bool migrate_legacy();
	bool keep_damaged(const std::string& path);
	void begin();
	Written write(const Save& save, const std::string& base) const;
	void ask_browser();
	void end(Answer answer);
};
