#include "screens/menu/map_view.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/advice.h"
#include "rules/settings/platform.h"
#include "screens/menu/window_memory.h"
#include "screens/widgets/map_marks.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double BUDGET = 0.004;               // s a frame for the land
constexpr int    SIDE = 192, SIDE_LIGHT = 96;  // px
constexpr double SLOP = 8;                     // px: a press that moves less picks
constexpr double STEP = 1.35, WHEEL_STEP = 1.15;
constexpr double CLOSE = 1.8;                  // from this zoom on a name has all of its lines
constexpr double REACH = 22;                   // px from a mark at which a click still means it
constexpr double PAD_SPEED = 700;              // px a second
constexpr const char* WAYS = "↑ 북쪽 · → 동쪽(+x) · ↓ 남쪽(+z)";
constexpr double TALL = 340;                   // px: a map with room for the help
constexpr int    LETTERS = 12;
constexpr double FOR_ME = 350;                 // added to the priority of places that fit the player's level, so that their names find room before others
constexpr size_t LAKES_NAMED = 3;              // when zoomed out, only so many lakes have names: the nearest
constexpr double GOAL = 5000;                  // the place to which the player is being led gets its name before all others

constexpr Colour GROUND{0.07, 0.09, 0.12, 0.95}, PLATE{0.05, 0.07, 0.1, 0.8}, SHADE{0.05, 0.07, 0.1, 0.5}, GRID{0.1, 0.15, 0.25, 0.16}, NUMBERS{0.1, 0.15, 0.25, 0.85}, FRAME{0.45, 0.4, 0.28}, DANGER{1, 0.56, 0.48};
constexpr Colour DIMMED{0.8, 0.8, 0.82};  // the land, so that names stand out

TextStyle ink(int size, const Colour& colour, Align align = Align::Start) { return UiStyle::text(size, colour, align); }

}  // namespace

MapView::MapView(Element* parent, const Desk& desk, std::vector<MapPlace> known)
	: Element(parent), places(std::move(known)), _desk(desk), _land(desk.terrain, desk.game.clock, desk.game.platform.light_gfx ? SIDE_LIGHT : SIDE, BUDGET) {
	name       = "map";
	pointer    = Pointer::Takes;
	clips      = true;
	keeps_drag = true;

	_sheet.area   = MapSheet::area_for(places, me());
	_sheet.middle = _sheet.area.centre();

	for (auto& place : places) _names.push_back(name_of(place));
	_names.emplace_back();
	constexpr double EACH_FRAME = 1e-6;  // s
	desk.frame.every(*this, EACH_FRAME, [this] { tick(); });
}

// From the fewest words to the most.
MapView::Name MapView::name_of(const MapPlace& place) const {
	using enum MapPlace::Kind;
	Name        name;
	std::string levels = MapData::level_text(place.low, place.high);
	if (place.kind == WildField) name.lines = {levels, place.name};  // here the levels are more important than the name, so they come first
	else if (place.kind == WildWater) name.lines = {"낚시터", place.name};
	else {
		name.lines.push_back(place.name);
		if (!levels.empty()) name.lines.push_back(place.name + "  " + levels);
		if (!place.found) name.lines.push_back(name.lines.back() + "  (아직 안 가 봄)");
	}
	name.ink = Advice::danger_of(_desk.game.player.level(), place.low, place.high) == "위험" ? DANGER : place.found ? Colour{1, 1, 1} : Colour{0.88, 0.9, 0.94};
	for (auto& line : name.lines) name.wish.lines.push_back({ui().font.width(line, LETTERS), double(ui().font.line_height(LETTERS))});
	int  level  = _desk.game.player.level();
	bool for_me = place.high > 0 && Advice::danger_of(level, place.low, place.high) != "위험" && place.kind != WildField;
	name.wish.priority = MapNames::priority(place) + (for_me ? FOR_ME : 0) + (for_me && level >= place.low ? FOR_ME : 0);
	return name;
}

