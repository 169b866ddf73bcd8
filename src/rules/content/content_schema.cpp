#include "rules/content/content_schema.h"
#include <algorithm>
#include "core/text.h"

namespace {

using Problems = std::vector<std::string>;

std::string plain(const Json& value) { return value.is_text() ? value.str() : value.text(); }
bool blank(const Json& value) { return value.is_null() || trim(plain(value)).empty(); }

void fields(Fields& f, SchemaField& field) {
	f("key", field.key);
	field.label = field.key;
	f("label", field.label);
	f("type", field.type);
	f("desc", field.desc);
	f("optional", field.optional);
	f("default", field.standard);
	f("min", field.min);
	f("max", field.max);
	std::vector<Json> choices;
	f("choices", choices);
	for (const Json& choice : choices) {
		field.choices.push_back(plain(choice.is_map() ? choice["value"] : choice));
		field.choice_labels.push_back(choice["label"].str(field.choices.back()));
	}
	f("ref_kind", field.ref_kind);
	std::vector<Json> rows;
	f("item_fields", rows);
	for (const Json& row : rows) {
		SchemaField inner;
		Fields reader(row, nullptr);
		fields(reader, inner);
		if (!inner.key.empty()) field.item_fields.push_back(std::move(inner));
	}
}

bool exists(const GameData& data, const std::string& ref_kind, std::string_view id) {
	const std::optional<Kind> kind = kind_of_key(ref_kind);
	return kind && data.get_all(*kind).has(id);
}

class Check {
public:
	Check(const GameData& data, Problems& problems) : _data(data), _problems(problems) {}

	void field(const SchemaField& field, const Json& record, const std::string& prefix = "") {
		const std::string label = prefix + field.label;
		if (!record.has(field.key)) {
			if (!field.optional) say("'%s' 칸이 비어 있어요.", label);
			return;
		}
		const Json& value = record[field.key];
		if (field.type == "id") id(label, value);
		else if (field.type == "text" || field.type == "multiline") text(field, label, value);
		else if (field.type == "int" || field.type == "float") number(field, label, value);
		else if (field.type == "bool") { if (!value.is_bool()) say("'%s'는 예/아니오여야 해요.", label); }
		else if (field.type == "choice") choice(field, label, value);
		else if (field.type == "ref") reference(field, label, value);
		else if (field.type == "int_pair") pair(field, label, value);
		else if (field.type == "dict_int") counts(field, label, value);
		else if (field.type == "list_text") texts(label, value);
		else if (field.type == "list_dict") rows(field, label, value);
		else if (field.type == "dict_free") { if (!value.is_map()) say("'%s'는 목록이어야 해요.", label); }
	}

private:
	const GameData& _data;
	Problems&       _problems;

	template <class... Args>
	void say(std::string_view sentence, const Args&... args) { _problems.push_back(fill(sentence, args...)); }

	void id(const std::string& label, const Json& value) {
		const std::string id = plain(value);
		if (blank(value)) say("'%s'는 꼭 있어야 해요.", label);
		else if (ContentSchema::sanitize_id(id) != id) say("'%s'는 영어 소문자·숫자·밑줄(_)만 쓸 수 있어요: %s", label, id);
	}

	void text(const SchemaField& field, const std::string& label, const Json& value) {
		if (!value.is_text()) say("'%s'는 글자여야 해요.", label);
		else if (blank(value) && !field.optional) say("'%s'를 적어 주세요.", label);
	}

	void number(const SchemaField& field, const std::string& label, const Json& value) {
		if (!value.is_number()) return say("'%s'는 숫자여야 해요.", label);
		const double have = field.type == "int" ? static_cast<double>(value.whole()) : value.real();
		if (field.min && have < field.min->real()) say("'%s'는 %s보다 작으면 안 돼요.", label, plain(*field.min));
		if (field.max && have > field.max->real()) say("'%s'는 %s보다 크면 안 돼요.", label, plain(*field.max));
	}

