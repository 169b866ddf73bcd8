#include "net/server_slots.h"

#include "core/text.h"

#include <algorithm>

namespace {

constexpr const char* NAMES[ServerSlots::COUNT] = {"두룽", "오독", "융합", "호구", "먹튀", "눈물", "대박", "폭망", "야근", "전설"};

struct Crowd {
	int         from;
	const char* word;
	Colour      colour;
};
constexpr Crowd CROWDS[] = {
	{30, "꽉 참", {1.0, 0.45, 0.45}},
	{21, "북적북적", {1.0, 0.8, 0.4}},
	{9, "적당해", {0.55, 1.0, 0.65}},
	{0, "널널해", {0.55, 1.0, 0.65}},
};
const Crowd& crowd_of(int players) {
	return *std::find_if(std::begin(CROWDS), std::end(CROWDS) - 1, [&](const Crowd& crowd) { return players >= crowd.from; });
}

bool known(int slot) { return slot >= 0 && slot < ServerSlots::COUNT; }

}  // namespace

int ServerSlots::port_of(int slot) { return BASE_PORT + std::clamp(slot, 0, COUNT - 1); }
int ServerSlots::query_port_of(int slot) { return port_of(slot) + QUERY_OFFSET; }

std::string ServerSlots::ports_text() { return fill("%d~%d, %d~%d", port_of(0), port_of(COUNT - 1), query_port_of(0), query_port_of(COUNT - 1)); }

std::string ServerSlots::clean_name(std::string_view text) {
	std::string name = replace_all(replace_all(text, "|", ""), "\t", " ");
	return trim(cut(as_seen(one_line(name)), 0, NAME_MAX_LETTERS));
}

std::string ServerSlots::default_name_of(int slot) { return known(slot) ? fill("%s 서버", NAMES[slot]) : "이상한 서버"; }
std::string ServerSlots::slot_label(int slot) { return fill("%d번 서버", slot + 1); }

std::string ServerSlots::short_name_of(int slot, std::string_view custom) {
	if (!known(slot)) return "?";
	std::string name = clean_name(custom);
	return name.empty() ? default_name_of(slot) : name;
}

std::string ServerSlots::name_of(int slot, std::string_view custom) {
	return known(slot) ? fill("%d. %s", slot + 1, short_name_of(slot, custom)) : default_name_of(slot);
}

std::string ServerSlots::crowd_word(int players) { return crowd_of(players).word; }
Colour      ServerSlots::crowd_color(int players) { return crowd_of(players).colour; }

std::string ServerSlots::line_of(int slot, int players, bool open, std::string_view custom) {
	if (!open) return fill("%s   비어 있음 (내가 열고 이름도 정하기)", slot_label(slot));
	return fill("%s   %d / %d명 · %s", name_of(slot, custom), players, MAX_PLAYERS, crowd_word(players));
}
