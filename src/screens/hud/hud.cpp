#include "screens/hud/hud.h"

#include "core/text.h"
#include "core/wall_clock.h"
#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/monsters/hunt_rush.h"
#include "rules/player/player.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "rules/settings/screen_layout.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "rules/social/jail.h"
#include "rules/travel/map_data.h"
#include "screens/hud/build_palette.h"
#include "screens/hud/hud_lines.h"
#include "screens/hud/minimap.h"
#include "screens/hud/screen_guide.h"
#include "screens/menu/satchel.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/ui_style.h"
#include "screens/widgets/words.h"

#include <cmath>

namespace {

constexpr int    SIDE_TEXT = 15, NOTICE_TEXT = 22;
constexpr Colour NOTICE_INK{1, 0.9, 0.4};
constexpr double BODY = 0.21;  // half the width of the player's body, as a share of the screen's height
constexpr double SENTENCE = 300, WIDEST_LINE = 520, HOTBAR_CELL = 54, NOTICE_GAP = 16;  // px

BoxStyle solid_plate() {
	BoxStyle plate = UiStyle::panel_plate();
	plate.fill.a   = 1;
	return plate;
}

// Lists only keys that do something now. The line may break between two keys, but not inside one.
constexpr const char* HELP = "U\u00a0—\u00a0메뉴(다\u00a0모여\u00a0있음)\u00a0\u00a0·\u00a0 I\u00a0—\u00a0가방\u00a0\u00a0·\u00a0 M\u00a0—\u00a0세계\u00a0지도\u00a0\u00a0·\u00a0 H\u00a0—\u00a0순간이동\u00a0\u00a0·\u00a0 T\u00a0—\u00a0채팅";
constexpr const char* HELP_PAD = "ESC\u00a0—\u00a0메뉴(다\u00a0모여\u00a0있음)\u00a0\u00a0·\u00a0 LB\u00a0—\u00a0물약\u00a0\u00a0·\u00a0 I\u00a0—\u00a0가방\u00a0\u00a0·\u00a0 H\u00a0—\u00a0순간이동\u00a0\u00a0·\u00a0 T\u00a0—\u00a0채팅";  // told with the pad's buttons

}  // namespace

