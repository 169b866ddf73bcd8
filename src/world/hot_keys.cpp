#include "world/hot_keys.h"

#include "core/text.h"
#include "engine/input/input.h"
#include "engine/ui/ui.h"
#include "engine/window/window.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "sound/music.h"
#include "world/character_session.h"
#include "world/social/prompt.h"
#include "world/stage.h"

#include <optional>

namespace {

struct HotKey {
	Key  key;
	bool ctrl;
	void (*act)(Stage&);
	std::optional<Setting> setting = {};  // the row of the settings window that does the same as this key
};

constexpr HotKey KEYS[] = {
	{Key::F5, false, [](Stage& stage) { stage.session.save(); }, Setting::Save},
	{Key::F7, false, [](Stage& stage) {
		stage.music.set_enabled(!stage.music.enabled());
		stage.toast(stage.music.enabled() ? "음악 켬 ♪" : "음악 끔");
	}, Setting::Music},
	{Key::F9, false, [](Stage& stage) {
		stage.hud.windows.confirm("저장해 둔 데까지 되돌아간다.\n지금까지 한 건 사라져!\n정말 불러올까?", "불러오기", [&stage] { stage.session.reload(); });
	}, Setting::Load},
	{Key::N, false, [](Stage& stage) { stage.controls.asked ? stage.prompt.answer(false) : stage.hud.step_map(); }},
	{Key::Y, false, [](Stage& stage) { if (stage.controls.asked) stage.prompt.answer(true); }},
};

}  // namespace

HotKeys::HotKeys(Stage& stage) : _stage(stage) {
	for (auto& hot : KEYS) _stage.input.answers(*this, hot.key);
	_stage.input.listen(*this, [this](const Event& event) { return hear(event); });
	_stage.wishes.setting_picked.connect(*this, [this](Setting setting) {
		const Platform& platform = _stage.game.platform;
		if (setting == Setting::Graphics)
			_stage.toast(fill(platform.auto_gfx ? "그림 품질은 자동으로 맞춰져 — 지금은 %s" : "그림 품질은 시작 화면에서 바꿀 수 있어 — 지금은 %s", platform.gfx_level_name()));
		for (auto& hot : KEYS)
			if (hot.setting == setting) hot.act(_stage);
	});
}

bool HotKeys::hear(const Event& event) {
	const bool free = _stage.hud.hands_free();
	if (!free && (!_stage.controls.asked || _stage.ui.is_typing())) return false;
	if (!free && !event.tapped(Key::Y) && !event.tapped(Key::N)) return false;  // questions can be answered beside an open window
	// The mouse isn't captured, and nothing needs its pointer: a click into the world captures it again, and doesn't count
	// as a blow.
	if (event.pressed(MouseButton::Left) && !_stage.game.platform.mobile && !_stage.window.captured()) {
		_stage.game.platform.capture_mouse();
		return _stage.window.captured();
	}
	for (auto& hot : KEYS) {
		if (!event.tapped(hot.key) || event.ctrl != hot.ctrl) continue;
		hot.act(_stage);
		return true;
	}
	return false;
}
