#include "rules/land/build_queue.h"

#include <algorithm>

void BuildQueue::run(double budget_ms, const std::function<double()>& clock_ms) {
	if (_jobs.empty()) return;
	double start = clock_ms(), spent = 0, longest = 0;
	do {
		Job job = std::move(_jobs.front());  // taken out of the queue before it runs, because the job may add or drop others
		_jobs.pop_front();
		job.run();
		const double now = clock_ms() - start;
		longest = std::max(longest, now - spent);
		spent   = now;
	} while (!_jobs.empty() && spent + longest < budget_ms);
}

void BuildQueue::prefer(Chunk chunk) {
	std::stable_partition(_jobs.begin(), _jobs.end(), [&](const Job& job) { return job.chunk == chunk; });
}

bool BuildQueue::holds(Chunk chunk) const {
	return std::any_of(_jobs.begin(), _jobs.end(), [&](const Job& job) { return job.chunk == chunk; });
}

void BuildQueue::finish(Chunk chunk) {
	while (true) {
		auto next = std::find_if(_jobs.begin(), _jobs.end(), [&](const Job& job) { return job.chunk == chunk; });
		if (next == _jobs.end()) return;
		Job job = std::move(*next);
		_jobs.erase(next);
		job.run();
	}
}