// Elements are drawn in the order in which they were added, so the chat line is above an open window.
struct Hud::Inside {
	HudLinks      links;
	Layer&        layer   = links.ui.layer(Layers::HUD);
	StatusColumn& status  = layer.add<StatusColumn>(links);
	MissionPanel& mission = layer.add<MissionPanel>(links);
	Panel&        right   = layer.add<Panel>(UiStyle::hud_panel());
	Column&       lines   = right.add<Column>(3);
	Label&        date    = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {0.85, 0.95, 0.75}, Align::Start, true));
	Label&        where   = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {0.86, 0.92, 1}, Align::Start, true));
	Label&        way     = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {1, 0.88, 0.45}, Align::Start, true));
	Label&        streak  = lines.add<Label>("", UiStyle::text(SIDE_TEXT, {1, 0.72, 0.4}, Align::Start, true));
	Canvas&       arrow   = layer.add<Canvas>(nullptr);
	WindowMemory  memory;
	Minimap&      minimap = layer.add<Minimap>(links, memory);
	WindowPanel   windows{layer, links};
	Satchel       satchel{links};
	Desk          desk{links, windows, satchel, memory};
	Panel&        foot    = layer.add<Panel>(solid_plate());  // the toasts, while a window leaves them no room in the status column
	ToastStack&   foot_toasts = foot.add<ToastStack>(links.game.data, links.icons);
	ItemGrid&     hotbar  = layer.add<ItemGrid>(ItemSlots::HOTBAR, HOTBAR_CELL);
	Label&        help    = layer.add<Label>(HELP, UiStyle::text(16, {0.92, 0.94, 1, 0.95}, Align::Start, true));
	ChatLine      chat{layer, links};
	Panel&        plate   = layer.add<Panel>(UiStyle::hud_panel());
	Label&        notice  = plate.add<Label>("", UiStyle::text(NOTICE_TEXT, NOTICE_INK, Align::Centre, true));
	Label&        mode    = layer.add<Label>("", UiStyle::text(16, {0.6, 1, 0.7}, Align::End));
	Label&        popup   = layer.add<Label>("", UiStyle::text(NOTICE_TEXT, {1, 0.93, 0.55}, Align::Centre, true));
	double        popped_at = -99;  // s
	BuildPalette& palette = layer.add<BuildPalette>(links);
	Panel&        hand    = layer.add<Panel>(UiStyle::hud_panel());  // the thing that the pointer has picked up in the bag
	Label&        held    = hand.add<Label>("", UiStyle::text(12, {1, 0.95, 0.75}));
	double        bag_wait = 0;  // s
	bool          covered = false;
	double        above   = 0;  // px at the top that something else needs
	Rect          window{};     // where the open window is

	explicit Inside(const HudLinks& links) : links(links) {}

	void lay_out();
	void show_streak();
	void show_way();
	void show_popup();
	void lay_out_palette(const Rect& safe, double margin, double status_bottom);
	void lay_out_hotbar(const Rect& safe, double margin);
	void lay_out_window(double left);
	void lay_out_foot();
	double wanted_by_right() const;
	Rect place_of(const Element& one) const;
	bool stands_free(const Rect& one) const { return !windows.is_open() || one.common(window).empty(); }
	bool stands_free(const Element& one) const { return stands_free(place_of(one)); }
	void look_into_bag(double seconds);
	struct Free { double left, right, top; };  // px: the room between the left and the right column, from `top` down
	void put_mission_into(Free& middle, double wide, double margin);
	void lay_out_notice(const Free& middle);
	void lay_out_chat(const HudLayout::Frame& frame, const Free& middle, double status_bottom, double margin);
	bool   upright() const { return links.game.platform.mobile && links.ui.size().y > links.ui.size().x; }  // a phone that is held so
	double thumbs_from() const;
	Rect   upper_buttons() const;  // of a touch screen
	double below_columns(double wide) const;
	Rect safe_area() const;
	void write_place(const std::string& name);
	bool hear(const Event& event);
};

Hud::Hud(const HudLinks& links) : Hud(std::make_unique<Inside>(links)) {}

Hud::Hud(std::unique_ptr<Inside> in) : windows(in->windows), desk(in->desk), chat(in->chat), _in(std::move(in)) {
	BoxStyle plate  = _in->plate.style;
	plate.margin    = {11, 5};
	_in->plate.style   = plate;
	_in->plate.visible = false;
	for (Panel* panel : std::initializer_list<Panel*>{&_in->status, &_in->mission, &_in->right, &_in->plate, &_in->hand}) {
		panel->pointer = Pointer::Ignores;  // there is nothing to press here: a finger on it walks or looks round
		BoxStyle box   = panel->style;
		box.fill.a     = 0.85;  // names of places shine through less
		panel->style   = box;
	}

	_in->hotbar.group   = _in->help.group = "plate";  // so that names in the world aren't drawn over them
	_in->hotbar.pressed = [this](int index, ItemGrid::Press press) {
		if (press != ItemGrid::Pick) return;
		Satchel& satchel = _in->satchel;
		if (!ItemSlots::is_empty(satchel.held()) && ItemSlots::id_at(satchel.cells(), index).empty()) return satchel.press(index, press);
		satchel.put_down();
		satchel.chosen = index;
		if (!satchel.target().empty()) return satchel.use();
		// The empty places for food and potions show what would be taken out of the bag.
		if (index == ItemSlots::FOOD_INDEX) _in->links.wishes.food_requested();
		if (index == ItemSlots::POTION_INDEX) _in->links.wishes.potion_requested();
	};

	const HudLinks& links = _in->links;
	for (Key key : {Key::Escape, Key::T}) links.ui.input.answers(*this, key);
	for (auto& entry : window_entries())
		if (entry.key != Key::None) links.ui.input.answers(*this, entry.key);
	links.toast.connect(*this, [this](std::string text) { toast(text); });
	links.game.player.replaced.connect(*this, [this] {
		_in->memory = {};
		_in->satchel.forget();
	});
	links.ui.input.listen(*this, [this](const Event& event) { return _in->hear(event); }, RANK);
	// Neither the dead nor prisoners go on shopping.
	links.game.player.died.connect(*this, [this] { windows.close(); });
	links.game.jail.jailed.connect(*this, [this](std::string) { windows.close(); });
	links.ui.resized.connect(*this, [this](Vec2) { _in->lay_out(); });
	tick(0);
}