// The goal may also be a friend, who is no place of the map.
MapView::Name MapView::name_of_goal() const {
	const Destination& to = _desk.memory.destination;
	if (to.name.empty()) return {};
	auto known = std::find_if(places.begin(), places.end(), [&](auto& place) { return !to.id.empty() && place.id == to.id; });
	Name name  = name_of(known != places.end() ? *known : MapPlace{.name = to.name, .found = true});
	name.wish.at       = _sheet.to_screen(to.at);
	name.wish.r        = 3;
	name.wish.priority = GOAL;
	return name;
}

Vec2 MapView::me() const { return {_desk.surroundings.at.x, _desk.surroundings.at.z}; }

void MapView::zoom_step(bool closer) { _sheet.zoom_at(closer ? STEP : 1 / STEP, size() / 2.0); }

void MapView::reset_view() {
	_sheet.zoom   = 1;
	_sheet.middle = me();
}

void MapView::show(const MapPlace& place) {
	picked        = place;
	_sheet.middle = place.at;
}

void MapView::arrange() { _sheet.size = size(); }

void MapView::tick() {
	if (!shown() || size().x < 1) return;
	for (auto& pad : ui().input.pads) {
		double seconds = _desk.frame.real_seconds();
		_sheet.middle += pad.right * (PAD_SPEED * seconds / _sheet.scale());
		if (double pull = pad.right_trigger - pad.left_trigger; std::abs(pull) > 0.1) _sheet.zoom_at(std::exp(pull * 1.5 * seconds), size() / 2.0);
	}
	_land.look(_sheet.seen(), _desk.game.player.state.clock);
}

// ---- hands

bool MapView::hear(const Event& event) {
	switch (event.kind) {
	case Event::Wheel:
		_sheet.zoom_at(std::pow(WHEEL_STEP, event.step.y), inside(event.at));
		return true;
	case Event::PointerDown:
		if (!event.by_finger() && event.button != MouseButton::Left) return true;
		if (_fingers.empty()) _moved = 0, _pinched = false;
		_fingers.push_back({event.pointer, inside(event.at)});
		_pinched |= _fingers.size() > 1;
		return true;
	case Event::PointerMove:
		drag(event);
		return true;
	case Event::PointerUp: {
		size_t had = std::erase_if(_fingers, [&](auto& finger) { return finger.pointer == event.pointer; });
		Vec2   at  = inside(event.at);
		if (had && _fingers.empty() && !_pinched && _moved < SLOP && Rect({0, 0}, size()).contains(at)) pick(at);
		return true;
	}
	default: return false;
	}
}

// One finger moves the map; two fingers also change its scale.
void MapView::drag(const Event& event) {
	auto finger = std::find_if(_fingers.begin(), _fingers.end(), [&](auto& one) { return one.pointer == event.pointer; });
	if (finger == _fingers.end() || finger - _fingers.begin() > 1) return;
	auto gap    = [&] { return glm::distance(_fingers[0].at, _fingers[1].at); };
	bool two    = _fingers.size() > 1;
	double before = two ? gap() : 0;
	finger->at += event.step;
	_moved += glm::length(event.step);
	_sheet.middle -= event.step / (_sheet.scale() * (two ? 2 : 1));
	if (two) _sheet.zoom_at(MapSheet::pinch_factor(before, gap()), (_fingers[0].at + _fingers[1].at) / 2.0);
}

void MapView::pick(Vec2 at) {
	picked       = MapPlace{.name = "들판", .at = _sheet.to_world(at)};
	double least = 1e300;
	for (auto& place : places) {
		double far = glm::distance(_sheet.to_screen(place.at), at);
		if (far > std::max(place.radius * _sheet.scale(), REACH) || far >= least) continue;
		picked = place;
		least  = far;
	}
}

// ---- names

double MapView::bar() const { return ui().font.line_height(LETTERS) + 6; }

std::string MapView::scale_text() const { return fill("배율 %.2fx · 격자 한 칸 %dm", _sheet.zoom, int(grid_step())); }

// Whether a text has room at the right end of a line whose other texts end at `left`.
bool MapView::fits_behind(double left, const std::string& text) const { return left + 8 + ui().font.width(text, LETTERS) <= size().x - 8; }

