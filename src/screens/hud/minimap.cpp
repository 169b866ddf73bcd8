#include "screens/hud/minimap.h"

#include "core/text.h"
#include "engine/ui/painter.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/travel/map_sheet.h"
#include "rules/travel/warp.h"
#include "screens/menu/window_memory.h"
#include "screens/widgets/map_marks.h"
#include "screens/widgets/ui_style.h"

#include <cmath>

namespace {

constexpr double BUDGET = 0.0008;                    // s a frame for the land
constexpr int    SIDE = 122, SIDE_LIGHT = 82;        // px
constexpr double LOOK_EVERY = 0.5;                   // s
constexpr int    NORTH_LETTERS = 13;
constexpr double HALL_RANGE = 30, ABOVE = 20;        // m: somebody so far below isn't in the same hall

constexpr Colour GROUND{0.07, 0.09, 0.12, 0.82}, VILLAGE{0.88, 0.78, 0.42}, DUNGEON{0.62, 0.52, 0.82}, VILLAGER{0.2, 0.45, 0.95}, MONSTER{0.9, 0.2, 0.18},
	FLOOR{0.42, 0.4, 0.38, 0.9}, RIM{0.86, 0.76, 0.46, 0.85};

}  // namespace

Minimap::Minimap(Element* parent, const HudLinks& links, const WindowMemory& memory)
	: Element(parent), _links(links), _memory(memory), _land(links.terrain, links.game.clock, links.game.platform.light_gfx ? SIDE_LIGHT : SIDE, BUDGET),
	  _range_line(add<Label>("", UiStyle::text(NORTH_LETTERS, Tok::INK_BODY))) {
	_range_line.place = ::Place{.anchor = {0.2, 1}, .hold = {1, 1}};  // beside the disc: flags in the south stay free
	group = _range_line.group = "plate";  // so that names in the world aren't drawn over them
}

Vec2 Minimap::me() const { return {_links.surroundings.at.x, _links.surroundings.at.z}; }
Rect Minimap::seen() const { return {me() - range(), Vec2{2 * range()}}; }

// Inside a hall the map shows who is in it, and not the land far below.
double Minimap::range() const { return _links.surroundings.hall ? HALL_RANGE : _range; }

void Minimap::look(double seconds) {
	_range_line.text    = range_text();
	_range_line.visible = !_links.game.platform.mobile;  // buttons begin right below
	if (!_links.surroundings.here) return;
	if (!_links.surroundings.hall) _land.look(seen(), _links.game.player.state.clock);
	_wait -= seconds;
	if (_wait > 0) return;
	_wait = LOOK_EVERY;
	note_places();
}

void Minimap::note_places() {
	const GameData& data = _links.game.data;
	_places.assign({{{0, 0}, 0, VILLAGE}});
	for (auto& zone : data.zones) _places.push_back({{zone.origin.x, zone.origin.z}, zone.radius, zone.color});
	for (auto& site : Warp::sites(data)) {
		const DungeonDef* dungeon = data.dungeons.find(site.dungeon);
		if (data.zones.find(site.id) || (dungeon && dungeon->hidden && !Warp::is_found(_links.game.player.state.warps, site.id))) continue;
		_places.push_back({{site.origin.x, site.origin.z}, 0, DUNGEON});
	}
}

std::string Minimap::range_text() const { return fill("지도 %dm까지", int(range())); }

std::string Minimap::step_range() {
	if (!_links.surroundings.hall) _range = RoundMap::next_range(_range);
	return range_text();
}

// ---- drawing; the middle of the map is the player

void Minimap::paint(Painter& painter) {
	double radius = size().x / 2;
	painter.push();
	painter.move(size() / 2.0);
	painter.disc({0, 0}, radius, GROUND);
	if (_links.surroundings.here) {
		if (_links.surroundings.hall) paint_hall(painter, *_links.surroundings.hall);
		else if (_land.covers(seen())) painter.disc({0, 0}, radius, _land.texture(), _land.part(seen()), {1, 1, 1, 0.9});
		paint_places(painter);
		paint_beings(painter);
		paint_marks(painter);
		MapMarks::heading(painter, {0, 0}, _links.surroundings.facing, 8);
	}
	paint_rim(painter);
	painter.pop();
}