Hud::~Hud() = default;

bool Hud::hands_free() const { return !_in->covered && !chat.is_open() && !windows.is_open(); }

void Hud::cover(bool on) {
	_in->covered       = on;
	_in->layer.visible = !on;
}

void Hud::toast(const std::string& text, const std::string& icon) {
	for (ToastStack* stack : {_in->status.toasts, &_in->foot_toasts}) stack->toast(text, _in->links.game.clock.seconds(), icon);
}

void Hud::set_notice(const std::string& text, bool warns) {
	TextStyle style    = _in->notice.style;
	style.colour       = warns ? Tok::WARN : NOTICE_INK;
	_in->notice.style  = style;
	_in->notice.text   = text;
	_in->plate.visible = !text.empty();
}

void Hud::set_destination(const Destination& place) { guide_to(desk, place); }

void Hud::show_quest_popup(const std::string& text) {
	_in->popup.text = text;
	_in->popped_at  = _in->links.game.clock.seconds();
}

std::string Hud::notice() const { return _in->plate.shown() ? *_in->notice.text : ""; }

void Hud::set_mode(const std::string& text) { _in->mode.text = text; }
void Hud::set_mission(const std::vector<std::string>& lines) { _in->mission.set(lines); }
double Hud::turn_wheel(int slot, const std::string& prize) {
	if (!windows.title().starts_with(WHEEL_WINDOW)) return 0;
	_in->memory.wheel.spin_to(slot, _in->links.game.clock.seconds());
	_in->memory.wheel_prize = prize;
	return Wheel::SPIN_TIME;
}

void Hud::step_map() { toast(_in->minimap.step_range() + " 보인다"); }
void Hud::make_room(double px) { _in->above = px; }
void Hud::note_combat() { _in->mission.note_combat(); }

void Hud::tick(double seconds) {
	Inside& in = *_in;
	if (in.covered) return;
	double clock = in.links.game.player.state.clock;
	const Vec3& at = in.links.surroundings.at;
	in.date.text = fill("%s %s · %s", Season::look(Season::current(clock)).symbol, GameTime::date_text(clock),
	                    Daylight::clock_text(GameTime::day_progress(clock)));
	in.write_place(place_name(at.x, at.z));
	in.help.text = in.links.game.platform.hint(HELP, "", HELP_PAD);  // fingers don't see it
	in.status.look();
	in.chat.look();
	in.minimap.look(seconds);
	in.windows.tick(seconds);
	in.look_into_bag(seconds);
	in.show_streak();
	in.show_way();
	in.show_popup();
	in.palette.look();
	in.lay_out();
}

void Hud::Inside::look_into_bag(double seconds) {
	const BagSlot& stack = satchel.held();
	hand.visible = !ItemSlots::is_empty(stack);
	if (hand.visible) {
		held.text  = fill("%s x%d", links.game.data.items.name_of(stack.id), stack.count);
		hand.place = Place::at(windows.pointed_at() + Vec2{14, 14});
	}
	bag_wait -= seconds;
	if (bag_wait > 0) return;
	bag_wait = 0.1;
	satchel.look();
	hotbar.hides_empty = links.game.platform.mobile;  // empty cells would hide the player's own body
	hotbar.show(satchel.quick_cells());
	hotbar.set_clickable(links.game.platform.mobile || windows.is_open());
	for (auto& cell : hotbar.children()) cell->focusable = false;  // with keys one uses the same cells in the bag
}

