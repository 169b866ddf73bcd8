// Who owns this installation, and the owner's switch for unlimited play. The owner's name, the codes of their devices and
// the relay's address are in config.json in the user folder. All are empty at first, and then nobody is the owner.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "core/safe_file.h"
#include "core/signal.h"

struct Config {
	std::string              owner;
	std::vector<std::string> owner_devices;  // device codes
	std::string              relay;          // the environment variable DURUNG_RELAY, if set, counts instead

	static Config load(const Folders& folders);
};

// A random id that is made at the first start and kept in the user folder. A browser offers no other id, and this one
// reveals nothing about the machine.
std::string device_id(const Folders& folders);

class Creative : public Tracked {
public:
	const Config config;
	std::string  device_code = code_for("");  // of this device
	bool         flying = false;

	Signal<bool> changed;

	explicit Creative(Config config) : config(std::move(config)) {}

	static std::string code_for(std::string_view device_id);  // six characters that can be read aloud; the id can't be worked out from them

	bool enabled() const { return _enabled; }
	void set_enabled(bool on);
	bool toggle();

	bool is_owner(std::string_view name) const { return !config.owner.empty() && name == config.owner; }
	bool allowed(std::string_view code) const;
	bool device_allowed() const { return allowed(device_code); }
	bool is_owner_here(std::string_view name) const { return is_owner(name) && device_allowed(); }

	int  level_for(int level) const { return _enabled ? 999 : level; }
	bool can_use_anything() const { return _enabled; }

private:
	bool _enabled = false;
};
