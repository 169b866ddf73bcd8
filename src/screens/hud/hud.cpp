#include "screens/hud/hud.h"

#include "core/text.h"
#include "rules/player/player.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "rules/travel/map_data.h"
#include "screens/widgets/ui_style.h"
#include "screens/widgets/words.h"

#include <cmath>

namespace {

constexpr double TEXT_EVERY = 0.1, PLACE_EVERY = 0.2, REFRESH_EVERY = 1;  // s
constexpr int    SIDE_TEXT = 15, NOTICE_TEXT = 22;
constexpr double SENTENCE = 300;  // px

// Only keys that work.
constexpr const char* HELP = "T — 채팅  ·  F5 — 저장  ·  F9 — 불러오기  ·  F7 — 음악  ·  Esc — 커서 풀기";

bool due(double& wait, double seconds, double every) {
	wait -= seconds;
	if (wait > 0) return false;
	wait = every;  // a long frame counts once
	return true;
}

}  // namespace

Hud::Hud(const HudLinks& links) : _links(links), _layer(links.ui.layer(Layers::HUD)) {
	status  = &_layer.add<StatusColumn>(links);
	mission = &_layer.add<MissionPanel>(links);

	_right       = &_layer.add<Panel>(UiStyle::hud_panel());
	auto& column = _right->add<Column>(3);
	_date  = &column.add<Label>("", UiStyle::text(SIDE_TEXT, {0.85, 0.95, 0.75}));
	_where = &column.add<Label>("", UiStyle::text(SIDE_TEXT, {0.86, 0.92, 1}));
	// the way to a destination

	TextStyle help = UiStyle::text(16, {0.92, 0.94, 1, 0.95});
	help.clip      = true;
	_help   = &_layer.add<Label>(HELP, help);
	_chat   = std::make_unique<ChatLine>(_layer, links);
	chat    = _chat.get();
	chat->opened.connect(*this, [this](bool) { lay_out(); });
	BoxStyle plate = UiStyle::hud_panel();
	plate.fill.a   = 0.85;  // names of places shine through less
	plate.margin   = {11, 5};
	_notice_plate  = &_layer.add<Panel>(plate);
	_notice        = &_notice_plate->add<Label>("", UiStyle::text(NOTICE_TEXT, {1, 0.9, 0.4}, Align::Centre, true));
	_notice_plate->visible = false;
	_mode   = &_layer.add<Label>("", UiStyle::text(16, {0.6, 1, 0.7}, Align::End));

	links.game.player.hp_changed.connect(*this, [this](int64_t hp, int64_t most) { status->set_hp(hp, most); });
	links.ui.input.listen(*this, [this](const Event& event) { return hear(event); }, RANK);
	links.ui.resized.connect(*this, [this](Vec2) { lay_out(); });
	lay_out();
	refresh();
}

void Hud::cover(bool on) {
	_covered       = on;
	_layer.visible = !on;
}

void Hud::toast(const std::string& text, const std::string& icon) {
	double now = _links.game.clock.seconds();
	status->toasts->toast(text, now, icon);
	status->toasts->draw(now, status->inner_width());
}

void Hud::refresh() {
	double clock = _links.game.player.state.clock;
	_date->text  = fill("%s %s · %s", Season::look(Season::current(clock)).symbol, GameTime::date_text(clock),
	                    Daylight::clock_text(GameTime::day_progress(clock)));
	status->refresh();
	write_place();
}

void Hud::tick(double seconds) {
	if (_covered) return;
	if (due(_text_wait, seconds, TEXT_EVERY)) {
		status->refresh_often();
		status->toasts->draw(_links.game.clock.seconds(), status->inner_width());
		mission->look();
		chat->look();
		lay_out();
	}
	if (due(_where_wait, seconds, PLACE_EVERY)) write_place();
	if (due(_refresh_wait, seconds, REFRESH_EVERY)) refresh();
}

void Hud::set_notice(const std::string& text) {
	if (*_notice->text == text) return;
	_notice->text          = text;
	_notice_plate->visible = !text.empty();
	lay_out();
}

// ---- where

