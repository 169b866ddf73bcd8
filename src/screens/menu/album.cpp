#include "screens/menu/album.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/photo.h"

#include <algorithm>
#include <filesystem>
#include <tuple>

namespace fs = std::filesystem;

namespace {

constexpr double    QUALITY = 0.82;
constexpr uintmax_t LARGEST = 20'000'000;  // bytes; a larger file in the folder is no photo of ours

constexpr const char* CAPTIONS[] = {
	"여기서 찍으라고 해서 찍었다", "잘 나온 것 같은데", "이때가 좋았지", "무슨 일이 있었는지는 기억이 안 난다", "자랑하려고 찍었다", "손가락이 나왔다", "뒤에 누가 지나갔다",
};

}  // namespace

// Sorted by the time at which the photos were taken, not by name: numbers of deleted photos are used again.
std::vector<std::string> Album::names() const {
	struct Photo {
		fs::file_time_type taken;
		std::string        name;
		bool operator<(const Photo& other) const { return std::tie(taken, name) < std::tie(other.taken, other.name); }
	};
	std::vector<Photo> photos;
	for (auto& name : SafeFile::names_in(_folder)) {
		std::error_code gone;
		if (name.ends_with(".jpg")) photos.push_back({fs::last_write_time(path_of(name), gone), name});
	}
	std::sort(photos.begin(), photos.end());
	std::vector<std::string> names;
	for (auto& photo : photos) names.push_back(std::move(photo.name));
	return names;
}

std::shared_ptr<Texture> Album::load(const std::string& name) const {
	std::error_code gone;
	uintmax_t       size = fs::file_size(path_of(name), gone);
	if (gone || size > LARGEST) return nullptr;
	auto picture = load_picture(path_of(name));
	if (picture) picture->mipmaps = picture->repeats = false;
	return picture;
}

bool Album::erase(const std::string& name) const {
	auto all = names();
	return std::find(all.begin(), all.end(), name) != all.end() && SafeFile::remove(path_of(name));
}

std::string Album::store(const Texture& picture, int64_t day, int long_side) const {
	if (picture.width <= 0 || picture.height <= 0 || !SafeFile::make_folder(_folder)) return "";
	double      share = std::min(1.0, double(long_side) / std::max(picture.width, picture.height));
	auto        side  = [&](int pixels) { return std::max(1, int(std::lround(pixels * share))); };
	std::string name  = next_name(names(), day);
	if (!SafeFile::store(path_of(name), jpg_bytes(share < 1 ? shrunk(picture, side(picture.width), side(picture.height)) : picture, QUALITY))) return "";

	auto all = names();
	std::erase(all, name);  // the new photo is never deleted, whatever the computer's clock says
	for (size_t i = 0; i + MOST <= all.size(); i++) SafeFile::remove(path_of(all[i]));
	return name;
}

std::string Album::next_name(const std::vector<std::string>& names, int64_t day) {
	for (int number = 1;; number++) {
		std::string name = fill("photo_%d_%02d.jpg", day, number);
		if (std::find(names.begin(), names.end(), name) == names.end()) return name;
	}
}

std::string Album::caption(const std::string& name, const std::string& place) {
	const char* remark = CAPTIONS[size_t(StableHash::fnv(name)) % std::size(CAPTIONS)];
	return place.empty() ? remark : place + " — " + remark;
}