std::optional<Vec2> Minimap::spot(Vec2 at) const {
	Vec2 way = at - me();
	return glm::length(way) > range() ? std::nullopt : std::optional(way / range() * (size().x / 2));
}

// An arrow in the direction in which the player must walk.
void Minimap::arrow(Painter& painter, Vec2 at, const Colour& colour) {
	Vec2 way = at - me(), ahead = way / std::max(0.001, glm::length(way)), side{-ahead.y, ahead.x};
	Vec2 tip = RoundMap::edge_point(way, range(), size().x / 2);
	painter.polygon({tip + ahead * 6.0, tip - ahead * 4.0 + side * 5.0, tip - ahead * 4.0 - side * 5.0}, {0, 0, 0, 0.6});
	painter.polygon({tip + ahead * 5.0, tip - ahead * 3.0 + side * 3.5, tip - ahead * 3.0 - side * 3.5}, colour);
}

// The part of the hall's floor that the map shows.
void Minimap::paint_hall(Painter& painter, const Surroundings::Hall& hall) {
	constexpr int     CORNERS = 64;
	const double      radius  = size().x / 2, scale = radius / range();
	const Vec2        middle  = (hall.middle - me()) * scale, half{hall.half * scale};
	std::vector<Vec2> floor;
	for (int i = 0; i < CORNERS; i++) {
		const double angle = TAU * i / CORNERS;
		floor.push_back(glm::clamp(Vec2{std::cos(angle), std::sin(angle)} * radius, middle - half, middle + half));
	}
	painter.polygon(floor, FLOOR);
	painter.lines(floor, 2, RIM, true);
}

void Minimap::paint_places(Painter& painter) {
	double radius = size().x / 2;
	for (auto& place : _places) {
		auto at = spot(place.at);
		if (!at) arrow(painter, place.at, place.colour);
		else if (place.radius > 0) {
			// Discs are made smaller near the edge, or they would stick out of the round map.
			double r = std::min(place.radius / range() * radius, radius - glm::length(*at));
			if (r < 2) continue;
			painter.disc(*at, r, place.colour.with_alpha(0.3));
			painter.circle(*at, r, 1.5, place.colour.darkened(0.35));
		} else {
			painter.disc(*at, 7, {0, 0, 0, 0.5});
			painter.disc(*at, 5.5, place.colour);
		}
	}
}

void Minimap::paint_beings(Painter& painter) {
	for (auto& dot : _links.surroundings.dots) {
		auto at = spot({dot.at.x, dot.at.z});
		if (!at || (_links.surroundings.hall && std::abs(dot.at.y - _links.surroundings.at.y) > ABOVE)) continue;
		const struct { double radius; Colour colour; } LOOKS[] = {{3, VILLAGER}, {2.5, MONSTER}, {3.5, MapMarks::FRIEND}};
		auto& [radius, colour] = LOOKS[dot.kind];
		painter.disc(*at, radius + 1, {1, 1, 1, 0.75});
		painter.disc(*at, radius, colour);
	}
}

void Minimap::paint_marks(Painter& painter) {
	if (auto& fell = _links.game.player.state.death_pos) {
		Vec2 there{(*fell)[0], (*fell)[1]};
		if (auto at = spot(there)) MapMarks::cross(painter, *at, 4, 2);
		else arrow(painter, there, MapMarks::FELL);
	}
	const Destination& to = _memory.destination;
	if (to.name.empty()) return;
	if (auto at = spot(to.at)) MapMarks::flag(painter, *at, 12);
	else arrow(painter, to.at, MapMarks::WAY);
}

void Minimap::paint_rim(Painter& painter) {
	double radius = size().x / 2;
	painter.circle({0, 0}, radius - 4, 1, {0, 0, 0, 0.45});
	painter.circle({0, 0}, radius - 1, 2, RIM);
	painter.text("북", {0, -radius + 5}, UiStyle::text(NORTH_LETTERS, Tok::INK_BODY, Align::Centre));
}
