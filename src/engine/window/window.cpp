#include "engine/window/window.h"

#include "core/warn.h"
#include "engine/draw/renderer.h"
#include "engine/window/browser.h"
#include "engine/window/returned_keys.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

// How many device pixels make one pixel of the UI. The short side of the screen gets at least 540 UI pixels, so that the
// touch buttons fit, and on screens with many small pixels at most 800, so that letters can be read. `per_unit`: device
// pixels in a unit of the window system, which is equally large on every screen. Some window systems only count pixels; then
// the monitor's `lines` tell how small these are: 4K shows everything twice as large as 1080 lines do.
double fitting_scale(Vec2 device, double per_unit, double lines) {
	constexpr double DENSE = 1.5, FEWEST = 540, MOST = 800, COMMON = 1080;
	double side = std::min(device.x, device.y), units = side / per_unit;
	if (side <= 0) return 1;
	if (per_unit < DENSE && units >= FEWEST) return clamp(std::round(lines / COMMON), 1, side / FEWEST);
	return side / clamp(units, FEWEST, MOST);
}

struct KeyName {
	SDL_Keycode code;
	Key         key;
};

constexpr KeyName NAMED[] = {
	{SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::KeypadEnter}, {SDLK_TAB, Key::Tab}, {SDLK_ESCAPE, Key::Escape},
	{SDLK_SPACE, Key::Space}, {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete},
	{SDLK_LEFT, Key::Left}, {SDLK_RIGHT, Key::Right}, {SDLK_UP, Key::Up}, {SDLK_DOWN, Key::Down},
	{SDLK_HOME, Key::Home}, {SDLK_END, Key::End}, {SDLK_PAGEUP, Key::PageUp}, {SDLK_PAGEDOWN, Key::PageDown},
	{SDLK_LSHIFT, Key::Shift}, {SDLK_RSHIFT, Key::Shift}, {SDLK_LCTRL, Key::Ctrl}, {SDLK_RCTRL, Key::Ctrl},
	{SDLK_LALT, Key::Alt}, {SDLK_RALT, Key::Alt},
};

Key name_of(SDL_Keycode code) {
	if (code >= 'a' && code <= 'z') return Key(int(Key::A) + code - 'a');
	if (code >= '0' && code <= '9') return Key(code);
	if (code >= SDLK_F1 && code <= SDLK_F12) return Key(int(Key::F1) + code - SDLK_F1);
	for (auto& name : NAMED)
		if (name.code == code) return name.key;
	return Key::Other;
}

Key by_place(SDL_Scancode place) {
	if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return Key(int(Key::A) + place - SDL_SCANCODE_A);
	if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9) return Key(int(Key::Num1) + place - SDL_SCANCODE_1);
	if (place == SDL_SCANCODE_0) return Key::Num0;
	return name_of(SDL_GetKeyFromScancode(place));
}

MouseButton name_of(uint8_t button) {
	return button == SDL_BUTTON_LEFT ? MouseButton::Left : button == SDL_BUTTON_RIGHT ? MouseButton::Right
	     : button == SDL_BUTTON_MIDDLE ? MouseButton::Middle : MouseButton::None;
}

constexpr struct { SDL_GameControllerButton button; PadButton name; } PAD_BUTTONS[] = {
	{SDL_CONTROLLER_BUTTON_A, PadButton::A}, {SDL_CONTROLLER_BUTTON_B, PadButton::B},
	{SDL_CONTROLLER_BUTTON_X, PadButton::X}, {SDL_CONTROLLER_BUTTON_Y, PadButton::Y},
	{SDL_CONTROLLER_BUTTON_BACK, PadButton::Back}, {SDL_CONTROLLER_BUTTON_START, PadButton::Start},
	{SDL_CONTROLLER_BUTTON_LEFTSTICK, PadButton::L3}, {SDL_CONTROLLER_BUTTON_RIGHTSTICK, PadButton::R3},
	{SDL_CONTROLLER_BUTTON_LEFTSHOULDER, PadButton::LB}, {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, PadButton::RB},
	{SDL_CONTROLLER_BUTTON_DPAD_UP, PadButton::Up}, {SDL_CONTROLLER_BUTTON_DPAD_DOWN, PadButton::Down},
	{SDL_CONTROLLER_BUTTON_DPAD_LEFT, PadButton::Left}, {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, PadButton::Right},
	{SDL_CONTROLLER_BUTTON_MISC1, PadButton::Share},
};

}  // namespace

