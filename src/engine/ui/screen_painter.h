// Sends what a Painter collected to the graphics card: one buffer a frame, few calls.
#pragma once
#include "engine/ui/painter.h"

#include <unordered_map>

class ScreenPainter {
public:
	ScreenPainter();
	~ScreenPainter();

	void show(const Painter& painter, Vec2 device_size);  // onto the current framebuffer

private:
	struct Uploaded {
		std::weak_ptr<const Texture> picture;
		unsigned                     name     = 0;
		int                          revision = -1;
	};
	struct Brush {
		unsigned program = 0;
		int      view    = -1;
	};
	Brush    _letters, _picture;
	unsigned _array = 0, _vertices = 0, _indices = 0, _sheet = 0;
	int      _sheet_version = -1, _sheet_height = 0;
	std::unordered_map<const Texture*, Uploaded> _pictures;

	unsigned upload(const std::shared_ptr<const Texture>& picture);
	void     upload(const Font::Sheet& sheet);
	void     forget_gone();
};