// The hunting streak: how many monsters in a row, how much time is left for the next one, and what the streak is worth.
void Hud::Inside::show_streak() {
	constexpr int CELLS = 8;
	int count      = links.surroundings.streak;
	streak.visible = count >= 2;
	if (!streak.visible) return;
	int         full = int(round_half_away(clamp(links.surroundings.streak_left, 0, 1) * CELLS)), more = int(round_half_away((HuntRush{.n = count}.mult() - 1) * 100));
	std::string bar;
	for (int i = 0; i < CELLS; i++) bar += i < full ? "▮" : "▯";
	streak.text = fill("%d연속  %s", count, bar) + (more > 0 ? fill("  보상\u00a0+%d%%", more) : "");
}

// ---- the way to a place

void Hud::Inside::show_way() {
	Destination&        to     = memory.destination;
	const Surroundings& around = links.surroundings;
	Vec2   leads = to.at - Vec2{around.at.x, around.at.z};
	double far   = glm::length(leads);
	if (!to.name.empty() && far <= to.near) {
		const Destination there = std::exchange(to, {});
		links.toast(is_person(links, there) ? fill("%s가 바로 저기 있다!", there.name) : fill("도착! «%s»에 왔다.", there.name));
	}
	way.visible   = !to.name.empty();
	way.text      = to.name.empty() ? "" : Words::guide_text(to.name, MapData::compass(leads), MapData::distance_text(far));
	arrow.visible = way.visible && !windows.is_open() && !links.ui.any_visible("blocking_ui");
	if (!arrow.visible) return;
	arrow.place = Place::whole();
	arrow.draw  = [this, leads](Painter& painter) {
		Vec2   screen = links.ui.size();
		double scale  = ScreenLayout::ui_scale(screen);
		auto [point, behind] = ScreenGuide::project(screen, links.surroundings.camera_yaw, leads);
		auto pose = ScreenGuide::place(screen, {}, scale, point, behind);
		if (!pose.clamped) return;
		pose.at = ScreenGuide::beside(UiStyle::plates(links.ui), pose.at, screen * Vec2{0.5, 0.6}, 1.6 * ScreenGuide::ARROW * scale);
		constexpr Colour YELLOW{1, 0.86, 0.32, 0.92};
		const auto edge = ScreenGuide::arrow(pose, ScreenGuide::ARROW * scale);
		painter.polygon({edge[0], edge[1], edge[6]}, YELLOW);
		painter.polygon({edge[2], edge[3], edge[4], edge[5]}, YELLOW);
		painter.lines({edge.begin(), edge.end()}, 2 * scale, {0.2, 0.14, 0.03, 0.8}, true);
	};
}

// The popup waits while the large letters of a skill or a new level are on the screen.
void Hud::Inside::show_popup() {
	const bool   waits  = links.ui.any_visible("headline");
	const Vec2   screen = links.ui.size();
	const double scale  = ScreenLayout::ui_scale(screen);
	const auto   gap    = HudLayout::gap(screen);
	const double wide   = std::min({620 * scale, std::max(screen.x - 28 * scale, 160.0), gap.width()});
	if (waits) popped_at += links.frame.real_seconds();
	const double age = links.game.clock.seconds() - popped_at;
	popup.opacity = ScreenGuide::popup_alpha(age);
	popup.scale   = ScreenGuide::popup_scale(age);
	popup.visible = !waits && popup.opacity > 0;
	popup.place   = Place::at({gap.middle(wide) - wide / 2, (gap.whole ? 0.48 : 0.17) * screen.y}, {wide, 0});  // clear of the columns
}

// ---- where

std::string Hud::place_name(double x, double z) const { return ::place_name(_in->links, x, z); }

