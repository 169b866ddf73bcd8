// The player's photos: at most thirty JPEG files in the folder "photos". Nothing is kept in memory, so any thread may use
// this.
#pragma once
#include "core/safe_file.h"
#include "engine/scene/texture.h"

class Album {
public:
	static constexpr size_t MOST = 30;
	static constexpr int    LONG_SIDE = 1280, LONG_SIDE_LIGHT = 960;  // px

	explicit Album(const Folders& folders) : _folder(folders.in_user("photos")) {}

	std::vector<std::string> names() const;                             // the oldest first
	size_t                   count() const { return names().size(); }
	std::shared_ptr<Texture> load(const std::string& name) const;       // null when the file can't be read
	bool        erase(const std::string& name) const;
	// Saves a photo and returns its name, or "" when that failed. When the album is full, the oldest photo is deleted.
	std::string store(const Texture& picture, int64_t day, int long_side) const;

	static std::string next_name(const std::vector<std::string>& names, int64_t day);
	static std::string caption(const std::string& name, const std::string& place);  // a dry remark under the photo

private:
	std::string _folder;

	std::string path_of(const std::string& name) const { return _folder + "/" + name; }
};
