// Lamps. Only those that matter most to the view are lit. A map of the ground round the camera tells each pixel which four
// of them light it most.
#pragma once
#include "engine/draw/frame_numbers.h"
#include "engine/draw/gather.h"
#include "engine/draw/gl.h"

class Lamps {
public:
	// most: how many may be lit; casting: how many of those may cast shadows, up to MOST_CASTING. Returns false when no
	// lamp is lit.
	bool choose(const Scene& scene, const Eye& eye, int most, int casting, FrameNumbers& out);

	// Lamps hang above what they light: so one map, drawn looking straight down, has all of their shadows that one can
	// see.
	struct Job {
		Frustum    frustum;
		glm::mat4 to_clip;
	};
	static constexpr int    MOST_CASTING = 4;
	const std::vector<Ball>& balls() const { return _balls; }  // what each lamp reaches
	const std::vector<Job>& jobs() const { return _jobs; }
	void                    begin(size_t job);
	void                    bind();  // the map of the ground and the shadows, for shaders

private:
	GlTexture            _texture, _maps;
	GlFramebuffer        _target;
	std::vector<Job>     _jobs;
	std::vector<Ball>    _balls;
	std::vector<uint8_t> _cells, _uploaded;  // four lamps each; the number of a lamp, 0: none
	std::vector<float>   _power;             // with which each of them lights its cell

	void light_cells(uint8_t lamp, const Vec3& at, double range, double power);
};
