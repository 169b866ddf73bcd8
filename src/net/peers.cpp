#include "net/peers.h"

#include "core/random.h"
#include "net/bounds.h"
#include "rules/player/titles.h"

#include <algorithm>

std::string plain_name(std::string_view name) {
	std::string out;
	for (size_t at = 0; at < name.size();) {
		const uint8_t lead = uint8_t(name[at]);
		const size_t  size = std::min<size_t>(lead < 0x80 ? 1 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4, name.size() - at);
		uint32_t code = size == 1 ? lead : lead & (0xff >> (size + 1));
		for (size_t i = 1; i < size; i++) code = code << 6 | (uint8_t(name[at + i]) & 0x3f);
		const bool blank  = code == 0xa0 || (code >= 0x2000 && code <= 0x200a) || code == 0x202f || code == 0x205f || code == 0x3000;
		const bool unseen = code < 0x20 || (code >= 0x7f && code < 0xa0) || code == 0xad || code == 0x34f || code == 0x61c || (code >= 0x115f && code <= 0x1160) || (code >= 0x17b4 && code <= 0x17b5) ||
		                    (code >= 0x180b && code <= 0x180f) || (code >= 0x200b && code <= 0x200f) || (code >= 0x2028 && code <= 0x202e) || (code >= 0x2060 && code <= 0x206f) || code == 0x2800 ||
		                    code == 0x3164 || (code >= 0xfe00 && code <= 0xfe0f) || code == 0xfeff || code == 0xffa0 || code >= 0xe0000;
		if (blank) out += ' ';
		else if (!unseen) out += name.substr(at, size);
		at += size;
	}
	return out;
}

void Score::tidy() {
	constexpr int64_t PLENTY = 1'000'000'000'000'000;
	level        = std::clamp(level, 1, 999);
	gold         = std::clamp<int64_t>(gold, 0, PLENTY);
	kills        = std::clamp<int64_t>(kills, 0, PLENTY);
	achievements = std::clamp<int64_t>(achievements, 0, 10'000);
}

void Hello::tidy() {
	name  = short_text(plain_name(name), MAX_OWN_NAME);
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

// Names are given once: whoever renames keeps the old one until they leave.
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