	void choice(const SchemaField& field, const std::string& label, const Json& value) {
		if (!holds(field.choices, plain(value))) say("'%s'는 %s 중에서 골라야 해요.", label, join(field.choices, ", "));
	}

	void reference(const SchemaField& field, const std::string& label, const Json& value) {
		const std::string id = value.is_null() ? "" : plain(value);
		if (id.empty()) {
			if (!field.optional) say("'%s'를 골라 주세요.", label);
			return;
		}
		const std::optional<Kind> kind = kind_of_key(field.ref_kind);
		if (!exists(_data, field.ref_kind, id))
			say("'%s'에 없는 %s가 적혀 있어요: %s", label, kind ? ContentSchema::label_for(_data, *kind) : field.ref_kind, id);
	}

	void pair(const SchemaField& field, const std::string& label, const Json& value) {
		const Json::List& both = value.items();
		if (both.size() != 2) return say("'%s'는 [최소, 최대] 두 개의 숫자여야 해요.", label);
		if (!both[0].is_number() || !both[1].is_number()) return say("'%s'는 숫자 두 개여야 해요.", label);
		if (both[0].whole() > both[1].whole()) return say("'%s'의 최소가 최대보다 커요.", label);
		if (field.min && both[0].real() < field.min->real()) say("'%s'는 %s보다 커야 해요.", label, plain(*field.min));
	}

	void counts(const SchemaField& field, const std::string& label, const Json& value) {
		if (!value.is_map()) return say("'%s'는 목록이어야 해요.", label);
		for (const Json::Member& row : value.members()) {
			if (!field.ref_kind.empty() && !exists(_data, field.ref_kind, row.key)) say("'%s'에 없는 것이 적혀 있어요: %s", label, row.key);
			else if (!row.value.is_number() || row.value.real() <= 0) say("'%s'의 %s 개수는 1 이상이어야 해요.", label, row.key);
		}
	}

	void texts(const std::string& label, const Json& value) {
		if (!value.is_list()) return say("'%s'는 줄 목록이어야 해요.", label);
		const Json::List& lines = value.items();
		if (!std::all_of(lines.begin(), lines.end(), [](const Json& line) { return line.is_text(); })) say("'%s' 안에는 글자만 넣을 수 있어요.", label);
	}

	void rows(const SchemaField& list, const std::string& label, const Json& value) {
		if (!value.is_list()) return say("'%s'는 목록이어야 해요.", label);
		int number = 0;
		for (const Json& row : value.items()) {
			++number;
			if (!row.is_map()) say("'%s'의 %d번째가 이상해요.", label, number);
			else for (const SchemaField& inner : list.item_fields) field(inner, row, fill("%s %d번째 ", label, number));
		}
	}
};

// Finds mistakes that can't be seen in a single field.
void check_kind(const GameData& data, Kind kind, const Json& record, Problems& problems) {
	const auto say = [&](std::string problem) { problems.push_back(std::move(problem)); };
	if (kind == Kind::Quests && !record["repeatable"].truth() && record["type"].str() != "job_advance") {  // or nobody would offer it
		const Kind of = record["type"].str() == "hunt" ? Kind::Monsters : Kind::Items;
		const std::string target = record["target"].str();
		if (target.empty()) say("'무엇을'을 적어 주세요.");
		else if (!data.get_all(of).has(target)) say(fill("'무엇을'에 없는 %s가 적혀 있어요: %s", ContentSchema::label_for(data, of), target));
	}
	if (kind == Kind::Quests || kind == Kind::Achievements)
		for (const Json::Member& item : record["reward"]["items"].members())
			if (!data.get_all(Kind::Items).has(item.key)) say(fill("'보상'에 없는 것이 적혀 있어요: %s", item.key));
	if (kind == Kind::Zones) {
		const bool low = record.has("level_min"), high = record.has("level_max");
		if (!is_html_colour(trim(record["color"].str()))) say("'땅 색깔'은 #으로 시작하는 색번호여야 해요. 예: #70ad59");
		if (record["radius"].real() <= 0) say("'넓이(반지름)'는 0보다 커야 해요.");
		if (low != high) say("'섞어 쓸 몬스터 레벨'은 최저·최고를 둘 다 적거나 둘 다 비워야 해요.");
		if (low && high && record["level_min"].whole() > record["level_max"].whole()) say("'섞어 쓸 몬스터 최저 레벨'이 최고보다 커요.");
	}
	if (kind == Kind::Dungeons) {
		for (const char* key : {"wall_color", "accent_color"})
			if (!is_html_colour(trim(record[key].str()))) say(fill("'%s'는 #으로 시작하는 색번호여야 해요. 예: #3a3a46", key));
		if (record["zone"].str().empty() && record["x"].real() == 0 && record["z"].real() == 0)
			say("사냥터를 안 골랐으면 '따로 지을 가로·세로 위치'를 정해 주세요. 마을 한가운데에 던전이 생겨요.");
		if (!record["reveal_clear"].str().empty() && record["reveal_clear"].str() == record["id"].str()) say("자기 자신을 깨야 나타나는 던전은 영영 못 들어가요.");
	}
	if (kind == Kind::Npcs && record["y"].real(1) < 0) say("'높이'는 0보다 작으면 땅에 파묻혀요.");
}

}  // namespace

