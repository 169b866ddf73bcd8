#include "world/social/prompt.h"

#include "core/text.h"
#include "rules/settings/platform.h"
#include "screens/overlays/touch_controls.h"

void Prompt::ask(const Tracked& owner, const std::string& question, const std::string& yes, Answer answer) {
	for (auto& waiting : _line)
		if (waiting.owner == &owner && !waiting.alive.expired() && waiting.text == question) return;
	_line.push_back({&owner, owner.life(), question, yes, std::move(answer)});
	show();
}

void Prompt::answer(bool yes) {
	if (!open()) return;
	Answer answer = std::move(_line.front().answer);
	_line.pop_front();
	show();
	answer(yes);  // last: it may ask the next question
}

void Prompt::withdraw(const Tracked& owner) {
	std::erase_if(_line, [&](const Question& question) { return question.owner == &owner; });
	show();
}

bool Prompt::open() {
	size_t waiting = _line.size();
	std::erase_if(_line, [](const Question& question) { return question.alive.expired(); });
	if (_line.size() != waiting) show();
	return !_line.empty();
}

void Prompt::show() {
	if (_line.empty()) _touch.close_ask();
	else if (_platform.mobile) _touch.ask(_line.front().text);
}

std::string Prompt::notice() const {
	return _line.empty() || _platform.mobile ? "" : fill("%s\n[Y] %s  ·  [N] 그만두기", _line.front().text, _line.front().yes);
}
