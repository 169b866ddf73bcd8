#include "screens/menu/windows.h"

#include "engine/input/event.h"

namespace {

// In the order in which the menu shows them. Windows with Key::None can only be opened from the menu.
constexpr WindowEntry ENTRIES[] = {
	{"가방",     "bag",    "물건 보고 끼기",     Key::I,    bag_window},
	{"기술",     "skill",  "배운 기술 보기",     Key::K,    skills_window},
	{"지도",     "map",    "세상 어디쯤인지",    Key::M,    map_window},
	{"순간이동", "warp",   "가 본 곳으로 쓱",    Key::H,    warp_window},
	{"도감",     "codex",  "모은 것 자랑하기",   Key::X,    codex_window},
	{"할 일",    "quest",  "뭘 하면 좋을까",     Key::None, tasks_window},
	{"강화",     "upgrade", "더 세게 두드리기",  Key::F4,   upgrade_window},
	{"룰렛",     "roulette", "하루 한 번 공짜",   Key::F2,   roulette_window},
	{"전직",     "job",    "새 직업 고르기",     Key::J,    job_window},
	{"펫",       "pet",    "데리고 다닐 친구",   Key::F3,   pets_window},
	{"같이 놀기", "party", "친구 만나고 함께하기", Key::None, company_window},
	{"길드",     "guild",  "친구들과 한패",       Key::L,    guild_window},
	{"사진첩",   "album",  "찍은 사진 넘겨 보기", Key::None, album_window},
	{"편의기능", "util",   "여러 가지 도움말",   Key::U,    convenience_window},
	{"설정",     "option", "소리·그림·저장",     Key::None, settings_window},
};

}  // namespace

std::span<const WindowEntry> window_entries() { return ENTRIES; }
