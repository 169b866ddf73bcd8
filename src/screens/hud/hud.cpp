#include "screens/hud/hud.h"

#include "core/text.h"
#include "core/wall_clock.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "rules/settings/screen_layout.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "rules/travel/map_data.h"
#include "screens/hud/hud_lines.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"
#include "screens/widgets/words.h"

#include <cmath>

namespace {

constexpr int    SIDE_TEXT = 15, NOTICE_TEXT = 22;
constexpr double SENTENCE = 300;  // px

// Only keys that work.
constexpr const char* HELP = "Esc — 메뉴(다 모여 있음)  ·  T — 채팅  ·  F5 — 저장  ·  F9 — 불러오기  ·  F7 — 음악";

}  // namespace

// Later ones are drawn above earlier ones: the chat line stands above an open window.
struct Hud::Inside {
	HudLinks      links;
	Layer&        layer   = links.ui.layer(Layers::HUD);
	StatusColumn& status  = layer.add<StatusColumn>(links);
	MissionPanel& mission = layer.add<MissionPanel>(links);
	Panel&        right   = layer.add<Panel>(UiStyle::hud_panel());
	Column&       lines   = right.add<Column>(3);
	Label&        date    = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {0.85, 0.95, 0.75}));
	Label&        where   = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {0.86, 0.92, 1}));
	// the way to a destination
	WindowPanel   windows{layer, links};
	Desk          desk{links, windows};
	Label&        help    = layer.add<Label>(HELP, UiStyle::text(16, {0.92, 0.94, 1, 0.95}));
	ChatLine      chat{layer, links};
	Panel&        plate   = layer.add<Panel>(UiStyle::hud_panel());
	Label&        notice  = plate.add<Label>("", UiStyle::text(NOTICE_TEXT, {1, 0.9, 0.4}, Align::Centre, true));
	Label&        mode    = layer.add<Label>("", UiStyle::text(16, {0.6, 1, 0.7}, Align::End));
	bool          covered = false;

	explicit Inside(const HudLinks& links) : links(links) {}

	void lay_out();
	Rect safe_area() const;
	void write_place(const std::string& name);
	bool hear(const Event& event);
};

Hud::Hud(const HudLinks& links) : Hud(std::make_unique<Inside>(links)) {}

Hud::Hud(std::unique_ptr<Inside> in) : windows(in->windows), desk(in->desk), chat(in->chat), _in(std::move(in)) {
	TextStyle help  = _in->help.style;
	help.clip       = true;
	_in->help.style = help;
	BoxStyle plate  = _in->plate.style;
	plate.fill.a    = 0.85;  // names of places shine through less
	plate.margin    = {11, 5};
	_in->plate.style   = plate;
	_in->plate.visible = false;

	const HudLinks& links = _in->links;
	links.toast.connect(*this, [this](std::string text) { toast(text); });
	links.ui.input.listen(*this, [this](const Event& event) { return _in->hear(event); }, RANK);
	links.ui.resized.connect(*this, [this](Vec2) { _in->lay_out(); });
	tick(0);
}

Hud::~Hud() = default;

bool Hud::hands_free() const { return !_in->covered && !chat.is_open() && !windows.is_open(); }

void Hud::cover(bool on) {
	_in->covered       = on;
	_in->layer.visible = !on;
}

void Hud::toast(const std::string& text, const std::string& icon) { _in->status.toasts->toast(text, _in->links.game.clock.seconds(), icon); }

void Hud::set_notice(const std::string& text) {
	_in->notice.text   = text;
	_in->plate.visible = !text.empty();
}

void Hud::set_mode(const std::string& text) { _in->mode.text = text; }
void Hud::set_mission(const std::vector<std::string>& lines) { _in->mission.set(lines); }
void Hud::note_combat() { _in->mission.note_combat(); }

void Hud::tick(double seconds) {
	Inside& in = *_in;
	if (in.covered) return;
	double clock = in.links.game.player.state.clock;
	const Vec3& at = in.links.surroundings.at;
	in.date.text = fill("%s %s · %s", Season::look(Season::current(clock)).symbol, GameTime::date_text(clock),
	                    Daylight::clock_text(GameTime::day_progress(clock)));
	in.write_place(place_name(at.x, at.z));
	in.status.look();
	in.mission.look();
	in.chat.look();
	in.windows.tick(seconds);
	in.lay_out();
}

// ---- where

std::string Hud::place_name(double x, double z) const {
	const HudLinks&   links = _in->links;
	MapData::Standing here  = MapData::standing(links.game.data, links.map, links.dungeons, {x, 0, z});
	if (here.dungeon) return here.dungeon->name + " 안";
	if (here.zone) return here.zone->name + " 안";
	if (here.site.kind == "high_field" || here.site.kind == "healing") return here.site.name.empty() ? "들판" : here.site.name;
	return WorldMap::field_label(here.site.chunk);
}

