#include "rules/player/titles.h"
#include <algorithm>

namespace {

struct FromRumour { std::string_view kind, text; };
constexpr FromRumour FROM_RUMOR[] = {
	{"died_to", "%s에게 사흘 운 자"}, {"gear_broke", "대장간을 태울 뻔한 자"}, {"lost_gold", "집까지 건 자"}, {"jailed", "감옥에 눌러앉은 자"},
	{"scammed", "집문서까지 준 자"}, {"cheap_sale", "울면서 준 자"}, {"junk_catch", "쓰레기만 낚는 자"}, {"big_fish", "맨손으로 낚은 자"},
	{"boss_kill", "%s를 눈빛으로 잡은 자"}, {"level_up", "하루 만에 %d레벨"}, {"pet_hatched", "말로 알을 깬 자"}, {"pet_named", "작명가"},
	{"attend_streak", "%d일 개근"}, {"attend_full", "도장판의 주인"},
};

void add(Texts& titles, const std::string& title) {
	if (!title.empty()) add_once(titles, title);
}

}  // namespace

// Trimmed once more after cutting: a title must stay the same when it is cleaned again, or it could never be chosen.
std::string Titles::sanitize(std::string_view text) { return trim(cut(one_line(text), 0, MAX_TITLE)); }

std::string Titles::current(const CharacterState& state) { return sanitize(state.title); }

std::string Titles::decorate(std::string_view name, std::string_view title) {
	const std::string clean = sanitize(title);
	return clean.empty() ? std::string(name) : fill("《%s》 %s", clean, name);
}

std::string Titles::from_rumor(const Rumour& rumour) {
	const std::string target = rumour.facts.target.empty() ? "그거" : rumour.facts.target;
	for (const FromRumour& row : FROM_RUMOR) {
		if (row.kind != rumour.kind) continue;
		if (contains(row.text, "%d")) return sanitize(fill(row.text, rumour.facts.num));
		const std::string title = fill(row.text, target);
		return sanitize(length(title) <= MAX_TITLE ? title : fill(row.text, target.substr(target.rfind(' ') + 1)));  // rather 공주 than half of 토끼 공주
	}
	return "";
}

Texts Titles::harvest(CharacterState& state, const std::vector<Rumour>& rumours) {
	const size_t before = state.titles_earned.size();
	for (const Rumour& rumour : rumours) add(state.titles_earned, from_rumor(rumour));
	return {state.titles_earned.begin() + static_cast<std::ptrdiff_t>(before), state.titles_earned.end()};
}

Texts Titles::available(const CharacterState& state, const Codex& codex, const Table<Achievement>& achievements) {
	Texts titles;
	for (const Achievement& achievement : achievements)
		if (codex.is_done(achievement.id)) add(titles, sanitize(achievement.title));
	for (const std::string& title : state.titles_earned) add(titles, sanitize(title));
	return titles;
}

Titles::Worn Titles::set_title(CharacterState& state, std::string_view title, const Codex& codex, const Table<Achievement>& achievements) {
	const std::string wanted = sanitize(title);
	if (!wanted.empty() && !holds(available(state, codex, achievements), wanted)) return {refuse("아직 못 받은 칭호야.")};
	state.title = wanted;
	return {ok(), wanted};
}
