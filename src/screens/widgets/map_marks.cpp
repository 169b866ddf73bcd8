#include "screens/widgets/map_marks.h"

#include <cmath>

void MapMarks::heading(Painter& painter, Vec2 at, double facing, double length) {
	Vec2 ahead{-std::sin(facing), -std::cos(facing)}, side{-ahead.y, ahead.x};
	auto arrow = [&](double more) {
		double back = 0.6 * length + more;
		return std::vector<Vec2>{at + ahead * (length + 1.5 * more), at - ahead * back + side * back, at - ahead * (0.1 * length + more), at - ahead * back - side * back};
	};
	painter.polygon(arrow(2), {0.02, 0.12, 0.02, 0.85});
	painter.polygon(arrow(0), ME);
}

void MapMarks::flag(Painter& painter, Vec2 foot, double height) {
	Vec2 top = foot - Vec2{0, height};
	painter.line(foot, top, 4, {0.2, 0.14, 0.03, 0.8});
	painter.line(foot, top, 2, {1, 0.85, 0.3});
	painter.polygon({top, top + Vec2{0.78, 0.28} * height, top + Vec2{0, 0.56} * height}, {1, 0.55, 0.1});
}

void MapMarks::cross(Painter& painter, Vec2 at, double reach, double width) {
	for (auto [more, colour] : {std::pair{2.0, Colour{0, 0, 0, 0.6}}, {0.0, FELL}}) {
		painter.line(at - reach, at + reach, width + more, colour);
		painter.line(at + Vec2{-reach, reach}, at + Vec2{reach, -reach}, width + more, colour);
	}
}
