// Who owns this installation, and the owner's sandbox switch. Owner name, device codes and relay address stand in
// config.json in the user folder; all are empty at first, and an empty owner name is nobody.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "core/safe_file.h"
#include "core/signal.h"

struct Config {
	std::string              owner;
	std::vector<std::string> owner_devices;  // device codes
	std::string              relay;          // the environment variable DURUNG_RELAY goes before it

	static Config load(const Folders& folders);
};

// Made up by chance at the first start and kept in the user folder: a browser has no other, and it says nothing about the machine.
std::string device_id(const Folders& folders);

class Creative : public Tracked {
public:
	const Config config;
	std::string  device_code = code_for("");  // of this device
	bool         flying = false;

	Signal<bool> changed;

	explicit Creative(Config config) : config(std::move(config)) {}

	static std::string code_for(std::string_view device_id);  // six characters to read aloud; they don't tell the id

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
