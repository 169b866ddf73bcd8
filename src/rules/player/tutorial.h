// A new character's first minutes: choosing a name, the controls, four lines from the chief with a club and a first quest,
// then five things to try. Besides that there are four steps toward a house of one's own, which are saved with the
// character.
#pragma once
#include "core/signal.h"
#include "rules/character/character_state.h"
#include "rules/character/learned.h"
#include "rules/settings/platform.h"
#include "rules/social/name_registry.h"

class Player;

class Tutorial : public Tracked {
public:
	static constexpr const char* REWARD_ITEM = "wooden_club";

	enum class Step { Name, Controls, Chief, Done };
	struct Line {
		std::string text;
		int  index = -1;
		bool last = true;  // the tutorial is over
	};

	Signal<Step>             step_changed;
	Signal<>                 finished;
	Signal<std::string_view> practice_done;  // a task, the first time
	Signal<>                 practice_finished;

	Step               step() const { return _step; }
	bool               is_active() const { return _step != Step::Done; }
	const std::string& player_name() const { return _name; }

	void reset();
	NameRegistry::Answer submit_name(std::string_view name, const NameRegistry& names);  // checks, registers nothing
	void ack_controls();
	Line next_line();
	ActiveQuest grant_rewards(Player& player);

	static Texts controls_for(PlayedBy by);

	// Practice: "move", "jump", "attack", "talk", "bag".
	bool  practicing() const { return _practicing; }
	void  start_practice();
	bool  mark(std::string_view task);  // true when the task is done for the first time
	Texts practice_lines(PlayedBy by) const;

private:
	Step        _step = Step::Name;
	size_t      _line = 0;
	std::string _name;
	bool        _practicing = false;
	Texts       _tasks;  // done

	void go(Step step);
};

// The steps are "find", "buy", "warp" and "build"; they can be done in any order.
namespace LandGuide {

std::string hint(const CharacterState& state, PlayedBy by);  // for the first step not done, "" after all
std::string mark(CharacterState& state, std::string_view step, PlayedBy by);  // the next hint; "" when the step was done before

}  // namespace LandGuide
