// Point lights. The ones that matter most to the view are lit, and a map of the ground round the eye tells every pixel
// which four of them reach it most.
#pragma once
#include "engine/draw/frame_numbers.h"
#include "engine/draw/gather.h"
#include "engine/draw/gl.h"

class Lamps {
public:
	// most: how many may burn at once. False when none does.
	bool choose(const Scene& scene, const Eye& eye, int most, FrameNumbers& out);

	GLuint texture() { return _texture.get(); }

private:
	GlTexture            _texture;
	std::vector<uint8_t> _cells, _uploaded;
};
