// Benchmarks that compare machines: each is told as a multiple of a fixed piece of arithmetic that runs beside it.
//
//	int main(int count, char** words) { return measure(count, words, {{"busy_step", 0.3}}); }
//
// Of several runs the quickest counts, and only the processor's time, so that a busy neighbour changes little. What takes
// more than twice the agreed number of references is a failure.
#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

inline void reference(benchmark::State& state) {
	for (auto _ : state) {
		double sum = 0;
		for (int i = 1; i <= 20000; i++) sum += std::sqrt(i + sum * 0.5);
		benchmark::DoNotOptimize(sum);
	}
}

struct Agreed {
	std::string name;
	double      references;
};

class Quickest : public benchmark::BenchmarkReporter {
public:
	struct Took { double worked, passed; };  // s
	std::vector<std::pair<std::string, Took>> all;
	bool failed = false;

	bool ReportContext(const Context&) override { return true; }
	void ReportRuns(const std::vector<Run>& runs) override {
		for (const Run& run : runs) {
			std::string name = run.run_name.function_name;
			if (run.error_occurred) {
				std::printf("%-20s %s\n", name.c_str(), run.error_message.c_str());
				failed |= run.error_message != "no display";
			}
			if (run.error_occurred || run.run_type != Run::RT_Iteration) continue;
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
	all.insert(all.end(), words + 1, words + count);  // what was asked for holds over these
	int number = int(all.size());
	benchmark::RegisterBenchmark("reference", reference);
	benchmark::Initialize(&number, all.data());
	Quickest quickest;
	benchmark::RunSpecifiedBenchmarks(&quickest);

	double unit = 0;
	for (auto& [name, took] : quickest.all)
		if (name == "reference") unit = took.worked;
	for (auto& [name, took] : quickest.all) {
		std::printf("%-20s %9.3f ms of work, %9.3f ms", name.c_str(), took.worked * 1e3, took.passed * 1e3);
		if (unit > 0) std::printf(", %8.2f references", took.worked / unit);
		for (const Agreed& limit : agreed) {
			if (limit.name != name || unit <= 0) continue;
			bool slow = took.worked / unit > 2 * limit.references;
			std::printf(" of %g agreed%s", limit.references, slow ? ": TOO SLOW" : "");
			quickest.failed |= slow;
		}
		std::printf("\n");
	}
	return quickest.failed;
}
