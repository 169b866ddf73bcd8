#include "world/social/monster_sync.h"

#include "actors/effects/effects.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "net/net.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/player/player.h"
#include "rules/social/party.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr double BYSTANDER  = 0.05;  // of a reward, for a host who only stands by
constexpr double UNTOLD     = 2;     // s after which a copy that nobody tells of hides,
constexpr double UNTOLD_BY  = 50;    // m from the player; farther away it needn't be told of
constexpr double QUIET      = 1.5;   // s: the host's line has paused, and says nothing about anything
constexpr double LATE       = 5;     // s that a death may come later than the last blow that counts
constexpr double STRUCK_BY  = 40;    // m: as far as any of them reaches, and a slow line's worth of running

}  // namespace

MonsterSync::MonsterSync(Stage& stage) : _stage(stage) {
	Calls& calls = _stage.net.calls;
	calls.mob_hit.heard.connect(*this, [this](PeerId from, std::string key, int64_t damage) { strike(from, key, damage); });
	calls.herd.heard.connect(*this, [this](PeerId, int64_t number, Herd herd) { follow(number, herd); });
	calls.mob_dead.heard.connect(*this, [this](PeerId, int64_t number, std::string key, std::string kind) { fall(number, key, kind); });
	calls.mob_award.heard.connect(*this, [this](PeerId, std::string kind, double mult, int64_t sharers) { take_award(kind, mult, int(sharers)); });
	calls.mob_smack.heard.connect(*this, [this](PeerId, int64_t damage, std::string key) { take_blow(damage, key); });
	_stage.fights.kills.share_out = [this](const MonsterBody& fallen, const Kills::Helpers& helpers) { return share_out(fallen, helpers); };
}

void MonsterSync::tick(double dt) {
	if (_stage.monsters.copied()) hide_untold(dt);
	if (_stage.net.role() != Net::Host || _stage.net.peers.empty() || (_wait -= dt) > 0) return;
	_wait = EVERY;
	tell_herds();
}

Node* MonsterSync::body_of(PeerId who) const {
	if (who == _stage.net.me()) return &_stage.body;
	for (Node* other : _stage.scene.group("remote_player"))
		if (PeerId(other->number("peer")) == who) return other;
	return nullptr;
}

// ---- the host

HerdRow MonsterSync::row_of(const MonsterBody& monster) const {
	HerdRow row{.at = monster.world_at(), .yaw = monster.turn().y, .hp = monster.hp, .hp_max = monster.hp_max, .rare = monster.rare()};
	const MonsterBody::Intent intent = monster.intent();
	row.tell = intent.left;
	row.kind = int(intent.kind);
	if (intent.whom) row.whom = intent.whom == &_stage.body ? HOST : PeerId(intent.whom->number("peer"));
	return row;
}

// Each guest hears of what is near them; what is near most of them goes out once.
void MonsterSync::tell_herds() {
	const std::vector<Peer>& peers = _stage.net.peers;
	struct Near {
		std::vector<HerdRow> rows;
		std::vector<bool>    heard_by;
	};
	std::map<std::string, Near, std::less<>> places;
	for (auto& monster : _stage.monsters.all()) {
		if (monster->key.empty() || monster->dead() || !monster->visible || monster->going()) continue;
		const Vec3 at   = monster->world_at();
		Near*      near = nullptr;
		const size_t mark = monster->key.rfind('#');
		int64_t      slot = 0;
		if (mark == std::string::npos || !read_whole(std::string_view(monster->key).substr(mark + 1), slot)) continue;
		for (size_t i = 0; i < peers.size(); i++) {
			if (glm::distance(peers[i].now.at, at) >= REACH) continue;
			if (!near) {
				near = &places[monster->key.substr(0, mark)];
				near->heard_by.resize(peers.size());
				near->rows.push_back(row_of(*monster));
				near->rows.back().slot = int(slot);
			}
			near->heard_by[i] = true;
		}
	}

	_number++;
	auto tell = [this](PeerId to, const std::string& place, const Near& near) {
		for (size_t from = 0; from < near.rows.size(); from += Herd::MOST) {
			const size_t until = std::min(from + Herd::MOST, near.rows.size());
			_stage.net.tell(_stage.net.calls.herd, to, _number, Herd{place, {near.rows.begin() + long(from), near.rows.begin() + long(until)}});
		}
	};
	auto for_all = [&](const Near& near) { return 2 * size_t(std::count(near.heard_by.begin(), near.heard_by.end(), true)) > peers.size(); };
	for (auto& [place, near] : places)
		if (for_all(near)) tell(EVERYBODY, place, near);
	for (size_t i = 0; i < peers.size(); i++)
		for (auto& [place, near] : places)
			if (near.heard_by[i] && !for_all(near)) tell(peers[i].id, place, near);
}

void MonsterSync::strike(PeerId by, const std::string& key, int64_t damage) {
	MonsterBody* monster = _stage.monsters.find(key);
	if (_stage.net.role() != Net::Host || !monster || monster->dead()) return;
	damage = std::min(damage, std::max(HIT_FLOOR, int64_t(double(monster->hp_max) * HIT_SHARE)));
	if (damage <= 0) return;
	_stage.fights.kills.note_helper(key, by, damage);
	if (const Peer* hitter = _stage.net.peer(by)) monster->knockback(hitter->now.at, double(damage));
	monster->take_damage(damage);
}

