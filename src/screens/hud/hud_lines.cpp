#include "screens/hud/hud_lines.h"

#include "core/text.h"
#include "core/wall_clock.h"
#include "rules/settings/platform.h"
#include "rules/social/chat.h"
#include "rules/game.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

namespace {
constexpr int CHAT_TEXT = 15, MISSION_TEXT = 17;  // px
}

// ---- chat

ChatLine::ChatLine(Layer& layer, const HudLinks& links) : _links(links) {
	_log            = &layer.add<Label>("", UiStyle::text(CHAT_TEXT, {1, 1, 1, 0.9}));
	_field          = &layer.add<Field>("할 말을 쓰고 확인", int(Chat::MAX_LENGTH));
	_field->visible = false;
	_field->frees_pointer = true;
	_field->entered.connect(*this, [this] { submit(); });
	_close          = &UiStyle::close_button(layer, [this] { close(); });
	_close->visible = false;
}

void ChatLine::open() {
	if (is_open()) return;
	_field->text    = std::string();
	_field->visible = _close->visible = true;
	_field->take_focus();
	_links.game.platform.release_mouse();
	opened(true);
}

void ChatLine::close() {
	if (!is_open()) return;
	_field->visible = _close->visible = false;
	_links.game.platform.capture_mouse();  // the mouse turns the camera again, unless a window needs its pointer
	opened(false);
}

void ChatLine::submit() {
	std::string text = _field->typed();
	close();
	if (!trim(text).empty()) _links.wishes.chat_submitted(text);
}

void ChatLine::look() {
	double now = _links.game.clock.seconds();
	if (auto said = _links.game.chat.recent(LINES); said != _said) {
		_said    = std::move(said);
		_said_at = now;
		write();
	}
	_log->opacity = is_open() ? 1 : clamp((QUIET + FADE - (now - _said_at)) / FADE, 0, 1);
	_log->group   = _log->opacity > 0 ? "plate" : "";  // names in the world keep away from what can be read
}

void ChatLine::write() {
	std::vector<std::string> lines;
	std::vector<std::string_view> parts;
	for (auto& said : _said) {
		_links.ui.font.wrap(said, CHAT_TEXT, _room.x, parts);
		lines.insert(lines.end(), parts.begin(), parts.end());
	}
	auto room = ptrdiff_t(_room.y / _links.ui.font.line_height(CHAT_TEXT));
	if (std::ssize(lines) > room) lines.erase(lines.begin(), lines.end() - room);  // new long lines push old ones out
	_log->text = join(lines, "\n");
}

void ChatLine::place(const Rect& log, const Rect& field) {
	_log->place   = Place{.offset = {log.left(), log.bottom()}, .hold = {0, 1}};  // it stands on the lower edge of its place, and is as high as its lines
	_field->place = Place::at(field);
	_close->place = Place::at(Vec2{field.right() + 8, field.at.y + (field.size.y - _close->minimum().y) / 2});
	if (log.size == _room) return;
	_room = log.size;
	write();
}

// ---- mission

MissionPanel::MissionPanel(Element* parent, const HudLinks& links)
	: Panel(parent, UiStyle::hud_panel()), _links(links), _text(&add<Label>("", UiStyle::text(MISSION_TEXT, {0.75, 1, 0.8}, Align::Start, true))) {
	visible = false;
}

void MissionPanel::set(const std::vector<std::string>& lines) {
	_text->text = join(lines, "\n");
}

void MissionPanel::note_combat() {
	_quiet_until = _links.game.clock.seconds() + COMBAT_HIDE;
}

bool MissionPanel::should_show() const {
	return !_text->text->empty() && !_links.ui.any_visible("blocking_ui") && _links.game.clock.seconds() >= _quiet_until;
}

double MissionPanel::wanted_height() const {
	auto lines = split(*_text->text, "\n", false);
	return 24 * std::max(1.0, double(lines.size())) + 28;
}

double MissionPanel::wanted_width() const { return _links.ui.font.width(*_text->text, MISSION_TEXT) + style->margin.both().x; }
