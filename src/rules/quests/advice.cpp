#include "rules/quests/advice.h"
#include <algorithm>

std::vector<std::string> Advice::job_line(const std::string& job, const Table<Job>& jobs) {
	constexpr size_t LONGEST = 8;
	std::vector<std::string> line;
	for (std::string id = job; !id.empty() && line.size() < LONGEST; id = jobs[id].base) {
		if (std::find(line.begin(), line.end(), id) != line.end()) break;
		line.push_back(id);
	}
	return line;
}
