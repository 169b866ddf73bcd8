#include "world/social/duel_scene.h"

#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "actors/people/remote_player.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "net/net.h"
#include "rules/combat/ultimate.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/social/jail.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/hit_signs.h"
#include "sound/sfx.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/combat/popups.h"
#include "world/combat/time_scale.h"
#include "world/life/mount_scene.h"
#include "world/social/jail_scene.h"
#include "world/social/prompt.h"
#include "world/stage.h"

namespace {

constexpr double ANSWER_SEC = 2;   // s that a villager thinks it over
constexpr double ASK_RANGE  = 6;   // m to another player
constexpr int    MIGHTY     = 5;   // every fifth blow in a row looks stronger
constexpr double ASTRAY     = 5, AMID = 10;  // s after a blow at a monster, m from one that could strike: a friend who is hit there just stood in the way

// What players tell each other, as text.
constexpr std::string_view REQUEST = "request", ACCEPT = "accept:", DECLINE = "decline";

std::string text_of(const Bout::Word& word) {
	if (word.kind == Bout::Word::Request) return std::string(REQUEST);
	if (word.kind == Bout::Word::Accept) return fill("%s%d", ACCEPT, word.tag);
	return fill("%s:%d:%d", DECLINE, word.tag, word.you_won);
}

std::optional<Bout::Word> read(const std::string& text) {
	const auto part = split(text, ":");
	int64_t    tag  = 0, won = 0;
	if (part.size() > 1) read_whole(part[1], tag);
	if (part.size() > 2) read_whole(part[2], won);
	if (part[0] == REQUEST) return Bout::Word{Bout::Word::Request};
	if (text.starts_with(ACCEPT)) return Bout::Word{Bout::Word::Accept, tag};
	if (part[0] == DECLINE) return Bout::Word{Bout::Word::Decline, tag, 0, won != 0};
	return {};
}

}  // namespace

DuelScene::DuelScene(Stage& stage, JailScene& jail, MountScene& mount) : _stage(stage), _jail(jail), _mount(mount), _hud(stage.ui) {
	_stage.input.answers(*this, Key::P);
	_stage.body.duel_requested.connect(*this, [this](Node* somebody) { ask(somebody); });
	_stage.wishes.duel_requested.connect(*this, [this](int64_t whom) { ask(_stage.body.attacks.nearest_npc(), int(whom)); });
	_stage.body.hit_remote.connect(*this, [this](Node* body) { strike(*body); });
	_stage.fights.skills.swept.connect(*this, [this](double radius, int& struck) { sweep(radius, struck); });
	_stage.fights.slain.connect(*this, [this](MonsterBody& monster) {
		if (&monster == _bot.body()) end_with_bot(true);
	});
	_stage.fights.fell.connect(*this, [this] {
		if (!_villager.empty() && _duel.active()) end_with_bot(false);
		_bout.give_up("");
	});
	_jail.closing.connect(*this, [this] { call_off(); });
	_stage.game.player.replaced.connect(*this, [this] { call_off(); });
	hear_others();
	watch_bout();
}

Bout::Rival DuelScene::rival(int id) const {
	const Peer* peer = _stage.net.peer(id);
	if (!peer) return {id, "친구"};
	return {id, peer->name, std::max(1, peer->score.level), glm::distance(peer->now.at, _stage.body.world_at())};
}

// ---- the other players

void DuelScene::hear_others() {
	Net& net = _stage.net;
	_bout.tell = [&net](int to, const Bout::Word& word) {
		switch (word.kind) {
		case Bout::Word::Hit: return net.tell(net.calls.duel_hit, to, word.damage, word.tag);
		case Bout::Word::Ult: return net.tell(net.calls.duel_ult, to, word.tag);
		case Bout::Word::KnockedOut: return net.tell(net.calls.duel_ko, to, word.tag);
		case Bout::Word::Verdict: return net.tell(net.calls.duel_round, to, word.tag, word.you_won);
		default: return net.tell(net.calls.duel, to, text_of(word));
		}
	};
	auto hear = [this](PeerId from, const Bout::Word& word) {
		_bout.me       = _stage.net.me();
		_bout.my_level = _stage.game.player.level();
		if (word.kind == Bout::Word::Request && (_stage.game.jail.locked() || _stage.game.player.hp <= 0)) return _bout.tell(from, {Bout::Word::Decline});
		if (word.kind == Bout::Word::Request) put_friends_first();
		_bout.hear(rival(from), word);
	};
	net.calls.duel.heard.connect(*this, [hear](PeerId from, std::string text) {
		if (auto word = read(text)) hear(from, *word);
	});
	net.calls.duel_hit.heard.connect(*this, [hear](PeerId from, int64_t damage, int64_t tag) { hear(from, {Bout::Word::Hit, tag, damage}); });
	net.calls.duel_ult.heard.connect(*this, [hear](PeerId from, int64_t tag) { hear(from, {Bout::Word::Ult, tag}); });
	net.calls.duel_ko.heard.connect(*this, [hear](PeerId from, int64_t tag) { hear(from, {Bout::Word::KnockedOut, tag}); });
	net.calls.duel_round.heard.connect(*this, [hear](PeerId from, int64_t tag, bool won) { hear(from, {Bout::Word::Verdict, tag, 0, won}); });
	net.leaving.connect(*this, [this] { _bout.give_up("내가 그만뒀다. "); });
	net.left.connect(*this, [this](PeerId id, std::string) { _bout.lose_sight(id); });
}

