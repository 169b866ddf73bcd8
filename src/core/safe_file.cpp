#include "core/safe_file.h"
#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace fs = std::filesystem;

namespace {

// An open file that closes itself.
struct File {
	int id;
	explicit File(int opened) : id(opened) {}
	File(const File&) = delete;
	~File() { if (id >= 0) ::close(id); }
	bool close() { const int closing = id; id = -1; return ::close(closing) == 0; }
};

bool write_all(int file, std::string_view text) {
	while (!text.empty()) {
		const ssize_t written = ::write(file, text.data(), text.size());
		if (written < 0 && errno == EINTR) continue;
		if (written <= 0) return false;
		text.remove_prefix(static_cast<size_t>(written));
	}
	return true;
}

// Writes the folder itself to the disk. Without this a power cut can still take away a new file's name.
void sync_folder_of(const std::string& path) {
	const std::string folder = fs::path(path).parent_path().string();
	File file(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY));
	if (file.id >= 0) ::fsync(file.id);
}

// Only one program at a time may write in a folder: whoever holds a Turn. It ends with the program, also when that
// crashes. On a file system without locks everybody may write.
class Turn {
public:
	explicit Turn([[maybe_unused]] const std::string& path) {
#ifndef __EMSCRIPTEN__
		const std::string folder = fs::path(path).parent_path().string();
		_folder.id = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY);
		for (int tries = 0; ::flock(_folder.id, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
			if (tries == 1000) return;  // some program was stopped in the middle of writing: waiting longer is useless
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
		}
#endif
		_given = true;
	}
	explicit operator bool() const { return _given; }

private:
	File _folder{-1};
	bool _given = false;
};

// In a browser the changed file is also copied into the browser's own store. `always`: also when another tab has changed
// it there meanwhile.
void tell_browser([[maybe_unused]] const std::string& path, [[maybe_unused]] bool always) {
#ifdef __EMSCRIPTEN__
	EM_ASM({ if (Module.files) Module.files.changed(UTF8ToString($0), $1); }, path.c_str(), always);
#endif
}

bool write_file(const std::string& path, std::string_view text) {
	const std::string temporary = path + ".tmp";
	File file(::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644));
	if (file.id < 0) return false;

	// The content must be on the disk before the file gets its name: else a power cut can leave a file of that name with
	// nothing in it.
	const bool written = write_all(file.id, text) && ::fsync(file.id) == 0 && file.close() && SafeFile::load(temporary) == text;
#ifdef __EMSCRIPTEN__
	if (written) ::unlink(path.c_str());  // a file in memory that another replaces would be there again when that one is deleted
#endif
	if (!written || ::rename(temporary.c_str(), path.c_str()) != 0) {
		::unlink(temporary.c_str());
		return false;
	}
	sync_folder_of(path);
	return true;
}

bool remove_file(const std::string& path) {
	if (::unlink(path.c_str()) != 0) return false;
	sync_folder_of(path);
	return true;
}

}  // namespace

std::optional<std::string> SafeFile::load(const std::string& path) {
	File file(::open(path.c_str(), O_RDONLY));
	struct stat about;
	if (file.id < 0 || ::fstat(file.id, &about) != 0 || !S_ISREG(about.st_mode)) return std::nullopt;
	std::string text(static_cast<size_t>(about.st_size), '\0');
	size_t have = 0;
	while (true) {
		if (have == text.size()) text.resize(have + 4096);  // the file may have grown; only a read that finds nothing more tells that this is the end
		const ssize_t got = ::read(file.id, text.data() + have, text.size() - have);
		if (got < 0 && errno == EINTR) continue;
		if (got < 0) return std::nullopt;
		if (got == 0) break;
		have += static_cast<size_t>(got);
	}
	text.resize(have);
	return text;
}

bool SafeFile::exists(const std::string& path) {
	std::error_code ignored;
	return fs::exists(path, ignored);
}

std::vector<std::string> SafeFile::names_in(const std::string& folder) {
	std::vector<std::string> names;
	std::error_code failed;
	for (fs::directory_iterator entry(folder, failed), end; !failed && entry != end; entry.increment(failed)) {
		std::error_code ignored;
		if (!entry->is_directory(ignored)) names.push_back(entry->path().filename().string());
	}
	std::sort(names.begin(), names.end());
	return names;
}

bool SafeFile::store(const std::string& path, std::string_view text) {
	if (path.empty()) return false;
	const Turn turn(path);
	if (!turn || !write_file(path, text)) return false;
	tell_browser(path, true);
	return true;
}

bool SafeFile::remove(const std::string& path) {
	const Turn turn(path);
	if (!turn || !remove_file(path)) return false;
	tell_browser(path, true);
	return true;
}

SafeFile::Changed SafeFile::change(const std::string& path, const Change& change) {
	const Turn turn(path);
	const std::optional<std::string> now = load(path);
	if (!turn || (!now && exists(path))) return Failed;
	const std::optional<std::string> text = change(now);
	if (!text) return Left;
	if (!write_file(path, *text)) return Failed;
	tell_browser(path, false);
	return Stored;
}

bool SafeFile::remove_if(const std::string& path, const std::function<bool(const std::string& now)>& sure) {
	const Turn turn(path);
	if (!turn || !exists(path) || !sure(load(path).value_or("")) || !remove_file(path)) return false;
	tell_browser(path, false);
	return true;
}

bool SafeFile::move(const std::string& from, const std::string& to) {
	const Turn turn(to);
	if (!turn || exists(to) || ::rename(from.c_str(), to.c_str()) != 0) return false;
	sync_folder_of(to);
	sync_folder_of(from);
	tell_browser(to, false);
	tell_browser(from, false);
	return true;
}

SafeFile::Kept SafeFile::kept([[maybe_unused]] const std::string& path) {
#ifdef __EMSCRIPTEN__
	return static_cast<Kept>(EM_ASM_INT({ return Module.files ? Module.files.kept(UTF8ToString($0)) : 0; }, path.c_str()));
#else
	return Yes;
#endif
}

bool SafeFile::make_folder(const std::string& path) {
	std::error_code ignored;
	fs::create_directories(path, ignored);
	return fs::is_directory(path, ignored);
}

bool SafeFile::harmless(std::string_view name) {
	auto plain = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-'; };
	return !name.empty() && std::all_of(name.begin(), name.end(), plain);
}

bool SafeFile::set_aside(const std::string& path) {
	if (!exists(path)) return true;
	const std::optional<std::string> text = load(path);
	if (!text) return false;
	for (int number = 1; number < 100; ++number) {
		const std::string copy = path + ".damaged" + (number == 1 ? "" : std::to_string(number));
		if (!exists(copy)) return store(copy, *text);
		if (load(copy) == text) return true;
	}
	return false;
}
