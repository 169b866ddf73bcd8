// Paints the game's pictures into a folder: pictures ASSETS. The build runs it.
#include <filesystem>
#include "app_icon.h"
#include "textures.h"

int main(int count, char** words) {
	if (count != 2) return 1;
	std::string folder = words[1];
	std::filesystem::create_directories(folder + "/textures");
	std::filesystem::create_directories(folder + "/ui");

	for (const Texture& texture : TEXTURES) {
		Canvas canvas(texture.side);
		texture.paint(canvas);
		canvas.brighten_to(texture.bright);
		std::string path = folder + "/textures/" + texture.name;
		canvas.save(path + ".png");
		canvas.save_slopes(path + "_n.png", texture.steep);
		canvas.save_roughness(path + "_r.png");
	}
	save_app_icon(folder + "/ui/appicon.png");
}
