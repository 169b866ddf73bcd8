#include "rules/player/save_game.h"
#include <algorithm>
#include "core/text.h"
#include "core/warn.h"
#include "rules/player/player.h"

namespace {

bool looks_like_save(const Json& record) { return record["state"].has("level") && record["state"].has("name"); }
int64_t version_of(const Json& record) { return record["version"].whole(0); }
int64_t seed_of(const Json& record) { return record["state"]["save_seed"].whole(0); }

// The part of a save that the player would miss. A window in which nobody plays still changes the hour, the day's tasks
// and the place; those don't count.
Json worth_of(const std::string& text) {
	Json record = Json::parse(text).value_or(Json());
	if (record["state"].is_map())
		for (const char* key : {"clock", "place", "tasks"}) record.at("state").erase(key);
	return record;
}

}  // namespace

SaveGame::SaveGame(Folders folders) : _folders(std::move(folders)) { migrate_legacy(); }
SaveGame::~SaveGame() { settle(); }

// ---- slots -------------------------------------------------------------------------------------

std::string SaveGame::slot_path(const std::string& id) const {
	return _folders.in_user(id == LEGACY_ID ? "save.json" : "saves/slot" + id + ".json");
}

std::vector<std::string> SaveGame::slot_ids() const {
	constexpr std::string_view HEAD = "slot", TAIL = ".json";
	std::vector<int64_t> numbers;
	for (const std::string& name : SafeFile::names_in(_folders.in_user("saves"))) {
		if (name.size() <= HEAD.size() + TAIL.size() || !name.starts_with(HEAD) || !name.ends_with(TAIL)) continue;
		const std::string digits = name.substr(HEAD.size(), name.size() - HEAD.size() - TAIL.size());
		int64_t number = 0;
		if (read_whole(digits, number) && number > 0 && std::to_string(number) == digits) numbers.push_back(number);
	}
	std::sort(numbers.begin(), numbers.end());
	std::vector<std::string> ids;
	for (const int64_t number : numbers) ids.push_back(std::to_string(number));
	return ids;
}

SlotStatus SaveGame::slot_status(const std::string& id) const {
	SlotStatus row;
	row.id = id;
	const Json record = load_raw(slot_path(id));
	if (record.is_null()) return row;
	if (version_of(record) > VERSION) row.status = SlotStatus::Future;
	else if (!migrate(record).is_null()) row.status = SlotStatus::Ok;

	const Json& state = record["state"];
	if (state.has("name")) row.name = row.raw_name = state["name"].str();
	if (state.has("level")) row.level = static_cast<int>(std::clamp<int64_t>(state["level"].whole(1), 1, 999999));
	row.job = state["job"].str();
	row.seed = seed_of(record);
	if (!state.is_map() && row.status == SlotStatus::Future) row.name = "새 버전 저장";
	return row;
}

std::vector<SlotStatus> SaveGame::list_slots() {
	settle();
	std::vector<SlotStatus> rows;
	if (SafeFile::exists(slot_path(LEGACY_ID))) rows.push_back(slot_status(LEGACY_ID));
	for (const std::string& id : slot_ids()) rows.push_back(slot_status(id));
	return rows;
}

std::vector<SlotStatus> SaveGame::playable_slots() {
	std::vector<SlotStatus> rows = list_slots();
	std::erase_if(rows, [](const SlotStatus& row) { return row.status != SlotStatus::Ok; });
	return rows;
}

std::string SaveGame::next_slot_id() {
	settle();
	for (int number = 1; number <= MAX_SLOTS; ++number)
		if (!SafeFile::exists(slot_path(std::to_string(number)))) return std::to_string(number);
	return "";
}

bool SaveGame::delete_slot(const SlotStatus& seen) {
	settle();  // a save that is still being written would bring the file back
	const std::string path = slot_path(seen.id);
	const auto same = [&](const std::string& now) { return seed_of(Json::parse(now).value_or(Json())) == seen.seed; };
	if (!SafeFile::remove_if(path, same)) return false;
	std::erase(_damaged, path);
	if (current_slot == seen.id) current_slot.clear();
	return true;
}

// ---- reading -----------------------------------------------------------------------------------

bool SaveGame::is_valid(const Json& record) { return version_of(record) == VERSION && looks_like_save(record); }

// Versions 0 and 1 had the same form.
Json SaveGame::migrate(Json record) {
	if (version_of(record) < 0 || version_of(record) > VERSION || !looks_like_save(record)) return {};
	record.set("version", VERSION);
	return record;
}

Json SaveGame::load_raw(const std::string& path) {
	std::optional<Json> record = Json::load(path);
	return record && record->is_map() && !record->members().empty() ? std::move(*record) : Json();
}

Json SaveGame::load_from(const std::string& path) { return migrate(load_raw(path)); }

