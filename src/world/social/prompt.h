// Questions that Y or N answers, with fingers two buttons. They wait in line: each is asked once the one before it is
// answered, and goes unanswered only with its owner.
#pragma once
#include "core/handle.h"

#include <deque>
#include <functional>
#include <string>

class Platform;
class TouchControls;

class Prompt {
public:
	using Answer = std::function<void(bool yes)>;

	Prompt(TouchControls& touch, const Platform& platform) : _touch(touch), _platform(platform) {}

	// `yes` says what a yes does: "불러오기". The same owner's same question waits only once.
	void ask(const Tracked& owner, const std::string& question, const std::string& yes, Answer answer);
	void answer(bool yes);               // the first in line; nothing when none is open
	void withdraw(const Tracked& owner);  // all questions of this owner, unanswered

	bool open();
	std::string notice() const;  // the question with its keys, for the notice line; fingers have two buttons instead

private:
	struct Question {
		const Tracked*      owner;
		std::weak_ptr<void> alive;
		std::string         text, yes;
		Answer              answer;
	};

	TouchControls&       _touch;
	const Platform&      _platform;
	std::deque<Question> _line;

	void show();
};
