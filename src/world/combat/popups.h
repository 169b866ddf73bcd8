// Numbers and words that jump up from a place in the world and fade.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "core/handle.h"

#include <cstdint>
#include <string>
#include <vector>

class Frame;
class LabelNode;
class Scene;

class Popups : public Tracked {
public:
	Popups(Scene& scene, Frame& frame) : _scene(scene), _frame(frame) {}

	void build();  // makes everything behind the loading screen; otherwise the first number does

	enum Side : int8_t { Left = -1, Right = 1 };  // of the body. The player's own wounds are on the left, so that they don't hide whom they fight
	enum Size : uint8_t { Plain, Big, Huge };  // an ordinary blow, a lucky one, the ultimate
	void damage(const Vec3& middle, int64_t amount, const Colour& colour, Size size = Plain, Side side = Right);  // of the body that was hit
	static constexpr Vec3 OVER_HEAD = {0, 1.3, 0};  // from the middle of a person
	void text(const Vec3& at, const std::string& text, const Colour& colour);  // jumps out right there

private:
	struct Number {
		LabelNode* label;
		Vec3       from{0};   // where it appeared
		double     tall = 0;  // m, seen from 1 m away
	};

	Scene&              _scene;
	Frame&              _frame;
	std::vector<Number> _numbers;    // used in turn: the oldest is replaced, even if it is still shown
	int64_t             _shown = 0;  // numbers so far

	void place(Number& number) const;
};
