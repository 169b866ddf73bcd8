#include "screens/widgets/wheel.h"

#include "engine/ui/painter.h"
#include "rules/life/roulette.h"
#include "screens/widgets/ui_tokens.h"

#include <cmath>

namespace {

constexpr double TURNS  = 4;
constexpr int    ARC    = 14;  // steps of a slot's rim
constexpr double BRIGHT = 0.55;
constexpr Colour DARK{0.08, 0.07, 0.1}, GOLD{1, 0.82, 0.3}, PALE{1, 0.92, 0.66}, HUB{0.14, 0.12, 0.18}, SEAM{0.1, 0.08, 0.12, 0.8};

int slots() { return int(Roulette::slots().size()); }

Vec2 toward(double angle) { return {std::cos(angle), std::sin(angle)}; }

}  // namespace

double Wheel::slot_angle() { return TAU / slots(); }

double Wheel::target_angle(int slot) { return positive_mod(-PI / 2 - slot_angle() * (std::min(std::max(slot, 0), slots() - 1) + 0.5), TAU); }

int Wheel::index_at(double angle) {
	double turned = positive_mod((-PI / 2 - angle) / slot_angle(), double(slots()));
	return std::min(int(turned), slots() - 1);
}

double Wheel::label_rotation(double mid) {
	double turn = positive_mod(mid, TAU);
	return turn > PI / 2 && turn < 1.5 * PI ? turn + PI : turn;
}

void Wheel::spin_to(int index, double now) {
	from  = angle(now);
	slot  = std::min(std::max(index, 0), slots() - 1);
	to    = from + TAU * TURNS + positive_mod(target_angle(slot) - from, TAU);
	began = now;
}

double Wheel::angle(double now) const {
	double left = 1 - clamp((now - began) / SPIN_TIME, 0, 1);
	return positive_mod(from + (to - from) * (1 - left * left * left), TAU);
}

WheelView::WheelView(Element* parent, const Wheel& wheel, std::function<double()> now) : Element(parent), _wheel(wheel), _now(std::move(now)) {}

void WheelView::paint(Painter& painter) {
	double now    = _now(), angle = _wheel.angle(now), step = Wheel::slot_angle();
	double radius = 0.44 * std::min(size().x, size().y);
	int    letters = radius > 110 ? Tok::HEAD : Tok::BODY;  // turned letters can only be read in these sizes
	painter.push();
	painter.move(size() / 2.0);
	painter.disc({0, 0}, radius + 10, DARK);
	for (int i = 0; i < slots(); i++) {
		std::vector<Vec2> wedge{{0, 0}};
		for (int k = 0; k <= ARC; k++) wedge.push_back(toward(angle + (i + double(k) / ARC) * step) * radius);
		painter.polygon(wedge, Roulette::slots()[size_t(i)].color);
	}
	for (int i = 0; i < slots(); i++) {
		const Roulette::Slot& slot = Roulette::slots()[size_t(i)];
		painter.line({0, 0}, toward(angle + i * step) * radius, 2, SEAM);
		double    mid    = angle + (i + 0.5) * step;
		bool      bright = slot.color.luminance() > BRIGHT;
		TextStyle style{.size = letters, .colour = bright ? Colour{0.06, 0.05, 0.08} : Colour{1, 1, 1}, .outline_colour = bright ? Colour{1, 1, 1, 0.8} : Colour{0, 0, 0, 0.85}, .align = Align::Centre, .upright = Align::Centre};
		painter.push();
		painter.move(toward(mid) * (0.62 * radius));
		painter.turn(Wheel::label_rotation(mid));
		painter.text(slot.short_name, {0, 0}, style);
		painter.pop();
	}
	if (int slot = _wheel.landed_on(now); slot >= 0) painter.arc({0, 0}, radius + 5, angle + slot * step, angle + (slot + 1) * step, 9, GOLD);
	painter.circle({0, 0}, radius, 3, PALE);
	painter.disc({0, 0}, 0.16 * radius, HUB);
	painter.circle({0, 0}, 0.16 * radius, 2, PALE);
	Vec2 tip{0, -radius - 2};
	painter.polygon({tip, tip + Vec2{-14, -22}, tip + Vec2{14, -22}}, {1, 0.9, 0.2});
	painter.pop();
}
