#include "world/social/prompt.h"

#include "core/text.h"

void Prompt::ask(const std::string& question, const std::string& yes, std::function<void(bool yes)> answer) {
	close();
	_answer = std::move(answer);
	if (_platform.mobile) _touch.ask(question);
	else _hud.set_notice(fill("%s\n[Y] %s  ·  [N] 그만두기", question, yes));
}

void Prompt::answer(bool yes) {
	auto answer = std::exchange(_answer, nullptr);  // it may ask the next question
	if (!answer) return;
	close();
	answer(yes);
}

void Prompt::close() {
	_answer = nullptr;
	_touch.close_ask();
	_hud.set_notice("");
}
