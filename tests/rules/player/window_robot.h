// Somebody with the game open in one of several windows, who makes, plays, saves, loads and deletes characters at random,
// and remembers what the game told. The desktop's windows are processes, the browser's are tabs.
#pragma once
#include <functional>
#include <map>
#include <set>
#include "core/random.h"
#include "core/text.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"

struct WindowRobot {
	using Tell = std::function<void(const char* what, int64_t who, int64_t deeds)>;

	Hardware machine;
	Game     game;
	Random   random;
	Player&  who = game.player;
	Tell     tell;  // "saved", "named", "deleted"
	bool     overtaken = false;

	WindowRobot(const Folders& folders, int64_t seed, Tell listener) : game(folders, machine), random(seed), tell(std::move(listener)) {
		begin();
		game.saves.answered.connect([this](SaveGame::Answer answer, bool) {
			overtaken = answer == SaveGame::Elsewhere;
			if (answer != SaveGame::Saved) return;
			tell("saved", who.state.save_seed, who.wallet.gold);
			if (game.names.register_name(who.state.name)) tell("named", who.state.save_seed, 0);
		});
	}

	static std::string name_of(int64_t seed) { return fill("n%d", seed); }

	void begin() {
		who.reset_all();
		who.state.name = name_of(who.state.save_seed);
		game.saves.leave_slot();
	}
	void choose() {  // chooses as players mostly do: the newer version
		overtaken = false;
		if (random.whole(0, 3) == 0) game.saves.leave_slot();
		else if (!game.saves.load(who, std::string(game.saves.current_slot))) begin();
	}
	void act() {
		const int64_t die = random.whole(0, 19);
		if (overtaken) choose();
		if (die == 0) begin();
		if (die == 4) game.platform.cycle_juice();
		if (die == 0 || die > 3) {
			who.wallet.gold++;
			game.saves.save(who.to_save());
			game.saves.settle();
			return;
		}
		const std::vector<SlotStatus> slots = game.saves.list_slots();
		if (slots.empty()) return;
		const SlotStatus& row = slots[static_cast<size_t>(random.whole(0, static_cast<int64_t>(slots.size()) - 1))];
		if (die > 1) {
			game.saves.load(who, row.id);  // unless somebody has just deleted it
			return;
		}
		tell("deleting", row.seed, 0);  // told before it is done: the window may be killed before it can tell how it ended
		const bool gone = game.saves.delete_slot(row);
		tell(gone ? "deleted" : "kept", row.seed, 0);
		if (!gone) return;
		game.names.release(row.raw_name);
	}
};

// Collects what all windows were told, to compare it with the files that are left.
struct Told {
	std::map<int64_t, int64_t> saved;  // who → deeds
	std::set<int64_t>          named, deleted;
	std::map<int64_t, int>     deleting;  // character → how many windows have begun to delete it and never told how that ended

	void hear(const std::string& what, int64_t who, int64_t deeds) {
		if (what == "saved") saved[who] = std::max(saved[who], deeds);
		if (what == "named") named.insert(who);
		if (what == "deleted") deleted.insert(who);
		if (what == "deleting") ++deleting[who];
		if (what == "deleted" || what == "kept") --deleting[who];
	}

	// One line for each character that should exist and doesn't, or that has lost deeds. `alive`: how many characters
	// should exist.
	Texts missing(Game& game, int& alive) const {
		std::map<int64_t, int64_t> there;
		for (const SlotStatus& row : game.saves.list_slots())
			if (game.saves.load(game.player, row.id)) there[row.seed] = std::max(there[row.seed], game.player.wallet.gold);
		Texts lost;
		alive = 0;
		for (const auto& [who, deeds] : saved) {
			if (const auto open = deleting.find(who); deleted.contains(who) || (open != deleting.end() && open->second > 0)) continue;
			++alive;
			if (there[who] < deeds) lost.push_back(fill("%d had %d deeds, has %d", who, deeds, there[who]));
			if (named.contains(who) && game.names.check(WindowRobot::name_of(who))) lost.push_back(fill("the name of %d", who));
		}
		return lost;
	}
};
