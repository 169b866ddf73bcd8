#include "screens/overlays/touch_controls.h"

#include "core/text.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/screen_layout.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

using namespace TouchButtons;

namespace {

constexpr double KNOB       = 0.42;  // of the ring's radius
constexpr double DOUBLE_TAP = 0.4;   // s
constexpr int    MIN_TEXT   = 14;    // px; fingers hide more than a mouse, and phones are small
constexpr double MORE_WIDTH = 352;
constexpr Colour INK{1, 1, 1}, WAITING{0.05, 0.07, 0.1, 0.5}, WAITING_INK{1, 1, 1, 0.85};
// Dark colours, so that white words can be read on any ground.
constexpr Colour RED{0.6, 0.1, 0.08}, SKY{0.06, 0.2, 0.36}, LEAF{0.08, 0.26, 0.08}, SAND{0.12, 0.1, 0.08};

BoxStyle round(const Colour& fill, const Colour& edge, double radius) {
	return {.fill = fill, .border = edge, .border_width = 3, .radius = radius};
}

ButtonStyle disc_style(const Colour& colour, double radius, int size) {
	BoxStyle    normal = round(colour.with_alpha(0.62), {1, 1, 1, 0.55}, radius), pressed = normal;
	ButtonStyle style;
	pressed.fill = colour.with_alpha(0.86);
	style.normal = style.hover = style.focus = style.disabled = normal;
	style.pressed = pressed;
	style.text = style.text_hover = style.text_pressed = INK;
	style.size = size;
	style.outline = 2;  // readable in front of a dark lamp post as well as of snow
	return style;
}

Vec2 scaled_corner(const Disc& disc, double scale) { return Vec2{disc.x, disc.y} * scale; }

}  // namespace

TouchControls::TouchControls(Ui& ui, Controls& controls, Platform& platform)
	: layer(ui.layer(Layers::TOUCH)), _ui(ui), _controls(controls), _platform(platform) {
	_behind_row       = &layer.add<Element>();
	_behind_row->name = "upper buttons";
	_ring = &layer.add<Panel>(BoxStyle{});
	_knob = &layer.add<Panel>(BoxStyle{});
	for (int i = 0; i < MAIN; i++) _main[i] = &disc(MAIN_DISCS[i], Group::Main, i == Attack ? RED : i < Potion ? SKY : SAND);
	for (auto& row : BUILD_DISCS) _build_row.push_back(&disc(row, Group::Build, LEAF));
	for (auto& row : TOP_DISCS) _top_row.push_back(&disc(row, Group::Top, SAND));

	_main[Dive]->down.connect([this] { _controls.dive = true; });
	_main[Dive]->up.connect([this] { _controls.dive = false; });
	_main[Run]->pressed.connect([this] { _controls.run = !_controls.run; });
	_main[Farm]->down.connect([this] { farm(true); });
	_main[Farm]->up.connect([this] { farm(false); });
	_build_row[0]->pressed.connect([this] {
		if (!_controls.locked && _controls.building) _controls.break_block = true;
	});
	_top_row.back()->pressed.connect([this] { _more->visible = !_more->visible; });

	build_panels();
	lay_out();
	ui.resized.connect(*this, [this](Vec2) { lay_out(); });
	platform.mode_changed.connect(*this, [this](bool) { tick(0); });
	ui.input.listen(*this, [this](const Event& event) { return hear(event); }, RANK);
	tick(0);
}

Button& TouchControls::disc(const Disc& row, Group group, const Colour& colour) {
	auto& button     = layer.add<Button>(row.label, nullptr, disc_style(colour, row.r, MIN_TEXT));
	button.focusable = false;
	button.clips     = true;
	button.group     = "plate";  // so that names in the world aren't drawn under it
	if (row.key != Key::None)
		button.pressed.connect([this, &row] {
			if (_shown_for > DOUBLE_TAP) tap(row.key);  // else the finger meant the X of a window that has just closed
		});
	if (row.action != Action::COUNT) {
		button.down.connect([this, &row] { _ui.input.press(row.action); });
		button.up.connect([this, &row] { _ui.input.release(row.action); });
	}
	_placed.push_back({&button, &row, group});
	return button;
}

