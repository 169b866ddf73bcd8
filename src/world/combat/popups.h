// Numbers and words that jump out of a place in the world and fade.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "core/handle.h"

#include <cstdint>
#include <string>

class Frame;
class Scene;

class Popups : public Tracked {
public:
	Popups(Scene& scene, Frame& frame) : _scene(scene), _frame(frame) {}

	enum Size : uint8_t { Plain, Big, Huge };  // a blow, a lucky one, the ultimate
	void damage(const Vec3& at, int64_t amount, const Colour& colour, Size size = Plain);
	void text(const Vec3& feet, const std::string& text, const Colour& colour);

private:
	Scene& _scene;
	Frame& _frame;
};
