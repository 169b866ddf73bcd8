// The game is open in several windows at once, and some are killed. OPEN_TWICE=100 lets them do a hundred times as much.
#include <sys/wait.h>
#include <gtest/gtest.h>
#include <csignal>
#include <fcntl.h>
#include <unistd.h>
#include "../small_game.h"
#include "window_robot.h"

namespace {

constexpr int WINDOWS = 6;

// Writes each line in a single call, because several windows write into this file.
void note(const std::string& log, const char* what, int64_t who, int64_t deeds) {
	const std::string line = fill("%s %d %d\n", what, who, deeds);
	const int file = ::open(log.c_str(), O_WRONLY | O_APPEND | O_CREAT, 0644);
	if (::write(file, line.data(), line.size()) != static_cast<ssize_t>(line.size())) ::_exit(1);
	::close(file);
}

pid_t open_window(const SmallContent& content, int64_t seed, int acts) {
	const pid_t id = ::fork();
	if (id != 0) return id;
	WindowRobot robot(content.folders(), seed, [log = content.in("told")](const char* what, int64_t who, int64_t deeds) { note(log, what, who, deeds); });
	for (int i = 0; i < acts; ++i) robot.act();
	::_exit(0);
}

}  // namespace

TEST(OpenTwice, no_character_is_lost_that_was_saved) {
	const char* asked = std::getenv("OPEN_TWICE");
	const int rounds = 2 * (asked ? std::atoi(asked) : 1);
	SmallContent content;
	int64_t seed = 0;
	for (int round = 0; round < rounds; ++round) {
		std::vector<pid_t> windows;
		for (int i = 0; i < WINDOWS; ++i) windows.push_back(open_window(content, ++seed, 80));
		if (round % 2) {
			::usleep(static_cast<useconds_t>(20000 + 7919 * round % 80000));
			::kill(windows[0], SIGKILL);
		}
		for (size_t i = 0; i < windows.size(); ++i) {
			int status = 0;
			::waitpid(windows[i], &status, 0);
			EXPECT_TRUE(status == 0 || (i == 0 && round % 2)) << status;
		}
	}

	Told told;
	int alive = 0;
	for (int more = 0; alive == 0 && more < 50; ++more) {  // at the end some character must be alive; until then one window plays on
		if (more > 0) ::waitpid(open_window(content, ++seed, 10), nullptr, 0);
		told = {};
		std::ifstream log(content.in("told"));
		int64_t who = 0, deeds = 0;
		for (std::string what; log >> what >> who >> deeds;) told.hear(what, who, deeds);
		Hardware machine;
		Game after(content.folders(), machine);
		ASSERT_EQ(join(told.missing(after, alive), "\n"), "");
	}
	EXPECT_GT(alive, 0);
	EXPECT_GT(told.deleted.size(), 3u);
}