void DuelScene::watch_bout() {
	_bout.challenged.connect(*this, [this] {
		_stage.prompt.ask(*this, {.rank = Prompt::Rival, .text = fill("%s 님의 결투 신청!", _bout.rival().name), .yes = "승낙", .no = "거절"},
		                  [this](bool yes) { _bout.answer(yes); });
	});
	_bout.called_off.connect(*this, [this](std::string why) {
		_stage.prompt.withdraw(*this);
		if (!why.empty()) _stage.toast(why);
	});
	_bout.began.connect(*this, [this] {
		_stage.prompt.withdraw(*this);
		_stage.prompt.ask(*this, {.rank = Prompt::Running, .text = "결투 중!", .no = "그만하기"},
		                  [this](bool) { _bout.give_up("내가 그만뒀다. "); });
		if (_duel.i_asked) _stage.toast(fill("%s 님이 결투를 받아줬다!", _bout.rival().name));
		_hud.begin({_stage.my_name(), _duel.me.level}, {_bout.rival().name, _duel.foe.level});
		_stage.sfx.play("levelup");
	});
	_bout.felt.connect(*this, [this](int damage, bool great) { feel(damage, great); });
	_bout.round_over.connect(*this, [this](bool i_won, std::string why) { show_round(i_won, why); });
	_bout.over.connect(*this, [this](bool i_won, std::string why) {
		_jail.overlook();
		_stage.prompt.withdraw(*this);
		_hud.show_ko(i_won);
		_hud.close();
		_stage.toast(why + (i_won ? "결투에서 이겼다!" : "결투에서 졌다. 진짜 HP는 그대로다!"));
		_stage.sfx.play(i_won ? "levelup" : "hurt");
	});
}

// My blow at another player's body.
void DuelScene::strike(Node& body) {
	const int id = int(body.number("peer"));
	if (!_bout.fighting() || id != _bout.rival().id) {
		if (_stage.frame.clock.seconds() - _stage.fights.hits.landed_at > ASTRAY && !_stage.monsters.threaten(AMID)) _jail.strike(&body);
		return;
	}
	const int damage = _bout.strike(_stage.game.player.attack_power());
	_stage.game.ultimate.add(Ultimate::GAIN_HIT);
	const bool mighty = _duel.me.combo > 0 && _duel.me.combo % MIGHTY == 0;
	_stage.sfx.play_impact("basic_hit");
	_stage.sfx.duck("hit");
	_stage.popups.damage(body.world_at() + Vec3{0, 0.5, 0}, damage, {1, 0.95, 0.5}, mighty || _duel.foe.hp == 0 ? Popups::Big : Popups::Plain);
	_stage.effects.burst(mighty ? "crit_spark" : "hit_spark", body.world_at() + Vec3{0, 0.3, 0}, mighty ? 1 : 0.7);
	_stage.body.camera.shake_kind("hit");
	_stage.body.camera.punch_in("hit");
	_stage.body.camera.fov_kick("hit");
	_stage.time.hitstop(mighty ? "crit" : "hit");
	if (auto* other = body.as<RemotePlayer>()) other->flinch();
}

void DuelScene::sweep(double radius, int& struck) {
	if (!_bout.fighting()) return;
	const Bout::Rival foe = rival(_bout.rival().id);
	if (foe.away > radius) return;
	_bout.sweep();
	struck++;
	const Vec3 at = _stage.net.peer(foe.id) ? _stage.net.peer(foe.id)->now.at : _stage.body.world_at();
	_stage.popups.damage(at + Vec3{0, 0.5, 0}, Duel::ULT_HIT, {1, 0.7, 0.2}, Popups::Huge);
	_stage.effects.burst("skill_burst", at, 1, Colour{1, 0.7, 0.2});
	if (_duel.foe.hp == 0) _hud.show_ko(true);
}