std::vector<SchemaField> ContentSchema::schema_for(const GameData& data, Kind kind) {
	std::vector<SchemaField> all;
	for (const Json& row : data.schema()[kind_key(kind)]["fields"].items()) {
		SchemaField field;
		Fields reader(row, nullptr);
		fields(reader, field);
		if (!field.key.empty()) all.push_back(std::move(field));
	}
	return all;
}

std::string ContentSchema::label_for(const GameData& data, Kind kind) { return data.schema()[kind_key(kind)]["label"].str(kind_key(kind)); }

std::string ContentSchema::sanitize_id(std::string_view text) {
	std::string id;
	for (const char32_t c : characters(lower(trim(text)))) {
		const bool fits = (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
		id += fits ? static_cast<char>(c) : '_';
	}
	const size_t first = id.find_first_not_of('_');
	return first == std::string::npos ? "" : id.substr(first, id.find_last_not_of('_') - first + 1);
}

std::string ContentSchema::new_id(const GameData& data, Kind kind, std::string_view base) {
	const std::string clean = sanitize_id(base).empty() ? "new" : sanitize_id(base);
	std::string id = clean;
	for (int number = 2; data.is_taken(kind, id); ++number) id = fill("%s_%d", clean, number);
	return id;
}

Json ContentSchema::default_of(const SchemaField& field) {
	if (field.standard) return *field.standard;
	if (field.type == "int") return field.min ? field.min->whole() : 0;
	if (field.type == "float") return field.min ? field.min->real() : 0.0;
	if (field.type == "bool") return false;
	if (field.type == "choice") return field.choices.empty() ? "" : field.choices.front();
	if (field.type == "int_pair") return Json::List{0, 0};
	if (field.type == "dict_int" || field.type == "dict_free") return Json::map();
	if (field.type == "list_text" || field.type == "list_dict") return Json::list();
	return "";
}

Json ContentSchema::blank_entry(const GameData& data, Kind kind) {
	const std::string id = new_id(data, kind, fill("my_%s", kind_key(kind)));
	Json record = Json::map();
	for (const SchemaField& field : schema_for(data, kind))
		if (!field.optional) record.set(field.key, field.type == "id" ? Json(id) : default_of(field));
	if (!record.has("id")) record.set("id", id);
	if (record["name"].is_text() && record["name"].str().empty()) record.set("name", fill("새 %s", label_for(data, kind)));
	return record;
}

std::vector<std::string> ContentSchema::validate(const GameData& data, Kind kind, const Json& record) {
	Problems problems;
	Check check(data, problems);
	for (const SchemaField& field : schema_for(data, kind)) check.field(field, record);
	check_kind(data, kind, record, problems);
	return problems;
}