void Hud::Inside::write_place(const std::string& name) {
	const Vec3& at = links.surroundings.at;
	std::vector<std::string> told;
	if (links.game.player.state.show_coord) told.push_back(MapData::coord_text(at.x, at.z));
	told.push_back(name);
	double far = std::hypot(at.x, at.z);
	if (far >= 1 && !links.surroundings.hall) told.push_back(fill("마을에서 %s로 %s", MapData::compass({at.x, at.z}), MapData::distance_text(far)));
	where.text = join(told, "\n");
}

// ---- layout

Rect Hud::Inside::safe_area() const {
	Rect safe = UiStyle::safe_area(links.ui);
	return {safe.at + Vec2{0, above}, safe.size - Vec2{0, above}};
}

// How many px the right column needs to break no line.
double Hud::Inside::wanted_by_right() const {
	double widest = 0;
	for (const Label* line : {&date, &where, &way, &streak})
		if (line->visible) widest = std::max(widest, links.ui.font.width(*line->text, SIDE_TEXT));
	return std::ceil(widest) + right.style->margin.both().x;
}

void Hud::Inside::lay_out() {
	const Vec2   screen = links.ui.size();
	const Rect   safe   = safe_area();
	const double scale  = HudLayout::ui_scale(screen), margin = HudLayout::MARGIN * scale;
	const bool   touch  = links.game.platform.mobile;
	const auto   frame  = HudLayout::compute(screen, safe, scale);

	const double column  = std::max(frame.status.size.x, status.min_width());
	const bool   buttons = upright() && !chat.is_open() && !windows.is_open();  // below the map, where otherwise date and place are
	status.place_in(frame.status, screen, touch ? thumbs_from() - below_columns(buttons ? column : safe.size.x - 2 * margin) : screen.y / 2);
	const double status_bottom = frame.status.top() + status.min_height(frame.status.size.x);
	minimap.place = Place::at(frame.minimap);
	Vec2 corner{frame.clock.right(), frame.clock.top()};
	if (touch && screen.x > screen.y) corner = {frame.minimap.left() - 0.5 * margin, frame.minimap.top()};  // buttons lie below the map
	if (buttons) corner.y = std::max(corner.y, upper_buttons().bottom() + 0.5 * margin);
	const double free  = screen.x > screen.y ? screen.x / 2 - BODY * screen.y - frame.help.left() : frame.help.size.x;
	const double line  = std::min(frame.help.size.x, free), lines = std::max(help.min_height(line), frame.help.size.y);
	help.place  = Place::at(Rect{frame.help.left(), frame.help.bottom() - lines, line, lines});
	mode.place  = Place{{1, 1}, {-20, -10}, {240, 24}, {0, 0}, {1, 1}};
	lay_out_palette(safe, margin, status_bottom);

	// The right column is hidden while something else needs the top of the screen.
	const double beside_status = frame.status.left() + column + margin;
	const double side = std::max(frame.clock.size.x, std::min(wanted_by_right(), corner.x - beside_status));
	right.place       = Place{{0, 0}, corner, {side, 0}, {0, 0}, {1, 0}};  // long names reach to the left, but not over the status column
	lay_out_hotbar(safe, margin);
	const double place = above > 0 ? 0 : side;
	Free middle{beside_status, corner.x - place - margin, above};
	lay_out_window(middle.left);
	if (buttons) {  // what belongs into the middle continues the status column
		middle = {frame.status.left(), frame.status.left() + column, status_bottom};
	} else if (middle.right - middle.left < SENTENCE) {  // no room between the columns, so the middle begins below them
		const double right_bottom = right.visible ? corner.y + right.min_height(place) : 0;
		middle = {safe.left() + margin, safe.right() - margin, std::max(status_bottom, right_bottom)};
	}
	if (touch && plate.visible) mission.visible = false;  // a touch screen has room for only one of them

	Rect tasks = HudLayout::mission_rect(screen, safe, scale, status_bottom, mission.wanted_height());
	if (!touch) tasks.size.x = std::min(tasks.size.x, mission.wanted_width());
	// When its lines wrap it grows upwards, so that it stays above the help line.
	tasks.at.y -= std::max(0.0, mission.min_height(tasks.size.x) - tasks.size.y) + lines - frame.help.size.y;
	const bool crowded = tasks.left() > frame.status.left() + 1;  // the tasks would stand so far to the right that they cover the player's own body
	if (touch || crowded) put_mission_into(middle, std::min(tasks.size.x, middle.right - middle.left), margin);
	else mission.place = Place::at(tasks.at, {tasks.size.x, 0});  // in the lower left corner, above the help line
	lay_out_notice(middle);
	lay_out_chat(frame, middle, status_bottom, margin);
}

