#include "screens/menu/album.h"

#include "../../temp_folder.h"
#include "core/random.h"
#include "engine/scene/photo.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

struct AlbumTest : testing::Test {
	TempFolder  folder;
	Album       album{Folders{folder.path, folder.path}};
	std::string photos = folder.path + "/photos/";

	static Texture picture(int width, int height) {
		Texture all(width, height);
		for (int y = 0; y < height; y++)
			for (int x = 0; x < width; x++) all.set(x, y, {x < width / 2 ? 0.9 : 0.1, 0.2, y < height / 2 ? 0.8 : 0.3});
		return all;
	}
	void age(const std::string& name, int hours) {
		std::filesystem::last_write_time(photos + name, std::filesystem::file_time_type::clock::now() - std::chrono::hours(hours));
	}
};

TEST_F(AlbumTest, keeps_a_shrunken_photo_and_shows_it_again) {
	std::string name = album.store(picture(1920, 1080), 123, 960);
	EXPECT_EQ(name, "photo_123_01.jpg");
	auto photo = album.load(name);
	ASSERT_TRUE(photo);
	EXPECT_EQ(photo->width, 960);
	EXPECT_EQ(photo->height, 540);
	EXPECT_NEAR(photo->get(100, 100).r, 0.9, 0.05);
	EXPECT_NEAR(photo->get(900, 500).b, 0.3, 0.05);
	EXPECT_EQ(album.load(album.store(picture(3, 900), 123, 960))->height, 900);

	EXPECT_TRUE(album.erase(name));
	EXPECT_FALSE(album.erase(name));
	EXPECT_FALSE(album.erase("../photos/photo_123_02.jpg"));
	EXPECT_EQ(album.store(picture(8, 8), 123, 960), "photo_123_01.jpg") << "a free number is used again";
}

TEST_F(AlbumTest, the_oldest_photos_make_room_whatever_they_are_called) {
	for (size_t i = 0; i < Album::MOST; i++) age(album.store(picture(8, 8), 200, 960), int(i) + 1);  // the photo that is stored first gets the latest time
	std::string newest = album.store(picture(8, 8), 99, 960);
	auto        names  = album.names();
	EXPECT_EQ(names.size(), Album::MOST);
	EXPECT_EQ(names.back(), newest);
	EXPECT_EQ(std::count(names.begin(), names.end(), "photo_200_30.jpg"), 0);
	EXPECT_EQ(std::count(names.begin(), names.end(), "photo_200_01.jpg"), 1);
}

TEST_F(AlbumTest, shrugs_off_what_else_lies_in_its_folder) {
	std::string whole = jpg_bytes(picture(64, 48), 0.8);
	ASSERT_TRUE(album.names().empty());
	std::filesystem::create_directories(photos);
	auto put = [&](const std::string& name, const std::string& bytes) { std::ofstream(photos + name, std::ios::binary) << bytes; };
	put("text.jpg", "사진이 아니다");
	put("nothing.jpg", "");
	put("notes.txt", whole);
	std::string huge = whole;  // this photo's header claims that it is 30,000 × 30,000 pixels large
	size_t      size = huge.find("\xFF\xC0") + 5;
	for (int i = 0; i < 4; i++) huge[size + size_t(i)] = char(i % 2 ? 0x30 : 0x75);
	put("huge.jpg", huge);
	EXPECT_EQ(album.names().size(), 3u);
	for (auto& name : album.names()) EXPECT_FALSE(album.load(name)) << name;
	EXPECT_FALSE(album.load("gone.jpg"));

	// Half of a photo, and photos with wrong bytes: the game must not crash.
	Random random(7);
	auto   pick = [&](size_t below) { return size_t(random.whole(0, int64_t(below) - 1)); };
	for (int i = 0; i < 400; i++) {
		std::string spoiled = i % 2 ? whole : whole.substr(0, 1 + pick(whole.size() - 1));
		for (int k = 0; k < 3; k++) {
			char& byte = spoiled[pick(spoiled.size())];
			byte       = char(pick(256));
		}
		if (auto photo = read_picture(spoiled)) {
			EXPECT_EQ(photo->rgba.size(), size_t(photo->width) * size_t(photo->height) * 4);
		}
	}
}

TEST_F(AlbumTest, says_the_same_of_the_same_photo) {
	std::string remark = Album::caption("photo_1_01.jpg", "");
	EXPECT_FALSE(remark.empty());
	EXPECT_EQ(Album::caption("photo_1_01.jpg", "토끼굴 안"), "토끼굴 안 — " + remark);
}
