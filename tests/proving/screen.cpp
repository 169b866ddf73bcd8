#include "stage.h"

#include <GLES3/gl3.h>
#include <SDL.h>

Proving::Screen::Screen(int width, int height) {
	if (SDL_Init(SDL_INIT_VIDEO) != 0) return;
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
	auto* window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
	_window      = window;
	if (window) _context = SDL_GL_CreateContext(window);
}

Proving::Screen::~Screen() {
	if (_context) SDL_GL_DeleteContext(_context);
	if (_window) SDL_DestroyWindow(static_cast<SDL_Window*>(_window));
	SDL_Quit();
}

void Proving::Screen::finish() { glFinish(); }