void DuelScene::feel(int damage, bool great) {
	HitSigns&   signs = _stage.fights.signs;
	const Peer* foe   = _stage.net.peer(_bout.rival().id);
	const Vec3  here  = _stage.body.world_at(), there = foe ? foe->now.at : here;
	_stage.sfx.play("hurt");
	_stage.body.camera.shake_kind("hurt");
	_stage.effects.burst("hit_spark", here + Vec3{0, 0.3, 0}, great ? 1 : 0.7);
	_stage.popups.damage(here + Vec3{0, 0.3, 0}, damage, great ? Colour{1, 0.35, 0.3} : Colour{1, 0.45, 0.45}, great ? Popups::Big : Popups::Plain);
	if (great) {
		signs.damage_flash(1);
		signs.impact_vignette("ult");
		_stage.time.hitstop("ult");
	} else {
		_stage.game.ultimate.add(Ultimate::GAIN_HURT);
		signs.damage_flash(clamp(3.0 * damage / std::max(1, _duel.me.hp_max), 0.2, 1));
		signs.show_hit_from(HitArcs::angle(here, there, _stage.body.cam_yaw()));
	}
	if (foe) _stage.body.knockback(there, great ? 7 : 4);
}

// Shows the result of a round after it has been counted. The next round is already running, unless this was the last.
void DuelScene::show_round(bool i_won, const std::string& why) {
	_hud.show_ko(i_won);
	if (_duel.me.rounds >= Duel::ROUNDS_TO_WIN || _duel.foe.rounds >= Duel::ROUNDS_TO_WIN) return;
	_stage.toast(fill("%s%d판 %s! 다음 판 시작 — %s : %s", why, _duel.round - 1, i_won ? "이김" : "짐", DuelHud::round_dots(_duel.me.rounds), DuelHud::round_dots(_duel.foe.rounds)));
	_stage.sfx.play(i_won ? "levelup" : "hurt");
}

// ---- asking

void DuelScene::ask(Node* somebody, int whom) {
	if (_stage.game.jail.locked()) return _stage.toast("감옥에서는 결투를 못 한다.");
	if (!whom) whom = _stage.net.nearest_peer(_stage.body.world_at(), ASK_RANGE);
	if (whom) return ask_friend(whom);
	auto* villager = somebody ? somebody->as<NpcBody>() : nullptr;
	if (!villager || villager->role == "fallen")
		return _stage.toast(_stage.game.platform.hint("가까이에 결투할 사람이 없다. 사람 옆에 가서 P.", "가까이에 결투할 사람이 없다. 사람 옆에 가서 [더보기]▸[결투]."));
	ask_villager(*villager);
}

void DuelScene::ask_friend(int whom) {
	const Bout::Rival rival = this->rival(whom);
	if (rival.away > ASK_RANGE) return _stage.toast(fill("%s 님이 너무 멀다. 가까이 가서 신청하자.", rival.name));
	_bout.me           = _stage.net.me();
	_bout.my_level     = _stage.game.player.level();
	put_friends_first();
	const Result asked = _bout.ask(rival);
	if (!_bout.fighting()) _stage.toast(asked ? fill("%s 님에게 결투를 신청했다. 대답을 기다리는 중...", rival.name) : asked.reason);
}

// A villager's challenge that isn't answered yet must not keep friends from their duel.
void DuelScene::put_friends_first() {
	if (!_villager.empty() && _duel.state == Duel::Waiting && !_duel.i_asked) call_off();
}

void DuelScene::ask_villager(NpcBody& villager) {
	if (Result may = _duel.request(villager.npc_name, true); !may) return _stage.toast(may.reason);
	_villager    = villager.npc_name;
	_in_person   = villager;
	_answer_left = ANSWER_SEC;
	villager.look_at(_stage.body);
	_stage.toast(fill("%s에게 결투를 신청했다. 대답을 기다리는 중...", _villager));
}

void DuelScene::wait_for_villager(double dt) {
	if (_duel.tick(dt)) {
		_stage.prompt.withdraw(*this);
		_villager.clear();
		return _stage.toast("대답이 없다. 결투 신청이 사라졌다.");
	}
	if (!_duel.i_asked || (_answer_left -= dt) > 0) return;
	const bool        yes   = DuelBot::agrees(_villager);
	const std::string words = yes ? "좋다, 붙어보자!" : "오늘은 좀... 다음에.";
	if (_in_person) _in_person->say(words);
	_stage.toast(fill("%s: %s", _villager, words));
	if (!yes) {
		_duel.end();
		return _villager.clear();
	}
	const int level = _stage.game.player.level();
	begin_with_bot(level, DuelBot::level_of(_villager, level));
	_hud.begin({_stage.my_name(), level}, {_villager, _duel.foe.level});
}

