// Small building jobs, spread over many frames so that walking into new land never stalls one. Each belongs to a
// square of the world grid and is dropped with it.
#pragma once
#include <deque>
#include <functional>

#include "rules/land/world_map.h"

class BuildQueue {
public:
	static constexpr double BUDGET_MS_LIGHT = 4.0;  // a frame
	static constexpr double BUDGET_MS_FULL  = 8.0;

	void   add(Chunk chunk, std::function<void()> job) { _jobs.push_back({chunk, std::move(job)}); }
	void   drop(Chunk chunk) { std::erase_if(_jobs, [&](const Job& job) { return job.chunk == chunk; }); }
	void   finish(Chunk chunk);  // now, however long it takes
	void   prefer(Chunk chunk);  // before all others
	bool   holds(Chunk chunk) const;
	void   clear() { _jobs.clear(); }
	size_t size() const { return _jobs.size(); }

	// Runs the oldest jobs as long as one more is likely to fit; at least one, or a slow machine would never finish.
	void run(double budget_ms, const std::function<double()>& clock_ms);

private:
	struct Job {
		Chunk                 chunk;
		std::function<void()> run;
	};
	std::deque<Job> _jobs;
};
