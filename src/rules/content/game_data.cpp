#include "rules/content/game_data.h"
#include "core/warn.h"

namespace {

constexpr std::string_view DELETED = "__deleted";  // an overlay entry that hides a packaged record

const Json NOTHING;

bool deletes(const Json& entry) { return entry[DELETED].truth(); }

Json with_id(Json record, std::string_view id) {
	if (record.has("id")) record.set("id", id);
	else record.make_map().insert(record.make_map().begin(), {"id", id});
	return record;
}

// Reads a file. When that fails it warns: either that the file can't be opened, or in which line it is broken.
std::optional<Json> read(const std::string& path, std::string_view closed, std::string_view broken) {
	const std::optional<std::string> text = SafeFile::load(path);
	int line = 0;
	std::optional<Json> json = text ? Json::parse(*text, &line) : std::nullopt;
	if (!json) warn(text ? broken : closed, path, line);
	return json;
}

template <class T>
void refill(Table<T>& table, const GameData::Records& merged) {
	std::vector<T> records;
	records.reserve(merged.size());
	for (const auto& [id, json] : merged) records.push_back(read_record<T>(id, json));
	table.replace(std::move(records));
}

}  // namespace

GameData::GameData(Folders folders) : _folders(std::move(folders)) { load_all(); }

// ---- loading -----------------------------------------------------------------------------------

void GameData::load_all() {
	for (int i = 0; i < KINDS; ++i) {
		_layers[static_cast<size_t>(i)] = {};
		load_base(static_cast<Kind>(i));
	}

	const std::string path = _folders.in_package("data/schema.json");
	_schema = read(path, "스키마 파일을 열 수 없습니다: %s", "스키마 파일이 깨져 있습니다: %s (%d줄)").value_or(Json());

	load_mods();
}

void GameData::load_base(Kind kind) {
	const std::string path = _folders.in_package("data/" + std::string(kind_key(kind)) + ".json");
	const std::optional<Json> json = read(path, "데이터 파일을 열 수 없습니다: %s", "배열 형식이 아닙니다: %s (%d줄)");
	if (!json) return;
	if (!json->is_list()) return warn("배열 형식이 아닙니다: %s", path);

	Records& base = table(kind).base;
	for (const Json& record : json->items()) {
		const std::string id = record["id"].str();
		if (!id.empty()) base[id] = record;
	}
}

void GameData::load_mods() {
	for (int i = 0; i < KINDS; ++i) load_overlay(static_cast<Kind>(i));
	for (int i = 0; i < KINDS; ++i) rebuild(static_cast<Kind>(i));
	data_changed("all");
}

void GameData::load_overlay(Kind kind) {
	Layers& layers = table(kind);
	layers.mods.clear();
	layers.unsaved.clear();
	const std::string path = mods_path(kind);
	if (!SafeFile::exists(path)) return;

	const std::optional<Json> json = read(path, "수정 파일을 열 수 없습니다: %s", "수정 파일이 깨져 있어 무시합니다: %s (%d줄)");
	if (!json) return;
	if (!json->is_map()) return warn("수정 파일 모양이 이상해서 무시합니다: %s", path);

	for (const Json::Member& member : json->members()) {
		if (!member.value.is_map() || trim(member.key).empty()) {
			warn("수정 파일에 이상한 항목이 있어 건너뜁니다: %s / %s", path, member.key);
			continue;
		}
		layers.mods[member.key] = deletes(member.value) ? member.value : with_id(member.value, member.key);
	}
}

// Builds a table anew: the packaged records in their order, with the player's changes in place of the originals, then the
// records that the player has added.
void GameData::rebuild(Kind kind) {
	Layers& layers = table(kind);
	Records merged;
	merged.reserve(layers.base.size() + layers.mods.size());
	for (const auto& [id, record] : layers.base) {
		const Json* changed = layers.mods.find(id);
		if (!changed) merged[id] = record;
		else if (!deletes(*changed)) merged[id] = *changed;
	}
	for (const auto& [id, record] : layers.mods)
		if (!layers.base.has(id) && !deletes(record)) merged[id] = record;
	layers.merged = std::move(merged);

	switch (kind) {
		case Kind::Items:        return refill(items, layers.merged);
		case Kind::Monsters:     return refill(monsters, layers.merged);
		case Kind::Quests:       return refill(quests, layers.merged);
		case Kind::Skills:       return refill(skills, layers.merged);
		case Kind::Jobs:         return refill(jobs, layers.merged);
		case Kind::Recipes:      return refill(recipes, layers.merged);
		case Kind::Wanderers:    return refill(wanderers, layers.merged);
		case Kind::Guide:        return refill(guide, layers.merged);
		case Kind::Zones:        return refill(zones, layers.merged);
		case Kind::Npcs:         return refill(npcs, layers.merged);
		case Kind::Dungeons:     return refill(dungeons, layers.merged);
		case Kind::Achievements: return refill(achievements, layers.merged);
	}
}

