#include "rules/travel/map_sheet.h"

#include <algorithm>
#include <numeric>

#include "core/text.h"

namespace {

constexpr double MARGIN = 34;         // px round the area
constexpr double FAR    = 500;        // m from all that was built by hand
constexpr double AROUND = 4.5 * WorldMap::CHUNK;
constexpr double GAP = 3, OFF = 6;    // px between two names, and from a mark to its name

Rect grown(const Rect& rect, double by) { return {rect.at - by, rect.size + 2 * by}; }

// Where a name can stand beside its mark: below, above, right or left.
Rect beside(const MapNames::Wish& wish, Vec2 room, int slot) {
	double off = wish.r + OFF;
	switch (slot) {
	case 1: return {wish.at - Vec2{room.x / 2, off + room.y}, room};
	case 2: return {wish.at + Vec2{off, -room.y / 2}, room};
	case 3: return {wish.at - Vec2{off + room.x, room.y / 2}, room};
	default: return {wish.at + Vec2{-room.x / 2, off}, room};
	}
}

Rect kept_inside(Rect rect, const Rect& sheet) {
	rect.at = glm::max(glm::min(rect.at, sheet.end() - rect.size), sheet.at);
	return rect;
}

}  // namespace

double MapSheet::scale() const {
	Vec2 room = glm::max(size - 2 * MARGIN, Vec2{1}) / glm::max(area.size, Vec2{1});
	return std::min(room.x, room.y) * zoom;
}

Vec2 MapSheet::to_screen(Vec2 at) const { return size / 2.0 + (at - middle) * scale(); }
Vec2 MapSheet::to_world(Vec2 at) const { return middle + (at - size / 2.0) / scale(); }
Rect MapSheet::seen() const { return {to_world({0, 0}), size / scale()}; }

void MapSheet::zoom_at(double factor, Vec2 at) {
	Vec2 before = to_world(at);
	zoom        = clamp(zoom * factor, ZOOM_MIN, ZOOM_MAX);
	middle += before - to_world(at);
}

Rect MapSheet::area_for(std::span<const MapPlace> places, Vec2 me) {
	using enum MapPlace::Kind;
	Vec2 low{1e300}, high{-1e300};
	for (auto& place : places) {
		if (place.kind != Village && place.kind != Zone && place.kind != Dungeon) continue;
		low  = glm::min(low, place.at - place.radius);
		high = glm::max(high, place.at + place.radius);
	}
	Vec2 nearest = glm::clamp(me, low, high);
	if (low.x > high.x || glm::distance(me, nearest) > FAR) return {me - AROUND, Vec2{2 * AROUND}};
	low  = glm::min(low, me);
	high = glm::max(high, me);
	return grown({low, high - low}, 20);
}

double MapSheet::pinch_factor(double before, double now) {
	constexpr double TOGETHER = 8;  // px: fingers that are nearer together than this don't zoom
	return before < TOGETHER || now < TOGETHER ? 1 : clamp(now / before, 0.2, 5);
}

// ---- names

std::vector<MapNames::Spot> MapNames::place(std::span<const Wish> wishes, const Rect& sheet, const Rect& taken) {
	std::vector<size_t> order(wishes.size());
	std::iota(order.begin(), order.end(), size_t(0));
	std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return wishes[a].priority > wishes[b].priority; });

	std::vector<Spot> spots(wishes.size());
	auto is_free = [&](const Rect& rect, size_t own) {
		Rect round = grown(rect, GAP);
		if (!taken.common(rect).empty()) return false;
		for (size_t i = 0; i < spots.size(); i++)
			if (i != own && spots[i].line >= 0 && !spots[i].rect.common(round).empty()) return false;
		return true;
	};
	// A name that is nearer to another mark than to its own would be read as that one's name.
	auto misleads = [&](const Rect& rect, size_t own) {
		auto away = [&](size_t i) { return glm::distance(wishes[i].at, glm::clamp(wishes[i].at, rect.at, rect.end())); };
		for (size_t i = 0; i < wishes.size(); i++)
			if (i != own && !wishes[i].lines.empty() && away(i) < away(own)) return true;
		return false;
	};
	auto find_room = [&](size_t i, int line) {
		if (line > 0 && wishes[i].lines[size_t(line)].x > sheet.size.x) return false;
		for (int slot = 0; slot < 4; slot++) {
			Rect rect = kept_inside(beside(wishes[i], wishes[i].lines[size_t(line)], slot), sheet);
			if (is_free(rect, i) && !misleads(rect, i)) return spots[i] = {line, rect}, true;
		}
		return false;
	};
	size_t most = 0;
	for (size_t i : order) {
		if (!sheet.contains(wishes[i].at) || wishes[i].lines.empty()) continue;
		most = std::max(most, wishes[i].lines.size());
		if (find_room(i, 0)) continue;
		if (wishes[i].keep) spots[i] = {0, kept_inside(beside(wishes[i], wishes[i].lines[0], 0), sheet)};
		else spots[i].crowded_out = true;
	}
	for (int line = 1; line < int(most); line++)
		for (size_t i : order)
			if (spots[i].line == line - 1 && line < int(wishes[i].lines.size())) find_room(i, line);
	return spots;
}

double MapNames::priority(const MapPlace& place) {
	using enum MapPlace::Kind;
	double kind = place.kind == Village ? 1000 : place.kind == Death ? 900 : place.kind == Dungeon ? 300 : place.kind == WildField || place.kind == WildWater ? 0 : 200;
	return kind + (place.found ? 100 : 0) + std::min(place.radius, 99.0);
}

std::string MapNames::hidden_notice(int count) { return count <= 0 ? "" : fill("이름 %d개가 겹쳐서 숨었어요 — ＋로 확대하면 보여요", count); }

// ---- round maps

double RoundMap::next_range(double now) {
	for (size_t i = 0; i + 1 < std::size(RANGES); i++)
		if (now < (RANGES[i] + RANGES[i + 1]) / 2) return RANGES[i + 1];
	return RANGES[0];
}

Vec2 RoundMap::edge_point(Vec2 way, double range, double radius) {
	constexpr double INSIDE = 6;  // px from the rim
	double far = glm::length(way);
	if (far < 0.001) return {0, 0};
	return way / far * (far > range ? radius - INSIDE : std::min(far / range * radius, radius - INSIDE));
}
