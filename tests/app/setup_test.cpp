// What ./play does before the game can start (tools/setup.sh), here with something smaller to build.
#include "core/text.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <chrono>

TEST(Setup, builds_also_what_comes_from_the_future) {
	TempFolder folder;
	folder.put("CMakeLists.txt", R"(cmake_minimum_required(VERSION 3.20)
		project(story NONE)
		file(GLOB parts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/part_*)
		add_custom_command(OUTPUT story DEPENDS ${parts} COMMAND cat ${parts} > story)
		add_custom_target(read ALL DEPENDS story))");
	auto story = [&] {
		const std::string build = fill(R"(cd '%s' && bash -c ". '%s/tools/setup.sh' && configure build && ninja -C build" > log 2>&1)", folder.path, SOURCE_DIR);
		return std::system(build.c_str()) ? SafeFile::load(folder.in("log")) : SafeFile::load(folder.in("build/story"));
	};
	folder.put("part_1", "Once ");
	EXPECT_EQ(story(), "Once ");
	for (auto& file : std::filesystem::recursive_directory_iterator(folder.path)) last_write_time(file, std::filesystem::file_time_type::clock::now() + std::chrono::hours(9));
	folder.put("part_2", "upon a time");  // the clock is right again, and the game gets an update
	EXPECT_EQ(story(), "Once upon a time");
}
