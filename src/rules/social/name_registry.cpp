#include "rules/social/name_registry.h"

#include "core/json.h"
#include "core/warn.h"

#include <algorithm>

namespace {

constexpr std::string_view FORBIDDEN = "\n\r/\\\"'<>";
constexpr std::string_view RESERVED[] = {"이장", "운영자", "관리자", "admin", "gm", "모라칸", "포션상인", "대장장이", "무두장이", "연금술사", "뉴비"};

std::string without_forbidden(std::string_view text) {
	std::string out;
	for (char c : text)
		if (!contains(FORBIDDEN, std::string_view(&c, 1))) out += c;
	return out;
}

}  // namespace

NameRegistry::NameRegistry(const Folders& folders) : _path(folders.in_user("names.json")) { load_names(); }

std::string NameRegistry::normalize(std::string_view name) { return lower(replace_all(replace_all(trim(name), " ", ""), "\t", "")); }

NameRegistry::Answer NameRegistry::validate(std::string_view name, const std::vector<std::string>& taken) {
	std::string trimmed = trim(name), plain = normalize(name);
	auto        same    = [&](std::string_view other) { return normalize(other) == plain; };
	if (length(plain) < MIN_LEN) return {refuse("이름은 비워 둘 수 없네. 한 글자라도 적게."), trimmed};
	if (length(plain) > MAX_LEN) return {refuse("그건 이름이 아니라 문단이야. %d글자까지.", MAX_LEN), trimmed};
	if (without_forbidden(trimmed) != trimmed) return {refuse("이상한 글자가 섞였네."), trimmed};
	if (std::any_of(std::begin(RESERVED), std::end(RESERVED), same)) return {refuse("그건 이미 쓰는 사람이 있네. 나야."), trimmed};
	if (std::any_of(taken.begin(), taken.end(), same)) return {refuse("이미 있는 이름일세. 다른 걸로 하게."), trimmed};
	return {ok(), trimmed};
}

std::string NameRegistry::suggest(std::string_view name, const std::vector<std::string>& taken) {
	if (auto answer = validate(name, taken)) return answer.name;
	std::string base = trim(cut(trim(without_forbidden(name)), 0, MAX_LEN - 2));  // room for two digits
	if (normalize(base).empty()) base = "모험가";
	if (validate(base, taken)) return base;
	for (int i = 2; i < 100; i++)
		if (auto answer = validate(fill("%s%d", base, i), taken)) return answer.name;
	return base;
}

NameRegistry::Answer NameRegistry::register_name(std::string_view name) {
	Answer answer = check(name);
	if (!answer) return answer;
	_names.push_back(answer.name);
	save();
	return answer;
}

bool NameRegistry::release(std::string_view name) {
	std::string plain = normalize(name);
	auto        found = std::find_if(_names.rbegin(), _names.rend(), [&](auto& taken) { return normalize(taken) == plain; });
	if (plain.empty() || found == _names.rend()) return false;
	_names.erase(std::next(found).base());
	save();
	return true;
}

void NameRegistry::load_names() {
	auto file = Json::load(_path);
	if (!file) {
		SafeFile::set_aside(_path);  // if it is there at all: the next name would write over it
		return;
	}
	for (auto& name : file->items()) _names.push_back(name.str());
}

void NameRegistry::save() const {
	Json::List list(_names.begin(), _names.end());
	if (!SafeFile::store(_path, Json(std::move(list)).text())) warn("이름 명부를 저장할 수 없습니다: %s", _path);
}