void TouchControls::build_panels() {
	_more          = &layer.add<Panel>();
	_more->pointer = Pointer::Takes;
	_more->pivot   = {0, 0};
	_more->visible = false;
	auto& column   = _more->add<Column>(6);
	UiStyle::close_button(column, [this] { _more->visible = false; });
	_more_list = &column.add<Scroll>();
	auto& grid = _more_list->add<Grid>(3, Vec2{8, 8});
	_more_grid = &grid;
	for (auto& entry : MORE)
		grid.add<Button>(entry.label, [this, &entry] {
			_more->visible = false;
			tap(entry.key, entry.ctrl);
		}, UiStyle::button(17, {112, 52})).focusable = false;

	_ask          = &layer.add<Panel>();
	_ask->pointer = Pointer::Takes;
	_ask->pivot   = {0, 0};
	_ask->visible = false;
	auto& rows    = _ask->add<Column>(10);
	_question     = &rows.add<Label>("", UiStyle::text(22, Tok::INK_BODY, Align::Centre, true));
	auto& answers = rows.add<Row>(14);
	answers.align = Align::Centre;
	struct { const char* label; Key key; } both[] = {{"예", Key::Y}, {"아니오", Key::N}};
	for (auto& one : both)
		answers.add<Button>(one.label, [this, key = one.key] {
			close_ask();
			tap(key);
		}, UiStyle::button(24, {150, 66})).focusable = false;
}

void TouchControls::lay_out() {
	Vec2   screen = _ui.size();
	double pixels = _ui.window.pixel_scale();
	Rect   safe   = _ui.window.safe_area();
	_room   = Rect{safe.at / pixels, safe.size / pixels};
	_scale  = ScreenLayout::ui_scale(screen);
	if (bool upright = screen.y > screen.x; upright != _upright) {  // the device was turned: fingers on the old places don't count any more
		_upright = upright;
		release_all();
	}
	_arranged.clear();
	_radius     = ScreenLayout::STICK_RADIUS * _scale;
	if (_stick == NO_POINTER) _centre = {_radius + 60 * _scale, screen.y - _radius - 50 * _scale};  // while a thumb is on the stick, it stays where it is
	place_stick(_centre);

	for (auto& placed : _placed) {
		ButtonStyle style = placed.button->style;
		style.size        = std::max(MIN_TEXT, int(0.42 * placed.disc->r * _scale));
		placed.button->style = style;
		placed.wanted        = scaled_corner(*placed.disc, _scale);
	}

	place_more();
	_ask->scale = _more->scale;
	_ask->place = Place::at(Vec2{screen.x / 2 - 170 * _ask->scale, 0.3 * screen.y});
}

void TouchControls::place_more() {
	double scale = std::max(_scale, std::min(1.0, _ui.finger() / 52));
	double head  = std::max(Tok::TOUCH_MIN, _ui.finger()) + 6 + _more->style->margin.both().y;  // px for the closing button and the frame
	double high  = _ui.size().y, list = std::min(_more_grid->min_height(MORE_WIDTH), (high - 24) / scale - head);
	_more_list->min_size = Vec2{MORE_WIDTH, list};
	_more->scale         = scale;
	const double top     = std::max(268 * scale, ScreenLayout::panel_rect(_ui.size()).top());  // on a phone held upright its X is where every window has it
	_more->place         = Place::at(Vec2{_room.right() - 8 - _more->min_width() * scale, std::min(top, high - 12 - (head + list) * scale)});
}

void TouchControls::place_stick(Vec2 knob) {
	auto put = [](Panel& panel, Vec2 at, double radius, const BoxStyle& style) {
		panel.style = style;
		panel.place = Place::at(Rect{at - radius, Vec2{2 * radius}});
	};
	put(*_ring, _centre, _radius, round({1, 1, 1, 0.1}, {1, 1, 1, 0.35}, _radius));
	put(*_knob, knob, _radius * KNOB, round({0.96, 0.88, 0.66, 0.55}, {0.28, 0.2, 0.12, 0.8}, _radius * KNOB));
}

void TouchControls::tick(double seconds) {
	_ui.input.touch_mode = _platform.mobile;
	bool show = _platform.mobile && !_controls.locked && !_ui.any_visible("blocking_ui");  // who speaks to the player speaks where the buttons are
	if (shown() && !show) release_all();
	_shown_for    = shown() ? _shown_for + seconds : 0;
	layer.visible = show;
	if (!show) return;
	refresh();
	if (!_farming) return;
	Event still  = key_down(Key::G);
	still.repeat = true;
	press(still);
}

void TouchControls::farm(bool on) {
	if (on != _farming) press(on ? key_down(Key::G) : key_up(Key::G));
	_farming = on;
}

