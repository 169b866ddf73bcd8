// The player's photos: JPEG files in the folder "photos", thirty at most. The folder is the album, nothing else is kept,
// so that any thread may ask.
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
	std::shared_ptr<Texture> load(const std::string& name) const;       // null when it can't be read
	bool        erase(const std::string& name) const;
	// Its name, "" when it could not be kept. The oldest make room for it.
	std::string store(const Texture& picture, int64_t day, int long_side) const;

	static std::string next_name(const std::vector<std::string>& names, int64_t day);
	static std::string caption(const std::string& name, const std::string& place);  // a remark nobody asked for

private:
	std::string _folder;

	std::string path_of(const std::string& name) const { return _folder + "/" + name; }
};
