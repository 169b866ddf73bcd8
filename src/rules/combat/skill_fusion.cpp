#include "rules/combat/skill_fusion.h"
#include <algorithm>
#include "core/geometry.h"
#include "core/stable_hash.h"

namespace {

struct Mood {
	std::string_view tag;
	std::initializer_list<const char*> words;
};
const Mood MODIFIER[] = {
	{"cheap", {"야비하게", "치사하게", "비겁하게"}},
	{"repeat", {"연속으로", "집요하게", "쉴 새 없이"}},
	{"heavy", {"세게", "있는 힘껏", "무식하게"}},
	{"emotion", {"짜증내며", "분노한 척", "울면서"}},
	{"defensive", {"막아도 아프지만", "버티면서", "두들겨 맞으며"}},
	{"flashy", {"멋있는 척", "폼나게", "괜히"}},
	{"fire", {"불타오르게", "뜨겁게"}},
	{"ice", {"차갑게", "얼어붙게"}},
	{"lightning", {"번개처럼 빠르고 짜릿하게"}},
};

struct Action { std::string_view tag; const char* word; };
constexpr Action ACTION[] = {{"slash", "베기"}, {"pierce", "찌르기"}, {"blunt", "때리기"}, {"shoot", "쏘기"},
                             {"heal", "치료하기"}, {"buff", "기합 넣기"}, {"move", "스텝"}, {"shout", "소리 지르기"}};

constexpr size_t LONG_NAME = 12;  // characters; a longer name makes the skill weaker
constexpr int EVOLVED_FOR_GOOD = 999999;

std::string fused_name(const std::vector<LearnedSkill>& materials) {
	std::vector<std::string> words;
	std::string action = "휘두르기";
	for (const LearnedSkill& skill : materials)
		for (const std::string& tag : skill.tags) {
			for (const Mood& mood : MODIFIER) {
				if (mood.tag != tag) continue;
				const std::string word = mood.words.begin()[StableHash::fnv(skill.id + tag) % static_cast<int64_t>(mood.words.size())];
				add_once(words, word);
			}
			for (const Action& row : ACTION)
				if (row.tag == tag) action = row.word;  // the last one counts
		}
	if (words.empty()) words.push_back("그냥");
	words.push_back(action);
	return join(words, " ");
}

int fused_power(const std::vector<LearnedSkill>& materials, const std::string& name) {
	int64_t sum = 0;
	for (const LearnedSkill& skill : materials) sum += skill.power;
	double total = std::trunc(static_cast<double>(sum) * (1 + 0.15 * static_cast<double>(materials.size() - 1)));
	const size_t characters = length(name);
	if (characters > LONG_NAME) total = std::trunc(total * std::max(0.6, 1 - 0.02 * static_cast<double>(characters - LONG_NAME)));
	return static_cast<int>(clamp(total, -1e9, 1e9));
}

}  // namespace

Result SkillFusion::validate(const std::vector<LearnedSkill>& materials) {
	if (materials.size() < MIN_MATERIALS) return refuse("융합에는 스킬이 최소 %d개 필요합니다.", MIN_MATERIALS);
	if (materials.size() > MAX_MATERIALS) return refuse("한 번에 %d개까지만 융합할 수 있습니다.", MAX_MATERIALS);
	std::vector<std::string> seen;
	for (const LearnedSkill& skill : materials) {
		if (skill.fused) return refuse("이미 융합된 스킬은 다시 융합할 수 없습니다.");
		if (!add_once(seen, skill.id)) return refuse("같은 스킬을 두 번 넣을 수 없습니다.");
	}
	return ok();
}

LearnedSkill SkillFusion::fuse(const std::vector<LearnedSkill>& materials) {
	LearnedSkill fused;
	if (!validate(materials)) return fused;
	fused.fused = true;
	fused.name = fused_name(materials);
	fused.power = fused_power(materials, fused.name);
	for (const LearnedSkill& skill : materials) {
		fused.materials.push_back(skill.id);
		for (const std::string& tag : skill.tags) add_once(fused.tags, tag);
	}
	std::vector<std::string> sorted = fused.materials;
	std::sort(sorted.begin(), sorted.end());
	fused.id = fill("fused_%d", StableHash::fnv(fill("%s|%s|%d", fused.name, join(sorted, "+"), fused.power)));
	fused.evolves_at = 100 + 50 * static_cast<int>(materials.size() - MIN_MATERIALS);
	return fused;
}

void SkillFusion::register_use(LearnedSkill& skill) {
	if (!skill.fused) return;
	if (skill.uses < INT32_MAX) ++skill.uses;
	if (skill.uses < skill.evolves_at || skill.evolved) return;
	const std::vector<std::string> words = split(skill.name, " ", false);
	if (words.size() > 1) skill.name = "진 " + words.back();
	skill.power = static_cast<int>(clamp(skill.power * 2.5, -1e9, 1e9));
	skill.evolved = true;
	skill.evolves_at = EVOLVED_FOR_GOOD;
}
