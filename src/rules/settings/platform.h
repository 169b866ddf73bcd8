// The player's device and display settings, kept in settings.json, and what the screens ask about the device.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include "core/json.h"
#include "core/safe_file.h"
#include "core/signal.h"
#include "rules/settings/graphics_presets.h"

// What the game asks about the machine. `app` answers with the help of the engine; this class itself answers as a machine
// without a display.
class Hardware {
public:
	virtual ~Hardware() = default;
	virtual bool mobile_system() const { return false; }  // a phone's or tablet's operating system
	virtual bool web() const { return false; }
	virtual bool headless() const { return true; }
	virtual bool touchscreen() const { return false; }
	virtual std::string adapter() const { return ""; }  // the graphics adapter's name
	virtual bool typing() const { return false; }       // a text field has the focus

	virtual void capture_pointer() {}  // hidden and held, for looking round
	virtual void release_pointer() {}
	virtual bool pointer_captured() const { return false; }
};

enum class PlayedBy { Keys, Fingers, Pad };  // what the player plays with

// Chooses the text that fits. `keys` names keys and mouse buttons; a gamepad's player reads `pad`, or else `keys`, with the names
// of its buttons instead. Fill in numbers and names afterwards.
std::string text_for(PlayedBy by, std::string_view keys, std::string_view touch, std::optional<std::string_view> pad = {});

class Platform : public Tracked {
public:
	bool        mobile = false;     // touch controls
	bool        pad = false;        // a gamepad is in the player's hands; not a setting
	bool        asked = false;      // the first choice of controls was made
	bool        light_gfx = false;  // the lightest graphics; `gfx_tier` counts only when this is false
	int         gfx_tier = GraphicsPresets::TIER_DEFAULT;  // 0..2
	std::string brightness = "normal";  // dark, normal, bright
	bool        auto_gfx = true;    // quality follows the frame time
	double      juice_level = 0.6;  // shake, flash, hitstop: 1, 0.6, 0.3 or 0 for none

	Signal<bool>        mode_changed;        // mobile
	Signal<bool>        gfx_changed;         // light_gfx
	Signal<std::string> brightness_changed;
	Signal<double>      juice_changed;

	Platform(const Folders& folders, Hardware& hardware);  // reads the settings; writes the file only when one is changed

	void load_settings(const std::string& path);
	bool save_settings(const std::string& path);

	// Each stores the settings at once.
	void choose(bool want_mobile);  // also moves the lightest graphics level on or off
	void toggle() { choose(!mobile); }
	void toggle_gfx();
	void cycle_gfx();  // one step up through the graphics levels; after the highest comes the lowest
	std::string cycle_brightness();
	double cycle_juice();
	bool toggle_auto_gfx();

	GraphicsPreset gfx_preset() const { return GraphicsPresets::preset(light_gfx, gfx_tier); }
	int         gfx_step() const { return GraphicsPresets::ladder_index({light_gfx, gfx_tier}); }
	std::string gfx_level_name() const { return GraphicsPresets::ladder_name(gfx_step()); }
	static std::string brightness_name(std::string_view mode);
	static std::string juice_name(double level);

	bool is_web() const { return _hardware.web(); }
	bool is_software_renderer() const;
	bool looks_like_touch() const;  // only a suggestion for the first choice
	bool is_typing() const { return _hardware.typing(); }

	PlayedBy    played_by() const { return mobile ? PlayedBy::Fingers : pad ? PlayedBy::Pad : PlayedBy::Keys; }
	std::string hint(std::string_view pc, std::string_view touch, std::optional<std::string_view> by_pad = {}) const { return text_for(played_by(), pc, touch, by_pad); }

	void capture_mouse();
	void release_mouse();
	void toggle_capture();

private:
	Hardware&   _hardware;
	std::string _path;
	Json        _stored;  // the settings when we last read or wrote them

	Json settings() const;
	void apply_defaults();
	void store() { save_settings(_path); }
};
