#include "rules/settings/platform.h"
#include <algorithm>
#include "core/json.h"
#include "core/text.h"
#include "rules/settings/pad_buttons.h"

namespace {

struct Bright { const char* mode; const char* name; };
constexpr Bright BRIGHTS[] = {{"dark", "어둡게"}, {"normal", "보통"}, {"bright", "밝게"}};

struct Juice { double level; const char* name; };
constexpr Juice JUICES[] = {{1.0, "강"}, {0.6, "보통"}, {0.3, "약"}, {0.0, "끄기"}};

const Bright* bright(std::string_view mode) {
	const auto found = std::find_if(std::begin(BRIGHTS), std::end(BRIGHTS), [&](const Bright& b) { return b.mode == mode; });
	return found == std::end(BRIGHTS) ? nullptr : found;
}

const Juice* juice(double level) {
	const auto found = std::find_if(std::begin(JUICES), std::end(JUICES), [&](const Juice& j) { return j.level == level; });
	return found == std::end(JUICES) ? nullptr : found;
}

// The row after `now`; after the last one, and when there is no `now`, the first.
template <class Row, size_t N>
const Row& next_row(const Row (&rows)[N], const Row* now) { return !now || now + 1 == rows + N ? rows[0] : now[1]; }

}  // namespace

std::string text_for(PlayedBy by, std::string_view keys, std::string_view touch, std::optional<std::string_view> pad) {
	return by == PlayedBy::Pad ? PadButtons::instead_of_keys(pad.value_or(keys)) : std::string(by == PlayedBy::Fingers ? touch : keys);
}

Platform::Platform(const Folders& folders, Hardware& hardware) : _hardware(hardware), _path(folders.in_user("settings.json")) {
	apply_defaults();
	load_settings(_path);
	_stored = settings();
}

void Platform::apply_defaults() {
	if (_hardware.mobile_system()) mobile = light_gfx = true;
	else if (_hardware.web()) {
		light_gfx = true;
		mobile = !_hardware.headless() && _hardware.touchscreen();
	}
	if (is_software_renderer()) auto_gfx = false;
}

void Platform::load_settings(const std::string& path) {
	const std::optional<Json> json = Json::load(path);
	if (!json || !json->is_map()) return;
	const Json& file = *json;

	mobile = file["mobile"].truth(mobile);
	asked = file["asked"].truth(asked);
	light_gfx = file["light_gfx"].truth(light_gfx);
	gfx_tier = static_cast<int>(std::clamp<int64_t>(file["gfx_tier"].whole(gfx_tier), 0, GraphicsPresets::TIERS - 1));
	auto_gfx = file["auto_gfx"].truth(auto_gfx) && !is_software_renderer();
	brightness = file["brightness"].str();
	if (!bright(brightness)) brightness = "normal";
	juice_level = file["juice_level"].real(0.6);
	if (!juice(juice_level)) juice_level = 0.6;
}

Json Platform::settings() const {
	return Json::Map{
		{"mobile", mobile}, {"asked", asked}, {"light_gfx", light_gfx}, {"gfx_tier", gfx_tier},
		{"brightness", brightness}, {"auto_gfx", auto_gfx}, {"juice_level", juice_level},
	};
}

// Reads the file again first: another window may have changed other settings, and those stay.
bool Platform::save_settings(const std::string& path) {
	const Json mine = settings();
	const auto changed = SafeFile::change(path, [&](const std::optional<std::string>& now) {
		const Json there = now ? Json::parse(*now).value_or(Json()) : Json();
		Json file = mine;
		for (const Json::Member& setting : mine.members())
			if (there.has(setting.key) && setting.value == _stored[setting.key]) file.set(setting.key, there[setting.key]);
		return std::optional(file.tabbed());
	});
	if (changed == SafeFile::Stored) _stored = mine;
	return changed == SafeFile::Stored;
}

void Platform::choose(bool want_mobile) {
	mobile = light_gfx = want_mobile;
	asked = true;
	store();
	mode_changed(mobile);
	gfx_changed(light_gfx);
}

void Platform::toggle_gfx() {
	light_gfx = !light_gfx;
	store();
	gfx_changed(light_gfx);
}

void Platform::cycle_gfx() {
	const GraphicsPresets::Level next = GraphicsPresets::ladder_at(gfx_step() + 1);
	light_gfx = next.light;
	gfx_tier = next.tier;
	store();
	gfx_changed(light_gfx);
}

std::string Platform::cycle_brightness() {
	brightness = next_row(BRIGHTS, bright(brightness)).mode;
	store();
	brightness_changed(brightness);
	return brightness;
}

double Platform::cycle_juice() {
	juice_level = next_row(JUICES, juice(juice_level)).level;
	store();
	juice_changed(juice_level);
	return juice_level;
}

bool Platform::toggle_auto_gfx() {
	auto_gfx = !auto_gfx;
	store();
	return auto_gfx;
}

std::string Platform::brightness_name(std::string_view mode) {
	const Bright* found = bright(mode);
	return found ? found->name : "보통";
}

std::string Platform::juice_name(double level) {
	const Juice* found = juice(level);
	return found ? found->name : "강";
}

bool Platform::is_software_renderer() const {
	if (_hardware.headless()) return true;
	const std::string adapter = lower(_hardware.adapter());
	for (const char* software : {"llvmpipe", "softpipe", "swiftshader", "software rasterizer"})
		if (contains(adapter, software)) return true;
	return false;
}

bool Platform::looks_like_touch() const {
	return _hardware.mobile_system() || (!_hardware.headless() && _hardware.touchscreen());
}

void Platform::capture_mouse() {
	if (_hardware.headless()) return;
	if (mobile) _hardware.release_pointer();
	else _hardware.capture_pointer();
}

void Platform::release_mouse() {
	if (!_hardware.headless()) _hardware.release_pointer();
}

void Platform::toggle_capture() {
	if (_hardware.headless() || mobile) return;
	if (_hardware.pointer_captured()) _hardware.release_pointer();
	else _hardware.capture_pointer();
}
