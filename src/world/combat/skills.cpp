#include "world/combat/skills.h"

#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "net/net.h"
#include "rules/character/buffs.h"
#include "rules/combat/crit.h"
#include "rules/combat/skill_effects.h"
#include "rules/combat/ultimate.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/feel/juice.h"
#include "rules/feel/skill_impact.h"
#include "rules/game.h"
#include "rules/gear/item_slots.h"
#include "rules/player/player.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/hit_signs.h"
#include "screens/overlays/skill_banner.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"
#include "world/combat/hits.h"
#include "world/combat/popups.h"
#include "world/combat/time_scale.h"
#include "world/stage.h"

static constexpr Colour GOLDEN = {1, 0.82, 0.25};  // of every ultimate

Skills::Skills(Stage& stage, Hits& hits, HitSigns& signs) : _stage(stage), _hits(hits), _signs(signs) {
	for (Key key : {Key::Num1, Key::Num2, Key::Num3, Key::R}) stage.input.answers(*this, key);
	stage.body.used_skill.connect(*this, &Skills::cast);
	stage.body.used_ultimate.connect(*this, &Skills::ultimate);
	stage.body.used_potion.connect(*this, &Skills::potion);
	stage.body.ate_food.connect(*this, &Skills::eat);
	stage.body.drank_potion.connect(*this, &Skills::drink);
	stage.wishes.food_requested.connect(*this, &Skills::eat);
	stage.wishes.potion_requested.connect(*this, &Skills::drink);
}

void Skills::cast() {
	Player& who = _stage.game.player;
	if (who.hp <= 0 || _charging || (who.is_owner() && dazzles())) return;
	const SkillUse use = who.use_skill();
	if (!use) return _stage.toast(use.reason);

	_stage.body.attacks.trail_color = SkillImpact::color_of(use.skill.tags, use.skill.name);
	_stage.body.camera.fov_kick("skill");
	bless(use.skill);
	strike(use);
	RunTracker::cast(who.state, Player::skill_kind(use.skill.tags), who.state.clock);  // this comes after the fight with a boss was noted: the same cast may have begun it
	if (!use.evolved) return;
	_stage.sfx.play("levelup");
	_stage.toast(fill("스킬 진화! %s → %s", use.old_name, use.skill.name));
}

// Healing and blessing need no target.
void Skills::bless(const LearnedSkill& skill) {
	Player&    who    = _stage.game.player;
	const auto effect = SkillEffects::effect_of(skill.tags, int(skill.power), who.hp_max);
	if (effect.heal > 0)
		if (int64_t healed = who.heal(effect.heal); healed > 0) {
			_stage.popups.text(_stage.body.world_at() + Popups::OVER_HEAD, fill("+%d", healed), {0.5, 1, 0.6});
			_stage.effects.flash_light(_stage.body.world_at() + Vec3{0, 1.2, 0}, {0.55, 1, 0.65}, 2);
		}
	if (!effect.buff.empty()) _stage.game.buffs.add(effect.buff, effect.buff_secs);
	if (std::string line = SkillEffects::effect_line(effect); !line.empty()) _stage.toast(fill("[%s] %s", skill.name, line));
}

