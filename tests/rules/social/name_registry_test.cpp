#include "rules/social/name_registry.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(NameRegistry, judges_names_by_their_plain_form) {
	std::vector<std::string> taken = {"Hero", "홍 길동"};
	struct { std::string name, reason; } cases[] = {
		{"   ", "이름은 비워 둘 수 없네. 한 글자라도 적게."},
		{"가나다라마바사아자차카타파/", "그건 이름이 아니라 문단이야. 12글자까지."},
		{"가나다라마바 사아자 차카타", ""},
		{"a/b", "이상한 글자가 섞였네."},
		{"관 리 자", "그건 이미 쓰는 사람이 있네. 나야."},
		{"ADMIN", "그건 이미 쓰는 사람이 있네. 나야."},
		{"he ro", "이미 있는 이름일세. 다른 걸로 하게."},
		{"홍길동2", ""},
		{"\u3164", "이름은 비워 둘 수 없네. 한 글자라도 적게."},  // a letter that nobody sees
		{"He\u200bro", "이미 있는 이름일세. 다른 걸로 하게."},
	};
	for (auto& [name, reason] : cases) EXPECT_EQ(NameRegistry::validate(name, taken).reason, reason) << name;
	EXPECT_EQ(NameRegistry::validate(" 하트\u2764\ufe0f", taken).name, "하트\u2764");  // as others see it
}

TEST(NameRegistry, suggests_a_name_that_passes) {
	struct { std::string name, suggestion; } cases[] = {
		{"hero", "hero2"}, {"<>", "모험가"}, {"가나다라마바사아자차카타파하거", "가나다라마바사아자차"}, {" 새 이름 ", "새 이름"},
		{"가나다라마바사아자 차카타파하", "가나다라마바사아자"}};
	for (auto& [name, suggestion] : cases) EXPECT_EQ(NameRegistry::suggest(name, {"Hero"}), suggestion);
}

TEST(NameRegistry, remembers_names_until_they_are_released) {
	std::string folder = std::filesystem::temp_directory_path() / "morakan_names";
	std::filesystem::remove_all(folder);
	std::filesystem::create_directories(folder);
	Folders folders{"", folder};
	{
		NameRegistry registry(folders);
		EXPECT_TRUE(registry.register_name(" 두룽 "));
		EXPECT_FALSE(registry.register_name("두 룽"));
		registry.register_name("Rose");
	}
	NameRegistry registry(folders);
	EXPECT_EQ(registry.names(), (std::vector<std::string>{"두룽", "Rose"}));
	EXPECT_TRUE(registry.release("ROSE"));
	EXPECT_FALSE(registry.release("ROSE"));
	std::filesystem::remove_all(folder);
}
