#include "core/safe_file.h"
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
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

// A new name is on the disk only when its folder is.
void sync_folder_of(const std::string& path) {
	const std::string folder = fs::path(path).parent_path().string();
	File file(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY));
	if (file.id >= 0) ::fsync(file.id);
}

// The browser keeps files in memory until they are copied into its own store. The page says how (keepFiles) and sets
// keepingFailed when that went wrong.
void flush_browser() {
#ifdef __EMSCRIPTEN__
	EM_ASM({ if (Module.keepFiles) Module.keepFiles(); });
#endif
}

}  // namespace

std::optional<std::string> SafeFile::load(const std::string& path) {
	File file(::open(path.c_str(), O_RDONLY));
	struct stat about;
	if (file.id < 0 || ::fstat(file.id, &about) != 0 || !S_ISREG(about.st_mode)) return std::nullopt;
	std::string text(static_cast<size_t>(about.st_size), '\0');
	size_t have = 0;
	while (true) {
		if (have == text.size()) text.resize(have + 4096);  // it may have grown, and an end has to be seen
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
	const std::string temporary = path + ".tmp";
	File file(::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644));
	if (file.id < 0) return false;

	// Synced before it is renamed: else a power cut can leave the new name with no content.
	const bool stored = write_all(file.id, text) && ::fsync(file.id) == 0 && file.close()
		&& load(temporary) == text && ::rename(temporary.c_str(), path.c_str()) == 0;
	if (!stored) {
		::unlink(temporary.c_str());
		return false;
	}
	sync_folder_of(path);
	flush_browser();
	return true;
}

bool SafeFile::remove(const std::string& path) {
	if (::unlink(path.c_str()) != 0) return false;
	sync_folder_of(path);
	flush_browser();
	return true;
}

bool SafeFile::flush_failed() {
#ifdef __EMSCRIPTEN__
	return EM_ASM_INT({ const failed = Module.keepingFailed ? 1 : 0; Module.keepingFailed = false; return failed; });
#else
	return false;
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