void Hud::Inside::write_place(const std::string& name) {
	const Vec3& at = links.surroundings.at;
	std::vector<std::string> told;
	if (links.game.player.state.show_coord) told.push_back(MapData::coord_text(at.x, at.z));
	told.push_back(name);
	double far = std::hypot(at.x, at.z);
	if (far >= 1) told.push_back(fill("마을에서 %s %s", Words::to_josa(MapData::compass({at.x, at.z})), MapData::distance_text(far)));
	where.text = join(told, "\n");
}

// ---- layout

Rect Hud::Inside::safe_area() const {
	Vec2 screen = links.ui.size();
	Rect raw    = HudLayout::scale_safe(links.ui.window.safe_area(), links.ui.window.device_size(), screen);
	return HudLayout::safe_rect(screen, raw);
}

void Hud::Inside::lay_out() {
	Vec2   screen = links.ui.size();
	Rect   safe   = safe_area();
	double s      = HudLayout::ui_scale(screen), m = HudLayout::MARGIN * s;
	bool   touch  = links.game.platform.mobile;
	auto   frame  = HudLayout::compute(screen, safe, s);

	status.place_in(frame.status, screen);
	double status_bottom = frame.status.top() + status.min_height(frame.status.size.x);
	Vec2 corner{frame.clock.right(), frame.minimap.top()};  // below the map, once there is one
	right.place          = Place{{0, 0}, corner, {frame.clock.size.x, 0}, {0, 0}, {1, 0}};  // long names reach to the left
	help.place           = Place::at(Rect{frame.help.left(), safe.bottom() - m - frame.help.size.y, safe.size.x - 2 * m, frame.help.size.y});
	help.visible         = !touch && !chat.is_open();
	Rect tasks           = HudLayout::mission_rect(screen, safe, s, status_bottom, mission.wanted_height());
	mission.place        = Place::at(tasks.at, {tasks.size.x, 0});
	windows.place(ScreenLayout::panel_rect(screen));

	// Between the two columns; where they leave no room for a sentence, as on a phone held upright, below them.
	double left  = frame.status.left() + std::max(frame.status.size.x, status.min_width()) + m;
	double right = corner.x - std::max(frame.clock.size.x, this->right.min_width()) - m;
	double top   = 0;
	if (right - left < SENTENCE) {
		left  = safe.left() + m;
		right = safe.right() - m;
		top   = status_bottom;
	}
	double middle = std::min(520.0, right - left);
	double wide   = std::min(middle, links.ui.font.width(*notice.text, NOTICE_TEXT) + plate.style->margin.both().x);
	plate.place   = Place::at({clamp((screen.x - wide) / 2, left, right - wide), top + 16}, {wide, 0});
	mode.place    = Place{{1, 1}, {-20, -10}, {240, 24}, {0, 0}, {1, 1}};

	// Old lines make room for the status column. Fingers need the lower half, and a phone's keyboard covers it.
	constexpr double LOG = 122, FIELD = 32;
	if (touch) {
		double log = clamp(screen.y / 2 - FIELD - 6 - top - 60, 0, LOG);
		chat.place({left, top + 60, middle, log}, {left, top + 60 + log + 6, middle - 52, FIELD});
	} else {
		double wide = std::min(520.0, safe.size.x - 2 * m - 52), above = mission.visible ? mission.rect().top() : safe.bottom() - 66;
		double log  = clamp(above - 8 - status_bottom - m, 0, LOG);
		chat.place({frame.help.left(), above - 8 - log, wide, log}, {frame.help.left(), safe.bottom() - 66, wide, FIELD});
	}
}

// ---- keys

bool Hud::Inside::hear(const Event& event) {
	if (covered) return false;
	bool escape = event.tapped(Key::Escape) || event.kind == Event::CaptureLost;  // a browser keeps the key to itself
	if (chat.is_open()) {
		if (escape) chat.close();
		return escape;
	}
	if (windows.hear(escape ? key_down(Key::Escape) : event)) return true;
	if (event.kind != Event::KeyDown && !escape) return false;
	if (links.ui.is_typing()) return false;
	if (event.tapped(Key::T)) return chat.open(), true;
	if (escape) return windows.open(menu_hub(desk)), true;
	if (event.ctrl) return false;
	for (auto& entry : window_entries()) {
		if (entry.key == Key::None || !event.pressed(entry.key)) continue;
		if (event.repeat) return true;  // a held key turns a window on or off once
		windows.is_open() ? windows.close() : windows.open(entry.make(desk));
		return true;
	}
	return false;
}