struct Window::Inside {
	Input&        input;
	SDL_Window*   window  = nullptr;
	SDL_GLContext context = nullptr;
	Device        device;
	Vec2          size{1280, 720};   // viewport
	Vec2          drawable{1280, 720};
	double        scale    = 1;      // device pixels in a viewport pixel
	double        per_unit = 1;      // device pixels in one unit of the window system
	bool          captured = false;
	bool          asks     = false;  // for the pointer, in the next frame: by then the game has acted on what was pressed in this one
	bool          types    = false;
	ReturnedKeys  returned;
	std::string   clipboard;         // used when there is no window
	std::vector<SDL_GameController*> controllers;  // in the order of input.pads
	std::vector<SDL_FingerID>        fingers;      // a finger's number is its index here

	explicit Inside(Input& input) : input(input) {}

	void open(const Options& options);
	void measure();
	Vec2 viewport(double x, double y) const { return Vec2{x, y} * per_unit / scale; }
	void hear(const SDL_Event& event);
	void hear_key(const SDL_KeyboardEvent& event);
	int  finger_number(SDL_FingerID id, bool lifted);
	void plug_in(int index);
	void pull_out(int id);
	void read_pads();
};

// Drivers without a graphics card ask for the same megabytes in every frame: they stay here instead of going to the system and back.
static void keep_memory() {
#ifdef __GLIBC__
	mallopt(M_MMAP_THRESHOLD, 32 << 20);
	mallopt(M_TRIM_THRESHOLD, 512 << 20);
	mallopt(M_TOP_PAD, 64 << 20);
#endif
}

void Window::Inside::open(const Options& options) {
	keep_memory();
	SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // otherwise SDL would also report touches as mouse clicks
	SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
	SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
	SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
	SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
	if (SDL_Init(SDL_INIT_VIDEO) != 0) {
		warn("no display: %s", SDL_GetError());
		return;
	}
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
	SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // only the finished picture is drawn here
	Vec2     size = options.size;
	SDL_Rect desk;
	if (!device.web && SDL_GetDisplayUsableBounds(0, &desk) == 0) size = glm::min(size, Vec2{desk.w, desk.h});
	uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
	if (options.maximised) flags |= SDL_WINDOW_MAXIMIZED;
	window  = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), flags);
	context = window ? SDL_GL_CreateContext(window) : nullptr;
	if (!context) {
		warn("no window with OpenGL ES 3: %s", SDL_GetError());
		if (window) SDL_DestroyWindow(window);
		window = nullptr;
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
		return;
	}
	SDL_GL_SetSwapInterval(options.vsync ? 1 : 0);
	if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) warn("no gamepads: %s", SDL_GetError());
	SDL_StopTextInput();  // SDL starts with text input switched on; in Hangul mode that would swallow the game's keys
	if (auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER))) device.adapter = name;
	device.touchscreen = SDL_GetNumTouchDevices() > 0 || Browser::has_touch();
	measure();
}

void Window::Inside::measure() {
	int wide = 0, high = 0, units = 0, ignored = 0;
	SDL_GL_GetDrawableSize(window, &wide, &high);
	SDL_GetWindowSize(window, &units, &ignored);
	if (wide < 1 || high < 1 || units < 1) return;  // minimised
	drawable = {wide, high};
	per_unit = double(wide) / units;
	SDL_DisplayMode monitor{};
	SDL_GetDesktopDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &monitor);
	scale    = fitting_scale(drawable, device.mobile() ? std::max(per_unit, 2.0) : per_unit, std::min(monitor.w, monitor.h));
	size     = glm::round(drawable / scale);
}

void Window::Inside::hear_key(const SDL_KeyboardEvent& event) {
	if (event.keysym.scancode == SDL_SCANCODE_AC_BACK) {
		if (event.type == SDL_KEYDOWN) input.push({.kind = Event::BackAsked});
		return;
	}
	Event out{.kind = event.type == SDL_KEYDOWN ? Event::KeyDown : Event::KeyUp};
	out.key      = name_of(event.keysym.sym);
	out.physical = by_place(event.keysym.scancode);
	if (out.key == Key::Other) out.key = out.physical;  // the keyboard writes Hangul: its letters are known by their place
	out.shift  = event.keysym.mod & KMOD_SHIFT;
	out.ctrl   = event.keysym.mod & (KMOD_CTRL | KMOD_GUI);
	out.repeat = event.repeat;
	input.push(out);
}