// px: the height of the lines above the map. On a narrow one the scale has a line of its own.
double MapView::head() const { return bar() * (fits_behind(8 + ui().font.width(WAYS, LETTERS), scale_text()) ? 1 : 2); }

// The lines below the legend: none on a low map, two on a narrow one.
std::vector<std::string> MapView::help() const {
	if (size().y < TALL) return {};
	const std::string hands = _desk.game.platform.hint("휠로 확대", "두 손가락으로 확대") + " · 끌어서 밀기 · 눌러서 어디인지 보기", signs = "네모=던전 · X=쓰러진 자리";
	if (_desk.game.platform.played_by() == PlayedBy::Pad) return {signs};
	const std::string all   = hands + " · " + signs;
	if (ui().font.width(all, LETTERS) <= size().x - 16) return {all};
	return {hands, signs};
}

Rect MapView::room_for_names(bool notice) const {
	double below = bar() * double(1 + help().size() + notice);
	return {4, head() + 4, std::max(1.0, size().x - 8), std::max(1.0, size().y - head() - below - 8)};
}

// The distance of the `count`-th nearest lake on the map, or of the last one if there are fewer.
double MapView::reach_of_lakes(size_t count) const {
	std::vector<double> away;
	for (auto& place : places)
		if (place.kind == MapPlace::Kind::WildWater && _sheet.seen().contains(place.at)) away.push_back(glm::distance(place.at, me()));
	std::sort(away.begin(), away.end());
	return away.empty() ? 0 : away[std::min(count, away.size()) - 1];
}

void MapView::find_room_for_names() {
	const Destination& to = _desk.memory.destination;
	const bool goal_stays = to.name.empty() == _names.back().lines.empty() && glm::distance(_flag, to.at) * _sheet.scale() < SLOP;  // a friend walks on
	if (goal_stays && _named_for.size == _sheet.size && _named_for.zoom == _sheet.zoom && _named_for.middle == _sheet.middle) return;
	_named_for    = _sheet;
	_flag         = to.at;
	_names.back() = name_of_goal();
	std::vector<MapNames::Wish> wishes;
	double lakes = _sheet.zoom >= CLOSE ? 1e300 : reach_of_lakes(LAKES_NAMED), nearest_lake = reach_of_lakes(1);
	for (size_t i = 0; i < places.size(); i++) {
		const MapPlace& place = places[i];
		MapNames::Wish& wish  = wishes.emplace_back(_names[i].wish);
		wish.at = _names[i].wish.at = _sheet.to_screen(place.at);
		wish.r  = std::min(place.radius * _sheet.scale(), 14.0);  // a name may lie inside its large disc
		if (!to.id.empty() && place.id == to.id) wish.lines.clear();  // its flag bears the name
		if (_sheet.zoom >= CLOSE) continue;
		if (place.kind == MapPlace::Kind::WildWater && glm::distance(place.at, me()) <= nearest_lake) wish.priority += FOR_ME;
		bool   lake = place.kind == MapPlace::Kind::WildWater, wild = lake || place.kind == MapPlace::Kind::WildField;
		size_t most = lake && glm::distance(place.at, me()) > lakes ? 0 : wild ? 1 : 2;
		wish.lines.resize(std::min(most, wish.lines.size()));
	}
	wishes.push_back(_names.back().wish);
	// When some names find no room, a notice says so. That notice takes room as well, so all names are placed once more.
	auto try_with = [&](bool notice) {
		auto spots   = MapNames::place(wishes, room_for_names(notice), {_sheet.to_screen(me()) - Vec2{10, 26}, {20, 36}});
		_crowded_out = 0;
		for (size_t i = 0; i < spots.size(); i++) {
			_names[i].spot = spots[i];
			_crowded_out += spots[i].crowded_out;
		}
		return _crowded_out == 0;
	};
	if (!try_with(false)) try_with(true);
}

// ---- drawing

