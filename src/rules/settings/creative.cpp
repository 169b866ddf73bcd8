#include "rules/settings/creative.h"
#include <algorithm>
#include <cstdlib>
#include "core/json.h"
#include "core/random.h"
#include "core/sha256.h"
#include "core/text.h"

Config Config::load(const Folders& folders) {
	const std::optional<Json> json = Json::load(folders.in_user("config.json"));
	Config config;
	if (json) {
		config.owner = trim((*json)["owner"].str());
		for (const Json& code : (*json)["owner_devices"].items()) config.owner_devices.push_back(code.str());
		config.relay = trim((*json)["relay"].str());
	}
	if (const char* relay = std::getenv("DURUNG_RELAY"); relay && !trim(relay).empty()) config.relay = trim(relay);
	return config;
}

std::string device_id(const Folders& folders) {
	std::string id;
	SafeFile::change(folders.in_user("device"), [&](const std::optional<std::string>& now) -> std::optional<std::string> {
		id = trim(now.value_or(""));
		if (!id.empty()) return std::nullopt;
		for (int i = 0; i < 4; ++i) id += fill("%08x", unpredictable_seed());
		return id;
	});
	return id;
}

std::string Creative::code_for(std::string_view device_id) {
	if (trim(device_id).empty()) return "??????";
	std::string code = sha256_hex(device_id).substr(0, 6);
	for (char& c : code)
		if (c >= 'a') c = static_cast<char>(c - 'a' + 'A');
	return code;
}

void Creative::set_enabled(bool on) {
	if (on == _enabled) return;
	_enabled = on;
	if (!on) flying = false;
	changed(on);
}

bool Creative::toggle() {
	set_enabled(!_enabled);
	return _enabled;
}

bool Creative::allowed(std::string_view code) const {
	return holds(config.owner_devices, code);
}
