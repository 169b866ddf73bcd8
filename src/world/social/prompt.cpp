#include "world/social/prompt.h"

#include "core/text.h"
#include "rules/settings/platform.h"
#include "screens/overlays/touch_controls.h"

#include <algorithm>

void Prompt::ask(const Tracked& owner, Question question, Answer answer) {
	open();  // drops the questions of owners that don't exist any more
	for (auto& waiting : _line)
		if (waiting.owner == &owner && waiting.question.text == question.text) return;
	auto behind = _line.begin() + (!_line.empty() && _line.front().question.rank != Running);
	auto place  = std::find_if(behind, _line.end(), [&](auto& waiting) { return waiting.question.rank > question.rank; });
	_line.insert(place, {&owner, owner.life(), std::move(question), std::move(answer)});
	show();
}

void Prompt::answer(bool yes) {
	if (!open() || (yes && _line.front().question.yes.empty())) return;
	Answer answer = std::move(_line.front().answer);
	_line.pop_front();
	show();
	answer(yes);  // last: it may ask the next question
}

void Prompt::withdraw(const Tracked& owner) {
	std::erase_if(_line, [&](const Waiting& waiting) { return waiting.owner == &owner; });
	show();
}

bool Prompt::open() {
	size_t waiting = _line.size();
	std::erase_if(_line, [](const Waiting& waiting) { return waiting.alive.expired(); });
	if (_line.size() != waiting) show();
	return !_line.empty();
}

// Two large buttons would stand in the way of a whole duel: its end is an entry under [더보기].
void Prompt::show() {
	if (_line.empty() || _line.front().question.yes.empty()) _touch.close_ask();
	else if (_platform.mobile) _touch.ask(_line.front().question.text);
}

std::string Prompt::notice() const {
	if (_line.empty()) return "";
	const Question& first = _line.front().question;
	const std::string no = _platform.hint("N", "더보기]▸[아니오");
	if (first.yes.empty()) return fill("%s  —  [%s] %s", first.text, no, first.no);
	return _platform.mobile ? "" : fill("%s\n[%s] %s  ·  [%s] %s", first.text, _platform.hint("Y", ""), first.yes, no, first.no);
}