void MapView::paint(Painter& painter) {
	find_room_for_names();
	painter.rectangle({{0, 0}, size()}, GROUND);
	paint_land(painter);
	paint_places(painter);
	paint_names(painter);
	paint_way(painter);
	paint_picked(painter);
	paint_legend(painter);
	painter.box({{0, 0}, size()}, {.border = FRAME, .border_width = 2});
}

double MapView::grid_step() const {
	double step = 100;
	while (step * _sheet.scale() < 48) step *= 2;
	while (step * _sheet.scale() > 220 && step > 12.5) step /= 2;
	return step;
}

void MapView::paint_land(Painter& painter) {
	if (_land.texture()) {
		Rect area = _land.area();
		painter.picture({_sheet.to_screen(area.at), area.size * _sheet.scale()}, _land.texture(), DIMMED);
	}
	paint_grid(painter);
}

// Its numbers stand along the edge, where no name does.
void MapView::paint_grid(Painter& painter) {
	const double step = grid_step();
	const Rect   seen = _sheet.seen(), room = room_for_names(_crowded_out > 0);
	TextStyle    style = ink(LETTERS, NUMBERS);
	style.outline      = 0;
	std::vector<Rect> taken;
	for (auto& name : _names)
		if (name.spot.line >= 0) taken.push_back(name.spot.rect);
	auto number = [&](const char* axis, double metres, Vec2 at) {
		const std::string text = fill("%s=%d", axis, std::lround(metres));
		const Rect        where{glm::round(at), {ui().font.width(text, LETTERS), double(ui().font.line_height(LETTERS))}};
		if (!room.contains(where.at) || !room.contains(where.end())) return;
		if (std::any_of(taken.begin(), taken.end(), [&](auto& other) { return !other.common(where).empty(); })) return;
		taken.push_back(where);
		painter.text(text, where.at, style);
	};
	for (double x = std::ceil(seen.left() / step) * step; x < seen.right(); x += step) {
		const double at = std::floor(_sheet.to_screen({x, 0}).x);
		painter.rectangle({at, 0, 1, size().y}, GRID);
		number("x", x, {at + 3, room.top()});
	}
	for (double z = std::ceil(seen.top() / step) * step; z < seen.bottom(); z += step) {
		const double at = std::floor(_sheet.to_screen({0, z}).y);
		painter.rectangle({0, at, size().x, 1}, GRID);
		number("z", z, {room.left(), at + 2});
	}
}

void MapView::paint_places(Painter& painter) {
	using enum MapPlace::Kind;
	Vec2 home = _sheet.to_screen({0, 0});
	for (auto& place : places)
		if (place.kind == Zone || place.kind == Dungeon || place.kind == Land) painter.line(home, _sheet.to_screen(place.at), 1.5, {0.1, 0.05, 0, 0.18});

	for (auto& place : places) {
		Vec2   at = _sheet.to_screen(place.at);
		double r  = std::max(5.0, place.radius * _sheet.scale());
		if (!painter.visible({at - r, Vec2{2 * r}})) continue;
		if (place.kind == Death) {
			MapMarks::cross(painter, at, 9, 3);
			continue;
		}
		painter.disc(at, r, place.colour.with_alpha(place.found ? 0.42 : 0.2));
		painter.circle(at, r, place.kind == WildField || place.kind == WildWater ? 1.5 : 2.5, place.found ? place.colour.darkened(0.35) : place.colour.darkened(0.2).with_alpha(0.85));
		if (place.kind == Dungeon) painter.box({at - 5.0, Vec2{10}}, {.fill = {0.85, 0.78, 1}, .border = {0.2, 0.15, 0.3}, .border_width = 1});
		if (place.kind == WildWater) painter.arc(at, 5, PI, TAU, 2, {0.2, 0.45, 0.8});
		if (place.kind == Land) {
			painter.rectangle({at.x - 6, at.y - 2, 12, 7}, {1, 0.88, 0.45});
			painter.polygon({at + Vec2{-8, -2}, at + Vec2{0, -9}, at + Vec2{8, -2}}, {0.95, 0.52, 0.22});
		}
	}
}