// The key event says that a finger caused it: a window that it opens then doesn't mark anything as focused.
void TouchControls::press(Event key) {
	key.pointer = 0;
	_ui.input.push(key);
}

void TouchControls::tap(Key key, bool ctrl) {
	press(key_down(key, false, ctrl));
	press(key_up(key));
}

bool TouchControls::heard(Key key) const { return key == Key::None || _ui.input.answered(key); }

// The radius from the table, unless that is too small for a finger or for the button's text.
double TouchControls::radius(const Placed& placed) const {
	double words = _ui.font.width(*placed.button->text, placed.button->style->size) / 2 + 5;
	return std::max({placed.disc->r * _scale, _ui.finger() / 2, words, placed.least});
}

// Moves buttons apart that have grown, and away from the phone's notch.
void TouchControls::arrange() {
	struct Circle {
		Placed* placed;
		Vec2    at;
		double  r;
	};
	std::vector<Circle>                     discs;
	std::vector<std::pair<Button*, double>> now;
	for (auto& placed : _placed) {
		if (!placed.button->visible) continue;
		double r = radius(placed);
		discs.push_back({&placed, placed.corner() * _ui.size() + placed.wanted, r});
		now.emplace_back(placed.button, r);
	}
	if (now == _arranged) return;
	_arranged = std::move(now);

	for (int turn = 0; turn < 80; turn++) {
		for (size_t i = 0; i < discs.size(); i++)
			for (size_t k = 0; k < i; k++) {
				Vec2   way = discs[i].at - discs[k].at;
				double far = std::max(glm::length(way), 1.0), close = discs[i].r + discs[k].r + 3 - far;
				if (close <= 0) continue;
				discs[i].at += way / far * (close / 2);
				discs[k].at -= way / far * (close / 2);
			}
		for (auto& disc : discs) disc.at = glm::clamp(disc.at, _room.at + disc.r, glm::max(_room.at + disc.r, _room.end() - disc.r));
	}
	for (auto& [placed, at, r] : discs) {
		ButtonStyle style = placed->button->style;
		for (BoxStyle* box : {&style.normal, &style.hover, &style.pressed, &style.disabled, &style.focus}) box->radius = r;
		placed->button->style = style;
		placed->button->place = Place{placed->corner(), at - placed->corner() * _ui.size(), Vec2{2 * r}, {0, 0}, {0.5, 0.5}};
	}
}

Rect TouchControls::square(const Placed& placed) const {
	double r = radius(placed);
	return {placed.corner() * _ui.size() + placed.wanted - r, Vec2{2 * r}};
}

void TouchControls::refresh() {
	bool building = _controls.building;
	_main[Attack]->text      = building ? "놓기" : MAIN_DISCS[Attack].label;
	_main[PickUp]->text      = _controls.riding ? "내리기" : MAIN_DISCS[PickUp].label;
	_main[PickUp]->visible   = _controls.riding || heard(Key::F);
	_main[Guard]->text       = _controls.shield ? MAIN_DISCS[Guard].label : "구르기";
	_main[Run]->text         = _controls.run ? "달리는 중" : MAIN_DISCS[Run].label;
	_main[Dive]->text        = _controls.flying ? "아래" : MAIN_DISCS[Dive].label;
	_main[Dive]->visible     = _controls.can_sink();
	_main[Farm]->visible     = _controls.on_land && !building;
	if (!_controls.can_sink()) _controls.dive = false;

	_main[TouchButtons::Skill]->text       = skill_wait > 0 ? fill("%.1f", skill_wait) : MAIN_DISCS[TouchButtons::Skill].label;
	show_waiting(*_main[TouchButtons::Skill], skill_wait > 0);
	bool ready               = ult_share >= 1;
	_main[Ultimate]->visible = !building;
	_main[Ultimate]->text    = ready ? MAIN_DISCS[Ultimate].label : fill("%d%%", int(std::floor(clamp(ult_share, 0, 1) * 100)));
	show_waiting(*_main[Ultimate], !ready);

	// On low screens the two rows meet: what a builder needs goes first.
	std::vector<Rect> taken;
	line_up();
	for (auto& placed : _placed) {
		if (placed.group == Group::Build) {
			placed.button->visible = building;
			if (building) taken.push_back(square(placed));
		} else if (placed.group == Group::Top) {
			Rect here = square(placed);
			placed.button->visible = std::none_of(taken.begin(), taken.end(), [&](const Rect& other) { return !here.common(other).empty(); });
		}
		if (!heard(placed.disc->key)) placed.button->visible = false;
	}
	arrange();
	for (size_t i = 0; i < std::size(MORE); i++) {
		auto& entry    = static_cast<Button&>(*_more_grid->children()[i]);
		entry.disabled = !heard(MORE[i].key) || !MORE[i].useful(_controls);
		if (!_more->visible) entry.visible = !entry.disabled;  // while the list is open, nothing in it moves under the finger
	}
	place_more();
}

