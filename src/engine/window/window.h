// The window: its size, pointer, title and OpenGL ES 3.0 context (WebGL 2 in a browser), and facts about the device.
// Without a display there is no window: everything can still be called, nothing is drawn, and tests set the size.
#pragma once
#include "core/rect.h"
#include "engine/input/input.h"
#include "engine/scene/texture.h"

#include <memory>
#include <string>

struct Device {
	bool        android = false, ios = false, web = false;
	bool        touchscreen = false;
	std::string adapter;  // the graphics adapter's name, "" when headless
	std::string system;   // "Linux", "Emscripten"…

	bool mobile() const { return android || ios; }
};

class Window {
public:
	struct Options {
		std::string title     = "";
		Vec2        size      = {1280, 720};
		bool        headless  = false;  // also when no display can be opened
		bool        vsync     = true;
		bool        maximised = false;  // fills the desktop; `size` then counts when the player makes the window smaller
	};
	Window(Input& input, const Options& options);
	~Window();

	void poll();  // hands what happened outside to the input
	void show();  // shows the finished picture

	bool          headless() const;
	const Device& device() const;

	// All of the game counts in viewport pixels; device pixels appear only here.
	Vec2   size() const;          // viewport
	Vec2   device_size() const;
	double pixel_scale() const;   // device pixels in one viewport pixel
	Rect   safe_area() const;     // device pixels, free of notches and round corners
	void   resize(Vec2 size);     // for tests

	void set_icon(const Texture& picture);

	// A captured pointer is hidden and only tells its steps. Never captured: with touch controls, headless.
	void capture();
	void release();
	bool captured() const;

	// Text fields call this to switch on the input method, or a phone's keyboard. `where`: the place of the caret.
	void start_typing(const Rect& where);
	void stop_typing();

	std::string clipboard() const;
	void        set_clipboard(const std::string& text);

	// A picture of the whole window with the UI. Call it after drawing and before show(). Null when headless.
	std::shared_ptr<Texture> photograph() const;

private:
	struct Inside;
	std::unique_ptr<Inside> _in;
};

// How many device pixels make one viewport pixel. The short side of the screen gets at least 540 of these, so that the touch
// buttons fit, and on screens with many small pixels at most 800, so that letters can be read. `per_unit`: device pixels in a
// unit of the window system, which is equally large on every screen. Some window systems only count pixels; then the monitor's
// `lines` tell how small these are: 4K shows everything twice as large as 1080 lines do.
double fitting_scale(Vec2 device, double per_unit, double lines);
