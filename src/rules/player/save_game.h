// Eight slots for characters in the user folder. Neither a crash nor a full disk harms what a slot holds,
// and what can't be read is kept beside it.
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
};

class SaveGame : public Tracked {
public:
	static constexpr int VERSION = 2, MAX_SLOTS = 8;
	static constexpr const char* LEGACY_ID = "old";  // the single save.json of early versions

	std::string current_slot;  // "1".."8", "old", or "" when none is chosen

	Signal<std::string> save_failed;  // the path, of a save that failed after it was accepted

	explicit SaveGame(Folders folders);  // moves an early save into a slot
	~SaveGame();

	std::string slot_path(const std::string& id) const;
	std::vector<std::string> slot_ids() const;
	SlotStatus  slot_status(const std::string& id) const;
	// These wait for a quiet save: the first one of a character takes its slot.
	std::vector<SlotStatus> list_slots();
	std::vector<SlotStatus> playable_slots();
	std::string next_slot_id();        // "" when all are taken
	std::string current_path();        // chooses a free slot when none is chosen; "" when there is none
	bool        delete_slot(const std::string& id);

	// From the file into the character; the slot is the current one then.
	bool load(Player& player, const std::string& slot);  // false, and nothing changed, when the slot holds no character

	bool save_to(const std::string& path, const Json& record);     // true when it is on the disk
	// Writes beside the running game: a frame pays only for the text. False when it can't even begin.
	bool save_quietly(const std::string& path, const Json& record);
	void tick();    // announces quiet saves that failed
	bool settle();  // waits for a quiet save, as before quitting; false when it failed

	static bool is_valid(const Json& record);
	static Json migrate(Json record);  // an older record in today's form, null when there is no way
	static Json load_raw(const std::string& path);   // null for anything but a JSON object
	static Json load_from(const std::string& path);  // null for anything but a valid record

private:
	Folders _folders;
	std::vector<std::string> _damaged;  // files of which something could not be read: set aside before they are replaced
	std::future<bool> _writing;
	std::string       _writing_path;

	bool migrate_legacy();
	bool keep_damaged(const std::string& path);
};
