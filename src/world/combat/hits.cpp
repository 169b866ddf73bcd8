#include "world/combat/hits.h"

#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "actors/sight.h"
#include "core/text.h"
#include "net/net.h"
#include "rules/combat/combat.h"
#include "rules/combat/crit.h"
#include "rules/combat/plunge.h"
#include "rules/combat/ultimate.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/feel/juice.h"
#include "rules/feel/skill_impact.h"
#include "rules/game.h"
#include "rules/gear/weapons.h"
#include "rules/player/player.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "screens/hud/hud.h"
#include "screens/overlays/hit_signs.h"
#include "sound/sfx.h"
#include "world/combat/kills.h"
#include "world/combat/monsters.h"
#include "world/combat/popups.h"
#include "world/combat/time_scale.h"
#include "world/stage.h"

namespace {

struct Gets {
	bool   reeling, luck, back;  // which of these add damage: that the monster is reeling, that the blow is lucky, that it comes from behind
	double poise;                // how much it shakes the monster's poise, × the weapon's value
	double push;                 // how far it throws the monster back: × the damage
	bool   weapon_pushes;        // true: and × the weapon's own factor
	double thrown;               // × the whole push
};
constexpr Gets GETS[] = {
	// reeling luck  back   poise                 push weapon thrown
	{true,  true,  true,  1,                    1,   true,  1},                      // swing
	{false, false, false, 0.6,                  0.6, true,  1},                      // for the other monsters that the same swing strikes
	{true,  false, false, Plunge::poise_hit(1), 1,   false, Plunge::KNOCKBACK},      // dive
	{false, true,  false, 0,                    1,   false, 1},                      // skill
	{false, false, false, 0,                    1,   false, ::Ultimate::KNOCKBACK},  // ultimate
};

constexpr Colour LUCKY = {1, 0.28, 0.22}, BEHIND = {1, 0.55, 0.2}, PLAIN = {1, 0.95, 0.5};

int64_t times(int64_t damage, double by) { return rounded(double(damage) * by); }

bool eclipse(double clock) { return GameTime::is_eclipse_day(clock) && Daylight::is_night(GameTime::day_progress(clock)); }

MonsterBody* standing(Node* node) {
	auto* monster = node ? node->as<MonsterBody>() : nullptr;
	return monster && !monster->dead() ? monster : nullptr;
}

}  // namespace

Hits::Hits(Stage& stage, Kills& kills, HitSigns& signs) : _stage(stage), _kills(kills), _signs(signs) {
	stage.body.hit_monster.connect(*this, &Hits::swing);
	stage.body.hit_monster_extra.connect(*this, &Hits::cleave);
	stage.body.plunge_landed.connect(*this, &Hits::dive);
	stage.body.hit_npc.connect(*this, [this](Node*) { _stage.toast("NPC는 죽지 않는다."); });
}

Hits::Blow Hits::weigh(Kind kind, const MonsterBody& monster, int64_t damage) {
	Player&           who   = _stage.game.player;
	const Gets&       gets  = GETS[kind];
	const std::string shape = who.weapon_shape();
	Blow              blow{damage};
	// Rounded after each factor, in this order.
	if (gets.reeling) blow.damage = times(blow.damage, monster.poise.damage_mult());
	if (gets.luck) {
		who.bump("crit_rolls");  // every roll counts, lucky or not: the character's luck is one fixed sequence
		blow.lucky = Crit::roll(who.state.stats.get("crit_rolls"), who.state.save_seed, Crit::chance(shape, who.plus_in_slot(GearSlot::Hand)));
		if (blow.lucky) {
			blow.damage = Crit::apply(blow.damage, shape);
			who.bump("crit_hits");
		}
	}
	if (gets.back && Combat::is_backstab(monster.facing(), _stage.body.world_at() - monster.world_at())) {
		blow.from_behind = true;
		blow.damage      = std::max<int64_t>(1, times(blow.damage, weapon(shape).backstab));
		who.bump("weakpoint_hits");
	}
	return blow;
}

bool Hits::land(Kind kind, MonsterBody& monster, int64_t damage, double lift) {
	landed_at = _stage.frame.clock.seconds();
	struck = monster;
	const Gets&       gets  = GETS[kind];
	const std::string shape = _stage.game.player.weapon_shape();
	double            push  = double(damage) * gets.push * (gets.weapon_pushes ? weapon(shape).knock : 1);
	const Vec3        from  = _stage.body.world_at();
	CharacterState&   state = _stage.character();
	// Every kind of blow begins the fight with a boss: some players use nothing but skills.
	if (monster.belongs == MonsterBody::ToBossRoom) RunTracker::boss_engage(state, eclipse(state.clock), state.clock);
	const double      flies = gets.thrown * (gets.weapon_pushes ? weapon(shape).thrown_back(flat_distance(from, monster.world_at())) : 1);
	if (!monster.follows_host()) monster.knockback(from, round_half_away(push), flies, lift);
	return wound(monster, damage, Poise::of_hit(shape) * gets.poise);
}

bool Hits::wound(MonsterBody& monster, int64_t damage, double poise) {
	_stage.game.player.wear_weapon();
	_kills.note_helper(monster.key, 0, damage);
	if (monster.follows_host()) {  // the host answers with the monster's death and our share of the reward
		_stage.net.tell(_stage.net.calls.mob_hit, HOST, monster.key, damage);
		monster.flinch();
		return false;
	}
	return monster.take_damage(damage, poise);
}

