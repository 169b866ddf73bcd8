// Eight slots for characters in the user folder. Neither a crash nor a full disk harms what a slot holds, and what can't be
// read is kept beside it. Nor does another window of the game: a character is saved only over the state from which it has
// been played on, and a new one only into a slot that is free at that moment.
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
	std::string raw_name;                    // the character's own, "" when it can't be read
	int         level = 1;
	std::string job;
	int64_t     seed = 0;                    // tells one character from another; 0 when it can't be read
};

class SaveGame : public Tracked {
public:
	static constexpr int VERSION = 2, MAX_SLOTS = 8;
	static constexpr const char* LEGACY_ID = "old";  // the single save.json of early versions

	enum Answer {
		Saved,      // and it will still be there tomorrow
		Failed,
		NoRoom,     // for a new character: all slots are taken
		Elsewhere,  // another window has saved this character since we last did: nothing was written
	};

	std::string current_slot;  // "1".."8", "old", or "": the first save of a new character takes a free one

	Signal<Answer, bool> answered;  // how a save ended, and whether the player had asked for it

	explicit SaveGame(Folders folders);  // moves an early save into a slot
	~SaveGame();

	std::string slot_path(const std::string& id) const;
	std::vector<std::string> slot_ids() const;
	SlotStatus  slot_status(const std::string& id) const;
	// These wait for a save that is under way: the first one of a character takes its slot.
	std::vector<SlotStatus> list_slots();
	std::vector<SlotStatus> playable_slots();
	std::string next_slot_id();                  // "" when all are taken
	bool        delete_slot(const SlotStatus& seen);  // false also when another character has moved in since
	bool        delete_slot(const std::string& id) { return delete_slot(slot_status(id)); }

	// From the file into the character; the slot is the current one then.
	bool load(Player& player, const std::string& slot);  // false, and nothing changed, when the slot holds no character
	void leave_slot();  // the next save takes a free one, as a new character's does

	// Saves who is being played, beside the running game: a frame pays only for the text. `answered` tells how it ended.
	void   save(const Json& record, bool asked_for = false);
	void   tick();
	Answer settle();           // waits for the disk, as before quitting, but not for a browser's store: the last save's answer
	bool   played_on() const;  // what was to be saved last has more than time and place to lose

	bool save_to(const std::string& path, const Json& record);  // whatever it holds; true when it is on the disk

	static bool is_valid(const Json& record);
	static Json migrate(Json record);  // an older record in today's form, null when there is no way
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
	std::vector<std::string> _damaged;  // files of which something could not be read: set aside before they are replaced
	std::string          _base;  // what the current slot held when we last read or wrote it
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
