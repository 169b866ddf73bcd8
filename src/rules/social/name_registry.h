// The character names taken on this device, and what a name may look like.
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

	const std::vector<std::string>& names() const { return _names; }
	Answer check(std::string_view name) const { return validate(name, _names); }
	Answer register_name(std::string_view name);
	bool   release(std::string_view name);  // false when nobody has it

private:
	std::string              _path;
	std::vector<std::string> _names;  // as shown, in the order in which they came

	void load_names();
	void save() const;
};