// Lays out the upper row: straight, without gaps, and folded where the screen is narrow. The status column keeps the
// left side. On a phone held upright the row begins right below the map, so that it ends above the horizon.
void TouchControls::line_up() {
	constexpr double NEXT = TOP_DISCS[0].x - TOP_DISCS[1].x, EDGE = 8;  // px
	std::vector<Placed*> row;
	double               r = 0;
	for (auto& placed : _placed)
		if (placed.group == Group::Top && heard(placed.disc->key)) row.push_back(&placed);
	for (Placed* placed : row) {
		placed->least = 0;
		r = std::max(r, radius(*placed));
	}

	const auto   hud   = HudLayout::compute(_ui.size(), _room, HudLayout::ui_scale(_ui.size()));
	const Vec2   first = _upright ? Vec2{_room.right() - _ui.size().x - EDGE - r, hud.clock.top() + r} : scaled_corner(TOP_DISCS[0], _scale);
	const double step  = std::max(NEXT * _scale, 2 * r + 3);
	const size_t fit   = size_t(std::max(1.0, 1 + (_ui.size().x + first.x - r - hud.status.right()) / step)), rows = (row.size() + fit - 1) / fit;
	const size_t across = rows ? (row.size() + rows - 1) / rows : 1;
	for (size_t i = 0; i < row.size(); i++) {
		row[i]->least  = r;
		row[i]->wanted = first + Vec2{-double(i % across), double(i / across)} * step;
	}
	_behind_row->place = Place{{1, 0}, first + Vec2{r, -r}, Vec2{double(across), double(rows)} * step, {0, 0}, {1, 0}};
}

// Dark glass with light figures: readable in front of any landscape.
void TouchControls::show_waiting(Button& button, bool waits) {
	ButtonStyle style = button.style;
	style.normal.fill = style.hover.fill = waits ? WAITING : SKY.with_alpha(0.62);
	style.text = style.text_hover = waits ? WAITING_INK : INK;
	button.style = style;
}

void TouchControls::release_all() {
	_stick = _look = NO_POINTER;
	_controls.move = {0, 0};
	_controls.dive = false;
	farm(false);
	for (Action action : {Action::Attack, Action::Interact, Action::Jump, Action::Use, Action::Guard}) _ui.input.release(action);
	place_stick(_centre);
}

bool TouchControls::hear(const Event& event) {
	if (!shown() || !event.about_pointer() || event.kind == Event::Wheel) return false;
	if (!event.by_finger() && event.kind != Event::PointerMove && event.button != MouseButton::Left) return false;
	if (event.kind == Event::PointerDown) pointer_down(event.pointer, event.at);
	if (event.kind == Event::PointerMove) pointer_move(event.pointer, event.at, event.step);
	if (event.kind == Event::PointerUp) pointer_up(event.pointer);
	return event.by_finger();
}

// The left half is for the stick alone: a second finger there does nothing, even when no finger looks round.
void TouchControls::pointer_down(int pointer, Vec2 at) {
	if (ScreenLayout::is_stick_side(at, _ui.size())) {
		if (_stick != NO_POINTER) return;
		_stick  = pointer;
		_centre = at;
		place_stick(at);
	} else if (_look == NO_POINTER) {
		_look = pointer;
	}
}

void TouchControls::pointer_move(int pointer, Vec2 at, Vec2 step) {
	if (pointer == _stick) {
		_controls.move = ScreenLayout::stick_vector(_centre, at, _radius);
		place_stick(ScreenLayout::stick_knob(_centre, at, _radius));
	} else if (pointer == _look) {
		_controls.turn(step * ScreenLayout::LOOK_SENS);
	}
}

void TouchControls::pointer_up(int pointer) {
	if (pointer == _stick) {
		_stick         = NO_POINTER;
		_controls.move = {0, 0};
		place_stick(_centre);
	}
	if (pointer == _look) _look = NO_POINTER;
}

void TouchControls::ask(const std::string& text) {
	if (!_platform.mobile) return;
	_question->text = text;
	_ask->visible   = true;
}

void TouchControls::close_ask() { _ask->visible = false; }
