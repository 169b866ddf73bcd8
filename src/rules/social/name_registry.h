// The character names taken on this device, and what a name may look like. Other windows of the game take names, too:
// the list is read anew each time.
#pragma once
#include "core/result.h"
#include "core/safe_file.h"

class NameRegistry {
public:
	static constexpr size_t MIN_LEN = 1, MAX_LEN = 12;  // characters, blanks not counted

	struct Answer : Result {
		std::string name;  // trimmed
	};

	explicit NameRegistry(const Folders& folders);

	static std::string normalize(std::string_view name);  // names are compared like this: no blanks, small letters
	static Answer      validate(std::string_view name, const std::vector<std::string>& taken);
	static std::string suggest(std::string_view name, const std::vector<std::string>& taken);  // one close to it that passes

	std::vector<std::string> names() const;  // as shown, in the order in which they came
	Answer check(std::string_view name) const { return validate(name, names()); }
	Answer register_name(std::string_view name);
	bool   release(std::string_view name);  // false when nobody has it
	void   tick();                          // says again what another tab has written over

private:
	struct Said {
		std::string name;
		bool        taken;  // false: released
	};

	std::string       _path;
	std::vector<Said> _unsure;  // until the browser's store has it

	bool change(const std::function<bool(std::vector<std::string>& names)>& change);  // false: nothing to change, or no way
};
