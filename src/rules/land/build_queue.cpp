#include "rules/land/build_queue.h"

#include <algorithm>

void BuildQueue::run(double budget_ms, const std::function<double()>& clock_ms) {
	if (_jobs.empty()) return;
	double start = clock_ms();
	do {
		Job job = std::move(_jobs.front());  // out of the queue first: the job may add or drop others
		_jobs.pop_front();
		job.run();
	} while (!_jobs.empty() && clock_ms() - start < budget_ms);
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
