// Turns the environment and the lights of a scene into the numbers that shaders read.
#pragma once
#include "engine/draw/frame_numbers.h"
#include "engine/draw/gather.h"
#include "engine/scene/things.h"

class Air {
public:
	const LightNode* sun = nullptr;  // the light that counts as the sun: the first that casts shadows, else the first of all; set by look()

	void look(Scene& scene, const Eye& eye, FrameNumbers& out);

private:
	// The sky's light on a surface, by the height of its normal: kept while the sky's colours stay.
	glm::vec3 _sky[4]{};
	float     _thin[2]{};
	glm::vec3 _around[3]{};

	void gather_sky(const FrameNumbers& now);
};
