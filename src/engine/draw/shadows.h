// The sun's cascaded shadow maps. Each covers a square round the camera, so they stay valid when the camera turns. The near ones
// are drawn in every frame, as far as the picture shows their part of the world; the far ones a strip at a time, and they
// are used once all strips are there.
#pragma once
#include "engine/draw/frame_numbers.h"
#include "engine/draw/gather.h"
#include "engine/draw/gl.h"
#include "engine/scene/environment.h"

class Shadows {
public:
	// `software`: the processor draws the picture. It reads floats faster than whole numbers that must first be converted.
	explicit Shadows(bool software) : _software(software) {}

	// Decides which maps get new pictures this frame.
	void plan(const Eye& eye, const LightNode* sun, const Quality& quality);

	struct Job {
		Frustum    frustum;
		glm::mat4 to_clip;
		int       layer;
		double    texel;     // m
		int       x, y, wide, high;  // the part of the map that is drawn, in texels
	};
	const std::vector<Job>& jobs() const { return _jobs; }
	void                    begin(const Job& job);  // switches to its part of the map and clears that
	void                    tell(FrameNumbers& out) const;
	bool                    on() const { return _on; }
	void                    bind();  // for shaders that read shadow maps: they need one even where no shadows are drawn

private:
	struct Map {
		Vec3   centre{0}, sun{0};
		Mat4   to_clip{1};  // from the world
		int    layer = -1;
	};
	struct Cascade {
		double end = 0, half = 0, texel = 0;
		Map    shown, next;
		int    spare = 0;  // the layer that is not shown
		int    strip = 0;  // the strip of `next` that is drawn next
		int    strips = 1;
	};
	Cascade          _cascades[MOST_CASCADES];
	int              _count = 0, _size = 0, _layers = 0, _turn = 0;
	double           _end = 0;
	float            _strength = 0, _blur = 0, _normal_bias = 0;
	std::vector<Job> _jobs;
	bool             _on = false, _software;
	GlTexture        _texture;
	GlFramebuffer    _target;
	Vec3             _origin{0};

	void aim(Cascade& cascade, const Vec3& eye, const Vec3& sun);
	void due(Cascade& cascade, int strip);
	void cull_casters(Job& job, const Cascade& cascade, const Eye& eye) const;
};
