// The land from above. A touch on it says what is there, and an arrow can lead the way.
#include "core/text.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/advice.h"
#include "rules/settings/platform.h"
#include "rules/travel/map_data.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "screens/widgets/words.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double HEIGHT = 330, NEAR = 40;                    // px; m within which a touch means a place
constexpr double ZOOM_MIN = 0.25, ZOOM_MAX = 4, SHOWN = 700;  // m across at zoom 1
constexpr Colour GROUND{0.16, 0.24, 0.17}, GRID{1, 1, 1, 0.05}, ME{1, 1, 1}, WAY{1, 0.86, 0.32};
constexpr int    LETTERS = 12;  // px

struct Map {
	std::vector<MapPlace> places;
	std::optional<MapPlace> picked;
	Vec2   middle{0, 0};  // m
	double zoom = 1;
};

class MapCanvas : public Element {
public:
	MapCanvas(Element* parent, const Desk& desk, std::shared_ptr<Map> map) : Element(parent), _desk(desk), _map(std::move(map)) {
		pointer = Pointer::Takes;
		clips   = true;
		min_size = Vec2{0, HEIGHT};
	}

protected:
	void paint(Painter& painter) override {
		painter.rectangle({{0, 0}, size()}, GROUND);
		double square = WorldMap::CHUNK * scale();
		Vec2   corner = to_screen({WorldMap::CHUNK / 2, WorldMap::CHUNK / 2});
		for (double x = std::fmod(corner.x, square); square > 12 && x < size().x; x += square) painter.rectangle({std::floor(x), 0, 1, size().y}, GRID);
		for (double y = std::fmod(corner.y, square); square > 12 && y < size().y; y += square) painter.rectangle({0, std::floor(y), size().x, 1}, GRID);

		for (auto& place : _map->places) {
			double r = std::max(4.0, place.radius * scale());
			painter.disc(to_screen(place.at), r, place.colour.with_alpha(place.found ? 0.5 : 0.22));
			painter.circle(to_screen(place.at), r, place.found ? 2 : 1, place.colour);
		}
		paint_names(painter);
		if (const Destination& to = _desk.memory.destination; !to.name.empty()) painter.circle(to_screen(to.at), 11, 3, WAY);
		if (_map->picked) painter.circle(to_screen(_map->picked->at), 15, 2, ME);
		paint_me(painter);
	}

	bool hear(const Event& event) override {
		if (event.kind == Event::Wheel) return zoom(_desk, *_map, event.step.y > 0 ? 1.25 : 0.8), true;
		if (event.kind == Event::PointerDown) return _moved = 0, true;
		if (event.kind == Event::PointerMove && ui().held_by(event.pointer) == this) {
			_moved += glm::length(event.step);
			_map->middle -= event.step / scale();
		}
		if (event.kind == Event::PointerUp && _moved < 8 && Rect({0, 0}, size()).contains(inside(event.at))) pick(to_world(inside(event.at)));
		return true;
	}

private:
	const Desk&          _desk;
	std::shared_ptr<Map> _map;
	double               _moved = 0;  // px since the press

	double scale() const { return size().x / SHOWN * _map->zoom; }
	Vec2   to_screen(Vec2 at) const { return size() / 2.0 + (at - _map->middle) * scale(); }
	Vec2   to_world(Vec2 at) const { return _map->middle + (at - size() / 2.0) / scale(); }

	// The most telling first; one that would lie over another waits for a closer look.
	void paint_names(Painter& painter) {
		std::vector<Rect> taken;
		double line = ui().font.line_height(LETTERS);
		for (auto& place : _map->places) {
			Vec2 at = to_screen(place.at), room{ui().font.width(place.name, LETTERS) + 6, line};
			Rect rect{{at.x - room.x / 2, at.y + std::max(4.0, place.radius * scale()) + 2}, room};
			if (rect.common({{0, 0}, size()}).empty() || std::any_of(taken.begin(), taken.end(), [&](auto& other) { return !other.common(rect).empty(); })) continue;
			taken.push_back(rect);
			painter.text(place.name, glm::round(rect.at + Vec2{3, 0}), {.size = LETTERS, .colour = place.found ? Tok::INK_BODY : Tok::INK_SUB});
		}
	}
	void paint_me(Painter& painter) {
		const Surroundings& around = _desk.surroundings;
		Vec2 at = to_screen({around.at.x, around.at.z}), ahead{-std::sin(around.facing), -std::cos(around.facing)}, side{-ahead.y, ahead.x};
		painter.polygon({at + ahead * 11.0, at - ahead * 7.0 + side * 7.0, at - ahead * 7.0 - side * 7.0}, ME);
	}
	void pick(Vec2 at) {
		const MapPlace* best = nullptr;
		for (auto& place : _map->places)
			if (double far = glm::distance(place.at, at); far <= std::max(place.radius, NEAR) && (!best || far < glm::distance(best->at, at))) best = &place;
		_map->picked = best ? *best : MapPlace{.name = "들판", .at = at};
		if (ui().input.touch_mode) _map->middle = _map->picked->at;  // a finger that drags scrolls the window
	}

public:
	static void zoom(const Desk&, Map& map, double factor) { map.zoom = clamp(map.zoom * factor, ZOOM_MIN, ZOOM_MAX); }
};

