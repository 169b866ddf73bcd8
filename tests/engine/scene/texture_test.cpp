#include "engine/scene/texture.h"

#include <gtest/gtest.h>

TEST(Picture, comes_back_from_its_file_and_is_refused_when_broken) {
	Texture flag(3, 2);
	flag.set(0, 0, {1, 0, 0});
	flag.set(2, 1, {0, 1, 0, 0.2});
	std::string file = png_bytes(flag);
	auto        back = read_picture(file);
	ASSERT_TRUE(back);
	EXPECT_EQ(back->width, 3);
	EXPECT_EQ(back->rgba, flag.rgba);

	std::string scaled = file;
	scaled[16] = '\x7f';  // now the file claims to be two thousand million pixels wide
	constexpr char NO_PIXELS[] = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\2\0\0\0\2\b\b\0\0\0\0*\0\0\0\0\0\0\0IDAT\x13";
	const std::string broken[] = {"", "GIF89a", file.substr(0, 20), file.substr(0, file.size() / 2), scaled, std::string(NO_PIXELS, sizeof NO_PIXELS - 1)};
	for (auto& bytes : broken) {
		std::string problem;
		EXPECT_FALSE(read_picture(bytes, &problem)) << bytes.size();
		EXPECT_NE(problem, "") << bytes.size();
	}
}
