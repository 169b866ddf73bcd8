#include "net/peers.h"

#include "core/random.h"
#include "net/bounds.h"
#include "rules/player/titles.h"

#include <algorithm>

namespace {

struct Letters { char32_t from, to; };

// Letters that nobody sees, or that reverse the direction of a line. Somebody could add one to another player's name, and both
// names would look the same.
constexpr Letters UNSEEN[] = {
	{0x0000, 0x001f}, {0x007f, 0x009f}, {0x00ad, 0x00ad}, {0x034f, 0x034f}, {0x061c, 0x061c}, {0x17b4, 0x17b5}, {0x180b, 0x180f},
	{0x200b, 0x200f}, {0x2028, 0x202e}, {0x2060, 0x206f}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xe0000, 0xe0fff},
	{0x115f, 0x1160}, {0x3164, 0x3164}, {0xffa0, 0xffa0},  // the fillers of Hangul
};
constexpr Letters BLANKS[] = {{0x00a0, 0x00a0}, {0x2000, 0x200a}, {0x202f, 0x202f}, {0x205f, 0x205f}, {0x2800, 0x2800}, {0x3000, 0x3000}};

std::string as_seen(std::string_view name) {
	const auto among = [](auto& ranges, char32_t letter) {
		return std::any_of(std::begin(ranges), std::end(ranges), [letter](auto& range) { return letter >= range.from && letter <= range.to; });
	};
	std::vector<char32_t> letters = characters(name);
	std::erase_if(letters, [&](char32_t letter) { return among(UNSEEN, letter); });
	std::replace_if(letters.begin(), letters.end(), [&](char32_t letter) { return among(BLANKS, letter); }, U' ');
	return from_characters(letters);
}

}  // namespace

void Score::tidy() {
	constexpr int64_t PLENTY = 1'000'000'000'000'000;
	level        = std::clamp(level, 1, 999);
	gold         = std::clamp<int64_t>(gold, 0, PLENTY);
	kills        = std::clamp<int64_t>(kills, 0, PLENTY);
	achievements = std::clamp<int64_t>(achievements, 0, 10'000);
}

void Hello::tidy() {
	name  = short_text(as_seen(name), MAX_OWN_NAME);
	job   = short_text(job, 24);
	guild = short_text(guild, MAX_NAME);
	title = Titles::sanitize(title);
	look.tidy();
	score.tidy();
}

bool Hello::same_looks(const Hello& other) const {
	return name == other.name && job == other.job && guild == other.guild && title == other.title && look == other.look && score.level == other.score.level;
}

void Peer::take(const Snapshot& news) {
	from  = now.at;
	now   = news;
	glide = quiet = 0;
}

// A player keeps the name that they came with until they leave the room, even if they rename their character.
void Peer::introduce(const Hello& hello) {
	job   = hello.job;
	guild = hello.guild;
	title = hello.title;
	look  = hello.look;
	score = hello.score;
}

std::string Peers::unique_name(std::string_view wanted, const std::vector<std::string>& taken) {
	std::string name = trim(wanted);
	if (name.empty()) name = "이름없음";
	if (!holds(taken, name)) return name;
	for (int i = 2; i <= 99; i++)
		if (std::string other = name + std::to_string(i); !holds(taken, other)) return other;
	return name + std::to_string(Random(unpredictable_seed()).whole(1000, 9999));
}
