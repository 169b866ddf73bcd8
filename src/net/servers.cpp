#include "net/servers.h"

#include "core/text.h"
#include "net/lan_addresses.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"

#include <algorithm>

static constexpr size_t LONGEST_ANSWER = 2000;  // bytes of an answer
static constexpr int    MAX_A_FRAME = 200;   // letters; a flood must not hold up the game

// ---- what travels

std::string Servers::pack(const Answer& answer) {
	return fill("%s|%d|%d|%s|%s", ANSWER, answer.slot, answer.players, answer.roster, ServerSlots::clean_name(answer.name));
}

std::optional<Servers::Answer> Servers::read(std::string_view text) {
	if (text.size() > LONGEST_ANSWER || !valid_utf8(text)) return {};
	auto    parts = split(text, "|");
	int64_t slot = 0, players = 0;
	if (parts.size() < 3 || parts[0] != ANSWER || !read_whole(parts[1], slot) || slot < 0 || slot >= ServerSlots::COUNT) return {};
	read_whole(parts[2], players);
	parts.resize(5);
	return Answer{int(slot), int(std::clamp<int64_t>(players, 0, ServerSlots::MAX_PLAYERS)), one_line(parts[3]), ServerSlots::clean_name(parts[4])};
}

// Only machines of the local network get an answer. It is much longer than the question: a stranger on the internet could
// use us to flood a third machine.
bool Servers::near(std::string_view ip) { return ip.starts_with("127.") || LanAddresses::is_lan_ip(ip); }

// ---- our own server

std::string Servers::roster() const {
	std::vector<Ranking::Row> rows;
	if (!_game.player.state.name.empty()) rows.push_back(Ranking::me_row(_game.player, _game.codex.done_count()));  // on the title screen the player has no character yet
	for (auto& peer : _net.peers)
		rows.push_back({.name = peer.name, .level = peer.score.level, .gold = peer.score.gold, .kills = peer.score.kills, .ach = peer.score.achievements});
	return Ranking::pack_roster(rows);
}

void Servers::watch_room() {
	const int slot = _net.role() == Net::Host ? _net.server() : -1;
	if (slot == _beacon_slot) return;
	_beacon_slot = slot;
	_beacon.reset();
	if (slot >= 0) _beacon = _doors.datagrams(ServerSlots::query_port_of(slot));
}

void Servers::answer_questions() {
	for (int i = 0; _beacon && i < MAX_A_FRAME; i++) {
		auto letter = _beacon->next();
		if (!letter) return;
		if (letter->text == ASK && near(letter->host)) _beacon->send(letter->host, letter->port, pack({_beacon_slot, _net.player_count(), roster(), _net.server_title()}));
	}
}

// ---- the others'

bool Servers::can_browse() const { return !_doors.browser() && !_net.my_addresses().empty(); }

void Servers::start_browsing() {
	if (_doors.browser()) return;
	if (!_asker) _asker = _doors.datagrams(0);
	_seen.clear();
	_scan.clear();
	_scanned = false;
	_quiet   = 0;
	ask_all();
}

void Servers::ask_all() {
	_ask_wait = ASK_EVERY;
	std::vector<std::string> targets{"255.255.255.255", "127.0.0.1"};
	for (auto& mine : _net.my_addresses()) add_once(targets, mine.substr(0, mine.rfind('.')) + ".255");
	for (auto& target : targets)
		for (int slot = 0; _asker && slot < ServerSlots::COUNT; slot++) _asker->send(target, ServerSlots::query_port_of(slot), ASK);  // some can't be reached: the others can
}

bool Servers::hear_answers() {
	bool news = false;
	for (int i = 0; i < MAX_A_FRAME; i++) {
		auto letter = _asker->next();
		if (!letter) break;
		auto answer = near(letter->host) ? read(letter->text) : std::nullopt;
		if (!answer) continue;
		_seen[answer->slot] = {std::move(*answer), letter->host, 0};
		_quiet = 0;
		news   = true;
	}
	return news;
}

bool Servers::grow_old(double seconds) {
	for (auto& [slot, server] : _seen) server.age += seconds;
	return std::erase_if(_seen, [](auto& entry) { return entry.second.age > FRESH; }) > 0;
}

// Some networks don't deliver messages to everybody at once. There every address is asked by itself.
void Servers::begin_scan() {
	_scanned = true;
	std::vector<std::string> networks;
	const auto mine = _net.my_addresses();
	for (auto& own : mine)
		if (std::string network = own.substr(0, own.rfind('.') + 1); add_once(networks, network))
			for (int host = 254; host > 0; host--)
				for (int slot = ServerSlots::COUNT; slot-- > 0;)
					if (std::string ip = fill("%s%d", network, host); !holds(mine, ip)) _scan.push_back({ip, ServerSlots::query_port_of(slot)});
}

void Servers::scan() {
	if (!_seen.empty()) _scan.clear();
	for (int i = 0; i < SCAN_PER_FRAME && !_scan.empty(); i++) {
		_asker->send(_scan.back().host, _scan.back().port, ASK);
		_scan.pop_back();
	}
}

void Servers::tick(double seconds) {
	watch_room();
	answer_questions();
	if (!_asker) return;
	bool news = hear_answers();
	news |= grow_old(seconds);
	if ((_ask_wait -= seconds) <= 0) ask_all();
	if (_seen.empty() && (_quiet += seconds) >= SCAN_AFTER && !_scanned) begin_scan();
	scan();
	if (news) list_changed();
}

std::vector<Ranking::Row> Servers::others_rows() const {
	std::vector<Ranking::Row> others;
	for (auto& [slot, server] : _seen) {
		if (slot == _net.server()) continue;
		for (Ranking::Row& row : Ranking::parse_roster(server.roster)) {
			row.name   = cut(row.name, 0, MAX_NAME);
			row.server = ServerSlots::short_name_of(slot, server.name);
			others.push_back(std::move(row));
		}
	}
	return others;
}

std::vector<Servers::Row> Servers::rows() const {
	std::vector<Row> rows;
	for (int slot = 0; slot < ServerSlots::COUNT; slot++) {
		Row row{.slot = slot};
		if (auto found = _seen.find(slot); found != _seen.end()) {
			const Seen& server = found->second;
			row = {slot, server.players, true, ServerSlots::is_full(server.players), server.host, server.name, ""};
		}
		row.text = ServerSlots::line_of(slot, row.players, row.open, row.name);
		rows.push_back(std::move(row));
	}
	return rows;
}
