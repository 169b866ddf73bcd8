#include "net/peers.h"

#include "core/random.h"
#include "net/bounds.h"
#include "rules/player/titles.h"

#include <algorithm>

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
