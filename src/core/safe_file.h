// Files: read whole, and written so that neither a crash nor a full disk harms what was there. The game may be open in
// several windows: each file is written by one at a time.
#pragma once
#include <functional>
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

// For what another window may have written since we last looked. `change` gets what the file holds now, nothing when there
// is none, and gives what it shall hold; nothing leaves it as it is. Nobody writes in between, so it must store nothing itself.
enum Changed { Stored, Left, Failed };
using Change = std::function<std::optional<std::string>(const std::optional<std::string>& now)>;
Changed change(const std::string& path, const Change& change);
bool remove_if(const std::string& path, const std::function<bool(const std::string& now)>& sure);
bool move(const std::string& from, const std::string& to);  // false, and nothing changed, when `to` is there already

// Whether the last change of a file will still be there tomorrow. A browser's store answers later, and another tab may have
// been faster: then the file holds what that one wrote. All but NotYet is told once. Elsewhere the answer is always Yes.
enum Kept { Yes, NotYet, No, Overtaken };
Kept kept(const std::string& path);

bool make_folder(const std::string& path);  // with its parents; true when it is there afterwards

// Only letters, digits, "_" and "-": a name that content or somebody else made up may then stand in a path.
bool harmless(std::string_view name);

// Copies a damaged file to "<path>.damaged", so that nothing is lost when it is written anew; true also when there is
// none. An earlier copy stays: a different one goes to "<path>.damaged2", ….
bool set_aside(const std::string& path);

}  // namespace SafeFile
