#include "world/hot_keys.h"

#include "core/text.h"

namespace {

struct HotKey {
	Key  key;
	bool ctrl;
	void (*act)(Stage&, CharacterSession&);
	std::optional<Setting> setting = {};  // the row of the settings window that does the same
};

constexpr HotKey KEYS[] = {
	// Ctrl+F1: content editor
	{Key::F5, false, [](Stage&, CharacterSession& session) { session.save(); }, Setting::Save},
	{Key::F9, false, [](Stage& stage, CharacterSession& session) {
		stage.hud.windows.confirm("저장해 둔 데까지 되돌아간다.\n지금까지 한 건 사라져!\n정말 불러올까?", "불러오기", [&session] { session.reload(); });
	}, Setting::Load},
	{Key::F7, false, [](Stage& stage, CharacterSession&) {
		stage.music.set_enabled(!stage.music.enabled());
		stage.toast(stage.music.enabled() ? "음악 켬 ♪" : "음악 끔");
	}, Setting::Music},
	{Key::Y, false, [](Stage& stage, CharacterSession&) { stage.prompt.answer(true); }},
	{Key::N, false, [](Stage& stage, CharacterSession&) { stage.prompt.answer(false); }},
	// C: creative mode; F12: photo
};

// Whoever makes one of these work takes it out: then the touch screen has its button.
constexpr Key UNHEARD[] = {
	Key::Num1, Key::Num2, Key::Num3, Key::Num4, Key::Num5, Key::F1, Key::F2, Key::F3, Key::F4, Key::F12,
	Key::B, Key::C, Key::F, Key::G, Key::H, Key::I, Key::J, Key::K, Key::L, Key::M, Key::P, Key::R, Key::U, Key::V, Key::X,
};

}  // namespace

void HotKeys::listen() {
	_stage.touch.unheard.assign(std::begin(UNHEARD), std::end(UNHEARD));
	_stage.input.listen(*this, [this](const Event& event) { return hear(event); });
	_stage.wishes.setting_picked.connect(*this, [this](Setting setting) {
		if (setting == Setting::Graphics) _stage.toast(fill("그림 품질은 자동으로 맞춰져 — 지금은 %s", _stage.game.platform.gfx_level_name()));
		for (auto& hot : KEYS)
			if (hot.setting == setting) hot.act(_stage, _session);
	});
}

bool HotKeys::hear(const Event& event) {
	if (!_stage.hud.hands_free()) return false;
	// The mouse is free and nobody needs it: a click into the world takes it back, and strikes nothing.
	if (event.pressed(MouseButton::Left) && !_stage.game.platform.mobile && !_stage.window.captured()) {
		_stage.game.platform.capture_mouse();
		return _stage.window.captured();
	}
	for (auto& hot : KEYS) {
		if (!event.tapped(hot.key) || event.ctrl != hot.ctrl) continue;
		hot.act(_stage, _session);
		return true;
	}
	return false;
}
