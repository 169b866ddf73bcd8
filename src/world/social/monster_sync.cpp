#include "world/social/monster_sync.h"

#include "actors/effects/effects.h"
#include "actors/people/remote_player.h"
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
#include "world/combat/monster_key.h"
#include "world/combat/monsters.h"
#include "world/stage.h"

#include <algorithm>
#include <set>

namespace {

constexpr double BYSTANDER  = 0.05;  // the share of a host who stands near but hasn't struck
constexpr double UNTOLD     = 2;     // s without news from the host after which a copied monster is hidden,
constexpr double UNTOLD_BY  = 50;    // but only within so many m of the player; the host sends no news of monsters farther away
constexpr double QUIET      = 1.5;   // s without any message from the host: then the line has paused, and a missing monster means nothing
constexpr double LATE       = 5;     // s: a kill counts for us if our last blow at the monster was no longer ago than this
constexpr double STRUCK_BY  = 40;    // m: the longest reach of a monster, plus what it can run while a message is on its way

static_assert(HerdRow::KINDS == int(MonsterView::Tell::Call) + 1);

// The monsters of one place, and the guests who are near enough to be told of them.
struct Told {
	std::vector<HerdRow> rows;
	std::set<PeerId>     hearers;
};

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
	for (Node* other : _stage.scene.group(RemotePlayer::GROUP))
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

static bool near(const Peer& guest, const MonsterBody& monster) { return glm::distance(guest.now.at, monster.world_at()) < MonsterSync::REACH; }

// Tells each guest about the monsters near them. When several guests are near the same monsters, one message goes to all
// of them.
void MonsterSync::tell_herds() {
	const std::vector<Peer>&    peers = _stage.net.peers;
	std::map<std::string, Told> places;
	for (auto& monster : _stage.monsters.all()) {
		if (monster->dead() || !monster->visible || monster->going()) continue;
		const std::optional<MonsterKey> key = MonsterKey::read(monster->key);
		const auto hears = [&](const Peer& peer) { return near(peer, *monster); };
		if (!key || std::none_of(peers.begin(), peers.end(), hears)) continue;
		Told& here = places[key->place];
		here.rows.push_back(row_of(*monster));
		here.rows.back().slot = int(key->slot);
		for (const Peer& peer : peers)
			if (hears(peer)) here.hearers.insert(peer.id);
	}

	_number++;
	const auto for_all = [&](const Told& told) { return 2 * told.hearers.size() > peers.size(); };
	for (auto& [place, told] : places)
		if (for_all(told)) tell(EVERYBODY, place, told.rows);
	for (const Peer& peer : peers)
		for (auto& [place, told] : places)
			if (told.hearers.count(peer.id) && !for_all(told)) tell(peer.id, place, told.rows);
}

void MonsterSync::tell(PeerId to, const std::string& place, const std::vector<HerdRow>& rows) {
	for (size_t from = 0; from < rows.size(); from += Herd::MOST) {
		const size_t until = std::min(from + Herd::MOST, rows.size());
		_stage.net.tell(_stage.net.calls.herd, to, _number, Herd{place, {rows.begin() + long(from), rows.begin() + long(until)}});
	}
}

void MonsterSync::strike(PeerId by, const std::string& key, int64_t damage) {
	MonsterBody* monster = _stage.monsters.find(key);
	const Peer*  hitter  = _stage.net.peer(by);
	if (_stage.net.role() != Net::Host || !monster || monster->dead() || !hitter || !near(*hitter, *monster)) return;
	damage = std::min(damage, std::max(HIT_FLOOR, int64_t(double(monster->hp_max) * HIT_SHARE)));
	if (damage <= 0) return;
	_stage.fights.kills.note_helper(key, by, damage);
	monster->knockback(hitter->now.at, double(damage));
	monster->take_damage(damage);
}

// The players who have struck this monster lately and are still near it.
std::vector<MonsterSync::Share> MonsterSync::who_helped(const Vec3& spot, const Kills::Helpers& helpers) const {
	std::vector<Share> all;
	for (auto& [who, help] : helpers) {
		const Peer* peer = _stage.net.peer(who);
		if (who != 0 && !peer) continue;  // gone meanwhile
		const double away = who == 0 ? _stage.monsters.from_me(spot) : glm::distance(peer->now.at, spot);
		if (Party::eligible(_stage.fights.kills.now() - help.at, away)) all.push_back({who, who == 0 ? _stage.game.player.level() : peer->score.level, double(help.damage)});
	}
	return all;
}

// Players of the host's party share the reward by their level and damage. Everybody else who has helped gets the whole
// reward, as if they had been alone.
double MonsterSync::share_out(const MonsterBody& fallen, const Kills::Helpers& helpers) {
	if (_stage.net.role() != Net::Host) return 1;
	_stage.net.tell(_stage.net.calls.mob_dead, EVERYBODY, ++_number, fallen.key, fallen.data.id);

	const Vec3               spot   = fallen.world_at();
	const bool               near   = _stage.monsters.from_me(spot) <= SpawnPlan::AWAKE_RANGE;  // a host who is farther away gets no share
	const std::vector<Share> helped = who_helped(spot, helpers);
	if (helped.empty()) return near ? 1 : 0;

	std::vector<Share> together;
	for (const Share& one : helped) {
		if (one.who == 0 || _stage.game.party.is_member(one.who)) together.push_back(one);
		else award(one.who, fallen);
	}
	const double bystander = near ? BYSTANDER : 0;
	if (together.size() > 1) return divide(fallen, together).value_or(bystander);
	if (together.empty()) return bystander;
	if (together[0].who == 0) return 1;
	award(together[0].who, fallen);
	return bystander;
}

// Returns our own share; nothing when we aren't among them.
std::optional<double> MonsterSync::divide(const MonsterBody& fallen, const std::vector<Share>& together) {
	std::vector<int>    levels;
	std::vector<double> damages;
	for (const Share& one : together) levels.push_back(one.level), damages.push_back(one.damage);
	const std::vector<double> weights = Party::share_weights(levels, damages);
	const int                 sharers = std::min(int(together.size()), Party::MAX_SIZE);
	std::optional<double>     ours;
	for (size_t i = 0; i < together.size(); i++) {
		const double mult = Party::award_mult(weights[i], sharers, together[i].level, fallen.data.level);
		if (together[i].who == 0) ours = mult;
		else award(together[i].who, fallen, mult, sharers);
	}
	cheer(sharers);
	return ours;
}

void MonsterSync::award(PeerId who, const MonsterBody& fallen, double mult, int sharers) {
	_stage.net.tell(_stage.net.calls.mob_award, who, fallen.data.id, mult, sharers);
}

void MonsterSync::cheer(int sharers) {
	const std::string label = Party::bonus_label(sharers);
	if (!label.empty()) _stage.toast(fill("%s — %d명이 같이 잡았다!", label, sharers));
}

// ---- a guest

void MonsterSync::follow(int64_t number, const Herd& herd) {
	if (!_stage.monsters.copied()) return;
	for (const HerdRow& row : herd.rows) {
		MonsterBody* copy = _stage.monsters.find(MonsterKey{herd.place, row.slot}.text());
		if (!copy || number <= copy->last_word) continue;  // the monster's death has a higher number, so it is newer than this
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
	_earned  = mine && copy ? kind : "";
	_fallen  = copy ? copy->data.id : "";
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
	_stage.fights.slain(*copy);
}

// A guest accepts a reward only once for each death, only for monsters that they have struck, and never more than the
// number of sharers allows.
void MonsterSync::take_award(const std::string& kind, double mult, int sharers) {
	if (std::exchange(_earned, "") != kind || !_stage.game.data.monsters.find(_fallen)) return;
	_stage.fights.kills.grant({_fallen, _fell_at, false, "", std::min(mult, Party::size_bonus(sharers))});
	cheer(sharers);
}

// A monster that can't be seen here can't strike the player.
void MonsterSync::take_blow(int64_t damage, const std::string& key) {
	const MonsterBody* by = _stage.monsters.find(key);
	if (!by || !by->follows_host() || by->dead() || !by->shown() || _stage.monsters.from_me(by->world_at()) > STRUCK_BY) return;
	_stage.fights.hurt.harm(by->data.name, by->world_at(), damage);
}

void MonsterSync::hide_untold(double dt) {
	if (_stage.net.peer(HOST)->quiet > QUIET) return;
	for (auto& copy : _stage.monsters.all()) {
		if (!copy->follows_host() || copy->dead()) continue;
		if (_stage.monsters.from_me(copy->world_at()) > UNTOLD_BY) copy->untold = 0;
		else if ((copy->untold += dt) > UNTOLD) copy->net_vanish();
	}
}