std::string way_text(const Desk& desk, Vec2 at) {
	Vec2 way = at - Vec2{desk.surroundings.at.x, desk.surroundings.at.z};
	return MapData::distance_text(glm::length(way)) + " " + MapData::compass(way);
}

std::string about(const Desk& desk, const MapPlace& place) {
	std::vector<std::string> parts{place.name};
	if (std::string levels = MapData::level_text(place.low, place.high); !levels.empty())
		parts.push_back(fill("%s · %s", levels, Advice::danger_of(desk.game.player.level(), place.low, place.high)));
	parts.push_back(MapData::coord_text(place.at.x, place.at.y));
	parts.push_back(way_text(desk, place.at));
	using enum MapPlace::Kind;
	if (place.kind == Dungeon) parts.push_back("던전");
	else if (place.kind == WildField) parts.push_back("끝없는 세계 · 가 보면 진짜로 있다");
	else if (place.kind == WildWater) parts.push_back("낚시터");
	else if (place.kind != Empty && place.kind != Village) parts.push_back(place.found ? "가 봤다" : "아직 안 가 봄");
	return "[고른 곳] " + join(parts, "   ·   ");
}

void lead(const Desk& desk, const MapPlace& place) {
	desk.windows.close();
	guide_to(desk, {place.id, place.name, place.at});
}

Rows::List rows_of(const Desk& desk, const std::shared_ptr<Map>& map) {
	using enum MapPlace::Kind;
	const Surroundings& around = desk.surroundings;
	Rows::List rows{{.text = "내 자리로", .press = [map, &around] { map->zoom = 1, map->middle = {around.at.x, around.at.z}; },
	                 .beside = {{.text = "＋ 크게", .press = [&desk, map] { MapCanvas::zoom(desk, *map, 1.5); }}, {.text = "－ 작게", .press = [&desk, map] { MapCanvas::zoom(desk, *map, 1 / 1.5); }}}}};
	if (!map->picked) rows.push_back(Rows::note("지도를 눌러 보면 그 자리가 어디인지 알려 준다."));
	else {
		const MapPlace& place = *map->picked;
		rows.push_back(Rows::note(about(desk, place)));
		Page::Row way{.text = fill("«%s»%s 안내", place.name, Words::euro(place.name)), .press = [&desk, place] { lead(desk, place); }};
		if (place.found && (place.kind == Zone || place.kind == Dungeon || place.kind == Village || place.kind == Land))
			way.beside.push_back({.text = "순간이동", .press = [&desk, id = place.id] { desk.wishes.warp_requested(id); }});
		rows.push_back(std::move(way));
	}
	if (!desk.memory.destination.name.empty()) rows.push_back({.text = "안내 그만두기", .press = [&desk] { guide_to(desk, {}); }});
	rows.push_back(Rows::heading(fill("가 볼 곳 %d 군데", map->places.size())));
	for (auto& place : map->places) {
		std::vector<std::string> parts{place.kind == Village ? "[집]" : place.found ? "[가봄]" : "[아직]", place.name};
		if (std::string levels = MapData::level_text(place.low, place.high); !levels.empty()) parts.push_back(levels);
		if (place.kind == Dungeon) parts.push_back("· 던전");
		rows.push_back({.text = join(parts, "  "), .value = way_text(desk, place.at), .press = [map, place] { map->picked = place, map->middle = place.at; },
		                .beside = {{.text = "안내", .press = [&desk, place] { lead(desk, place); }}}});
	}
	return rows;
}

}  // namespace

Page map_window(const Desk& desk) {
	auto map    = std::make_shared<Map>();
	map->middle = {desk.surroundings.at.x, desk.surroundings.at.z};
	map->places = MapData::places(desk.game.data, desk.map, desk.game.player.state, desk.surroundings.at);
	return {
		.title = std::string(desk.game.platform.hint("세계 지도 (M)", "세계 지도")),
		.build = [&desk, map](Element& room) { room.add<MapCanvas>(desk, map); },
		.rows  = [&desk, map](const Page::Asked&) { return rows_of(desk, map); },
	};
}
