#include "rules/social/chat.h"

#include "core/hangul.h"
#include "rules/life/pet.h"

#include <algorithm>

namespace {

constexpr std::string_view BAD_WORDS[] = {"시발", "씨발", "씨빨", "ㅅㅂ", "병신", "ㅂㅅ", "지랄", "ㅈㄹ", "좆", "새끼", "ㄲㅈ", "꺼져", "죽어", "바보멍청이"};

// Whether the bad word at this place is only a part of a pet's name: "새끼 용이 좋아", but not "이 새끼 용서 못 해".
bool names_pet(std::string_view text, size_t at, std::string_view word) {
	constexpr std::string_view ENDINGS = "이가은는을를의도만과와아야한랑에으로들하처보부까께다라네지예였인입";  // their first letters: 늑대 새끼다, 새끼 용처럼
	for (const PetSpecies& pet : Pet::species()) {
		const std::string_view name   = pet.name;
		const size_t           inside = name.find(word);
		if (inside == name.npos || inside > at || !text.substr(at - inside).starts_with(name)) continue;
		const std::string before = from_character(last_character(text.substr(0, at - inside)));
		const std::string after  = cut(text.substr(at - inside + name.size()), 0, 1);
		if (!Hangul::is_syllable(before) && (!Hangul::is_syllable(after) || contains(ENDINGS, after))) return true;
	}
	return false;
}

}  // namespace

Chat::Cleaned Chat::clean(std::string_view text) {
	Cleaned out{std::string(text)};
	for (auto word : BAD_WORDS)
		for (size_t at = 0; (at = out.text.find(word, at)) != std::string::npos; at++) {
			if (names_pet(out.text, at, word)) continue;
			out.text.replace(at, word.size(), std::string(length(word), '*'));
			out.blocked = true;
		}
	return out;
}

Chat::Said Chat::say(std::string_view speaker, std::string_view text) {
	std::string line = cut(trim(text), 0, MAX_LENGTH);
	if (line.empty()) return {refuse("할 말을 적어야지.")};

	auto [cleaned, blocked] = clean(line);
	if (blocked) offenses++;
	hear({std::string(speaker), cleaned});
	Said out{ok(), cleaned, blocked, blocked && offenses >= JAIL_AT, offenses};
	said.emit(std::string(speaker), cleaned, blocked);
	return out;
}

void Chat::hear(Line line) {
	history.push_back(std::move(line));
	while (history.size() > MAX_LINES) history.pop_front();
}

std::vector<std::string> Chat::recent(size_t count) const {
	std::vector<std::string> out;
	for (size_t i = history.size() - std::min(count, history.size()); i < history.size(); i++)
		out.push_back(fill("%s: %s", history[i].speaker, history[i].text));
	return out;
}

void Chat::reset() {
	history.clear();
	offenses = 0;
}