void MapView::paint_names(Painter& painter) {
	for (auto& name : _names) {
		if (name.spot.line >= 0) {
			painter.rectangle({name.spot.rect.at - Vec2{2, 0}, name.spot.rect.size + Vec2{4, 0}}, SHADE);
			painter.text(name.lines[size_t(name.spot.line)], glm::round(name.spot.rect.at), ink(LETTERS, name.ink));
		} else if (name.spot.crowded_out) painter.disc(name.wish.at, 2, {1, 1, 1, 0.75});
	}
}

void MapView::paint_way(Painter& painter) {
	Vec2 here = _sheet.to_screen(me());
	if (const Destination& to = _desk.memory.destination; !to.name.empty()) {
		Vec2 there = _sheet.to_screen(to.at);
		// Only as much as can be seen: a far place would mean thousands of dashes.
		double far = glm::distance(here, there), most = size().x + size().y + glm::length(here);
		painter.dashed(here, far > most ? here + (there - here) * (most / far) : there, 2, 8, MapMarks::WAY.with_alpha(0.8));
		MapMarks::flag(painter, there, 18);
	}
	for (auto& dot : _desk.surroundings.dots) {
		if (dot.kind != Surroundings::Dot::Friend) continue;
		painter.disc(_sheet.to_screen({dot.at.x, dot.at.z}), 6, {0, 0, 0, 0.5});
		painter.disc(_sheet.to_screen({dot.at.x, dot.at.z}), 4.5, MapMarks::FRIEND);
	}
	painter.disc(here, 12, {0.2, 1, 0.35, 0.25});
	MapMarks::heading(painter, here, _desk.surroundings.facing, 10);
	TextStyle above = ink(LETTERS, MapMarks::ME, Align::Centre);
	above.upright   = Align::End;
	painter.text("나", here - Vec2{0, 11}, above);
}

void MapView::paint_picked(Painter& painter) {
	if (!picked) return;
	Vec2   at = _sheet.to_screen(picked->at);
	double r  = std::max(13.0, picked->radius * _sheet.scale() + 3);
	painter.circle(at, r, 5, {0, 0, 0, 0.5});
	painter.circle(at, r, 2.5, {1, 1, 1});
}

void MapView::paint_legend(Painter& painter) {
	Vec2 room = size();
	painter.rectangle({0, 0, room.x, head()}, PLATE);
	painter.text(WAYS, {8, 4}, ink(LETTERS, Tok::INK_BODY));
	painter.text(scale_text(), {room.x - 8, head() - bar() + 4}, ink(LETTERS, Tok::INK_BODY, Align::End));

	const auto lines = help();
	double     top   = room.y - bar() * double(1 + lines.size());
	painter.rectangle({0, top, room.x, room.y - top}, PLATE);
	double x = 8, end = x;
	for (auto& ground : MapTerrain::legend()) {
		painter.box({x, top + 5, 12, 12}, {.fill = ground.colour.times(DIMMED), .border = {0, 0, 0, 0.6}, .border_width = 1});
		painter.text(ground.name, {x + 17, top + 4}, ink(LETTERS, Tok::INK_BODY));
		end = x + 17 + ui().font.width(ground.name, LETTERS);
		x   = end + 13;
	}
	// What red means stands at the end of the first line that has room for it.
	const std::string red = "빨간 이름 = 위험";
	bool told = fits_behind(end, red);
	if (told) painter.text(red, {room.x - 8, top + 4}, ink(LETTERS, DANGER, Align::End));
	for (size_t i = 0; i < lines.size(); i++) {
		const double y = top + bar() * double(i + 1) + 2;
		painter.text(lines[i], {8, y}, ink(LETTERS, Tok::INK_SUB));
		if (told || !fits_behind(8 + ui().font.width(lines[i], LETTERS), red)) continue;
		painter.text(red, {room.x - 8, y}, ink(LETTERS, DANGER, Align::End));
		told = true;
	}
	if (_crowded_out > 0) {
		painter.rectangle({0, top - bar(), room.x, bar()}, PLATE);
		painter.text(MapNames::hidden_notice(_crowded_out), {8, top - bar() + 4}, ink(LETTERS, {1, 0.88, 0.5}));
	}
}