// Puts the tasks at the top of the middle, where neither the touch stick nor the player's own body is.
void Hud::Inside::put_mission_into(Free& middle, double wide, double margin) {
	const Rect   buttons = upper_buttons();
	const double beside  = buttons.left() - margin - middle.left;  // px to their left: enough on a tablet that isn't wide
	if (middle.top > above && beside >= SENTENCE && !chat.is_open()) wide = std::min(wide, beside);  // while one writes, they'd push the line behind the tablet's keyboard
	const Rect tasks{middle.left, middle.top + margin, wide, mission.min_height(wide)};
	mission.place   = Place::at(tasks.at, {wide, 0});
	mission.visible = mission.visible && tasks.common(buttons).empty();  // they wait until messages above them have gone
	if (!mission.visible) return;
	if (links.game.platform.mobile && middle.top == above) middle.right = middle.left + wide;  // to the right of the tasks are touch buttons
	middle.top = tasks.bottom();
}

void Hud::Inside::lay_out_notice(const Free& middle) {
	const double most = std::min(WIDEST_LINE, middle.right - middle.left);
	const double wide = std::min(most, links.ui.font.width(*notice.text, NOTICE_TEXT) + plate.style->margin.both().x);
	const double top  = std::min(middle.top + NOTICE_GAP, upright() ? thumbs_from() - plate.min_height(wide) : links.ui.size().y);
	plate.place = Place::at({clamp((links.ui.size().x - wide) / 2, middle.left, middle.right - wide), top}, {wide, 0});
	const Rect line{plate.place->offset, {wide, plate.min_height(wide)}};
	// The palette names the block as well, so on a narrow screen, where this line would lie over the chat, once is enough. Who
	// writes places none.
	const bool builds = !links.surroundings.block.empty() && contains(*notice.text, links.surroundings.block);
	if (builds && (middle.top > above || !palette.visible)) plate.visible = false;
	if (palette.visible && line.bottom() > palette.rect().top()) plate.visible = false;
	if (!stands_free(line)) plate.visible = false;  // hidden while a window would cover it
}

// The height below which players fight or walk instead of reading.
double Hud::Inside::thumbs_from() const {
	const Vec2 screen = links.ui.size();
	return upright() ? screen.y / 2 : screen.y - (2 * ScreenLayout::STICK_RADIUS + 60) * ScreenLayout::ui_scale(screen);
}

Rect Hud::Inside::upper_buttons() const {
	if (links.game.platform.mobile)
		for (auto& layer : links.ui.layers())
			if (const Element* buttons = layer->order == Layers::TOUCH ? layer->find("upper buttons") : nullptr) return buttons->rect();
	return {};
}

// How many px the palette, the notice or the tasks take below the columns on a phone held upright; 0 on other screens.
double Hud::Inside::below_columns(double wide) const {
	if (!upright()) return 0;
	if (palette.visible) return NOTICE_GAP + palette.min_height(wide);
	if (plate.visible) return NOTICE_GAP + plate.min_height(wide);
	return mission.should_show() ? NOTICE_GAP + mission.min_height(wide) : 0;
}

