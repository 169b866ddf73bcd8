// Three small tasks a day, twelve stamps a week for a treasure box, and what pays more today: one hunting zone and ten
// floors of the tower. Characters with the same name get the same tasks. `day`: see DayNumber.
#pragma once
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace DailyTasks {

inline constexpr int    WEEK_GOAL    = 12;    // stamps
inline constexpr double HOT_ZONE_EXP = 1.25;  // × experience and gold of kills there
inline constexpr double TOWER_BONUS  = 2;     // × gold and experience of today's floors

struct Task {
	std::string id, text;
	std::string stat;  // the counter of the character that it watches
	int64_t     goal = 1;
	int64_t     reward_gold = 0, reward_exp = 0;
};
std::vector<Task> today_tasks(int64_t day, const CharacterState& state);  // to hunt, to live, to try
int64_t           progress_of(const Task& task, const CharacterState& state);  // 0..goal, since the day began
// A task that was paid stays done, though its goal may grow with the player's level on the same day.
inline bool       is_done(const Task& task, const CharacterState& state) { return holds(state.tasks.taken, task.id) || progress_of(task, state) >= task.goal; }
std::string       line_of(const Task& task, const CharacterState& state);

// Starts a new day or week on the card when it has come, gives a stamp for each task that was done since the last call,
// and pays the gold for them. The caller must give the experience.
std::vector<Task> settle(Character& who, int64_t day);

struct Box {
	int64_t gold = 0, stones = 0;  // nothing while it is closed
};
Box open_box(Character& who);  // once a week, when the card is full

std::string hot_zone(int64_t day, const Table<Zone>& zones);  // the id of today's zone, "" when there are no zones
struct Band {
	int from = 1, to = 10;  // floors

	double bonus(int floor) const { return floor >= from && floor <= to ? TOWER_BONUS : 1; }
};
Band tower_band(int64_t day, int top_floor = 100);

int64_t week_of(int64_t day);

}  // namespace DailyTasks
