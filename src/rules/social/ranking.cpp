#include "rules/social/ranking.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>
#include <unordered_set>

namespace {

// Takes out characters that would break a server's answer.
std::string safe_name(std::string_view name) {
	std::string safe;
	for (char c : name)
		if (c != '|' && c != ';' && c != ':') safe += c;
	return trim(safe);
}

int64_t number(std::string_view text, int64_t least) {
	int64_t value = 0;
	return read_whole(trim(text), value) ? std::max(least, value) : least;
}

std::string_view medal(int rank) { return rank == 1 ? "★" : rank == 2 ? "☆" : rank == 3 ? "·" : "  "; }

std::string mark(const Ranking::Row& row) {
	if (row.mine && row.online) return " ← 나!";
	if (!row.server.empty()) return fill(row.server.ends_with("서버") ? " (%s)" : " (%s 서버)", row.server);
	return row.online ? " (같은 서버)" : row.mine ? " (내 캐릭터)" : "";
}

}  // namespace

int64_t Ranking::Row::value(std::string_view kind) const {
	return kind == "gold" ? gold.value_or(0) : kind == "kills" ? kills.value_or(0) : kind == "ach" ? ach : level;
}

Ranking::Row Ranking::me_row(const Character& me, int64_t achievements) {
	return {me.state.name.empty() ? "나" : me.state.name, me.state.level, me.wallet.gold, me.state.stat("kills"), std::max<int64_t>(0, achievements), true, true};
}

std::string Ranking::pack_roster(const std::vector<Row>& rows) {
	std::vector<std::string> packed;
	for (auto& row : rows) {
		if (packed.size() == ROSTER_MAX) break;
		const std::string name = safe_name(row.name);
		if (!name.empty()) packed.push_back(fill("%s:%d:%d:%d:%d", name, row.level, row.gold.value_or(0), row.kills.value_or(0), row.ach));
	}
	return join(packed, ";");
}

std::vector<Ranking::Row> Ranking::parse_roster(std::string_view text) {
	std::vector<Row> rows;
	for (auto& piece : split(text, ";", false)) {
		const auto part = split(piece, ":");
		if (part.size() < 5 || safe_name(part[0]).empty()) continue;
		rows.push_back({safe_name(part[0]), number(part[1], 1), number(part[2], 0), number(part[3], 0), number(part[4], 0)});
	}
	return rows;
}

std::vector<Ranking::Row> Ranking::board(std::string_view kind, const Row& me, const std::vector<Row>& slots, const std::vector<Row>& peers,
                                         const std::vector<Row>& others) {
	std::vector<Row>                     rows{me};
	std::unordered_set<std::string_view> names{me.name};
	auto add = [&](const std::vector<Row>& from, bool mine, bool online) {
		for (auto& one : from) {
			if (one.name.empty() || !names.insert(one.name).second) continue;
			Row row    = one;
			row.mine   = mine;
			row.online = online;
			const int64_t hash = StableHash::fnv(row.name);
			if (!row.gold) row.gold = hash % 300 * row.level;
			if (!row.kills) row.kills = hash / 11 % 20 * row.level;
			rows.push_back(std::move(row));
		}
	};
	add(slots, true, false);
	add(peers, false, true);
	add(others, false, true);

	std::sort(rows.begin(), rows.end(), [&](const Row& a, const Row& b) {
		const int64_t left = a.value(kind), right = b.value(kind);
		return left != right ? left > right : a.name < b.name;  // UTF-8 sorts by code point
	});
	for (size_t i = 0; i < rows.size(); i++) rows[i].rank = int(i) + 1;
	return rows;
}

int Ranking::my_rank(const std::vector<Row>& rows) {
	for (auto& row : rows)
		if (row.mine && row.online) return row.rank;
	return 0;
}

std::string Ranking::line_of(const Row& row, const Kind& kind) {
	const bool level = std::string_view(kind.key) == "level";
	const std::string value = level ? fill("Lv.%d", row.level) : fill("%d%s", row.value(kind.key), kind.unit);
	return fill("%2d등 %s %s   %s%s", row.rank, medal(row.rank), row.name.empty() ? "?" : row.name, value, mark(row));
}
