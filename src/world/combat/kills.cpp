#include "world/combat/kills.h"

#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/combat/ultimate.h"
#include "rules/content/balance.h"
#include "rules/content/game_data.h"
#include "rules/feel/motes.h"
#include "rules/game.h"
#include "rules/life/daily_tasks.h"
#include "rules/player/player.h"
#include "rules/sky/day_number.h"
#include "rules/social/guild.h"
#include "sound/sfx.h"
#include "world/combat/monster_key.h"
#include "world/stage.h"

double Kills::now() const { return _stage.frame.clock.seconds(); }

void Kills::tick() {
	_stage.surroundings.streak      = streak.alive(now()) ? streak.n : 0;
	_stage.surroundings.streak_left = streak.left_ratio(now());
}

void Kills::died(MonsterBody& monster) {
	const Vec3    at = monster.world_at();
	const Monster record = monster.data;
	_stage.effects.burst("death_poof", at);
	_stage.effects.remains(at, monster_tint(record.id, record.difficulty), monster_kind(record.id), record.id);
	if (monster.belongs != MonsterBody::ToDuel) {
		double share = monster.belongs == MonsterBody::ToSummoner ? MobAi::MINION_REWARD : 1;
		if (!monster.key.empty()) share *= share_out(monster, take_helpers(monster.key));
		for (auto& minion : std::exchange(monster.minions, {}))  // minions die together with the monster that has called them, and are paid first
			if (minion) minion->take_damage(999999);
		if (share > 0) grant({record.id, at, monster.rare(), monster.zone, share});
	}
	_slain(monster);
}

void Kills::grant(const Kill& kill) {
	Player& who = _stage.game.player;
	streak.bump(now());
	double bonus = streak.mult() * clamp(kill.share, Player::MIN_REWARD_MULT, Player::MAX_REWARD_MULT);
	if (kill.rare) bonus *= Balance::RARE_REWARD_MULT;
	const std::string hot = DailyTasks::hot_zone(DayNumber::today(_stage.game.clock, who.state.tasks.day), _stage.game.data.zones);
	if (!hot.empty() && kill.zone == hot) bonus *= DailyTasks::HOT_ZONE_EXP;
	const KillResult paid = who.kill_monster(kill.monster, bonus, kill.rare);
	if (!paid.ok) return;

	if (kill.rare) who.bump("rare_kills");
	if (streak.n == 10) who.bump("rush10");
	if (kill.rare) _stage.toast(fill("반짝 몬스터를 잡았다! 보상 %d배 + 강화석!", Balance::RARE_REWARD_MULT));
	else if (streak.is_step()) _stage.toast(streak.cheer());
	_stage.game.ultimate.add(Ultimate::GAIN_KILL);

	std::vector<std::string> parts{fill("+%d EXP", paid.exp)};
	if (paid.drop.gold > 0) parts.push_back(fill("+%d골드", paid.drop.gold));
	for (auto& [item, count] : paid.drop.items) {
		const Item* known = _stage.game.data.items.find(item);
		parts.push_back(fill("%s x%d", known && !known->name.empty() ? known->name : item, count));
	}
	if (Guild& guild = _stage.game.guild; guild.has_guild())
		if (auto gained = guild.add_exp(1); gained.leveled) parts.push_back(fill("길드 Lv.%d!", gained.level));

	if (kill.at) {
		_stage.effects.motes(*kill.at, _stage.body, paid.drop.gold, paid.exp);
		_stage.sfx.play_delayed("coin", Motes::TOTAL_SEC);
	} else {
		_stage.sfx.play("coin");
	}
	_stage.toast(join(parts, " / "));
}

// ---- who helped

void Kills::note_helper(const std::string& key, int who, int64_t damage) {
	if (key.empty() || damage <= 0 || _stage.net.alone()) return;
	Help& help  = _helpers[key][who];
	help.damage = saturated_sum(help.damage, damage);
	help.at     = now();
}

const Kills::Helpers* Kills::helpers(const std::string& key) const {
	auto found = _helpers.find(key);
	return found == _helpers.end() ? nullptr : &found->second;
}

Kills::Helpers Kills::take_helpers(const std::string& key) {
	auto found = _helpers.extract(key);
	return found ? std::move(found.mapped()) : Helpers{};
}

void Kills::forget_helpers(const std::string& zone) {
	std::erase_if(_helpers, [&](auto& entry) {
		const auto key = MonsterKey::read(entry.first);
		return key && key->place == zone;
	});
}
