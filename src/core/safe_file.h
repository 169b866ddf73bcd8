// Reads and writes whole files, so that neither a crash nor a full disk harms what was there. The game may be open in
// several windows: only one of them writes a file at a time.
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
bool remove(const std::string& path);  // false when there was no such file, or when it could not be removed

// Changes a file that another window of the game may have written since we last looked. `change` is called with the text
// that the file holds now (nothing: there is no file) and returns the new text (nothing: leave it as it is). Nobody else
// can write while it runs; `change` must not store files itself.
enum Changed { Stored, Left, Failed };
using Change = std::function<std::optional<std::string>(const std::optional<std::string>& now)>;
Changed change(const std::string& path, const Change& change);
bool remove_if(const std::string& path, const std::function<bool(const std::string& now)>& sure);
bool move(const std::string& from, const std::string& to);  // false when `to` exists already; then nothing has changed

// Will the last change of a file still be there tomorrow? On a desktop the answer is always Yes. A browser keeps files in
// a store that answers later: until then it is NotYet. Overtaken: another tab has written the file after us, and it holds
// what that tab wrote. Each answer but NotYet is given once.
enum Kept { Yes, NotYet, No, Overtaken };
Kept kept(const std::string& path);

bool make_folder(const std::string& path);  // with its parents; true when it is there afterwards

// True when a text has only letters, digits, "_" and "-". Names that come from content or from other players may stand in
// a path only then.
bool harmless(std::string_view name);

// Before a damaged file is written anew, this copies it to "<path>.damaged", so that nothing is lost. When an earlier copy
// differs, the new one goes to "<path>.damaged2" and so on. True also when there is no such file.
bool set_aside(const std::string& path);

}  // namespace SafeFile
