#include "world/hot_keys.h"

#include "engine/input/input.h"
#include "engine/window/window.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "sound/music.h"
#include "world/character_session.h"
#include "world/social/prompt.h"
#include "world/stage.h"

namespace {

struct HotKey {
	Key  key;
	bool ctrl;
	void (*act)(Stage&);
};

constexpr HotKey KEYS[] = {
	{Key::F5, false, [](Stage& stage) { stage.session.save(); }},
	{Key::F7, false, [](Stage& stage) {
		stage.music.set_enabled(!stage.music.enabled());
		stage.toast(stage.music.enabled() ? "음악 켬 ♪" : "음악 끔");
	}},
	{Key::F9, false, [](Stage& stage) {
		stage.prompt.ask(stage.session, "저장해 둔 데까지 되돌아간다.\n지금까지 한 건 사라져!\n정말 불러올까?", "불러오기", [&stage](bool yes) {
			if (yes) stage.session.reload();
		});
	}},
	{Key::N, false, [](Stage& stage) { stage.prompt.answer(false); }},
	{Key::Y, false, [](Stage& stage) { stage.prompt.answer(true); }},
};

}  // namespace

HotKeys::HotKeys(Stage& stage) : _stage(stage) {
	for (auto& hot : KEYS) _stage.input.answers(*this, hot.key);
	_stage.input.listen(*this, [this](const Event& event) { return hear(event); });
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
		hot.act(_stage);
		return true;
	}
	return false;
}
