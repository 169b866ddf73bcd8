#include "rules/dungeon/run_tracker.h"
#include <algorithm>
#include "core/text.h"

void RunTracker::begin(CharacterState& state, const std::string& dungeon, double now) {
	state.run = DungeonRun{};
	state.run->dungeon = dungeon;
	state.run->begun = now;
}

bool RunTracker::active_in(const CharacterState& state, std::string_view dungeon) { return state.run && state.run->dungeon == dungeon; }
void RunTracker::abandon(CharacterState& state) { state.run.reset(); }

void RunTracker::swing(CharacterState& state, bool hit) {
	if (!state.run) return;
	++state.run->swings;
	state.run->hits += hit;
}

void RunTracker::detected(CharacterState& state) {
	if (state.run) ++state.run->detected;
}

void RunTracker::boss_engage(CharacterState& state, bool eclipse, double now) {
	if (!state.run || state.run->boss) return;
	state.run->boss = true;
	state.run->eclipse = eclipse;
	state.run->buff = state.run->debuff = {false, true, now + GRACE};
}

void RunTracker::cast(CharacterState& state, std::string_view kind, double now) {
	if (!state.run || !state.run->boss || (kind != "buff" && kind != "debuff")) return;
	CastWatch& watch = kind == "buff" ? state.run->buff : state.run->debuff;
	watch.started = true;
	watch.until = now + GRACE;
}

void RunTracker::tick(CharacterState& state, double now) {
	if (!state.run || !state.run->boss) return;
	for (CastWatch* watch : {&state.run->buff, &state.run->debuff})
		if (watch->until < now) watch->kept = false;
}

Texts RunTracker::earned(const CharacterState& state) {
	Texts trials;
	if (!state.run) return trials;
	const DungeonRun& run = *state.run;
	if (run.swings > 0 && run.hits >= run.swings) trials.push_back("no_miss_run");
	if (run.detected <= 0) trials.push_back("unseen_dungeon");
	if (run.boss && run.buff.started && run.buff.kept) trials.push_back("final_stage");
	if (run.boss && run.eclipse && run.debuff.started && run.debuff.kept) trials.push_back("eclipse_night");
	return trials;
}

bool RunTracker::grant(CharacterState& state, const std::string& trial) { return add_once(state.trials, trial); }

std::string RunTracker::line(const CharacterState& state) {
	if (!state.run) return "";
	const DungeonRun& run = *state.run;
	Texts parts = {fill("[던전 한 판] %d발 %d명중", run.swings, run.hits)};
	parts.push_back(run.detected > 0 ? fill("들킴 %d회", run.detected) : "아직 안 들킴");
	if (run.boss) parts.push_back(fill("연주 %s", run.buff.kept ? "이어짐" : "끊김"));
	if (run.eclipse) parts.push_back("월식!");
	return join(parts, " · ");
}
