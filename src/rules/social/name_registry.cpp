#include "rules/social/name_registry.h"

#include "core/json.h"
#include "core/warn.h"

#include <algorithm>
#include <utility>

namespace {

constexpr std::string_view FORBIDDEN = "\n\r/\\\"'<>";
constexpr std::string_view RESERVED[] = {"이장", "운영자", "관리자", "admin", "gm", "모라칸", "포션상인", "대장장이", "무두장이", "연금술사", "뉴비"};

std::string without_forbidden(std::string_view text) {
	std::string out;
	for (char c : text)
		if (!contains(FORBIDDEN, std::string_view(&c, 1))) out += c;
	return out;
}

std::vector<std::string> names_from(const std::optional<Json>& list) {
	std::vector<std::string> names;
	if (list)
		for (auto& name : list->items()) names.push_back(name.str());
	return names;
}

}  // namespace

NameRegistry::NameRegistry(const Folders& folders) : _path(folders.in_user("names.json")) {}

std::string NameRegistry::normalize(std::string_view name) { return lower(replace_all(as_seen(name), " ", "")); }

NameRegistry::Answer NameRegistry::validate(std::string_view name, const std::vector<std::string>& taken) {
	std::string trimmed = trim(as_seen(name)), plain = normalize(name);
	auto        same    = [&](std::string_view other) { return normalize(other) == plain; };
	if (length(plain) < MIN_LEN) return {refuse("이름은 비워 둘 수 없네. 한 글자라도 적게."), trimmed};
	if (length(plain) > MAX_LEN) return {refuse("그건 이름이 아니라 문단이야. %d글자까지.", MAX_LEN), trimmed};
	if (const std::string typed = trim(name); without_forbidden(typed) != typed) return {refuse("이상한 글자가 섞였네."), trimmed};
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

std::vector<std::string> NameRegistry::names() const { return names_from(Json::load(_path)); }

NameRegistry::Answer NameRegistry::register_name(std::string_view name) {
	Answer answer;
	bool   taken = change([&](std::vector<std::string>& names) {
		answer = validate(name, names);
		if (answer) names.push_back(answer.name);
		return bool(answer);
	});
	if (taken) _unsure.push_back({answer.name, true});
	return answer;
}

bool NameRegistry::release(std::string_view name) {
	std::string plain = normalize(name);
	bool        freed = change([&](std::vector<std::string>& names) {
		auto found = std::find_if(names.rbegin(), names.rend(), [&](auto& taken) { return normalize(taken) == plain; });
		if (plain.empty() || found == names.rend()) return false;
		names.erase(std::next(found).base());
		return true;
	});
	if (freed) _unsure.push_back({std::string(name), false});
	return freed;
}

void NameRegistry::tick() {
	if (_unsure.empty()) return;
	SafeFile::Kept kept = SafeFile::kept(_path);
	if (kept == SafeFile::NotYet) return;
	auto again = std::exchange(_unsure, {});
	if (kept != SafeFile::Overtaken) return;
	for (auto& said : again) {
		if (said.taken) register_name(said.name);
		else release(said.name);
	}
}

bool NameRegistry::change(const std::function<bool(std::vector<std::string>& names)>& change) {
	if (!Json::load(_path)) SafeFile::set_aside(_path);  // keeps a copy of an unreadable file, since we are about to write over it
	bool wanted  = false;
	auto changed = SafeFile::change(_path, [&](const std::optional<std::string>& now) -> std::optional<std::string> {
		auto names = names_from(now ? Json::parse(*now) : std::nullopt);
		wanted     = change(names);
		if (!wanted) return std::nullopt;
		return Json(Json::List(names.begin(), names.end())).text();
	});
	if (wanted && changed == SafeFile::Failed) warn("이름 명부를 저장할 수 없습니다: %s", _path);
	return changed == SafeFile::Stored;
}
