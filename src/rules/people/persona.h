// What a villager is like, told from the name alone: body, sex, voice. A content record may say otherwise.
#pragma once
#include <string>
#include <string_view>

struct Persona {
	std::string look;    // child, adult, elder, golem
	std::string voice;   // child, adult, elder, lady, knight, robot, merchant, bard, scholar, timid
	bool        female = false;

	double height = 1.76, head_scale = 1, stoop = 0;  // m, factor, ° the back is bent
	bool   beard = false, stone = false;

	// Says hello in this voice: first the wrong name, then the right one. `time` is the number of the greeting: the next
	// one has other words.
	std::string greet_line(std::string_view wrong, std::string_view right, size_t time) const;
	std::string_view thanks(size_t time) const;  // for a quest
	std::string_view after_duel(bool won) const;
};

// `look`, `voice` and so on come from the villager's record. When they are "" or unknown, the name decides.
Persona persona_of(std::string_view name, std::string_view look = "", std::string_view voice = "", std::string_view gender = "");
