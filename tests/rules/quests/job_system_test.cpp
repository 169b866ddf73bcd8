#include <gtest/gtest.h>
#include "rules/quests/job_system.h"

static Job job_with(const char* json) { return read_record<Job>("x", *Json::parse(json)); }

TEST(JobSystem, refuses_with_what_is_missing) {
	CharacterState state;
	state.level = 30;
	state.stats["kills"] = 37;
	state.stats["quiz_correct_d2"] = 4;
	state.mastery["poke"] = 1;
	struct { const char* job; const char* reason; } cases[] = {
		{R"({"req_level": 40, "base": "thief"})", "40레벨이 되어야 하네."},
		{R"({"base": "thief"})", "먼저 thief를 거쳐야 하네."},
		{R"({})", ""},
		{R"({"condition": {"type": "kills", "count": 100, "desc": "사냥"}})", "사냥 (37/100)"},
		{R"({"condition": {"type": "kills", "amount": 37}})", ""},
		{R"({"condition": {"type": "quiz", "difficulty": 2, "count": 5, "desc": "문제"}})", "문제 (4/5)"},
		{R"({"condition": {"type": "skill_mastery", "skill": "poke", "level": 2, "desc": "숙련"}})", "숙련 (1/2)"},
		{R"({"condition": {"type": "trial", "id": "apple", "desc": "시험"}})", "시험"},
		{R"({"condition": {"type": "jump", "desc": "점프"}})", "점프"},
		{R"({"condition": {"type": "no_job_until", "level": 31, "desc": "버티기"}})", "버티기"},
	};
	for (const auto& c : cases) EXPECT_EQ(JobSystem::can_advance(state, job_with(c.job)).reason, c.reason) << c.job;
}

TEST(JobSystem, rules_nest) {
	Character who;
	who.state.trials = {"moon"};
	who.state.flags.set("off", false);
	who.inventory.add("pearl", 2);
	struct { const char* rule; bool met; } cases[] = {
		{R"({"type": "all", "all": []})", true}, {R"({"type": "any", "any": []})", false}, {R"({"type": "any", "any": [{}]})", true},
		{R"({"type": "all", "all": [{"type": "trial", "id": "moon"}, {"type": "item", "item": "pearl", "count": 2}]})", true},
		{R"({"type": "all", "all": [{"type": "trial", "id": "moon"}, {"type": "item", "item": "pearl", "count": 3}]})", false},
		{R"({"type": "flag", "flag": "off"})", false}, {R"({"type": "flog", "flag": "off"})", false}, {R"({"flag": "off"})", false},
		{R"({"type": "all", "all": [5, {"type": "flag", "flag": "off"}]})", false}};
	for (const auto& c : cases) {
		const Job job = job_with((R"({"hidden": true, "unlock_by": )" + std::string(c.rule) + "}").c_str());
		EXPECT_EQ(JobSystem::is_unlocked(who, job), c.met) << c.rule;
	}
}
