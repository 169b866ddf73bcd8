// The picture board of all windows: `windows FOLDER [part of a name …]`. Opens each, once for a newcomer and once for
// somebody who has everything, on six screens. A sheet for each screen, and every picture by itself; what is wrong with
// one has a red frame and a line of text.
#include "all_windows.h"
#include "screen_faults.h"

#include "engine/draw/gl.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

constexpr int CAPTION = 22, GAP = 8;  // px

struct Photo {
	std::string name;
	Texture     picture;
};

void paste(Texture& sheet, const Texture& picture, int x, int y) {
	for (int row = 0; row < picture.height; row++)
		std::copy_n(picture.rgba.begin() + size_t(row) * size_t(picture.width) * 4, size_t(picture.width) * 4,
		            sheet.rgba.begin() + (size_t(y + row) * size_t(sheet.width) + size_t(x)) * 4);
}

void save(const std::string& path, const Texture& picture) { std::ofstream(path, std::ios::binary) << png_bytes(picture); }

Texture photograph(HudAlone& h) {
	h.ui.layout();
	glClearColor(0.45f, 0.6f, 0.5f, 1);
	glClear(GL_COLOR_BUFFER_BIT);
	h.ui.draw();
	return *h.window.photograph();
}

Texture caption(HudAlone& h, const std::string& text) {
	Layer& layer = h.ui.layer(200);
	layer.add<Fill>(Colour{0.1, 0.1, 0.12}).place = Place::whole();
	layer.add<Label>(text).place = Place::at({6, 3});
	Texture all = photograph(h), strip(all.width, CAPTION);
	std::copy_n(all.rgba.begin(), strip.rgba.size(), strip.rgba.begin());
	layer.remove();
	return strip;
}

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: windows FOLDER [part of a name …]\n"), 2;
	std::string folder = words[1];
	std::vector<std::string> parts(words + 2, words + count);
	int all_faults = 0;
	for (auto& screen : SCREENS) {
		const Density density(screen);
		std::filesystem::create_directories(folder + "/" + screen.name);
		std::vector<Photo> photos;
		for (bool veteran : {false, true}) {
			HudAlone h(screen.size, false);
			if (h.window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;
			h.game.platform.mobile = h.input.touch_mode = screen.touch;
			if (veteran) become_veteran(h);
			for (auto& shown : ALL_WINDOWS) {
				std::string name = std::string(shown.name) + (veteran ? "-all" : "-new");
				if (!parts.empty() && std::none_of(parts.begin(), parts.end(), [&](auto& part) { return contains(name, part); })) continue;
				open(h, shown);
				Layer& frames = h.ui.layer(150);
				auto   faults = ScreenFaults::of(h.ui, *h.hud_layer());
				for (auto& fault : faults) {
					std::printf("%s %s: %s\n", screen.name, name.c_str(), fault.what.c_str());
					frames.add<Panel>(BoxStyle{.border = {1, 0.1, 0.1}, .border_width = 2}).place = Place::at(fault.where);
				}
				all_faults += int(faults.size());
				h.hud->windows.to_top();  // scrolls back to the top, because looking for faults has scrolled the list
				Texture picture = photograph(h), strip = caption(h, name);
				frames.remove();
				Texture framed(picture.width, picture.height + CAPTION);
				paste(framed, picture, 0, 0);
				paste(framed, strip, 0, picture.height);
				save(fill("%s/%s/%s.png", folder, screen.name, name), framed);
				photos.push_back({name, std::move(framed)});
			}
		}
		if (photos.empty()) continue;
		int columns = std::min(6, int(photos.size())), rows = (int(photos.size()) + columns - 1) / columns;
		int wide = photos[0].picture.width + GAP, tall = photos[0].picture.height + GAP;
		Texture sheet(columns * wide, rows * tall);
		for (size_t i = 0; i < photos.size(); i++) paste(sheet, photos[i].picture, int(i) % columns * wide, int(i) / columns * tall);
		save(fill("%s/%s.png", folder, screen.name), sheet);
	}
	std::printf("%d faults\n", all_faults);
}
