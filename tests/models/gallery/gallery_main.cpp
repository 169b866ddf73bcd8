// Writes pictures of everything the game can build: gallery [folder] [group, "items", "afar", "street" or "crowd"] [hour] [light]
// Three views of each, row by row in the order that it prints.
#include "gallery.h"

#include "stage.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <map>

namespace {

// Size of one view in pixels, and exhibits in a row. With three views each, a sheet is 330 * 3 * 2
// = 1980 wide.
constexpr int SIZE = 330, ACROSS = 2;
constexpr struct { double yaw, pitch; } VIEWS[] = {{-30, 12}, {62, 14}, {160, 28}};

// Binary mode keeps the bytes of the PNG from being changed as line ends on some platforms. The
// stream closes at the end of the statement, before the path is printed.
void write(const Texture& picture, const std::string& path) {
	std::ofstream(path, std::ios::binary) << png_bytes(picture);
	std::printf("%s\n", path.c_str());
}

// Leaves out the first row and column of each picture, so a thin line of the sheet stays visible
// between neighbours.
void paste(Texture& sheet, const Texture& picture, int x0, int y0) {
	for (int y = 1; y < picture.height; y++)
		for (int x = 1; x < picture.width; x++) sheet.set(x0 + x, y0 + y, picture.get(x, y).with_alpha(1));
}

}  // namespace

// The words count by position, so an hour needs a group before it; an empty one stands for no
// choice.
int main(int count, char** words) {
	std::string folder = count > 1 ? words[1] : ".", only = count > 2 ? words[2] : "";
	double      hour   = count > 3 ? std::atof(words[3]) : 11;
	bool        light  = count > 4 && !std::strcmp(words[4], "light");

	// Declared before the models and the room, so it is destroyed after them.
	Proving::Screen screen(1280, 720);
	if (!screen) return std::puts("no display"), 1;
	Models        models(PACKAGE_DIR);
	Gallery::Room room(models, light);
	room.hour(hour);
	// The hour is cut to a whole number: 11 and 11.5 write to the same files.
	std::string ending = "_" + std::to_string(static_cast<int>(hour)) + (light ? "_light.png" : ".png");

	// With no choice the items, the street and all groups are written. "crowd" and "afar" have to
	// be asked for.
	if (only.empty() || only == "items") {
		Renderer renderer;
		Font     font(PACKAGE_DIR "/assets/fonts/Galmuri11.bdf");
		write(Gallery::item_sheet(models, renderer, font), folder + "/items" + ending);
		if (!only.empty()) return 0;
	}
	if (only.empty() || only == "street") {
		room.street();
		constexpr struct { Vec3 from, at; } SHOTS[] = {{{-14, 2.4, 1}, {14, 1, -1}}, {{24, 6, 12}, {-10, 2, -4}}, {{2, 1.8, 5}, {-3, 1.2, -3}}};
		int i = 0;
		for (auto& shot : SHOTS) {
			// Draws once without keeping the result; the count printed below belongs to the second
			// draw.
			room.view(shot.from, shot.at, 1280, 720);
			write(room.view(shot.from, shot.at, 1280, 720), folder + "/street" + std::to_string(++i) + ending);
			std::printf("  %d draw calls\n", room.draw_calls());
		}
		if (!only.empty()) return 0;
	}
	if (only == "crowd") {
		room.crowd(11, 96, 30);
		for (int i = 0; i < 3; i++) room.view({0, 22, 44}, {0, 0, 0}, 1280, 720);
		write(room.view({0, 22, 44}, {0, 0, 0}, 1280, 720), folder + "/crowd" + ending);
		std::printf("  %d draw calls\n", room.draw_calls());
		return 0;
	}
	if (only == "afar") {
		room.show(Gallery::line_up(models));
		write(room.view({0, 2.2, 20}, {0, 1, 0}, 1280, 720), folder + "/afar" + ending);
		return 0;
	}
	std::map<std::string, std::vector<Gallery::Exhibit>> groups;
	// A single name works as well as a group, and may match in several: "chest" gives one sheet
	// for "furniture" and one for "mines".
	for (auto& exhibit : Gallery::exhibits())
		if (only.empty() || only == exhibit.group || only == exhibit.name) groups[exhibit.group].push_back(exhibit);
	for (auto& [group, members] : groups) {
		// Rounds up, so 5 members take 3 rows.
		int     rows = (static_cast<int>(members.size()) + ACROSS - 1) / ACROSS, wide = SIZE * static_cast<int>(std::size(VIEWS));
		Texture sheet(wide * ACROSS, SIZE * rows);
		for (int i = 0; i < static_cast<int>(members.size()); i++) {
			room.show(members[i].build(models));
			std::printf("%s%s", members[i].name.c_str(), i % ACROSS == ACROSS - 1 ? "\n" : ", ");
			// Exhibit 3 is the second of the second row, so its middle view starts at x = 990 +
			// 330 = 1320 and y = 330.
			for (size_t v = 0; v < std::size(VIEWS); v++)
				paste(sheet, room.picture(VIEWS[v].yaw, VIEWS[v].pitch, SIZE), i % ACROSS * wide + static_cast<int>(v) * SIZE, i / ACROSS * SIZE);
		}
		write(sheet, folder + "/" + group + ending);
	}
}
