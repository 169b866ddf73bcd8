// Kills the program, or fills the disk, at each single system call that a save makes. Afterwards the file must hold
// either the whole old text or the whole new one.
#include <gtest/gtest.h>
#include <cerrno>
#include <cstdarg>
#include <cstdlib>
#include <fcntl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>
#include "core/safe_file.h"

#if !defined(__SANITIZE_ADDRESS__)

namespace {

enum Trouble { None, Killed, Full } trouble = None;
int calls_left = 0;  // until the trouble

// True when this call has to fail.
bool struck() {
	if (trouble == None || calls_left-- > 0) return false;
	if (trouble == Killed) _exit(7);
	return true;
}

int fail(int with) { errno = with; return -1; }

}  // namespace

// The program's own versions of these calls come before the library's.
extern "C" {
ssize_t write(int file, const void* data, size_t size) {
	const size_t half = size / 2;
	if (trouble != None && calls_left == 0 && half > 0) syscall(SYS_write, file, data, half);  // only half of the text gets onto the disk
	return struck() ? fail(ENOSPC) : syscall(SYS_write, file, data, size);
}
int fsync(int file) { return struck() ? fail(EIO) : static_cast<int>(syscall(SYS_fsync, file)); }
int rename(const char* from, const char* to) { return struck() ? fail(EIO) : static_cast<int>(syscall(SYS_rename, from, to)); }
int unlink(const char* path) { return struck() ? fail(EIO) : static_cast<int>(syscall(SYS_unlink, path)); }
int close(int file) {
	const bool bad = struck();
	const int result = static_cast<int>(syscall(SYS_close, file));
	return bad ? fail(EIO) : result;
}
int open(const char* path, int flags, ...) {
	va_list more;
	va_start(more, flags);
	const int mode = va_arg(more, int);
	va_end(more);
	return struck() ? fail(EMFILE) : static_cast<int>(syscall(SYS_openat, AT_FDCWD, path, flags, mode));
}
}

TEST(SafeFile, old_or_new_stands_at_every_call) {
	std::string folder = "/tmp/morakan_XXXXXX";
	ASSERT_TRUE(mkdtemp(folder.data()));
	const std::string path = folder + "/slot1.json", old_text(5000, 'a'), new_text(9000, 'b');

	for (const Trouble kind : {Killed, Full}) {
		int stored = 0, kept = 0;
		for (int call = 0; call < 24; ++call) {
			ASSERT_TRUE(SafeFile::store(path, old_text));
			const pid_t child = fork();
			if (child == 0) {
				trouble = kind;
				calls_left = call;
				_exit(SafeFile::store(path, new_text) ? 0 : 1);
			}
			int status = 0;
			waitpid(child, &status, 0);
			const std::string now = SafeFile::load(path).value_or("nothing");
			EXPECT_TRUE(now == old_text || now == new_text) << "call " << call;
			EXPECT_TRUE(WEXITSTATUS(status) != 0 || now == new_text) << "stored, it said, at call " << call;
			EXPECT_TRUE(WEXITSTATUS(status) != 1 || now == old_text) << "failed, it said, at call " << call;
			++(now == new_text ? stored : kept);
		}
		EXPECT_GT(kept, 4);    // the trouble must have come early enough to prevent some saves…
		EXPECT_GT(stored, 4);  // …and some saves must have ended before it
	}
	EXPECT_EQ(SafeFile::names_in(folder), (std::vector<std::string>{"slot1.json"}));
	SafeFile::remove(path);
	rmdir(folder.c_str());
}

#endif

TEST(SafeFile, makes_no_folders) {
	EXPECT_FALSE(SafeFile::store("", "x"));
	EXPECT_FALSE(SafeFile::store("/tmp/no_such_folder_here/x.json", "x"));
	EXPECT_FALSE(SafeFile::load("/tmp"));
	EXPECT_FALSE(SafeFile::load("/tmp/no_such_file_here"));
	EXPECT_TRUE(SafeFile::names_in("/tmp/no_such_folder_here").empty());
}
