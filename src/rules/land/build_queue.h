// Small building jobs that are spread over many frames, so that walking into new land doesn't make one of them long. A job
// belongs to a square of the map and is dropped together with it.
#pragma once
#include <deque>
#include <functional>

#include "rules/land/world_map.h"

class BuildQueue {
public:
	// Of each frame. One piece may end later than that, but no frame that shows the world should build for more than 8 ms.
	static constexpr double BUDGET_MS_LIGHT  = 2;
	static constexpr double BUDGET_MS_FULL   = 3;
	static constexpr double BUDGET_MS_VEILED = 14;  // after a jump, while the world isn't drawn

	void   add(Chunk chunk, std::function<void()> job) { _jobs.push_back({chunk, std::move(job)}); }
	void   drop(Chunk chunk) { std::erase_if(_jobs, [&](const Job& job) { return job.chunk == chunk; }); }
	void   finish(Chunk chunk);  // runs all jobs of this square now, however long that takes
	void   prefer(Chunk chunk);  // before all others
	bool   holds(Chunk chunk) const;
	void   clear() { _jobs.clear(); }
	size_t size() const { return _jobs.size(); }

	// Runs jobs, the oldest first, as long as the next one will probably fit into the budget. It always runs at least one:
	// else a slow machine would never finish. With a clock that stands still, as in tests, it runs all.
	void run(double budget_ms, const std::function<double()>& clock_ms);

private:
	struct Job {
		Chunk                 chunk;
		std::function<void()> run;
	};
	std::deque<Job> _jobs;
};
