// A user folder for one test, gone afterwards.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include "core/safe_file.h"

struct TempFolder {
	std::string path;

	TempFolder() {
		std::string name = (std::filesystem::temp_directory_path() / "morakan_XXXXXX").string();
		path = mkdtemp(name.data());
	}
	~TempFolder() {
		std::error_code ignored;
		std::filesystem::remove_all(path, ignored);
	}
	TempFolder(const TempFolder&) = delete;

	std::string in(const std::string& name) const { return path + "/" + name; }
	void put(const std::string& name, const std::string& text) const {
		SafeFile::make_folder(std::filesystem::path(in(name)).parent_path().string());
		std::ofstream(in(name)) << text;
	}
	void put_empty_tables() const {
		for (const char* kind : {"items", "monsters", "quests", "skills", "jobs", "recipes", "wanderers", "guide", "zones", "npcs", "dungeons", "achievements"})
			put("packaged/data/" + std::string(kind) + ".json", "[]");
		put("packaged/data/schema.json", "{}");
	}
	Folders folders() const { return {path + "/packaged", path}; }
};
