// Paints the game's pictures into a folder, and makes the view behind the title small enough to be sent:
// pictures ASSETS TITLE.png. The build runs it.
#include <filesystem>
#include "app_icon.h"
#include "textures.h"

int main(int count, char** words) {
	if (count != 3) return 1;
	std::string folder = words[1];
	std::filesystem::create_directories(folder + "/textures");
	std::filesystem::create_directories(folder + "/ui");

	for (const Texture& texture : TEXTURES) {
		Canvas canvas(texture.side);
		texture.paint(canvas);
		canvas.brighten_to(texture.bright);
		std::string path = folder + "/textures/" + texture.name;
		canvas.save(path + ".jpg");
		canvas.save_slopes(path + "_n.jpg", texture.steep);
		canvas.save_roughness(path + "_r.jpg");
	}
	shrink(words[2], folder + "/ui/title_bg.jpg");
	save_app_icon(folder + "/ui/appicon.png");
}
