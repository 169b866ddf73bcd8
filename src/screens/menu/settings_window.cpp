// Sound, picture, saving. Each row does the same as the key of that name.
#include "core/text.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "screens/menu/window_panel.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

namespace {

constexpr struct {
	Setting          setting;
	std::string_view text, key;  // the text has room for the graphics level, and for how it changes
	bool             closes = true;
} SETTINGS[] = {
	{Setting::Music,    "[음악]  켜기 / 끄기",                     "F7",      false},
	{Setting::Graphics, "[그림 품질]  %s — %s",                    "",        false},
	{Setting::Speed,    "[성능 보기]  끊길 때 숫자로 본다",        "Ctrl+F8"},
	{Setting::Save,     "[저장하기]  지금까지 한 것을 적어 둔다",  "F5"},
	{Setting::Load,     "[불러오기]  저장해 둔 데까지 되돌아간다", "F9"},
	{Setting::Creative, "[크리에이티브]  켜기 / 끄기",            "C"},  // only the owner sees it
	{Setting::Editor,   "[자료 편집창]  만든 사람용",             "Ctrl+F1"},
};

}  // namespace

Page settings_window(const Desk& desk) {
	return {
		.title = "설정",
		.rows  = [&desk](const Page::Asked&) {
			const Platform& platform = desk.game.platform;
			std::vector<Page::Row> rows{{.state = Page::Row::Note, .text = "소리와 그림, 저장을 여기서 만진다."}};
			for (auto& one : SETTINGS) {
				if (one.setting == Setting::Creative && !desk.game.creative.is_owner(desk.game.player.state.name)) continue;
				rows.push_back({.text  = fill(one.text, platform.gfx_level_name(), platform.auto_gfx ? "자동으로 맞춰진다" : "시작 화면에서 바꾼다"),
				                .value = platform.hint(one.key, "", ""),
				                .press = [&desk, &one] {
					                if (one.closes) desk.windows.close();  // closed first, because the setting may open a window itself
					                desk.wishes.setting_picked(one.setting);
				                }});
			}
			rows.push_back({.text = "[찰칵]  화면을 사진으로 남긴다", .value = platform.hint("F12", ""), .press = [&desk] { desk.wishes.shot_requested(); }});
			rows.push_back({.text = "[사진첩]  찍은 사진 넘겨 보기", .press = [&desk] { desk.windows.open(album_window(desk)); }});
			rows.push_back({.text = platform.hint("[조작법]  어떤 키가 뭘 하는지", "[조작법]  어떤 단추가 뭘 하는지", "[조작법]  어떤 단추가 뭘 하는지"), .press = [&desk] { desk.windows.open(convenience_window(desk)); }});
			return rows;
		},
	};
}