void Skills::strike(const SkillUse& use) {
	const LearnedSkill& skill   = use.skill;
	const std::string   element = SkillImpact::element_of(skill.tags);
	const Colour        colour  = SkillImpact::color_of(skill.tags, skill.name);
	const int           tier    = SkillImpact::tier_of(skill.power);
	PlayerCamera&       eye     = _stage.body.camera;

	Node* aimed   = _stage.body.attacks.aimed_monster(RANGE);
	auto* monster = aimed ? aimed->as<MonsterBody>() : nullptr;
	if (!monster) {
		_stage.sfx.play("skill_cast", -3, SkillImpact::pitch_of(element));
		_stage.toast(fill("[%s] — 허공을 갈랐다.", skill.name));
		_stage.banner.play(skill.name, "허공을 갈랐다!", colour, element, 0);
		return eye.shake(0.18);
	}
	const Vec3 at   = monster->world_at(), chest = monster->wound(_stage.body.world_at());
	const auto blow = _hits.weigh(Hits::Skill, *monster, use.damage);
	_stage.sfx.play("skill_cast", -4, SkillImpact::pitch_of(element));
	_stage.sfx.duck("skill");
	_stage.sfx.play_impact("skill_hit", element, 0, SkillImpact::impact_pitch(element));
	if (blow.lucky) {
		_stage.popups.text(monster->crown(), std::string(Crit::shout(_stage.game.player.weapon_shape())), {1, 0.3, 0.25});
		_stage.effects.burst("crit_spark", monster->edge(_stage.body.world_at()));
		eye.shake_kind("crit");
	}
	_stage.popups.damage(at, blow.damage, blow.lucky ? Colour{1, 0.28, 0.22} : Colour{0.6, 0.9, 1}, blow.lucky ? Popups::Big : Popups::Plain);
	_stage.toast(fill("[%s] %d 피해!%s", skill.name, blow.damage, blow.lucky ? " 크리티컬!" : ""));
	_stage.banner.play(skill.name, fill("%d 피해!", blow.damage), colour, element, tier);

	const std::string_view stop = SkillImpact::hitstop_kind(tier);
	_stage.time.hitstop(blow.lucky ? Juice::stronger("crit", stop) : stop);
	eye.shake(SkillImpact::trauma_of_tier(tier));
	eye.punch_in("skill");
	if (tier >= 1) {
		_stage.time.flash("skill");
		_signs.impact_vignette("skill");
	}
	_stage.effects.skill(_stage.body.world_at(), chest, element, tier, colour);
	if (SkillImpact::wants_scorch(tier))
		_stage.effects.scorch(at, SkillImpact::scorch_size(tier), SkillImpact::scorch_color(element), SkillImpact::scorch_seed(++_scorches));
	_stage.net.tell(_stage.net.calls.feat, EVERYBODY, Feat{Feat::Skill, chest, element, tier, colour});
	if (_hits.land(Hits::Skill, *monster, blow.damage, SkillImpact::launch_of_tier(tier))) _stage.sfx.play("kill");
}

// An ultimate flashes up to three times.
bool Skills::dazzles() const { return _stage.frame.clock.seconds() - _great_at < 3 * Juice::FLASH_GAP; }

void Skills::ultimate() {
	Player& who = _stage.game.player;
	if (who.hp <= 0 || _charging || dazzles()) return;  // the owner's gauge is always full
	const auto blow = _stage.game.ultimate.use(who.attack_power(), who.weapon_shape());
	if (!blow) return _stage.toast(blow.reason);

	_charging = true;
	_great_at = _stage.frame.clock.seconds();
	_stage.music.duck("ult");
	_stage.ambience.duck("ult");
	_stage.sfx.duck("ult_sfx");
	_stage.sfx.play("ult_charge");
	_stage.body.camera.fov_kick("ult_charge");
	_stage.banner.play_ultimate(blow.name, "", GOLDEN);
	_stage.frame.after_real(*this, SkillImpact::ult_charge_sec(_stage.light()), [this, blow] {
		_charging = false;
		if (_stage.game.player.hp > 0) sweep(blow.name, blow.damage);  // a player who died meanwhile strikes nobody, and the gauge is empty all the same
	});
}