void Window::Inside::hear(const SDL_Event& event) {
	asks = asks || event.type == SDL_KEYDOWN || event.type == SDL_MOUSEBUTTONDOWN;
	switch (event.type) {
	case SDL_QUIT: input.push({.kind = Event::CloseAsked}); break;
	case SDL_APP_WILLENTERBACKGROUND: input.push({.kind = Event::Hidden}); break;
	case SDL_APP_DIDENTERFOREGROUND: input.push({.kind = Event::Shown}); break;
	case SDL_WINDOWEVENT:
		if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) measure();
		if (event.window.event == SDL_WINDOWEVENT_HIDDEN || event.window.event == SDL_WINDOWEVENT_MINIMIZED) input.push({.kind = Event::Hidden});
		if (event.window.event == SDL_WINDOWEVENT_SHOWN || event.window.event == SDL_WINDOWEVENT_RESTORED) input.push({.kind = Event::Shown});
		break;
	case SDL_KEYDOWN: case SDL_KEYUP: hear_key(event.key); break;
	case SDL_TEXTINPUT:
		if (!returned.holds(event.text.text)) input.push(typed(event.text.text));
		break;
	case SDL_TEXTEDITING: input.push(composing(event.edit.text)); break;
	case SDL_MOUSEMOTION:
		if (event.motion.which == SDL_TOUCH_MOUSEID) break;
		input.push(mouse_move(viewport(event.motion.x, event.motion.y), viewport(event.motion.xrel, event.motion.yrel)));
		break;
	case SDL_MOUSEBUTTONDOWN: case SDL_MOUSEBUTTONUP: {
		if (event.button.which == SDL_TOUCH_MOUSEID) break;
		Vec2 at = viewport(event.button.x, event.button.y);
		input.push(event.type == SDL_MOUSEBUTTONDOWN ? mouse_down(at, name_of(event.button.button)) : mouse_up(at, name_of(event.button.button)));
		break;
	}
	case SDL_MOUSEWHEEL: {
		int x = 0, y = 0;
		SDL_GetMouseState(&x, &y);
		double turned = event.wheel.preciseY != 0 ? double(event.wheel.preciseY) : event.wheel.y;
		input.push(wheel(viewport(x, y), event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -turned : turned));
		break;
	}
	case SDL_FINGERDOWN: case SDL_FINGERMOTION: case SDL_FINGERUP: {
		const SDL_TouchFingerEvent& touch = event.tfinger;
		Vec2 at = Vec2{touch.x, touch.y} * size, step = Vec2{touch.dx, touch.dy} * size;
		int  finger = finger_number(touch.fingerId, event.type == SDL_FINGERUP);
		input.push(event.type == SDL_FINGERDOWN ? finger_down(finger, at) : event.type == SDL_FINGERUP ? finger_up(finger, at) : finger_move(finger, at, step));
		break;
	}
	case SDL_CONTROLLERDEVICEADDED: plug_in(event.cdevice.which); break;
	case SDL_CONTROLLERDEVICEREMOVED: pull_out(event.cdevice.which); break;
	case SDL_CONTROLLERBUTTONDOWN: case SDL_CONTROLLERBUTTONUP:
		for (auto [button, name] : PAD_BUTTONS)
			if (button == event.cbutton.button)
				input.push({.kind = event.type == SDL_CONTROLLERBUTTONDOWN ? Event::PadDown : Event::PadUp, .pad_button = name});
		break;
	default: break;
	}
}

// Gives each finger the lowest free number, since the system's own numbers can be anything.
int Window::Inside::finger_number(SDL_FingerID id, bool lifted) {
	constexpr SDL_FingerID NONE = -1;
	auto at = std::find(fingers.begin(), fingers.end(), id);
	if (at == fingers.end()) at = std::find(fingers.begin(), fingers.end(), NONE);
	if (at == fingers.end()) at = fingers.insert(at, NONE);
	*at = lifted ? NONE : id;
	return int(at - fingers.begin());
}

// ---- gamepads

void Window::Inside::plug_in(int index) {
	SDL_GameController* controller = SDL_GameControllerOpen(index);
	if (!controller) return;
	int id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
	if (std::any_of(input.pads.begin(), input.pads.end(), [&](const Pad& pad) { return pad.id == id; })) return;
	controllers.push_back(controller);
	input.pads.push_back({.id = id});
	input.push({.kind = Event::PadsChanged, .connected = true});
}

void Window::Inside::pull_out(int id) {
	for (size_t i = 0; i < controllers.size(); i++) {
		if (input.pads[i].id != id) continue;
		SDL_GameControllerClose(controllers[i]);
		controllers.erase(controllers.begin() + ptrdiff_t(i));
		input.pads.erase(input.pads.begin() + ptrdiff_t(i));
		input.push({.kind = Event::PadsChanged, .connected = false});
		return;
	}
}

void Window::Inside::read_pads() {
	for (size_t i = 0; i < controllers.size(); i++) {
		auto axis = [&](SDL_GameControllerAxis which) { return clamp(SDL_GameControllerGetAxis(controllers[i], which) / 32767.0, -1, 1); };
		Pad& pad  = input.pads[i];
		pad.left  = {axis(SDL_CONTROLLER_AXIS_LEFTX), axis(SDL_CONTROLLER_AXIS_LEFTY)};
		pad.right = {axis(SDL_CONTROLLER_AXIS_RIGHTX), axis(SDL_CONTROLLER_AXIS_RIGHTY)};
		pad.left_trigger  = axis(SDL_CONTROLLER_AXIS_TRIGGERLEFT);
		pad.right_trigger = axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT);
		for (auto [button, name] : PAD_BUTTONS) pad.buttons[size_t(name)] = SDL_GameControllerGetButton(controllers[i], button);
	}
}

