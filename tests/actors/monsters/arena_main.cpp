// Every monster against every weapon, fought by a robot of its own level: build/arena [monster] [weapon].
// Each row tells in how many seconds a monster falls, and which share of the hit points that costs: first for a robot that only
// stands and strikes, then for one that also dodges.
#include "den.h"
#include "rules/character/vitals.h"
#include "rules/combat/crit.h"
#include "rules/content/balance.h"
#include "rules/content/game_data.h"
#include "rules/gear/equipment.h"
#include "rules/gear/held_items.h"
#include "rules/movement/anim_pose.h"
#include "rules/movement/dodge.h"

#include <cstdio>

namespace {

struct Fighter {
	int         level = 1;
	std::string shape = "none";
	int64_t     attack = 1, defence = 0, hp = 1, shield = 0;
};

// The usual gear and weapon of a player of that level.
Fighter fighter(const GameData& data, int level, const std::string& shape) {
	double growth = 1;
	for (const char* job : {"guardian", "paladin", "rampart"})
		if (data.jobs[job].req_level <= level) growth = data.jobs[job].growth;
	std::map<GearSlot, int> worn;
	int                     blade = 0;
	for (const Item& item : data.items) {
		if (item.req_level > level || item.type == "tool") continue;
		GearSlot slot = Equipment::slot_of(item);
		if (slot == GearSlot::None || (slot == GearSlot::Offhand && HeldItems::is_two_handed(shape))) continue;
		if (slot == GearSlot::Hand) {
			if (HeldItems::shape_of(item) == shape) blade = std::max(blade, item.atk);
		} else {
			worn[slot] = std::max(worn[slot], item.def);
		}
	}
	int64_t gear = 0;
	for (auto& [slot, def] : worn) gear += def;
	return {level, shape, rounded(double(Combat::player_attack(level, growth, blade)) * Combat::shape_power(shape)), Combat::player_defense(level, gear), Vitals::max_hp(level, growth), worn[GearSlot::Offhand]};
}

struct Outcome {
	double seconds = 0, cost = 0;  // cost: share of the hit points
};

// One fight. A robot that dodges watches wind-ups and flying bolts, and rolls through each blow at the last moment. When it
// can't roll yet, it raises the shield. It first fights the monsters that were called for help.
class Bout {
public:
	Bout(const GameData& data, const Monster& record, const Fighter& who, bool dodges) : _data(data), _who(who), _dodges(dodges), _d({0, 0, record.boss ? 6.0 : 9.0}) {
		const Leash room{{0, 0, 0}, record.boss ? 8.0 : 30.0};
		_boss = &enter(record, {0, 0, 0}, room);
		if (record.boss)  // a boss fights in a room: without walls, its blows would throw the robot too far away
			for (double side : {-9.5, 9.5}) _d.wall({side, 2, 0}, {1, 6, 20}), _d.wall({0, 2, side}, {20, 6, 1});
		_d.body->facts.weapon          = who.shape;
		_d.body->facts.attack_interval = Combat::attack_interval(who.shape);
		_d.body->limbs.shield          = !HeldItems::is_two_handed(who.shape);
		_d.body->hit_monster.connect([this](Node* struck) { strike(*struck->as<MonsterBody>()); });
	}

	Outcome fight() {
		while (!_boss->dead() && _d.steps() < 60 * 180) {
			MonsterBody& foe  = next();
			const double far  = flat_distance(foe.world_at(), _d.body->world_at());
			const bool   near = far < weapon(_who.shape).range() * 0.9;
			_d.look_at(foe);
			hold(Key::W, !near);
			if (near != _strikes) _d.input.push((_strikes = near) ? mouse_down({0, 0}) : mouse_up({0, 0}));
			if (_dodges) dodge();
			_d.run(1 / 30.0);
		}
		return {_d.steps() / 60.0, _hurt / double(_who.hp)};
	}

private:
	static constexpr double EARLY = 0.12;  // s before the blow lands at which the robot rolls: then the blow falls into the middle of the time in which a roll protects
	static constexpr double LIFTS = 0.3;   // s for which the shield is held up: when it is let go sooner, the robot rolls instead

	const GameData& _data;
	const Fighter&  _who;
	const bool      _dodges;
	Den             _d;
	MonsterBody*    _boss = nullptr;
	std::map<MonsterBody*, double> _due;  // when the blow for which it winds up will land, in s of the clock
	int64_t _luck = 0;
	double  _hurt = 0, _rolled = -9, _lowers = -1;
	bool    _strikes = false;

	double now() const { return _d.steps() / 60.0; }

	MonsterBody& enter(const Monster& record, const Vec3& at, const Leash& room) {
		auto& made = _d.monster(record, at, room);
		made.hit_player.connect([this](MonsterBody& by) { suffer(by); });
		made.summon_requested.connect([this](MonsterBody& by, std::string whom, Vec3 where) {
			if (!_data.monsters.has(whom)) return;
			auto& minion   = enter(_data.monsters[whom], where, by.leash);
			minion.respawn = 0;
			minion.belongs = MonsterBody::ToSummoner;
			by.minions.emplace_back(minion);
		});
		return made;
	}

