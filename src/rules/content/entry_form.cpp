#include "rules/content/entry_form.h"

#include <algorithm>
#include <cmath>

#include "core/text.h"

namespace {

constexpr std::string_view BROKEN = "__bad_json__";  // marks a field whose text is no valid JSON
constexpr const char*      NONE   = "(없음)";
constexpr const char*      OPEN   = "(아직 안 골랐어요)";

std::string as_text(const Json& value) { return value.is_null() ? "" : value.is_text() ? value.str() : value.text(); }

bool broken(const Json& value) {
	if (value.has(BROKEN)) return true;
	const auto& list = value.items();
	const auto& map  = value.members();
	return std::any_of(list.begin(), list.end(), broken) || std::any_of(map.begin(), map.end(), [](const Json::Member& member) { return broken(member.value); });
}

std::string broken_fields(const Json& record) {
	std::vector<std::string> keys;
	for (const Json::Member& member : record.members())
		if (broken(member.value)) keys.push_back(member.key);
	return join(keys, ", ");
}

std::vector<std::string> sorted_ids(const GameData::Records& records) {
	std::vector<std::string> ids;
	ids.reserve(records.size());
	for (const auto& [id, record] : records) ids.push_back(id);
	std::sort(ids.begin(), ids.end());
	return ids;
}

// Zones, people and the walls of dungeons are built when the game starts, so a change to them shows only after the next
// start.
bool waits_for_a_start(Kind kind) { return kind == Kind::Zones || kind == Kind::Npcs || kind == Kind::Dungeons; }

}  // namespace

// ---- what is shown

void EntryForm::turn_to(Kind to) {
	kind   = to;
	fields = ContentSchema::schema_for(_data, kind);
	const std::vector<std::string> ids = sorted_ids(_data.get_all(kind));
	show(ids.empty() ? "" : ids.front());
}

void EntryForm::show(const std::string& wanted) {
	id = wanted;
	const Json& stored = _data.get_all(kind).has(id) ? _data.get_entry(kind, id) : _data.get_original(kind, id);
	begin(stored.is_map() || id.empty() ? stored : Json(Json::Map{{"id", id}}));
	unsaved = false;
}

void EntryForm::begin(Json with) {
	record = _before = std::move(with);
	unsaved = true;
}

// ---- the buttons

void EntryForm::create() {
	Json blank = ContentSchema::blank_entry(_data, kind);
	id         = ContentSchema::new_id(_data, kind, "new");
	blank.set("id", id);
	begin(std::move(blank));
}

EntryForm::Answer EntryForm::copy() {
	if (id.empty()) return {Answer::Hint, "먼저 베낄 걸 하나 골라 주세요."};
	Json twin = broken_fields(record).empty() ? record : _before;
	id        = ContentSchema::new_id(_data, kind, id);
	twin.set("id", id);
	if (twin.has("name")) twin.set("name", twin["name"].str() + " 복사본");
	begin(std::move(twin));
	return {};
}

bool EntryForm::renamed() const {
	const std::string new_id = record["id"].str();
	return !unsaved && !trim(new_id).empty() && new_id != id;
}

EntryForm::Answer EntryForm::save() {
	if (id.empty()) return {Answer::Bad, "먼저 고칠 걸 하나 골라 주세요."};
	if (const std::string keys = broken_fields(record); !keys.empty()) return {Answer::Bad, fill("이 칸의 글자 모양이 이상해요(JSON): %s", keys)};

	Json        entry  = record;
	std::string new_id = entry["id"].str();
	if (trim(new_id).empty()) new_id = id;
	if (unsaved && new_id == id) new_id = ContentSchema::new_id(_data, kind, id);  // another window may have saved one of this name
	entry.set("id", new_id);
	if (new_id != id && _data.is_taken(kind, new_id) && !holds(_data.deleted(kind), new_id))
		return {Answer::Bad, fill("'%s'는 이미 있는 이름표예요. 다른 이름표를 써 주세요.", new_id)};
	const std::vector<std::string> problems = ContentSchema::validate(_data, kind, entry);
	if (!problems.empty()) return {Answer::Bad, "고칠 게 있어요!\n· " + join(problems, "\n· ")};

	_data.set_entry(kind, new_id, entry);
	if (new_id != id && _data.get_all(kind).has(id)) _data.delete_entry(kind, id);
	id = new_id;
	begin(std::move(entry));
	unsaved = false;
	return stored(SAVED);
}

EntryForm::Answer EntryForm::revert() {
	if (id.empty()) return {};
	if (unsaved) {
		record = _before;
		return {Answer::Good, "처음 모습으로 되돌렸어요."};
	}
	_data.reset_entry(kind, id);
	show(std::string(id));
	return stored("처음 모습으로 되돌렸어요.");
}