void DuelScene::be_challenged() {
	Node* near     = _stage.body.attacks.nearest_npc();
	auto* villager = near ? near->as<NpcBody>() : nullptr;
	if (!villager || villager->role == "fallen" || _stage.character().name.empty() || !_stage.hud.hands_free()) return;
	if (_stage.character().completed_quests.empty()) return;  // nobody bullies a newcomer
	if (_stage.game.jail.locked() || _stage.game.creative.enabled() || _stage.game.player.hp <= 0) return;
	if (!_duel.request(villager->npc_name, false)) return;
	_villager  = villager->npc_name;
	_in_person = *villager;
	villager->look_at(_stage.body);
	villager->say("나랑 한판 붙자!");
	_stage.prompt.ask(*this, {.rank = Prompt::Villager, .text = fill("%s의 결투 신청!", _villager), .yes = "승낙", .no = "거절"}, [this](bool yes) {
		if (!yes) {
			_duel.end();
			_villager.clear();
			return _stage.toast("거절했다. 싸우기 싫으면 안 싸워도 된다.");
		}
		_stage.toast(fill("결투 시작! 상대는 %s.", _villager));
		begin_with_bot(1, 1);
	});
}

// ---- against a villager

void DuelScene::begin_with_bot(int my_level, int foe_level) {
	if (!_in_person) return call_off();
	_duel.accept(my_level, foe_level);
	_bot.stand_up(*_in_person);
}

// Updates one fighter's bar from their real hit points, which are at stake in a duel with a villager.
static void follow(Duel::Fighter& one, Duel::Fighter& other, int64_t hp, int64_t most) {
	const int now = int(std::min<int64_t>(hp, 1'000'000'000));
	if (now < one.hp && one.hp_max == most) {
		other.combo++;
		one.combo = 0;
	}
	one.hp     = now;
	one.hp_max = int(std::min<int64_t>(most, 1'000'000'000));
}

void DuelScene::fight_bot(double seconds) {
	MonsterBody* bot = _bot.body();
	if (!bot || bot->going()) {
		call_off();
		return _stage.toast("상대가 사라졌다. 결투 끝.");
	}
	_jail.overlook();
	const Player& who = _stage.game.player;
	follow(_duel.me, _duel.foe, who.hp, who.hp_max);
	follow(_duel.foe, _duel.me, bot->hp, bot->hp_max);
	if (!_duel.tick_round(seconds)) return;
	const bool i_won = _duel.wins_on_time(), last = _duel.win_round(i_won);
	show_round(i_won, "시간 끝! ");
	if (last) end_with_bot(i_won);
}

void DuelScene::end_with_bot(bool i_won) {
	_bot.vanish();
	_duel.end();
	_villager.clear();
	if (_in_person) _in_person->say(std::string(_in_person->persona.after_duel(!i_won)), 6);
	_stage.toast(i_won ? "결투에서 이겼다!" : "결투에서 졌다. 다음엔 이기자.");
	if (_hud.shown()) {
		_hud.show_ko(i_won);
		_hud.close();
	}
	if (!i_won) return;
	_stage.sfx.play("levelup");
	_stage.game.player.bump("duel_wins");
	_stage.game.player.check_job_unlocks();
}

void DuelScene::call_off() {
	_bout.forget();
	_bot.vanish();
	_duel.end();
	_villager.clear();
	_stage.prompt.withdraw(*this);
	_hud.finish();
}

// ---- each frame

void DuelScene::tick(double dt) {
	const double seconds = _stage.frame.real_seconds();  // real seconds: a hitstop must not make the two players' clocks differ
	_bout.tick(seconds);
	if (_duel.state == Duel::Waiting && !_villager.empty()) {
		wait_for_villager(dt);
	} else if (_duel.active()) {
		if (_stage.body.riding) _mount.dismount("결투다! 말에서 내렸다.");
		if (_stage.body.build_mode) _stage.body.build_toggled();  // else blows would place blocks, and the shield would break them
		if (!_villager.empty()) fight_bot(seconds);
		if (_duel.active()) _hud.push(_duel);
	} else if (_duel.state == Duel::None && (_challenge_left -= dt) <= 0) {
		_challenge_left = CHALLENGE_EVERY;
		be_challenged();
	}
	_hud.tick(seconds);
	_stage.hud.make_room(_hud.shown() && !_stage.hud.windows.is_open() ? DuelHud::ROOM : 0);
}

std::string DuelScene::notice() const {
	if (_duel.state == Duel::Waiting && _duel.i_asked) return fill("%s의 대답을 기다리는 중...", _duel.foe_name);
	return _duel.active() ? fill("결투 중! 상대: %s", _duel.foe_name) : "";
}