// Old chat lines leave room for the status column. While one writes, a phone's keyboard covers the lower half.
void Hud::Inside::lay_out_chat(const HudLayout::Frame& frame, const Free& middle, double status_bottom, double margin) {
	constexpr double MOST = 122, NOTICE = 60;  // px of old lines; px for the notice above them
	const double     finger = links.ui.finger(), tall = std::max(32.0, finger), cross = std::max(Tok::TOUCH_MIN, finger) + 8;
	double           roof = middle.top;  // with a touch screen, the palette and the notice stand above the chat
	for (const Panel* one : std::initializer_list<const Panel*>{&palette, &plate})
		if (one->visible) roof = std::max(roof, place_of(*one).bottom());
	if (links.game.platform.mobile && !chat.is_open()) {
		Rect log{frame.status.left(), std::max(status_bottom, roof) + 4, frame.status.size.x, 0};  // between the status column, or what is below it, and the touch stick
		if (upright()) log = {middle.left, roof + 4, middle.right - middle.left, 0};
		log.size.y = clamp(thumbs_from() - log.top(), 0, MOST);
		return chat.place(log, {});
	}
	if (links.game.platform.mobile) {
		const double wide = std::min(WIDEST_LINE, middle.right - middle.left);
		const double foot = std::min(middle.top + NOTICE + MOST, links.ui.size().y / 2 - tall - 6);
		const double log  = clamp(foot - roof - 4, 0, MOST);
		if (roof > foot + 6) plate.visible = false;  // it would cover what one writes
		return chat.place({middle.left, foot - log, wide, log}, {middle.left, foot + 6, wide - cross, tall});
	}
	const double low  = palette.visible ? palette.place->offset.y - 8 : frame.help.bottom();  // friends also talk while one builds
	const double wide = std::min(WIDEST_LINE, safe_area().size.x - 2 * margin - cross), field = low - tall;
	const double foot = (mission.visible ? mission.rect().top() : std::min(field, help.place->offset.y)) - 8;
	const double top  = std::max(status_bottom, plate.visible ? place_of(plate).bottom() : 0);
	const double log  = clamp(foot - top - margin, 0, MOST);
	const double read = windows.is_open() ? std::min(wide, std::max(frame.status.size.x, window.left() - margin - frame.help.left())) : wide;  // beside the window
	chat.place({frame.help.left(), foot - log, read, log}, {frame.help.left(), field, wide, tall});
}

// The palette stands above the hotbar. With a touch screen it is near the top, because buttons fill the lower half.
void Hud::Inside::lay_out_palette(const Rect& safe, double margin, double status_bottom) {
	constexpr double WIDEST = 900;
	double wide   = std::min(WIDEST, safe.size.x - 2 * margin), tall = palette.min_height(wide);
	double x      = safe.left() + (safe.size.x - wide) / 2;
	if (links.game.platform.mobile && safe.size.x > safe.size.y) {  // between status column and map, because the builder's buttons are below
		x = status.rect().right() + margin;
		palette.place = Place::at({x, safe.top() + margin}, {std::min(WIDEST, minimap.rect().left() - margin - x), 0});
		return;
	}
	palette.place = Place::at({x, links.game.platform.mobile ? std::max(status_bottom, upper_buttons().bottom()) + NOTICE_GAP : hotbar.rect().top() - 8 - tall}, {wide, 0});
}

// With a touch screen the hotbar is between the stick and the buttons, where its nine cells need two rows. On a phone held
// upright it is below date and place, beside the player's body.
void Hud::Inside::lay_out_hotbar(const Rect& safe, double margin) {
	bool   touch = links.game.platform.mobile, upright = touch && safe.size.y > safe.size.x;
	double scale = ScreenLayout::ui_scale(links.ui.size());
	double from  = touch && !upright ? 2 * (ScreenLayout::STICK_RADIUS + 30) * scale : safe.left(), to = touch && !upright ? safe.right() - 480 * scale : safe.right();
	double size  = std::max(HOTBAR_CELL, links.ui.finger());
	double cell  = size + 4;
	hotbar.set_cell_size(size);
	int shown      = std::max(1, hotbar.shown());
	hotbar.columns = upright ? std::min(shown, 3) : to - from < shown * cell ? (shown + 1) / 2 : shown;
	double wide    = hotbar.columns * cell - 4, tall = (shown + hotbar.columns - 1) / hotbar.columns * cell - 4;
	double top     = safe.bottom() - (upright ? 510 * scale : margin) - tall;
	if (upright) top = std::max(top, place_of(right).bottom());
	hotbar.place   = Place::at({upright ? to - margin - wide : (from + to - wide) / 2, top});
}