// Those of the host's party who helped share by level and damage; anybody else who helped gets all of it, as if alone.
double MonsterSync::share_out(const MonsterBody& fallen, const Kills::Helpers& helpers) {
	if (_stage.net.role() != Net::Host) return 1;
	Net&              net  = _stage.net;
	const Party&      party = _stage.game.party;
	const std::string kind = fallen.data.id;
	const Vec3        spot = fallen.world_at();
	net.tell(net.calls.mob_dead, EVERYBODY, ++_number, fallen.key, kind);

	const double now = _stage.fights.kills.now(), away = _stage.monsters.from_me(spot);
	const bool   near = away <= SpawnPlan::AWAKE_RANGE;  // a host farther away has no part in what its guests do
	const double rest = near ? BYSTANDER : 0;
	std::vector<Share> together;
	bool any = false;
	for (auto& [who, help] : helpers) {
		const Peer*  peer = net.peer(who);
		if (who != 0 && !peer) continue;  // gone meanwhile
		const double far  = who == 0 ? away : glm::distance(peer->now.at, spot);
		if (!Party::eligible(now - help.at, far)) continue;
		any = true;
		if (who == 0 || party.is_member(who)) together.push_back({who, who == 0 ? _stage.game.player.level() : peer->score.level, double(help.damage)});
		else net.tell(net.calls.mob_award, who, kind, 1.0, 1);
	}
	if (!any) return near ? 1 : 0;
	if (together.empty()) return rest;
	if (together.size() == 1) {
		if (together[0].who == 0) return 1;
		net.tell(net.calls.mob_award, together[0].who, kind, 1.0, 1);
		return rest;
	}

	std::vector<int>    levels;
	std::vector<double> damages;
	for (const Share& one : together) levels.push_back(one.level), damages.push_back(one.damage);
	const std::vector<double> weights = Party::share_weights(levels, damages);
	const int sharers = std::min(int(together.size()), Party::MAX_SIZE);
	double    ours    = rest;
	for (size_t i = 0; i < together.size(); i++) {
		const double mult = Party::award_mult(weights[i], sharers, together[i].level, fallen.data.level);
		if (together[i].who == 0) ours = mult;
		else net.tell(net.calls.mob_award, together[i].who, kind, mult, sharers);
	}
	cheer(sharers);
	return ours;
}

void MonsterSync::cheer(int sharers) {
	const std::string label = Party::bonus_label(sharers);
	if (!label.empty()) _stage.toast(fill("%s — %d명이 같이 잡았다!", label, sharers));
}

// ---- a guest

void MonsterSync::follow(int64_t number, const Herd& herd) {
	if (!_stage.monsters.copied()) return;
	for (const HerdRow& row : herd.rows) {
		MonsterBody* copy = _stage.monsters.find(fill("%s#%d", herd.place, row.slot));
		if (!copy || number <= copy->last_word) continue;  // a death that came first is newer
		copy->follow_host(true);
		copy->last_word = number;
		copy->untold    = 0;
		if (row.rare) copy->make_rare();
		copy->net_apply(row.at, row.yaw, row.hp, row.hp_max);
		copy->net_intend({row.tell, MonsterView::Tell(row.kind), row.whom ? body_of(row.whom) : nullptr});
	}
}

void MonsterSync::fall(int64_t number, const std::string& key, const std::string& kind) {
	const Kills::Helpers ours = _stage.fights.kills.take_helpers(key);
	const bool           mine = !ours.empty() && _stage.fights.kills.now() - ours.begin()->second.at <= Party::TAG_WINDOW + LATE;
	MonsterBody* copy = _stage.monsters.find(key);
	_earned  = mine ? kind : "";
	_fallen  = copy ? copy->data.id : kind;
	_fell_at = {};
	if (!copy || !copy->follows_host()) return;
	const Vec3 at = copy->world_at();
	_fell_at      = at;
	if (number <= copy->last_word) return;  // it is up again already
	copy->last_word = number;
	if (copy->dead()) return;
	_stage.effects.burst("death_poof", at);
	_stage.effects.remains(at, monster_tint(copy->data.id, copy->data.difficulty), monster_kind(copy->data.id), copy->data.id);
	if (mine) _stage.sfx.play_impact("kill_hit");
	copy->net_die();
}

// For each death once, only for what we struck ourselves, and never more than so many can share.
void MonsterSync::take_award(const std::string& kind, double mult, int sharers) {
	if (std::exchange(_earned, "") != kind || !_stage.game.data.monsters.find(_fallen)) return;
	_stage.fights.kills.grant({_fallen, _fell_at, false, "", std::min(mult, Party::size_bonus(sharers))});
	cheer(sharers);
}

// Nobody is struck by what they can't see.
void MonsterSync::take_blow(int64_t damage, const std::string& key) {
	const MonsterBody* by = _stage.monsters.find(key);
	if (!by || !by->follows_host() || by->dead() || !by->shown() || _stage.monsters.from_me(by->world_at()) > STRUCK_BY) return;
	_stage.fights.hurt.smacked(*by, damage);
}

void MonsterSync::hide_untold(double dt) {
	if (_stage.net.peer(HOST)->quiet > QUIET) return;
	for (auto& copy : _stage.monsters.all()) {
		if (!copy->follows_host() || copy->dead()) continue;
		if (_stage.monsters.from_me(copy->world_at()) > UNTOLD_BY) copy->untold = 0;
		else if ((copy->untold += dt) > UNTOLD) copy->net_vanish();
	}
}
