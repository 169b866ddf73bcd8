/*
 * Turns a picture typed as 32 rows of letters into a PNG of 256 × 256 pixels with transparency.
 * The letter under each pixel is looked up in the ink table, and its four bytes go into one
 * buffer, row by row from the top, which save_png then writes. Table and rows have to agree, since
 * the lookup reports nothing.
 */
#include "app_icon.h"
#include <string_view>
#include "canvas.h"

namespace {

struct Ink {
	char    letter;
	uint8_t r, g, b, a;
};

// Each letter may stand here only once: a second entry would match too and add four more bytes for
// the same pixel.
constexpr Ink INKS[] = {
	{' ', 0, 0, 0, 0},
	{'#', 58, 44, 40, 255},     // outline
	{'g', 124, 184, 92, 255},   // meadow
	{'G', 92, 148, 72, 255},
	{'w', 250, 244, 230, 255},  // fur
	{'s', 222, 206, 184, 255},  // its shade
	{'p', 240, 160, 168, 255},  // ears and nose
	{'b', 150, 104, 62, 255},   // club
	{'B', 186, 136, 84, 255},
	{'r', 206, 70, 60, 255},    // eyes
};

constexpr std::string_view ROWS[32] = {
	"        gggggggggggggggg        ",
	"     gggg####gggg####ggggggg    ",
	"   ggggg#wwws#gg#swww#gggggggg  ",
	"  gggggg#wpps#gg#sppw#g#####ggg ",
	"  gggggg#wpps#gg#sppw##BBBBb#gg ",
	" ggggggg#wpps#gg#sppw#BBBBBbb#gg",
	" ggggggg#wpps#gg#sppw#BBbBBbb#gg",
	"gggggggg#wpps#gg#sppw#BBBBBbb#gg",
	"gggggggg#wpps#gg#sppw#BBBbbb#ggg",
	"ggggggggg#wpps##sppw##BBBbb#gggg",
	"ggggggggg#wwwwwwwwww##BBbb#ggggg",
	"ggggggg##wwwwwwwwwwwws##b#gggggg",
	"gggggg#wwwwwwwwwwwwwwws##ggggggg",
	"ggggg#wwwwwwwwwwwwwwwwws#ggggggg",
	"ggggg#ww##wwwwwwwww##wws#ggggggg",
	"gggg#wwww###wwwww###wwwws#gggggg",
	"gggg#wwwww###www###wwwwws#gggggg",
	"gggg#wwwwww#rwwwr#wwwwwws#gggggg",
	"gggg#wwwwww#rwwwr#wwwwwws#gggggg",
	"gggg#wwwwwww#www#wwwwwwws#gggggg",
	"gggg#wppwwwwwwpwwwwwwppws#gggggg",
	"gggg#wppwwwwwpppwwwwwppws#gggggg",
	"ggggg#wwwwwwwwpwwwwwwwws#ggggggg",
	"ggggg#wwwwww###w###wwwws#ggggggg",
	"GGGGGG#wwwwwwwwwwwwwwws#GGGGGGGG",
	"GGGGGGG##wwwwwwwwwwws##GGGGGGGGG",
	" GGGGGGG#############GGGGGGGGGG ",
	" GGGGGG#wwwws#sss#wwwws#GGGGGGG ",
	"  GGGGG#wwwws#sss#wwwws#GGGGGG  ",
	"   GGGGG#####GGGGG#####GGGGGG   ",
	"     GGGGGGGGGGGGGGGGGGGGGG     ",
	"        GGGGGGGGGGGGGGGG        ",
};

constexpr int ZOOM = 8;

}  // namespace

void save_app_icon(const std::string& path) {
	std::vector<uint8_t> bytes;
	// At x 75, y 20 the divisions give column 9 of row 2, a w, so 250, 244, 230, 255 are added. A
	// letter without an ink would add nothing and shift all later pixels.
	for (int y = 0; y < 32 * ZOOM; y++)
		for (int x = 0; x < 32 * ZOOM; x++)
			for (const Ink& ink : INKS)
				if (ink.letter == ROWS[y / ZOOM][x / ZOOM]) bytes.insert(bytes.end(), {ink.r, ink.g, ink.b, ink.a});
	save_png(path, 32 * ZOOM, 32 * ZOOM, bytes, 4);
}