// ---- Window

Window::Window(Input& input, const Options& options) : _in(std::make_unique<Inside>(input)) {
	_in->size = _in->drawable = options.size;
	std::string system = SDL_GetPlatform();
	_in->device.system  = system;
	_in->device.android = system == "Android";
	_in->device.ios     = system == "iOS";
	_in->device.web     = system == "Emscripten";
	if (!options.headless) _in->open(options);
}

Window::~Window() {
	if (!_in->window) return;
	for (auto* controller : _in->controllers) SDL_GameControllerClose(controller);
	SDL_GL_DeleteContext(_in->context);
	SDL_DestroyWindow(_in->window);
	SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_VIDEO);
}

bool          Window::headless() const { return !_in->window; }
const Device& Window::device() const { return _in->device; }
Vec2          Window::size() const { return _in->size; }
Vec2          Window::device_size() const { return _in->drawable; }
double        Window::pixel_scale() const { return _in->scale; }

void Window::resize(Vec2 size) {
	if (_in->window) {
		SDL_SetWindowSize(_in->window, int(size.x), int(size.y));
		_in->measure();
	} else {
		_in->size = _in->drawable = size;
	}
}

Rect Window::safe_area() const { return Browser::safe_area(_in->drawable); }

void Window::poll() {
	if (!_in->window) return;
	if (Browser::lost_pointer(_in->captured, std::exchange(_in->asks, false))) {
		release();
		_in->input.push({.kind = Event::CaptureLost});
	}
	Browser::read_typing(_in->input);  // the last syllable must come before the Enter that sends the text
	SDL_Event event;
	while (SDL_PollEvent(&event)) {
		_in->returned.hear(event);
		_in->hear(event);
		if (event.type == SDL_KEYDOWN) Browser::read_typing(_in->input);  // what was written between this key and the next one
	}
	while (Browser::read_typing(_in->input)) {}  // SDL has no name for some keys
	_in->returned.deliver(_in->input);
	_in->read_pads();
}

void Window::show() {
	if (_in->window) SDL_GL_SwapWindow(_in->window);
}

void Window::set_icon(const Texture& picture) {
	if (!_in->window || picture.rgba.empty()) return;
	SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.rgba.data()), picture.width, picture.height, 32,
	                                                       picture.width * 4, SDL_PIXELFORMAT_RGBA32);
	if (icon) SDL_SetWindowIcon(_in->window, icon);
	SDL_FreeSurface(icon);
}

void Window::capture() {
	if (!_in->window || _in->input.touch_mode) return release();
	if (!_in->captured) Browser::wants_pointer();
	_in->captured = _in->asks = SDL_SetRelativeMouseMode(SDL_TRUE) == 0;
}

void Window::release() {
	if (_in->window && _in->captured) SDL_SetRelativeMouseMode(SDL_FALSE);
	_in->captured = false;
}

bool Window::captured() const { return _in->captured; }

void Window::start_typing(const Rect& where) {
	if (!_in->window) return;
	double   units = _in->scale / _in->per_unit;
	SDL_Rect caret{int(where.at.x * units), int(where.at.y * units), int(where.size.x * units), int(where.size.y * units)};
	if (_in->device.web) return Browser::start_typing(caret.x, caret.y, caret.h);
	SDL_SetTextInputRect(&caret);
	if (!_in->types) SDL_StartTextInput(), _in->returned.watch(true);
	_in->types = true;
}

void Window::stop_typing() {
	if (!_in->window) return;
	if (_in->device.web) return Browser::stop_typing();
	if (_in->types) SDL_StopTextInput(), _in->returned.watch(false);
	_in->types = false;
}

std::string Window::clipboard() const {
	if (!_in->window) return _in->clipboard;
	char*       text = SDL_GetClipboardText();
	std::string out  = text ? text : "";
	SDL_free(text);
	return out;
}

void Window::set_clipboard(const std::string& text) {
	if (!_in->window) _in->clipboard = text;
	else SDL_SetClipboardText(text.c_str());
	if (_in->device.web) Browser::copy(text);  // in a browser SDL's clipboard is a private one
}

std::shared_ptr<Texture> Window::photograph() const {
	if (!_in->window) return nullptr;
	glBindFramebuffer(GL_FRAMEBUFFER, 0);
	return std::make_shared<Texture>(Renderer::read_back(int(_in->drawable.x), int(_in->drawable.y)));
}
