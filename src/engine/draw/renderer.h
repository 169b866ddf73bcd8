// Draws the 3D view: everything visible in a Scene, lit, shadowed, fogged and graded, into the bound framebuffer.
// Needs a current OpenGL ES 3.0 context, also when it goes.
//
// A frame: `gather` finds what the eye and the shadow maps see and sorts it into instanced draws (`look` says what may share
// one, `unit_meshes` what a form is made of); `shadows` and `lamps` draw their maps; opaque things follow, then the sky, then
// transparent things; `post_process` brings the picture to the window, and `labels` are written on it.
#pragma once
#include "core/rect.h"
#include "engine/scene/scene.h"
#include "engine/scene/texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

struct Counters {
	int         draw_calls = 0, triangles = 0;
	std::string adapter;
};

class Font;

class Renderer {
public:
	explicit Renderer(Font& font) : Renderer(&font) {}  // of the floating texts
	explicit Renderer(Font* font = nullptr);            // none: no floating texts
	~Renderer();

	// Draws nothing without a camera, or while the 3D view is switched off. `covered`: the pixels that flat things will
	// cover; labels keep out of them. `free_window` is called before anything is drawn to the window, but as late as that
	// costs no time: the last picture may still be on its way to the screen.
	void draw(Scene& scene, const Quality& quality, int width, int height, const std::vector<Rect>& covered = {}, std::function<void()> free_window = {});

	// Draws a scene of its own without a background, for an icon, and reads the picture back. `finer`: it is drawn so many
	// times larger each way, and then made smaller.
	Texture portrait(Scene& scene, int side, int finer = 4);

	const Counters& last() const;  // of the last frame

	static Texture read_back(int width, int height);  // what the bound framebuffer shows

private:
	struct Inside;
	std::unique_ptr<Inside> _in;
};