	MonsterBody& next() {
		MonsterBody* best = _boss;
		double nearest = 1e9;
		for (auto& minion : _boss->minions) {
			if (!minion || minion->dead()) continue;
			const double far = flat_distance(minion->world_at(), _d.body->world_at());
			if (far < nearest) nearest = far, best = minion.get();
		}
		return *best;
	}

	void strike(MonsterBody& foe) {
		double damage = double(_who.attack) * foe.poise.damage_mult();
		if (Crit::roll(++_luck, 12345, Crit::chance(_who.shape))) damage = double(Crit::apply(rounded(damage), _who.shape));
		if (Combat::is_backstab(foe.facing(), _d.body->world_at() - foe.world_at())) damage *= weapon(_who.shape).backstab;
		foe.knockback(_d.body->world_at(), damage * weapon(_who.shape).knock,
		              weapon(_who.shape).thrown_back(flat_distance(_d.body->world_at(), foe.world_at())));
		foe.take_damage(rounded(damage), Poise::of_hit(_who.shape));
	}

	void suffer(MonsterBody& by) {
		if (_d.body->is_invincible()) return;
		double damage = double(Combat::monster_damage(by.data, _who.level, 0, _who.defence)) * (by.charging() ? MobAi::CHARGE_DAMAGE : 1);
		if (_d.body->guards_against(by.world_at())) {
			const bool perfect = _d.body->perfect_guard();
			damage             = double(Combat::guarded_damage(rounded(damage), Combat::block_ratio(_who.shield), perfect));
			_d.body->guard_impact(perfect);
			if (perfect) by.take_damage(0, Poise::of_parry(_who.shape));
		}
		_hurt += damage;
		if (damage > 0) _d.body->knockback(by.world_at(), 7);
	}

	// In how many s `foe` will strike; 1e9 when it isn't about to.
	double strikes_in(MonsterBody& foe) {
		const auto   intent = foe.intent();
		const double far    = flat_distance(foe.world_at(), _d.body->world_at());
		const double flight = std::max(0.0, far - MobAi::BOLT_RADIUS) / MobAi::bolt_speed(foe.data);
		const Node*  bolt   = foe.child("Bolt");
		if (intent.left > 0) {
			if (intent.kind == MonsterView::Tell::Call) return 1e9;
			const double runs = std::max(0.0, far - MobAi::CHARGE_RADIUS) / MobAi::charge_speed(foe.data);
			_due[&foe] = now() + intent.left + (intent.kind == MonsterView::Tell::Charge ? runs : 0.45 * AnimPose::ATTACK_CONTACT + (intent.kind == MonsterView::Tell::Shot ? flight : 0));
		} else if (bolt && bolt->visible) {
			return std::max(0.0, glm::distance(bolt->world_at(), _d.body->world_at()) - MobAi::BOLT_RADIUS) / MobAi::bolt_speed(foe.data);
		}
		const auto due = _due.find(&foe);
		return due == _due.end() || due->second < now() ? 1e9 : due->second - now();
	}

	void dodge() {
		if (_lowers >= 0 && now() >= _lowers) hold(Key::E, false), _lowers = -1;
		double soonest = 1e9;
		for (auto& node : _d.holder->children())
			if (auto* foe = node->as<MonsterBody>(); foe && !foe->dead()) soonest = std::min(soonest, strikes_in(*foe));
		if (soonest > EARLY || _lowers >= 0 || _d.body->is_rolling()) return;
		if (now() >= Dodge::ready_at(_rolled)) {
			hold(Key::W, true);  // rolls forward, through the blow: a robot that rolls back never reaches an archer
			_d.tap(Key::E);
			_rolled = now();
		} else if (_d.body->can_guard()) {
			hold(Key::E, true);
			_lowers = now() + LIFTS;
		}
	}

	void hold(Key key, bool down) {
		if (down != _d.input.down(key)) down ? _d.press(key) : _d.release(key);
	}
};

}  // namespace

int main(int argc, char** argv) {
	GameData data(Folders{PACKAGE_DIR, "no overlay"});
	const char* shapes[] = {"none", "dagger", "sword", "spear", "greatsword", "axe", "mace", "bow", "staff"};
	printf("%-22s %3s %-8s %6s", "", "Lv", "", "HP");
	for (const char* shape : shapes) printf(" | %-22s", shape);
	printf("\n");
	for (const Monster& monster : data.monsters) {
		if (argc > 1 && !contains(monster.id, argv[1])) continue;
		printf("%-22s %3d %-8s %6ld", monster.id.c_str(), monster.level, monster.boss ? "boss" : monster.ai.c_str(), long(Balance::mob_hp(monster)));
		for (const char* shape : shapes) {
			if (argc > 2 && std::string(shape) != argv[2]) continue;
			Fighter who   = fighter(data, monster.level, shape);
			Outcome stand = Bout(data, monster, who, false).fight(), dodge = Bout(data, monster, who, true).fight();
			printf(" | %5.1f %3.0f%% %5.1f %3.0f%%", stand.seconds, stand.cost * 100, dodge.seconds, dodge.cost * 100);
		}
		printf("\n");
		fflush(stdout);
	}
}
