// The character names that are taken on this device, and what a name may look like. Other windows of the game take names,
// too, so the list is read from its file each time.
#pragma once
#include "core/result.h"
#include "core/safe_file.h"

class NameRegistry {
public:
	static constexpr size_t MIN_LEN = 1, MAX_LEN = 12;  // characters, blanks not counted

	struct Answer : Result {
		std::string name;  // trimmed, without letters that nobody sees
	};

	explicit NameRegistry(const Folders& folders);

	static std::string normalize(std::string_view name);  // names are compared like this: no blanks, small letters
	static Answer      validate(std::string_view name, const std::vector<std::string>& taken);
	static std::string suggest(std::string_view name, const std::vector<std::string>& taken);  // a similar name that is allowed

	std::vector<std::string> names() const;  // as shown, in the order in which they came
	Answer check(std::string_view name) const { return validate(name, names()); }
	Answer register_name(std::string_view name);
	bool   release(std::string_view name);  // false when the name wasn't taken
	void   tick();                          // writes our names again if another tab has written over them

private:
	struct Said {
		std::string name;
		bool        taken;  // false: released
	};

	std::string       _path;
	std::vector<Said> _unsure;  // names of which the browser hasn't yet said that they are stored

	bool change(const std::function<bool(std::vector<std::string>& names)>& change);  // false: there was nothing to change, or the file couldn't be written
};