// Where an element will stand after the next layout. Its rect() won't do: that of a hidden element is an old one.
Rect Hud::Inside::place_of(const Element& one) const {
	const Vec2   screen = links.ui.size();
	const Place& place  = one.place;
	Vec2 size = place.size + place.stretch * screen;
	size.x    = std::max(size.x, one.min_width());
	size.y    = std::max(size.y, one.min_height(size.x));
	return {place.anchor * screen + place.offset - place.hold * size, size};
}

// A window stands beside the status column if there is room, else below it or on top of it. Then the column's messages
// move to the window's foot, and the column is hidden if the window still covers it.
void Hud::Inside::lay_out_window(double left) {
	Vec2 screen = links.ui.size();
	Rect rect   = ScreenLayout::panel_rect(screen);
	if (rect.left() < left && left + rect.size.x <= screen.x - 12) rect.at.x = left;
	windows.place(rect);
	window          = rect;
	if (!stands_free(palette) || (links.game.platform.mobile && chat.is_open())) palette.visible = false;  // on a phone, who writes reads there what friends have said
	const bool beside = !windows.is_open() || rect.left() >= place_of(status).right();
	status.show_news(beside);
	status.visible  = stands_free(status);
	right.visible   = stands_free(right) && !(links.game.platform.mobile && palette.visible);
	minimap.visible = stands_free(minimap);
	hotbar.visible  = stands_free(hotbar) && !(upright() && palette.visible);  // there the builder's buttons need its place
	help.visible    = !links.game.platform.mobile && !chat.is_open() && !palette.visible && stands_free(help);
	mode.visible    = stands_free(mode);
	if (above > 0) right.visible = minimap.visible = false;
	mission.visible = mission.should_show() && !palette.visible && stands_free(mission);
	const bool beneath = links.game.platform.mobile && windows.is_open();  // with a touch screen, chat and window both begin beside the status column
	chat.show_log(chat.is_open() || (beside && !beneath));

	foot_toasts.draw(links.game.clock.seconds(), rect.size.x - 50);
	foot.visible = !beside && foot_toasts.visible;
	lay_out_foot();
}

// Below the window, where it covers no button; on a low screen there is only room inside, at the lower edge.
void Hud::Inside::lay_out_foot() {
	constexpr double GAP = 10;
	const double wide = window.size.x - 2 * GAP, tall = foot.min_height(wide);
	Rect news{window.left() + GAP, window.bottom() + GAP, wide, tall};
	bool free = news.bottom() <= safe_area().bottom();
	for (const Element* other : std::initializer_list<const Element*>{&hotbar, &help}) free &= !other->visible || place_of(*other).common(news).empty();
	if (!free) news.at.y = window.bottom() - GAP - tall;
	foot.place = Place::at(news.at, {wide, 0});
}

// ---- keys

bool Hud::Inside::hear(const Event& event) {
	if (covered) return false;
	bool escape = event.tapped(Key::Escape) || event.kind == Event::CaptureLost;  // a browser keeps the key to itself
	if (chat.is_open()) {
		escape |= event.kind == Event::PadDown && event.pad_button == PadButton::B;
		if (escape) chat.close();
		return escape;
	}
	if (windows.hear(escape ? key_down(Key::Escape) : event)) return true;
	if (event.kind != Event::KeyDown && !escape) return false;
	if (links.ui.is_typing()) return false;
	if (event.tapped(Key::T)) {
		// A window may open by itself while a finger is on the chat's button: then they would lie over each other.
		if (!event.by_finger() || !windows.is_open()) chat.open();
		return true;
	}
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
