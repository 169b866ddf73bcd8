#include "screens/hud/screen_guide.h"

#include "core/text.h"
#include "screens/widgets/words.h"

#include <algorithm>
#include <cmath>

namespace ScreenGuide {

Pose place(const Vec2& given, const Rect& given_safe, double scale, const Vec2& point, bool behind) {
	Vec2   viewport = glm::max(given, Vec2{64, 64});
	Rect   safe     = given_safe.size.x < 1 || given_safe.size.y < 1 ? Rect{{0, 0}, viewport} : given_safe;
	double s        = clamp(scale, 0.5, 2.5), m = EDGE_MARGIN * s;
	Rect   inner{safe.at + m, glm::max(safe.size - Vec2{2 * m, 2 * m + BOTTOM_EXTRA * s}, Vec2{8, 8})};
	Vec2   middle = inner.centre(), p = behind ? 2.0 * middle - point : point, way = p - middle;
	if (glm::length(way) < 0.001) way = {0, -1};
	double angle = std::atan2(way.y, way.x);
	if (!behind && inner.contains(p)) return {p, angle, false};
	double far = std::min(inner.size.x / 2 / std::max(std::abs(way.x), 0.0001), inner.size.y / 2 / std::max(std::abs(way.y), 0.0001));
	return {glm::clamp(middle + way * far, inner.at, inner.end()), angle, true};
}

Vec2 beside(const std::vector<Rect>& plates, const Vec2& edge, const Vec2& middle, double half) {
	const Vec2 way = middle - edge;
	double     gone = 0;  // share of the way
	auto leaves = [](double from, double low, double high, double way) { return way == 0 ? 1 : ((way > 0 ? high : low) - from) / way; };
	for (size_t i = 0; i <= plates.size() && gone < 1; i++) {
		const Vec2 at    = edge + way * gone;
		const auto plate = std::find_if(plates.begin(), plates.end(), [&](const Rect& one) { return Rect{one.at - half, one.size + 2 * half}.contains(at); });
		if (plate == plates.end()) return at;
		gone += 0.001 + std::min(leaves(at.x, plate->left() - half, plate->right() + half, way.x), leaves(at.y, plate->top() - half, plate->bottom() + half, way.y));
	}
	return edge;
}

std::array<Vec2, 7> arrow(const Pose& pose, double size) {
	constexpr Vec2 OUTLINE[] = {{1, 0}, {-0.6, 0.62}, {-0.6, 0.2}, {-1.6, 0.2}, {-1.6, -0.2}, {-0.6, -0.2}, {-0.6, -0.62}};  // ahead, aside
	const Vec2 ahead{std::cos(pose.angle), std::sin(pose.angle)}, side{-ahead.y, ahead.x};
	std::array<Vec2, 7> corners;
	for (size_t i = 0; i < corners.size(); i++) corners[i] = pose.at + size * (OUTLINE[i].x * ahead + OUTLINE[i].y * side);
	return corners;
}

std::pair<Vec2, bool> project(const Vec2& viewport, double yaw, const Vec2& way) {
	constexpr double HALF_VIEW = 0.7;  // tangent of half the upright angle of view
	Vec2   ahead{-std::sin(yaw), -std::cos(yaw)}, right{std::cos(yaw), -std::sin(yaw)};
	double depth = glm::dot(way, ahead), aside = glm::dot(way, right);
	double x = aside / std::max(0.001, std::abs(depth)) / HALF_VIEW * viewport.y / 2;
	return {{viewport.x / 2 + (depth < 0 ? -x : x), viewport.y / 2 - (depth < 0 ? viewport.y : 0)}, depth < 0};
}

std::string quest_line(const ActiveQuest& quest, std::string_view target_name) {
	std::string title = quest.title.empty() ? "퀘스트" : quest.title;
	if (quest.count <= 0) return title;
	if (quest.progress >= quest.count) return fill("%s — 목표 달성! 돌아가서 보고하자", title);
	return fill("%s  %s %s", title, target_name, Words::progress_text(quest.progress, quest.count, Words::count_unit(quest.type)));
}

double popup_alpha(double age) {
	if (age < 0 || age >= POPUP_SEC) return 0;
	return clamp(1 - (age - 0.6 * POPUP_SEC) / (0.4 * POPUP_SEC), 0, 1);
}

double popup_scale(double age) {
	constexpr double POP = 0.22, PEAK = 1.08, SMALL = 0.8;
	if (age <= 0) return SMALL;
	if (age < POP) return SMALL + (PEAK - SMALL) * (1 - std::pow(1 - age / POP, 3));
	return std::max(1.0, PEAK - (PEAK - 1) * (age - POP) / (2 * POP));
}

}  // namespace ScreenGuide
