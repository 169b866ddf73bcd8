#include "rules/player/save_game.h"
#include <algorithm>
#include "core/text.h"
#include "core/warn.h"
#include "rules/player/player.h"

namespace {

bool looks_like_save(const Json& record) { return record["state"].has("level") && record["state"].has("name"); }
int64_t version_of(const Json& record) { return record["version"].whole(0); }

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

std::string SaveGame::current_path() {
	if (current_slot.empty()) current_slot = next_slot_id();
	if (current_slot.empty()) return "";
	SafeFile::make_folder(_folders.in_user("saves"));
	return slot_path(current_slot);
}

bool SaveGame::delete_slot(const std::string& id) {
	settle();  // else the file would come back
	if (!SafeFile::remove(slot_path(id))) return false;
	std::erase(_damaged, slot_path(id));
	if (current_slot == id) current_slot.clear();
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
	Fields::Damage damage;
	if (!player.from_save(load_from(path), &damage)) return false;
	current_slot = slot;
	if (!damage.empty()) {
		warn("저장 파일에 이상한 값이 있어 고쳐 읽었습니다: %s / %s", path, join(damage, ", "));
		add_once(_damaged, path);
	}
	return true;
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

bool SaveGame::save_quietly(const std::string& path, const Json& record) {
#ifdef __EMSCRIPTEN__
	return save_to(path, record);  // no threads, and files are in memory
#else
	settle();
	if (path.empty() || !is_valid(record) || !keep_damaged(path)) return false;
	_writing_path = path;
	_writing = std::async(std::launch::async, [path, text = record.tabbed()] { return SafeFile::store(path, text); });
	return true;
#endif
}

void SaveGame::tick() {
	if (_writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready) settle();
	if (SafeFile::flush_failed()) save_failed(slot_path(current_slot));
}

bool SaveGame::settle() {
	if (!_writing.valid() || _writing.get()) return true;
	save_failed(_writing_path);
	return false;
}

// ---- the single file of early versions ---------------------------------------------------------

bool SaveGame::migrate_legacy() {
	const std::string old_path = slot_path(LEGACY_ID);
	const Json record = load_from(old_path);
	if (record.is_null()) return false;
	const std::string id = next_slot_id();
	if (id.empty() || !SafeFile::make_folder(_folders.in_user("saves"))) return false;
	if (!save_to(slot_path(id), record)) return false;
	SafeFile::remove(old_path);
	if (!SafeFile::exists(old_path)) return true;
	SafeFile::remove(slot_path(id));  // else every start would fill another slot
	return false;
}
