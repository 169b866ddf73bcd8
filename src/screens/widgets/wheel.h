// The wheel of fortune. What it will win is decided before it turns. Angles are those of the screen: 0 points right, and
// they grow clockwise. The pointer is at the top.
#pragma once
#include "engine/ui/element.h"

// How the wheel turns. Time passes for it whether or not somebody looks.
struct Wheel {
	static constexpr double SPIN_TIME = 2.6;  // s

	void   spin_to(int slot, double now);  // `now`: s of a clock that never stands still
	bool   is_spinning(double now) const { return now < began + SPIN_TIME; }
	double angle(double now) const;
	int    landed_on(double now) const { return is_spinning(now) ? -1 : slot; }  // -1 while it turns, and when it has never been turned

	static double slot_angle();
	static double target_angle(int slot);      // at which the middle of the slot is under the pointer
	static int    index_at(double angle);      // the slot under the pointer
	static double label_rotation(double mid);  // so that no label is upside down

	double from = 0, to = 0, began = -SPIN_TIME;
	int    slot = -1;
};

class WheelView : public Element {
public:
	WheelView(Element* parent, const Wheel& wheel, std::function<double()> now);

protected:
	void paint(Painter& painter) override;

private:
	const Wheel&            _wheel;
	std::function<double()> _now;
};