void Skills::sweep(const std::string& name, int64_t damage) {
	const Vec3    here   = _stage.body.world_at();
	const double  radius = Ultimate::RADIUS;
	PlayerCamera& eye    = _stage.body.camera;
	_stage.sfx.play_impact("ult_hit");
	_stage.sfx.play_delayed("ult_shine", 0.08, -2);
	_stage.time.hitstop("ult");
	_stage.time.slowmo("ult");
	_stage.time.flash("ult");
	_signs.impact_vignette("ult");
	eye.fov_kick("ult");
	eye.punch_in("ult");
	eye.shake_kind("ult");
	_stage.net.tell(_stage.net.calls.feat, EVERYBODY, Feat{Feat::GreatBlow, here, "", 3, GOLDEN});
	_stage.effects.nova(here, radius, GOLDEN);
	_stage.effects.ring(here, 0.65 * radius, GOLDEN);
	_stage.effects.scorch(here, radius * 0.5, SkillImpact::scorch_color(""), SkillImpact::scorch_seed(++_scorches), true);
	_stage.effects.burst("ult_nova", here + Vec3{0, 1, 0}, 1, GOLDEN);
	_stage.effects.burst("debris", here);
	_stage.effects.flash_light(here + Vec3{0, 1.4, 0}, GOLDEN, 3, true);

	const int level = _stage.game.player.level();
	int struck = 0, killed = 0;
	for (auto& monster : _hits.around(radius)) {
		if (!monster || monster->dead()) continue;
		_stage.popups.damage(monster->world_at(), damage, {1, 0.85, 0.3}, Popups::Huge);
		if (struck++ < SkillImpact::ult_burst_count(99)) _stage.effects.burst("skill_burst", monster->world_at(), 1, GOLDEN);
		killed += _hits.land(Hits::Ultimate, *monster, damage, SkillImpact::ULT_LAUNCH);
	}
	int rivals = 0;
	swept(radius, rivals);
	if (!struck && rivals) return _stage.toast(fill("[%s] 상대를 휩쓸었다!", name));
	if (!struck) {
		_stage.toast(fill("[%s] — 주변에 아무도 없다!", name));
		return _stage.banner.set_sub("허공을 쓸었다!");
	}
	_stage.toast(fill("[%s] %d마리에게 %d 피해!", name, struck, damage));
	if (_stage.game.player.level() == level) _stage.banner.set_sub(fill("%d마리 × %d 피해!", struck, damage));  // otherwise the banner for the new level is there
	if (killed) _stage.sfx.play("kill");
}

// ---- food and potions

void Skills::potion() {
	const ItemUse use = _stage.game.player.use_potion();
	if (!use) return _stage.toast(use.reason);
	_stage.sfx.play("potion");
	std::string text = fill("%s를 마셨다.", use.name.empty() ? "포션" : use.name);
	if (use.healed > 0) text += fill(" HP +%d", use.healed);
	if (use.kind == ItemUse::Cure) text += "  배탈이 나았다.";
	_stage.toast(text);
}

void Skills::eat() {
	const ItemUse use = _stage.game.player.eat_food(ItemSlots::id_at(_stage.character().bag_slots, ItemSlots::FOOD_INDEX), _stage.game.platform.played_by());
	if (!use) return _stage.toast(use.reason);
	_stage.body.attacks.eat();
	_stage.sfx.play("eat");
	std::string text = fill("냠냠! %s를 먹었다.", use.name.empty() ? "음식" : use.name);
	if (use.healed > 0) text += fill("  HP +%d", use.healed);
	if (!use.buff_name.empty()) text += fill("  [%s]", use.buff_name);
	if (use.raw_fish) text += "  날로 먹었더니 배탈이 났다…";
	_stage.toast(text);
}

void Skills::drink() {
	const ItemUse use = _stage.game.player.drink_potion(ItemSlots::id_at(_stage.character().bag_slots, ItemSlots::POTION_INDEX), _stage.game.platform.played_by());
	if (!use) return _stage.toast(use.reason);
	_stage.sfx.play("potion");
	std::string text = fill("꿀꺽! %s를 마셨다.", use.name.empty() ? "물약" : use.name);
	if (use.kind == ItemUse::Mana) text += "  스킬이 바로 준비됐다!";
	if (use.kind == ItemUse::Cure) text += "  배탈이 나았다.";
	if (use.healed > 0) text += fill("  HP +%d", use.healed);
	if (!use.buff_name.empty()) text += fill("  [%s]", use.buff_name);
	_stage.toast(text);
}
