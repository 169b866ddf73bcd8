// Guards the looks of a handful of models: what they cover of the picture, in any light. Needs a display.
#include <gtest/gtest.h>

#include "gallery.h"
#include "models/beings/human.h"
#include "models/beings/monster.h"
#include "stage.h"

TEST(Picture, shows_the_models_as_they_are_known) {
	Proving::Screen screen(256, 256);
	if (!screen) GTEST_SKIP() << "no display";
	struct { const char *what, *outline; } cases[] = {
		{"person", ""},
		{"rabbit", ""},
		{"spider", ""},
		{"dragon", ""},
	};
	Models        models;
	Gallery::Room room(models);
	for (auto [what, outline] : cases) {
		std::string now = room.outline(std::string(what) == "person" ? human(models, {.female = true}) : monster(models, what, {0.6, 0.4, 0.3}));
		int different = std::abs(int(now.size()) - int(std::string(outline).size()));
		for (size_t i = 0; i < now.size() && outline[i]; i++) different += now[i] != outline[i];
		EXPECT_LE(different, 8) << what << " looks like this now:\n" << now;
	}
}
