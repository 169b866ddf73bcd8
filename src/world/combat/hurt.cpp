#include "world/combat/hurt.h"

#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "net/net.h"
#include "rules/character/buffs.h"
#include "rules/combat/combat.h"
#include "rules/combat/ultimate.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/game.h"
#include "rules/people/gossip.h"
#include "rules/land/terrain.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "screens/overlays/hit_signs.h"
#include "sound/sfx.h"
#include "world/combat/monsters.h"
#include "world/combat/popups.h"
#include "world/combat/time_scale.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"
#include "world/village/village.h"

namespace {

constexpr Colour SHIELD = {1, 0.92, 0.45};

std::string name_of(const MonsterBody& monster) { return monster.data.name.empty() ? "몬스터" : monster.data.name; }

// The monster has struck another player: the host tells that player's game, where the damage counts.
void tell_its_player(Stage& stage, const MonsterBody& by) {
	const Node& other = *by.victim;
	if (stage.net.role() != Net::Host || !other.has_meta("peer")) return;
	stage.net.tell(stage.net.calls.mob_smack, PeerId(other.number("peer")), Combat::monster_damage(by.data, int(other.number("level", 1))), by.key);
}

// Returns the damage that the raised shield lets through.
int64_t hold_off(Stage& stage, MonsterBody& by, int64_t damage) {
	const Player& who     = stage.game.player;
	PlayerBody&   body    = stage.body;
	const bool    perfect = body.perfect_guard();
	body.guard_impact(perfect);
	stage.sfx.play("hit");
	if (perfect) {
		body.camera.shake_kind("guard");
		stage.time.hitstop("guard");
		if (!by.follows_host()) by.take_damage(0, Poise::of_parry(who.weapon_shape()));
	}
	stage.popups.text(body.world_at() + Popups::OVER_HEAD, perfect ? "딱 막음!" : "막음!", SHIELD);
	return Combat::guarded_damage(damage, who.block_ratio(), perfect);
}

void sting(Stage& stage, HitSigns& signs, int64_t taken) {
	stage.sfx.play("hurt");
	stage.hud.note_combat();
	signs.damage_flash(clamp(double(taken) / double(std::max<int64_t>(1, stage.game.player.hp_max)) * 3, 0.2, 1));
}

}  // namespace

Hurt::Hurt(Stage& stage, HitSigns& signs, Signal<>& fell) : _stage(stage), _signs(signs), _fell(fell) {
	stage.game.player.died.connect(*this, &Hurt::fall);
	stage.game.player.replaced.connect(*this, [this] {  // another character, or an older save, is played now
		_life++;
		_last_hit_by.clear();
		_signs.show_dead("");
	});
}

void Hurt::struck(MonsterBody& by) {
	Player&     who  = _stage.game.player;
	PlayerBody& body = _stage.body;
	if (by.victim && by.victim.get() != &body) return tell_its_player(_stage, by);
	if (who.hp <= 0 || _stage.warps.veiled()) return;
	if (body.is_invincible()) {
		_stage.popups.text(body.world_at() + Popups::OVER_HEAD, "휙!", {0.8, 0.95, 1});
		_stage.sfx.play("swing", -6, 1.4);
		return who.bump("dodges");
	}

	const std::string name = name_of(by);
	RunTracker::detected(who.state);
	_last_hit_by   = name;
	int64_t damage = Combat::monster_damage(by.data, who.level(), who.gear_def(), who.defense_power());
	if (by.charging()) damage = rounded(double(damage) * MobAi::CHARGE_DAMAGE);
	const bool held = body.guards_against(by.world_at());
	if (held) damage = hold_off(_stage, by, damage);
	else if (body.guarding) _stage.toast("뒤에서 맞았다! 방패로는 못 막는다.");
	if (held && damage <= 0) return _stage.toast(fill("%s의 공격을 방패로 튕겨 냈다!", name));

	const int64_t taken = who.take_damage(damage);  // if this takes the last hit point, fall() runs inside this call
	if (taken <= 0) return _stage.toast(fill("%s의 공격이 안 통한다.", name));
	_stage.game.ultimate.add(Ultimate::GAIN_HURT);
	sting(_stage, _signs, taken);
	if (const double now = _stage.frame.clock.seconds(); now - _pushed_at >= FIRM) {
		_pushed_at = now;
		body.knockback(by.world_at(), held ? 3 : 7);
	}
	body.camera.shake_kind("hurt");
	body.camera.fov_kick("hurt");
	_stage.popups.damage(body.world_at(), taken, {1, 0.45, 0.45}, Popups::Plain, Popups::Left);
	if (held) _stage.toast(fill("방패로 막았다! %s에게 %d 피해.", name, taken));
	else _signs.show_hit_from(HitArcs::angle(body.world_at(), by.world_at(), body.cam_yaw()));
}

void Hurt::harm(const std::string& by, const Vec3& from, int64_t damage) {
	Player&     who  = _stage.game.player;
	PlayerBody& body = _stage.body;
	if (who.hp <= 0 || _stage.warps.veiled()) return;
	_last_hit_by        = by;
	const int64_t taken = who.take_damage(damage);
	if (taken <= 0) return;
	sting(_stage, _signs, taken);
	body.camera.shake(0.35);
	_signs.show_hit_from(HitArcs::angle(body.world_at(), from, body.cam_yaw()));
	_stage.toast(fill("%s에게 %d 맞았다!", by, taken));
}

// ---- the last blow

void Hurt::fall() {
	_fell();  // listeners end riding, climbing the tower and duels now
	if (!_last_hit_by.empty()) _stage.game.gossip.record("died_to", {_last_hit_by});
	CharacterState& who = _stage.character();
	const Vec3      at  = _stage.body.world_at();
	who.death_pos       = {{at.x, at.z}};
	_stage.sfx.play("death");
	_signs.show_dead("죽었다...");
	_stage.frame.after(*this, DOWN, [this, life = ++_life] {
		if (life == _life) wake();
	});
}

void Hurt::wake() {
	const int64_t lost = _stage.game.player.revive();
	_stage.game.buffs.clear_all();
	_stage.warps.meet(Village::REVIVE_POINT);
	_signs.show_dead("");
	_stage.toast(fill("마을에서 눈을 떴다. 경험치 %d 손해.", lost));
}

void Hurt::called(MonsterBody& by, const std::string& whom, const Vec3& where) {
	const Monster* record = _stage.game.data.monsters.find(whom);
	if (!record || !by.parent() || by.going() || by.afar || _stage.monsters.room() <= 0) return;  // minions only hunt the player at this machine
	const Vec3 ground = by.on_land ? Vec3{where.x, _stage.terrain.height(where.x, where.z), where.z} : where;
	Leash      leash  = by.leash;
	leash.radius      = std::max(leash.radius, 4.0);
	auto& minion      = _stage.monsters.make(*record, ground, leash, *by.parent());
	minion.zone       = by.zone;
	minion.on_land    = by.on_land;
	minion.respawn    = 0;
	minion.belongs    = MonsterBody::ToSummoner;
	minion.sleep(false);
	by.minions.emplace_back(minion);
	_stage.effects.burst("skill_burst", minion.world_at(), 1, Colour{0.65, 0.45, 1});
}
