// The hall of fame: one table with everybody whom this game knows. Also the short text in which servers tell each other
// who plays there.
#pragma once
#include "rules/character/character.h"

#include <optional>

namespace Ranking {

inline constexpr int SHOW = 10;        // rows before the player's own follows below
inline constexpr int ROSTER_MAX = 12;  // players that a server announces

struct Kind {
	const char *key, *label, *unit;
};
inline constexpr Kind KINDS[] = {{"level", "레벨", "Lv."}, {"gold", "돈", "골드"}, {"kills", "사냥", "마리"}, {"ach", "업적", "개"}};

struct Row {
	std::string name;
	int64_t     level = 1;
	std::optional<int64_t> gold, kills;  // when unknown, the table invents a number, always the same for the same name
	int64_t     ach = 0;                 // achievements reached
	bool        mine = false, online = false;  // a character of this device; in a game right now
	std::string server;                  // another server's short name
	int         rank = 0;                // from 1

	int64_t value(std::string_view kind) const;  // by level for a kind that doesn't exist
};

Row me_row(const Character& me, int64_t achievements);

// "이름:12:300:40:2;이름:…"
std::string      pack_roster(const std::vector<Row>& rows);
std::vector<Row> parse_roster(std::string_view text);

// When a name comes up several times, the first one counts: the player, their other characters, the room, then other
// servers.
std::vector<Row> board(std::string_view kind, const Row& me, const std::vector<Row>& slots = {}, const std::vector<Row>& peers = {},
                       const std::vector<Row>& others = {});
int         my_rank(const std::vector<Row>& rows);  // 0 when absent
std::string line_of(const Row& row, const Kind& kind);

}  // namespace Ranking