bool SaveGame::load(Player& player, const std::string& slot) {
	settle();
	const std::string path = slot_path(slot);
	std::string text = SafeFile::load(path).value_or("");
	Fields::Damage damage;
	if (!player.from_save(migrate(Json::parse(text).value_or(Json())), &damage)) return false;
	current_slot = slot;
	_base = std::move(text);
	_keeping = false;
	if (!damage.empty()) {
		warn("저장 파일에 이상한 값이 있어 고쳐 읽었습니다: %s / %s", path, join(damage, ", "));
		add_once(_damaged, path);
	}
	return true;
}

void SaveGame::leave_slot() {
	settle();
	_keeping = false;
	current_slot.clear();
}

// ---- writing -----------------------------------------------------------------------------------

bool SaveGame::keep_damaged(const std::string& path) {
	const auto found = std::find(_damaged.begin(), _damaged.end(), path);
	if (found == _damaged.end()) return true;
	if (!SafeFile::set_aside(path)) return false;
	_damaged.erase(found);
	return true;
}

bool SaveGame::save_to(const std::string& path, const Json& record) {
	settle();
	return is_valid(record) && keep_damaged(path) && SafeFile::store(path, record.tabbed());
}

void SaveGame::save(const Json& record, bool asked_for) {
	settle();
	asked_for |= _keeping && _save.asked_for;  // who has asked is told, though the game has saved again before the browser answered
	_save = {current_slot, "", seed_of(record), asked_for};
	if (!is_valid(record) || !SafeFile::make_folder(_folders.in_user("saves"))) return end(Failed);
	if (!current_slot.empty() && !keep_damaged(slot_path(current_slot))) return end(Failed);
	_save.text = record.tabbed();
	begin();
}

void SaveGame::begin() {
	_keeping = false;
#ifdef __EMSCRIPTEN__  // no threads, and files are in memory
	std::promise<Written> done;
	done.set_value(write(_save, _base));
	_writing = done.get_future();
#else
	_writing = std::async(std::launch::async, [this, save = _save, base = _base] { return write(save, base); });
#endif
}

// Runs beside the game, on another thread: it only touches files.
SaveGame::Written SaveGame::write(const Save& save, const std::string& base) const {
	if (!save.slot.empty()) {
		bool elsewhere = false;
		const auto changed = SafeFile::change(slot_path(save.slot), [&](const std::optional<std::string>& now) -> std::optional<std::string> {
			if (!now || *now == base || worth_of(*now) == worth_of(base)) return save.text;
			elsewhere = seed_of(Json::parse(*now).value_or(Json())) == save.seed;
			return std::nullopt;
		});
		if (changed == SafeFile::Stored) return {Saved, save.slot};
		if (changed == SafeFile::Failed) return {Failed, save.slot};
		if (elsewhere) return {Elsewhere, save.slot};
	}
	// A new character, or one whose slot another window has given to somebody else meanwhile: it takes the first free
	// slot.
	for (int number = 1; number <= MAX_SLOTS; ++number) {
		const std::string slot = std::to_string(number);
		if (SafeFile::exists(slot_path(slot))) continue;
		const auto changed = SafeFile::change(slot_path(slot), [&](const std::optional<std::string>& now) {
			return now ? std::nullopt : std::optional(save.text);
		});
		if (changed != SafeFile::Left) return {changed == SafeFile::Stored ? Saved : Failed, slot};
	}
	return {NoRoom, save.slot};
}

void SaveGame::tick() {
	if (_writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready) settle();
	else if (_keeping) ask_browser();
}

SaveGame::Answer SaveGame::settle() {
	if (!_writing.valid()) return _answer;
	const Written written = _writing.get();
	if (written.answer != Saved) {
		end(written.answer);
		return _answer;
	}
	current_slot = written.slot;
	_base = _save.text;
	_keeping = true;
	_answer = Saved;
	ask_browser();
	return _answer;
}

void SaveGame::ask_browser() {
	switch (SafeFile::kept(slot_path(current_slot))) {
	case SafeFile::NotYet: return;
	case SafeFile::Yes: return end(Saved);
	case SafeFile::No: return end(Failed);
	case SafeFile::Overtaken:  // the file holds what the other tab wrote
		_save.slot = current_slot;
		return begin();
	}
}

void SaveGame::end(Answer answer) {
	_keeping = false;
	_answer = answer;
	answered(answer, _save.asked_for);
}

bool SaveGame::played_on() const { return !(worth_of(_save.text) == worth_of(_base)); }

// ---- the single file of early versions ---------------------------------------------------------

bool SaveGame::migrate_legacy() {
	const std::string old_path = slot_path(LEGACY_ID);
	if (load_from(old_path).is_null() || !SafeFile::make_folder(_folders.in_user("saves"))) return false;
	const std::string id = next_slot_id();
	return !id.empty() && SafeFile::move(old_path, slot_path(id));  // moved in one step: after a crash the file is in one of both places, never in both
}