void GameData::rebuild_and_tell(Kind kind) {
	rebuild(kind);
	data_changed(std::string(kind_key(kind)));
}

std::string GameData::mods_path(Kind kind) const { return _folders.in_user("mods/" + std::string(kind_key(kind)) + ".json"); }

// ---- editing -----------------------------------------------------------------------------------

const Json& GameData::get_entry(Kind kind, std::string_view id) const {
	const Json* found = table(kind).merged.find(id);
	return found ? *found : NOTHING;
}

const Json& GameData::get_original(Kind kind, std::string_view id) const {
	const Json* found = table(kind).base.find(id);
	return found ? *found : NOTHING;
}

bool GameData::is_modified(Kind kind, std::string_view id) const { return table(kind).mods.has(id); }

bool GameData::is_custom(Kind kind, std::string_view id) const {
	const Json* entry = table(kind).mods.find(id);
	return entry && !deletes(*entry) && !table(kind).base.has(id);
}

bool GameData::is_taken(Kind kind, std::string_view id) const {
	return table(kind).merged.has(id) || table(kind).mods.has(id) || Json::load(mods_path(kind)).value_or(Json()).has(id);
}

std::vector<std::string> GameData::deleted(Kind kind) const {
	std::vector<std::string> ids;
	for (const auto& [id, record] : table(kind).base)
		if (!table(kind).merged.has(id)) ids.push_back(id);
	return ids;
}

void GameData::set_entry(Kind kind, std::string_view id, Json record) {
	if (trim(id).empty()) return;
	record.erase(DELETED);
	table(kind).mods[id] = with_id(std::move(record), id);
	table(kind).unsaved.emplace(id);
	rebuild_and_tell(kind);
}

void GameData::delete_entry(Kind kind, std::string_view id) {
	if (table(kind).base.has(id)) table(kind).mods[id] = Json::Map{{std::string(DELETED), true}};
	else table(kind).mods.erase(id);
	table(kind).unsaved.emplace(id);
	rebuild_and_tell(kind);
}

void GameData::reset_entry(Kind kind, std::string_view id) {
	table(kind).mods.erase(id);
	table(kind).unsaved.emplace(id);
	rebuild_and_tell(kind);
}

void GameData::reset_kind(Kind kind) {
	table(kind).clear_mods();
	rebuild_and_tell(kind);
}

void GameData::reset_all() {
	for (Layers& layers : _layers) layers.clear_mods();
	for (int i = 0; i < KINDS; ++i) rebuild(static_cast<Kind>(i));
	data_changed("all");
}

bool GameData::save_mods() {
	const std::string folder = _folders.in_user("mods");
	if (!SafeFile::make_folder(folder)) {
		warn("수정 폴더를 만들 수 없습니다: %s", folder);
		return false;
	}

	bool all_stored = true;
	for (int i = 0; i < KINDS; ++i) {
		const Kind kind = static_cast<Kind>(i);
		if (table(kind).unsaved.empty()) continue;
		if (store_mods(kind)) table(kind).unsaved.clear();
		else all_stored = false, warn("수정 파일을 저장할 수 없습니다: %s", mods_path(kind));
	}
	return all_stored;
}

// Another window of the game, or the player with a text editor, may have changed the file since we read it. So only those
// records are written that were changed here.
bool GameData::store_mods(Kind kind) {
	const Layers& layers = table(kind);
	const std::string path = mods_path(kind);
	if (!Json::load(path).value_or(Json()).is_map() && !SafeFile::set_aside(path)) return false;  // keeps a copy of a damaged file

	const SafeFile::Changed changed = SafeFile::change(path, [&](const std::optional<std::string>& now) {
		Json all = now ? Json::parse(*now).value_or(Json()) : Json::map();
		if (!all.is_map()) all = to_json(layers.mods);
		for (const std::string& id : layers.unsaved) {
			if (const Json* record = layers.mods.find(id)) all.set(id, *record);
			else all.erase(id);
		}
		return all.tabbed();
	});
	SafeFile::remove_if(path, [](const std::string& now) { return now == Json::map().tabbed(); });
	return changed == SafeFile::Stored;
}