std::vector<Handle<MonsterBody>> Hits::around(double radius) const {
	auto out = _stage.monsters.all();
	Vec3 at  = _stage.body.world_at();
	std::erase_if(out, [&](auto& monster) {
		return !monster || monster->dead() || !monster->shown() || glm::distance(at, monster->world_at()) > radius
		    || !sees(_stage.scene, at + Vec3{0, 0.5, 0}, monster->world_at() + Vec3{0, 0.3, 0});
	});
	return out;
}

// The most frequent event in the game. Everything about it happens in the same frame.
void Hits::swing(Node* at) {
	MonsterBody* monster = standing(at);
	if (!monster) return;
	Player&           who   = _stage.game.player;
	PlayerCamera&     eye   = _stage.body.camera;
	const std::string shape = who.weapon_shape();
	const Vec3        place = monster->world_at();
	const Blow        blow  = weigh(Swing, *monster, who.attack_power());

	_stage.game.ultimate.add(::Ultimate::GAIN_HIT);

	const char* kind = blow.from_behind ? "weak" : blow.lucky ? "crit" : "hit";
	_stage.sfx.play_impact("basic_hit", "", 0, SkillImpact::basic_pitch(shape) * (blow.lucky ? 1.12 : 1));
	_stage.sfx.duck("hit");
	_stage.popups.damage(place, blow.damage, blow.lucky ? LUCKY : blow.from_behind ? BEHIND : PLAIN,
	                     blow.lucky || blow.from_behind || blow.damage >= monster->hp ? Popups::Big : Popups::Plain);  // the blow that kills has large numbers
	if (blow.lucky) _stage.popups.text(monster->crown(), std::string(Crit::shout(shape)), {1, 0.3, 0.25});
	if (blow.from_behind) _stage.popups.text(monster->crown() + Vec3{0, 0.35, 0}, "약점!", {1, 0.6, 0.2});
	_stage.effects.burst(blow.lucky ? "crit_spark" : "hit_spark", monster->edge(_stage.body.world_at()), blow.lucky ? 1 : 0.7);
	eye.shake_kind(kind);
	eye.punch_in(kind);
	eye.fov_kick(blow.lucky ? "crit" : "hit");
	_stage.time.hitstop(kind);
	_stage.hud.note_combat();

	Handle<MonsterBody> still = *monster;
	if (!land(Swing, *monster, blow.damage)) return;
	_stage.sfx.play_impact("kill_hit");
	_stage.time.hitstop("kill");
	if (blow.from_behind) who.bump("backstab_kills");
	if (still && still->belongs == MonsterBody::ToBossRoom) fell_boss(*still);
}

void Hits::fell_boss(MonsterBody& boss) {
	const Vec3 at = boss.world_at();
	_stage.body.camera.shake_kind("boss");
	_stage.body.camera.punch_in("ult");
	_stage.time.hitstop("boss");
	_stage.time.slowmo("boss");
	_stage.time.flash("ult");
	_signs.impact_vignette("boss");
	_stage.effects.nova(at, 5, {1, 0.95, 0.8});
	_stage.effects.ring(at, 3);
	_stage.effects.flash_light(at + Vec3{0, 1.2, 0}, {1, 0.92, 0.72}, 3, true);
}

void Hits::cleave(Node* at, double share) {
	MonsterBody* monster = standing(at);
	if (!monster) return;
	const int64_t damage = std::max<int64_t>(1, times(_stage.game.player.attack_power(), std::max(share, 0.05)));
	_stage.popups.damage(monster->world_at(), damage, {0.95, 0.9, 0.75});
	_stage.effects.burst("hit_spark", monster->edge(_stage.body.world_at()), 0.5);
	land(Cleave, *monster, damage);
}

void Hits::dive(double fallen) {
	Player& who = _stage.game.player;
	if (who.hp <= 0 || !Plunge::qualifies(fallen)) return;
	const Vec3   here   = _stage.body.world_at();
	const double level  = Plunge::impact_level(fallen), radius = Plunge::radius(fallen);

	_stage.sfx.play("land", -2);
	_stage.body.camera.shake(Juice::trauma_of("slam", level));
	_stage.body.camera.fov_kick("slam");
	_stage.time.hitstop("slam");
	_stage.effects.burst("slam_dust", here, level);
	_stage.effects.burst("debris", here, level);
	_stage.effects.ring(here, radius);
	_stage.effects.scorch(here, 2.4 + level * 1.6, {0.1, 0.08, 0.07}, here.x + here.z, true);
	_stage.effects.flash_light(here + Vec3{0, 0.5, 0}, {1, 0.82, 0.5}, 3);
	_stage.game.ultimate.add(::Ultimate::GAIN_HIT);

	int     struck = 0, killed = 0;
	int64_t shown  = 0;
	for (auto& monster : around(radius)) {
		if (!monster || monster->dead()) continue;  // it may have died together with the one that has called it
		shown = Plunge::damage(weigh(Dive, *monster, who.attack_power()).damage, fallen);
		_stage.popups.damage(monster->world_at(), shown, {1, 0.72, 0.2}, Popups::Big);
		killed += land(Dive, *monster, shown, SkillImpact::launch_of_tier(3));
		struck++;
	}
	if (!struck) return _stage.popups.text(_stage.body.world_at() + Popups::OVER_HEAD, "쿵!", {0.9, 0.75, 0.4});

	const std::string shout{Plunge::shout(fallen)};
	_stage.popups.text(_stage.body.world_at() + Popups::OVER_HEAD, shout, {1, 0.75, 0.25});
	who.bump("plunge_hits");
	_stage.toast(fill("%s %d마리에게 %d 피해! (%.1fm 낙하 ×%.2f)", shout, struck, shown, fallen, Plunge::multiplier(fallen)));
	if (killed) _stage.sfx.play("kill");
}