EntryForm::Answer EntryForm::remove() {
	if (id.empty()) return {};
	const bool known = !unsaved;
	if (known) _data.delete_entry(kind, id);
	turn_to(kind);
	return known ? stored("지웠어요.") : Answer{};
}

EntryForm::Answer EntryForm::stored(const std::string& well) {
	if (!_data.save_mods()) return {Answer::Bad, LOST};
	_stored = kind;
	return {Answer::Good, waits_for_a_start(kind) ? well + "\n바뀐 사냥터/사람은 게임을 껐다 켜면 보여요" : well};
}

bool EntryForm::lost() {
	if (!_stored) return false;
	const SafeFile::Kept kept = _data.mods_kept(*_stored);
	if (kept != SafeFile::NotYet) _stored.reset();
	return kept == SafeFile::No || kept == SafeFile::Overtaken;
}

// ---- for the fields

void EntryForm::Options::put_first(const std::string& label, Json value) {
	labels.insert(labels.begin(), label);
	values.insert(values.begin(), std::move(value));
}

size_t EntryForm::Options::find(std::string_view text) const {
	return size_t(std::find_if(values.begin(), values.end(), [&](const Json& value) { return as_text(value) == text; }) - values.begin());
}

// An unknown value is kept as it is.
void EntryForm::Options::choose(const Json& value) {
	const std::string text = as_text(value);
	if (find(text) == values.size()) put_first(text.empty() ? OPEN : text, value);
	chosen = int(find(text));
}

EntryForm::Options EntryForm::options(const SchemaField& field, const Json& holder) const {
	Options     all;
	const Json& now = holder[field.key];
	if (field.type == "ref") {
		all = all_of(field.ref_kind);
	} else {
		all.labels = field.choice_labels;
		all.values.assign(field.choices.begin(), field.choices.end());
	}
	if (all.values.empty() && as_text(now).empty()) return all;  // nothing to choose

	if (field.optional) {
		if (size_t blank = all.find(""); blank < all.values.size()) all.labels[blank] = NONE, all.values[blank] = Json();
		else all.put_first(NONE, Json());
	} else if (!holder.has(field.key)) {
		all.put_first(OPEN, Json());
	}
	all.choose(now);
	return all;
}

EntryForm::Options EntryForm::names_of(std::string_view ref_kind, const std::string& chosen) const {
	Options all = all_of(ref_kind);
	all.choose(chosen);
	return all;
}

EntryForm::Options EntryForm::all_of(std::string_view ref_kind) const {
	Options all;
	const std::optional<Kind> of = kind_of_key(ref_kind);
	if (!of) return all;
	const GameData::Records& records = _data.get_all(*of);
	for (const std::string& one : sorted_ids(records)) {
		all.labels.push_back(fill("%s (%s)", title_of(one, *records.find(one)), one));
		all.values.push_back(one);
	}
	return all;
}

EntryForm::Range EntryForm::range(const SchemaField& field, double stored) {
	Range range{field.min ? field.min->real() : -99999, field.max ? field.max->real() : 99999, field.type == "float" ? 0.01 : 1};
	if (field.type == "float" && std::abs(stored * 100 - std::round(stored * 100)) > 1e-6) range.step = 0.001;
	return {std::min(range.low, stored), std::max(range.high, stored), range.step};
}

void EntryForm::choose(Json& holder, const std::string& key, const Json& value) {
	if (value.is_null()) holder.erase(key);
	else holder.set(key, value);
}

std::string EntryForm::free_text(const Json& value) { return replace_all((value.is_null() ? Json::map() : value).tabbed(), "\t", "  "); }

Json EntryForm::from_free_text(const std::string& text) { return Json::parse(text).value_or(Json::Map{{std::string(BROKEN), true}}); }

Json EntryForm::new_row(const std::vector<SchemaField>& fields) {
	Json row = Json::map();
	for (const SchemaField& field : fields)
		if (!field.optional) row.set(field.key, ContentSchema::default_of(field));
	return row;
}

std::string EntryForm::title_of(const std::string& id, const Json& record) {
	for (const char* key : {"name", "title", "label"})
		if (const std::string title = record[key].str(); !title.empty()) return title;
	return id;
}

std::string EntryForm::kind_label(const GameData& data, Kind kind) {
	const std::string label = ContentSchema::label_for(data, kind);
	if (!label.empty() && label != kind_key(kind)) return label;
	constexpr std::pair<Kind, const char*> LABELS[] = {
		{Kind::Items, "아이템"}, {Kind::Monsters, "몬스터"}, {Kind::Quests, "퀘스트"}, {Kind::Skills, "스킬"}, {Kind::Jobs, "직업"}, {Kind::Recipes, "만들기법"},
		{Kind::Wanderers, "떠돌이"}, {Kind::Guide, "도움말"}, {Kind::Dungeons, "던전"}, {Kind::Achievements, "업적"}};
	for (auto [one, built_in] : LABELS)
		if (one == kind) return built_in;
	return std::string(kind_key(kind));
}
