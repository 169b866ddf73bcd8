// What nodes show: single pieces, instanced fields, floating texts, lights, eyes, weather.
#pragma once
#include "engine/scene/form.h"
#include "engine/scene/material.h"
#include "engine/scene/node.h"

// How a mesh, a batch or a label takes part in the picture.
struct Showing {
	bool   casts_shadow   = true;
	double visibility_end = 0;  // m from the camera to the nearest point of its bounds at which it is no longer drawn; shortly before it shrinks. 0: always drawn
	double cull_margin    = 0;  // m added to the bounds
	bool   sky            = false;  // stars, clouds, far hills: drawn behind the whole world, however far away they are
};

class MeshNode : public Node {
public:
	MeshNode(std::string name, Form form, MaterialRef material, const Vec3& at = Vec3{0}, const Vec3& turn_degrees = Vec3{0});
	Kind kind() const override { return Kind::Mesh; }

	Form        form;  // call reshaped() after changing it in the running scene
	MaterialRef material;
	Showing     showing;

protected:
	Bounds own_bounds() const override { return form.bounds(); }
	Bounds own_seen_bounds() const override;
};

// One form with one material, drawn many times: grass, flowers, stars. An instance of size 0 is invisible.
class BatchNode : public Node {
public:
	struct Instance {
		float row[3][4];  // of the 3×4 matrix: x, y and z of the result
		float colour[4] = {1, 1, 1, 1};

		Instance() = default;
		explicit Instance(const Mat4& place, const Colour& colour = {});
		Mat4 place() const;
	};

	BatchNode(std::string name, Form form, MaterialRef material) : Node(std::move(name)), form(std::move(form)), material(std::move(material)) {}
	Kind kind() const override { return Kind::Batch; }

	Form        form;
	MaterialRef material;
	Showing     showing;

	const std::vector<Instance>& instances() const { return _instances; }
	void     set(std::vector<Instance> instances);  // also an empty list
	unsigned revision() const { return _revision; }

protected:
	Bounds own_bounds() const override { return _bounds; }
	Bounds own_seen_bounds() const override;

private:
	std::vector<Instance> _instances;
	Bounds                _bounds;
	unsigned              _revision = 0;
};

// Text in the world that always faces the camera; it has neither light nor shadow.
class LabelNode : public Node {
public:
	explicit LabelNode(std::string name, std::string text = "", const Vec3& at = Vec3{0}) : Node(std::move(name), at), text(std::move(text)) {}
	Kind kind() const override { return Kind::Label; }

	std::string text;                  // may have several lines
	int         font_size = 48;        // px
	double      pixel     = 0.0075;    // m a font pixel
	int         outline   = 6;         // px
	Colour      colour, outline_colour{0, 0, 0};
	Colour      plate{0, 0, 0, 0};     // a speech bubble's colour. With one, the text stands above its place, stays whole on the screen and covers other labels
	double      room      = 0;         // m that the sign has room for: it isn't shown while it would have to be larger to be readable; 0: no limit
	double      wrap      = 0;         // how many Korean letters fit on a line; 0: no limit
	bool        over_everything = true;  // no depth test
	bool        constant_size   = false; // as large on the screen as if it were 1 m from the camera
	bool        gives_way       = false; // true: not shown where a nearer label stands, nor while it is too small to read
	bool        hidden          = false; // true: not shown, because it is behind a wall, for example; set by whoever placed the label
	Showing     showing{false, 48, 0};

protected:
	Bounds own_seen_bounds() const override;
};

class LightNode : public Node {
public:
	enum Shape : uint8_t { Sun, Point };  // a sun shines along its own -z, everywhere

	LightNode(std::string name, Shape shape, const Colour& colour, double energy, double range = 5)
		: Node(std::move(name)), shape(shape), colour(colour), energy(energy), range(range) { join(GROUP); }
	Kind kind() const override { return Kind::Light; }

	static constexpr const char* GROUP = "light";  // all of them, for the renderer

	Shape  shape;
	Colour colour;
	double energy;           // with energy 1, a white matte surface that faces the light shows exactly `colour`
	double range;            // m, nothing beyond
	double attenuation = 1;  // 1 to 1.5; higher falls off sooner
	double specular    = 1;
	bool   shadow      = false;
	bool   burns_alone = false;  // shines even when the node that holds it isn't visible: a torch in the hand, in first person
	// Of a sun's shadow.
	double shadow_opacity = 1, shadow_blur = 1.1, shadow_normal_bias = 2;
};

class CameraNode : public Node {
public:
	explicit CameraNode(std::string name) : Node(std::move(name)) {}
	Kind kind() const override { return Kind::Camera; }

	double fov  = 68;    // ° from top to bottom
	double tall = 0;     // m from top to bottom, the same at any distance; 0: as the fov says
	double near = 0.07;  // m
	double far  = 480;   // m
};

// Rain, snow and bursts of sparks: small squares that fly through the world, and don't follow their emitter when it moves.
class EmitterNode : public Node {
public:
	explicit EmitterNode(std::string name) : Node(std::move(name)) { join(GROUP); }
	Kind kind() const override { return Kind::Emitter; }

	static constexpr const char* GROUP = "emitter";  // all of them, for the renderer

	bool        emitting = false;     // a steady fall
	int         amount   = 0;         // alive at once
	double      lifetime = 1;         // s
	double      pre_run  = 7;         // the emitter starts as if so many seconds had already passed
	Vec3        box{44, 0.5, 44};     // half sizes of where they are born
	Vec3        direction{0, -1, 0};
	double      spread      = 0;      // ° round the direction
	double      speed_min   = 0, speed_max = 0;  // m/s
	Vec3        gravity{0};           // m/s²
	double      scale_min   = 1, scale_max = 1;
	double      spin        = 0;      // °/s either way
	double      turbulence  = 0, turbulence_scale = 2.4;
	Vec2        quad{0.1, 0.1};       // m
	double      clear       = 0;      // m from the eye; what is nearer fades. Only with the material's vertex_colour
	double      brake_min   = 0, brake_max = 0;  // m/s² lost
	Colour      young, old;           // from birth to death, × the material's colour; only with its vertex_colour
	MaterialRef material;

	// Sends out `amount` particles at once; what is left of the last burst disappears. `emitting` makes no difference.
	void burst();
	bool bursting() const;            // until the shot has run out
	int  bursts() const { return _bursts; }

private:
	int    _bursts = 0;
	double _began  = -1e9;            // on the scene's clock
};
