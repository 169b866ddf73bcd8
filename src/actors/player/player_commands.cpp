// What each key does. Gamepad and touch buttons send the same keys, so this table holds for every way to play.
#include "actors/player/player_body.h"

static constexpr double MOUSE_SENS = 0.0025;  // rad a pixel

namespace {

struct Command {
	Key  key;
	void (*act)(PlayerBody& body, const Event& event);
};

// Commands work only while no window takes the input. A held key repeats its command, unless the command switches
// something on and off.
const Command COMMANDS[] = {
	{Key::Num1, [](PlayerBody& b, const Event&) { b.used_potion(); }},
	{Key::Num2, [](PlayerBody& b, const Event&) { b.ate_food(); }},
	{Key::Num3, [](PlayerBody& b, const Event&) { b.drank_potion(); }},
	{Key::Num4, [](PlayerBody& b, const Event&) { b.emote_sent(); }},
	{Key::Num5, [](PlayerBody& b, const Event&) { b.ping_sent(); }},
	{Key::P,    [](PlayerBody& b, const Event&) { b.duel_requested(b.attacks.nearest_npc()); }},
	{Key::B,    [](PlayerBody& b, const Event& e) { if (!e.repeat) b.build_toggled(); }},
	{Key::G,    [](PlayerBody& b, const Event& e) { b.farm_acted(e.shift); }},
	{Key::Z,    [](PlayerBody& b, const Event&) { if (b.build_mode) b.build_category(); }},
	{Key::Tab,  [](PlayerBody& b, const Event&) { b.build_mode ? b.build_cycle() : b.cycled_skill(); }},
	{Key::O,    [](PlayerBody& b, const Event& e) { if (!e.repeat) b.set_first_person(!b.first_person); }},
	{Key::R,    [](PlayerBody& b, const Event&) {
		if (b.build_mode) b.build_rotate();
		else if (!b.guarding) b.attacks.ultimate();
	}},
};

}  // namespace

// Leaves every event to those who come after.
bool PlayerBody::hear(const Event& event) {
	if (event.about_key() && facts.typing) return false;

	if (event.kind == Event::PointerMove && event.pointer == MOUSE) {
		if (facts.pointer_captured && !input_locked) camera.look(event.step * MOUSE_SENS);
		return false;
	}
	if (event.kind != Event::KeyDown) return false;
	if (event.key == Key::Escape) {
		if (!ui_covering && !event.repeat) capture_toggled();
		return false;
	}
	if (input_locked) return false;
	if (event.key == Key::Q) {
		if (attacks.ready() && !guarding) attacks.skill();
		else _skill_at = now();
		return false;
	}
	for (const Command& command : COMMANDS)
		if (command.key == event.key) command.act(*this, event);
	return false;
}
