#include "rules/social/chat.h"

#include <algorithm>

namespace {

constexpr std::string_view BAD_WORDS[] = {"시발", "씨발", "씨빨", "ㅅㅂ", "병신", "ㅂㅅ", "지랄", "ㅈㄹ", "좆", "새끼", "ㄲㅈ", "꺼져", "죽어", "바보멍청이"};

}  // namespace

Chat::Cleaned Chat::clean(std::string_view text) {
	Cleaned out{std::string(text)};
	for (auto word : BAD_WORDS)
		for (size_t at; (at = out.text.find(word)) != std::string::npos; out.blocked = true)
			out.text.replace(at, word.size(), std::string(length(word), '*'));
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
