// What could be done next.
#pragma once
#include "rules/content/game_data.h"

namespace Advice {

// The job, the one that it follows from, and so on; stops at a repeat.
std::vector<std::string> job_line(const std::string& job, const Table<Job>& jobs);

}  // namespace Advice
