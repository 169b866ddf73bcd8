#include "engine/text/font.h"

#include "core/hangul.h"
#include "core/safe_file.h"
#include "engine/text/pixel_font.h"
#include "engine/text/plain_letters.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// The game's own font or, when the build couldn't get that, one of this system's. The tests hold for any font.
Font font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};

}  // namespace

TEST(Font, wraps_at_blanks_and_cuts_only_words_that_are_too_long) {
	double em = font.advance(U'가', 20);
	struct { std::string text; double letters; std::vector<std::string_view> lines; } cases[] = {
		{"가나 다라 마바", 2.5, {"가나", "다라", "마바"}},
		{"가나 다라 마바", 99, {"가나 다라 마바"}},
		{"가나다라마바사", 3.2, {"가나다", "라마바", "사"}},
		{"가\n\n나", 9, {"가", "", "나"}},
		{"가나 다라마바", 3.2, {"가나", "다라마", "바"}},
		{"가나 · 다라", 3.6, {"가나", "다라"}},
		{"가", 0.1, {"가"}},
		{"", 5, {""}},
	};
	std::vector<std::string_view> lines;
	for (auto& c : cases) {
		font.wrap(c.text, 20, c.letters * em, lines);
		EXPECT_EQ(lines, c.lines) << c.text;
	}
}

TEST(Font, an_outline_grows_the_letter_on_all_sides) {
	Glyph plain = font.glyph('A', 24), wide = font.glyph('A', 24, 6);
	EXPECT_EQ(wide.width, plain.width + 6);
	EXPECT_EQ(wide.left, plain.left - 3);
	EXPECT_EQ(wide.top, plain.top - 3);
}

TEST(Font, the_sheet_starts_anew_when_it_is_full) {
	Font own{""};
	for (int size = 20; own.sheet().dropped == 0 && size < 400; size++)
		for (char32_t letter = 'A'; letter <= 'Z'; letter++) own.glyph(letter, size, 16);
	ASSERT_GT(own.sheet().dropped, 0);
	Glyph again = own.glyph('A', 20);
	EXPECT_GT(again.width, 0);
	EXPECT_LE(again.y + again.height, own.sheet().height);
}

TEST(PixelFont, reads_letters_until_one_is_broken) {
	const std::string path  = testing::TempDir() + "letters.bdf";
	const std::string whole = "STARTFONT 2.1\n"
	                          "ENCODING 54620\nDWIDTH 12 0\nBBX 0 0 0 0\nBITMAP\nENDCHAR\n"
	                          "ENCODING 65\nDWIDTH 10 0\nBBX 9 2 1 -1\nBITMAP\n8080\nfF00\nENDCHAR\n";
	ASSERT_TRUE(SafeFile::store(path, whole + "ENCODING 66\nBBX 9 2 0 0\nBITMAP\n80"));
	PixelFont font;
	ASSERT_TRUE(font.open(path));
	EXPECT_EQ(font.size(), 12);
	EXPECT_FALSE(font.find('B'));
	ASSERT_TRUE(font.find('A'));
	EXPECT_EQ(font.find('A')->advance, 10);

	const Stencil letter = font.draw(*font.find('A'));
	std::string   seen;
	for (int y = 0; y < letter.height; y++)
		for (int x = 0; x < letter.width; x++) seen += letter.inked(x, y) ? '#' : '.';
	EXPECT_EQ(seen, "#.......#"
	                "########.");
	EXPECT_EQ(letter.left, 1);
	EXPECT_EQ(letter.top, -1);  // one row above the baseline, one below
	SafeFile::remove(path);
}

TEST(PlainLetters, tell_every_syllable_from_every_other) {
	std::set<std::vector<double>> known;
	for (char32_t letter = Hangul::BASE; letter <= Hangul::LAST; letter++) {
		std::vector<double> places;
		for (const Stroke& s : plain_letter(letter)) places.insert(places.end(), {s.from.x, s.from.y, s.to.x, s.to.y});
		ASSERT_GE(places.size(), 8u);
		EXPECT_LT(*std::max_element(places.begin(), places.end()), 1.0);
		known.insert(places);
	}
	EXPECT_EQ(known.size(), 11172u);
}
