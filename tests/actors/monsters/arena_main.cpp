// Every monster against every weapon, fought by a robot of its own level: build/arena [monster] [weapon].
// A row: seconds until it falls, and what it cost of the hit points, for who stands and strikes, and for who also dodges.
#include "den.h"
#include "rules/character/vitals.h"
#include "rules/combat/crit.h"
#include "rules/combat/weapon_style.h"
#include "rules/content/balance.h"
#include "rules/content/game_data.h"
#include "rules/gear/equipment.h"
#include "rules/gear/held_items.h"

#include <cstdio>

namespace {

struct Fighter {
	int         level = 1;
	std::string shape = "none";
	int64_t     attack = 1, defence = 0, hp = 1;
};

// What one usually wears and wields at that level.
Fighter fighter(const GameData& data, int level, const std::string& shape) {
	double growth = 1;
	for (const char* job : {"guardian", "paladin", "rampart"})
		if (data.jobs[job].req_level <= level) growth = data.jobs[job].growth;
	std::map<GearSlot, int> worn;
	int                     blade = 0;
	for (const Item& item : data.items) {
		if (item.req_level > level || item.type == "tool") continue;
		GearSlot slot = Equipment::slot_of(item);
		if (slot == GearSlot::None) continue;
		if (slot == GearSlot::Hand) {
			if (HeldItems::shape_of(item) == shape) blade = std::max(blade, item.atk);
		} else {
			worn[slot] = std::max(worn[slot], item.def);
		}
	}
	int64_t gear = 0;
	for (auto& [slot, def] : worn) gear += def;
	return {level, shape, Combat::player_attack(level, growth, blade), Combat::player_defense(level, gear), Vitals::max_hp(level, growth)};
}

struct Outcome {
	double seconds = 0, cost = 0;  // cost: share of the hit points
	int    strikes = 0;
};

Outcome fight(const Monster& record, const Fighter& who, bool dodges) {
	Den     d({0, 0, record.boss ? 6.0 : 9.0});
	auto&   monster = d.monster(record, {0, 0, 0}, {{0, 0, 0}, record.boss ? 8.0 : 30.0});
	if (record.boss)  // its room: nobody is thrown out of its reach
		for (double side : {-9.5, 9.5}) d.wall({side, 2, 0}, {1, 6, 20}), d.wall({0, 2, side}, {20, 6, 1});
	Outcome out;
	int64_t luck = 0;
	double  hurt = 0;
	auto strike = [&](double share) {
		double damage = double(who.attack) * share * monster.poise.damage_mult();
		if (Crit::roll(++luck, 12345, Crit::chance(who.shape))) damage = double(Crit::apply(rounded(damage), who.shape));
		if (Combat::is_backstab(monster.facing(), d.body->world_at() - monster.world_at())) damage *= WeaponStyle::backstab_mult(who.shape);
		monster.knockback(d.body->world_at(), damage * WeaponStyle::knock_mult(who.shape),
		                  WeaponStyle::thrown_back(who.shape, flat_distance(d.body->world_at(), monster.world_at())));
		monster.take_damage(rounded(damage), Poise::of_hit(who.shape));
	};
	d.body->facts.weapon          = who.shape;
	d.body->facts.attack_interval = Combat::attack_interval(who.shape);
	d.body->hit_monster.connect([&](Node*) { strike(1); });
	monster.hit_player.connect([&](MonsterBody& by) {
		if (d.body->is_invincible()) return;
		out.strikes++;
		hurt += double(Combat::monster_damage(by.data, who.level, 0, who.defence)) * (by.charging() ? MobAi::CHARGE_DAMAGE : 1);
		d.body->knockback(by.world_at(), 7);
	});
	d.press(Key::W);
	const double last_moment = MobAi::tell_time(record, 0.5) - 0.1;  // of its wind-up
	double tell = 0;
	bool   down = false;
	while (!monster.dead() && d.steps() < 60 * 180) {
		double far  = flat_distance(monster.world_at(), d.body->world_at());
		bool   near = far < WeaponStyle::shot_range(who.shape) * 0.9;
		d.look_at(monster);
		if (near == d.input.down(Key::W)) near ? d.release(Key::W) : d.press(Key::W);
		if (near != down) d.input.push((down = near) ? mouse_down({0, 0}) : mouse_up({0, 0}));
		tell = monster.winding_up() ? tell + 0.05 : 0;
		const Node* bolt  = WeaponStyle::is_ranged(who.shape) ? monster.child("Bolt") : nullptr;  // a roll takes a blow back
		const bool  comes = bolt && bolt->visible && glm::distance(bolt->world_at(), d.body->world_at()) < 0.15 * MobAi::bolt_speed(record);
		if (dodges && ((tell > last_moment && far < 4) || comes)) d.tap(Key::E), tell = -1;
		d.run(0.05);
	}
	out.seconds = d.steps() / 60.0;
	out.cost    = hurt / double(who.hp);
	return out;
}

}  // namespace

int main(int argc, char** argv) {
	GameData data(Folders{PACKAGE_DIR, "no overlay"});
	const char* shapes[] = {"none", "dagger", "sword", "spear", "greatsword", "axe", "mace", "bow", "staff"};
	printf("%-22s %3s %-8s %6s", "", "Lv", "", "HP");
	for (const char* shape : shapes) printf(" | %-16s", shape);
	printf("\n");
	for (const Monster& monster : data.monsters) {
		if (argc > 1 && !contains(monster.id, argv[1])) continue;
		printf("%-22s %3d %-8s %6ld", monster.id.c_str(), monster.level, monster.boss ? "boss" : monster.ai.c_str(), long(Balance::mob_hp(monster)));
		for (const char* shape : shapes) {
			if (argc > 2 && std::string(shape) != argv[2]) continue;
			Fighter who   = fighter(data, monster.level, shape);
			Outcome stand = fight(monster, who, false), dodge = fight(monster, who, true);
			printf(" | %5.1f %3.0f%% %3.0f%%", stand.seconds, stand.cost * 100, dodge.cost * 100);
		}
		printf("\n");
		fflush(stdout);
	}
}
