// Questions to the player, answered with the keys Y and N or two buttons on a touch screen. They wait in line: the notice
// shows the first one, and the keys answer that one only. A question that nobody answers ends with its owner.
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

	// Which question comes first. One that is already shown stays; only a Running one makes way, since it merely offers to
	// end something.
	enum Rank { Urgent, Gift, Invitation, Rival, Villager, Running };

	struct Question {
		Rank        rank = Urgent;
		std::string text;                // "달 님의 결투 신청!"
		std::string yes, no = "그만두기";  // what each key does; without a yes only N answers
	};

	Prompt(TouchControls& touch, const Platform& platform) : _touch(touch), _platform(platform) {}

	void ask(const Tracked& owner, Question question, Answer answer);  // the same owner's same question waits only once
	void answer(bool yes);                // the first in line; nothing when none is open
	void withdraw(const Tracked& owner);  // all questions of this owner, unanswered

	bool open();
	std::string notice() const;  // the question with its keys; fingers have two buttons instead

private:
	struct Waiting {
		const Tracked*      owner;
		std::weak_ptr<void> alive;
		Question            question;
		Answer              answer;
	};

	TouchControls&      _touch;
	const Platform&     _platform;
	std::deque<Waiting> _line;

	void show();
};
