// Pictures of the workshop on four screens: `workshop FOLDER`.
#include "workshop.h"

#include "engine/draw/gl.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: workshop FOLDER\n"), 2;
	std::filesystem::create_directories(words[1]);
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Workshop      w(screen.size, screen.touch, false);
		if (w.window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;
		auto take = [&](const char* name) {
			w.tick();
			glClearColor(0.45f, 0.6f, 0.5f, 1);
			glClear(GL_COLOR_BUFFER_BIT);
			w.ui.draw();
			std::ofstream(fill("%s/%s-%s.png", words[1], screen.name, name), std::ios::binary) << png_bytes(*w.window.photograph());
		};
		take("kinds");
		w.press("몬스터");
		take("records");
		w.press(w.game.data.monsters["grass_rabbit"].name);
		take("form");
		w.press("저장하기");
		take("saved");
		if (auto* field = w.see("▼ 1번째"))
			for (Element* up = field; up; up = up->parent())
				if (auto* scroll = dynamic_cast<Scroll*>(up)) scroll->show(*field->parent()->parent());
		take("drops");
		w.press("지우기");
		take("question");
	}
}
