// Benchmarks whose results can be compared between machines: each time is told as a multiple of how long a fixed
// calculation takes on the same machine.
//
//	int main(int count, char** words) { return measure(count, words, {{"busy_step", 0.3}}); }
//
// The quickest of several runs counts, and only the time that the processor has worked: so other programs change
// little. A benchmark fails when it takes more than twice the agreed multiple.
#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "reference.h"

inline void reference(benchmark::State& state) {
	for (auto _ : state) benchmark::DoNotOptimize(reference_work());
}

struct Agreed {
	std::string name;
	double      references;
};

// Why a run came to nothing, "" when it didn't. The library has called this by other names since its version 1.8.
std::string failure(const auto& run) {
	if constexpr (requires { run.skip_message; }) return run.skipped ? run.skip_message : "";
	else return run.error_occurred ? run.error_message : "";
}

class Quickest : public benchmark::BenchmarkReporter {
public:
	struct Took { double worked, passed; };  // s
	std::vector<std::pair<std::string, Took>> all;
	bool failed = false;

	double unit() const {  // s that the reference takes
		for (auto& [name, took] : all)
			if (name == "reference") return took.worked;
		return 1e9;
	}
	bool ReportContext(const Context&) override { return true; }
	void ReportRuns(const std::vector<Run>& runs) override {
		for (const Run& run : runs) {
			const std::string name = run.run_name.function_name, why = failure(run);
			if (!why.empty()) {
				std::printf("%-20s %s\n", name.c_str(), why.c_str());
				failed |= why != "no display";
			}
			if (!why.empty() || run.run_type != Run::RT_Iteration) continue;
			auto times = double(run.iterations);
			Took took{run.cpu_accumulated_time / times, run.real_accumulated_time / times};
			auto known = std::find_if(all.begin(), all.end(), [&](auto& row) { return row.first == name; });
			if (known == all.end()) all.push_back({name, took});
			else known->second = {std::min(known->second.worked, took.worked), std::min(known->second.passed, took.passed)};
		}
	}
};

inline int measure(int count, char** words, const std::vector<Agreed>& agreed) {
	std::string often = "--benchmark_repetitions=5", mixed = "--benchmark_enable_random_interleaving=true", brief = "--benchmark_min_time=0.05";
	std::vector<char*> all{words[0], often.data(), mixed.data(), brief.data()};
	all.insert(all.end(), words + 1, words + count);  // the words of the command line come last, so they count when both say something
	int number = int(all.size());
	benchmark::RegisterBenchmark("reference", reference);
	benchmark::Initialize(&number, all.data());
	Quickest quickest;
	auto limit = [&](const std::string& name) {
		auto found = std::find_if(agreed.begin(), agreed.end(), [&](auto& row) { return row.name == name; });
		return found == agreed.end() ? 0 : found->references;
	};
	auto too_slow = [&](const auto& row) { return limit(row.first) > 0 && row.second.worked > 2 * limit(row.first) * quickest.unit(); };
	for (int tries = 0; tries < 4; tries++) {  // another program may keep the machine busy for a while
		benchmark::RunSpecifiedBenchmarks(&quickest);
		if (quickest.failed || std::none_of(quickest.all.begin(), quickest.all.end(), too_slow)) break;
	}

	for (auto& row : quickest.all) {
		auto& [name, took] = row;
		std::printf("%-20s %9.3f ms of work, %9.3f ms, %8.2f references", name.c_str(), took.worked * 1e3, took.passed * 1e3, took.worked / quickest.unit());
		if (limit(name) > 0) std::printf(" of %g agreed%s", limit(name), too_slow(row) ? ": TOO SLOW" : "");
		std::printf("\n");
		quickest.failed |= too_slow(row);
	}
	return quickest.failed;
}