std::string Hud::place_name(double x, double z) const {
	MapData::Standing here = MapData::standing(_links.game.data, _links.map, _links.dungeons, {x, 0, z});
	if (here.dungeon) return here.dungeon->name + " 안";
	if (here.zone) return here.zone->name + " 안";
	if (here.site.kind == "high_field" || here.site.kind == "healing") return here.site.name.empty() ? "들판" : here.site.name;
	return WorldMap::field_label(here.site.chunk);
}

void Hud::write_place() {
	const Vec3& at = _links.surroundings.at;
	std::vector<std::string> lines;
	if (_links.game.player.state.show_coord) lines.push_back(MapData::coord_text(at.x, at.z));
	lines.push_back(place_name(at.x, at.z));
	double far = std::hypot(at.x, at.z);
	if (far >= 1) lines.push_back(fill("마을에서 %s %s", Words::to_josa(MapData::compass({at.x, at.z})), MapData::distance_text(far)));
	_where->text = join(lines, "\n");
}

// ---- layout

Rect Hud::safe_area() const {
	Vec2 screen = _links.ui.size();
	Rect raw    = HudLayout::scale_safe(_links.ui.window.safe_area(), _links.ui.window.device_size(), screen);
	return HudLayout::safe_rect(screen, raw);
}

void Hud::lay_out() {
	Vec2   screen = _links.ui.size();
	Rect   safe   = safe_area();
	double s      = HudLayout::ui_scale(screen), m = HudLayout::MARGIN * s;
	bool   touch  = _links.game.platform.mobile;
	auto   frame  = HudLayout::compute(screen, safe, s);

	status->place_in(frame.status, screen);
	double status_bottom = frame.status.top() + status->min_height(frame.status.size.x);
	Vec2 corner{frame.clock.right(), frame.minimap.top()};  // below the map, once there is one
	_right->place        = Place{{0, 0}, corner, {frame.clock.size.x, 0}, {0, 0}, {1, 0}};  // long names reach to the left
	_help->place         = Place::at(Rect{frame.help.left(), safe.bottom() - m - frame.help.size.y, safe.size.x - 2 * m, frame.help.size.y});
	_help->visible       = !touch && !chat->is_open();
	Rect tasks           = HudLayout::mission_rect(screen, safe, s, status_bottom, mission->wanted_height());
	mission->place       = Place::at(tasks.at, {tasks.size.x, 0});

	// Between the two columns; where they leave no room for a sentence, as on a phone held upright, below them.
	double left   = frame.status.left() + std::max(frame.status.size.x, status->min_width()) + m;
	double right  = corner.x - std::max(frame.clock.size.x, _right->min_width()) - m;
	double top    = 0;
	if (right - left < SENTENCE) {
		left  = safe.left() + m;
		right = safe.right() - m;
		top   = status_bottom;
	}
	double middle = std::min(520.0, right - left);
	double plate  = std::min(middle, _links.ui.font.width(*_notice->text, NOTICE_TEXT) + _notice_plate->style->margin.both().x);
	_notice_plate->place = Place::at({clamp((screen.x - plate) / 2, left, right - plate), top + 16}, {plate, 0});
	_mode->place   = Place{{1, 1}, {-20, -10}, {240, 24}, {0, 0}, {1, 1}};

	// Old lines make room for the status column. Fingers need the lower half, and a phone's keyboard covers it.
	constexpr double LOG = 122, FIELD = 32;
	if (touch) {
		double log = clamp(screen.y / 2 - FIELD - 6 - top - 60, 0, LOG);
		chat->place({left, top + 60, middle, log}, {left, top + 60 + log + 6, middle - 52, FIELD});
	} else {
		double wide = std::min(520.0, safe.size.x - 2 * m - 52), above = mission->visible ? mission->rect().top() : safe.bottom() - 66;
		double log  = clamp(above - 8 - status_bottom - m, 0, LOG);
		chat->place({frame.help.left(), above - 8 - log, wide, log}, {frame.help.left(), safe.bottom() - 66, wide, FIELD});
	}
}

// ---- keys

bool Hud::hear(const Event& event) {
	if (_covered || event.kind != Event::KeyDown) return false;
	if (chat->is_open()) {
		if (event.key != Key::Escape) return false;
		chat->close();
		return true;
	}
	if (_links.ui.is_typing()) return false;
	if (event.key != Key::T) return false;  // the keys of the windows
	chat->open();
	return true;
}
