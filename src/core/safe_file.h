// Files: read whole, and written so that neither a crash nor a full disk harms what was there.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The two places that the game knows: what it was shipped with, and what the player has made.
struct Folders {
	std::string packaged;  // read only: data/, assets/
	std::string user;      // saves/, mods/, settings.json, …

	std::string in_package(std::string_view name) const { return packaged + "/" + std::string(name); }
	std::string in_user(std::string_view name) const { return user + "/" + std::string(name); }
};

namespace SafeFile {

std::optional<std::string> load(const std::string& path);  // nothing when it can't be read
bool exists(const std::string& path);
std::vector<std::string> names_in(const std::string& folder);  // of files, sorted; empty without the folder

// True when the file now holds exactly this text, also after a power cut. On any failure the old
// file stands untouched. Makes no folders.
bool store(const std::string& path, std::string_view text);
bool remove(const std::string& path);  // false when there was none or it is still there
bool flush_failed();  // a browser could not keep what was stored; told once
bool make_folder(const std::string& path);  // with its parents; true when it is there afterwards

// Only letters, digits, "_" and "-": a name that content or somebody else made up may then stand in a path.
bool harmless(std::string_view name);

// Copies a damaged file to "<path>.damaged", so that nothing is lost when it is written anew; true also when there is
// none. An earlier copy stays: a different one goes to "<path>.damaged2", ….
bool set_aside(const std::string& path);

}  // namespace SafeFile
