#include "rules/player/player.h"
#include <algorithm>
#include "rules/character/buffs.h"
#include "rules/character/food_rule.h"
#include "rules/life/pet.h"
#include "rules/settings/creative.h"

namespace {

constexpr int64_t CURE_HEAL = 30;

std::vector<std::string> sorted_ids(const Inventory& bag) {
	std::vector<std::string> ids;
	for (const auto& [id, count] : bag)
		if (count > 0) ids.push_back(id);
	std::sort(ids.begin(), ids.end());
	return ids;
}

// The sentence that tells why an item can't be used, for items that neither heal nor help.
Result useless(const Item& item) {
	if (item.type == "seed") return refuse("%s는 먹는 게 아니야. 밭에 심자 — 내 땅의 빈 자리에 서서 심는다.", item.name);
	if (item.type == "tool") return refuse("%s는 쓰는 곳이 따로 있어. 낚싯대는 낚시터에서, 곡괭이는 광맥 앞에서, 도끼는 벨 수 있는 나무 앞에서.", item.name);
	if (item.type == "egg") return refuse("%s는 아직 깰 수 없어.", item.name);
	if (item.type == "material" || item.type.empty()) return refuse("%s는 만들기 재료야. 대장간·연금술사에서 쓴다.", item.name);
	return refuse("%s는 지금 쓸 수 없어.", item.name);
}

// One function for each kind of item. It takes the item out of the bag only when the item had an effect.

ItemUse hatch(Player& player, Pet& pets, const Item& egg) {
	const Pet::Hatched hatched = pets.hatch(player.state, egg.pet);
	if (!hatched) return {hatched};
	player.consume_item(egg.id);
	ItemUse use{ok(), ItemUse::Pet, egg.id, egg.name};
	use.pet = hatched.species->name;
	use.again = hatched.again;
	use.level = hatched.level;
	return use;
}

ItemUse set_off(Player& player, const Item& item) {
	player.consume_item(item.id);
	ItemUse use{ok(), ItemUse::Effect, item.id, item.name};
	use.effect = item.effect;
	return use;
}

ItemUse cure(Player& player, Buffs& buffs, const Item& medicine) {
	if (!buffs.has_bad()) return {refuse("아픈 데가 없는데? 아껴 두자.")};
	player.consume_item(medicine.id);
	buffs.cure_bad();
	return {ok(), ItemUse::Cure, medicine.id, medicine.name, player.heal(std::max<int64_t>(CURE_HEAL, medicine.heal))};
}

ItemUse ready_skills(Player& player, const Item& potion) {
	player.clear_skill_cooldowns();
	player.consume_item(potion.id);
	return {ok(), ItemUse::Mana, potion.id, potion.name, player.heal(potion.heal)};
}

// Food, potions, and everything else that heals or strengthens.
ItemUse swallow(Player& player, const Player::Services& services, const Item& item) {
	const bool raw_fish = item.type == "fish" && item.heal <= 0;
	int64_t amount = raw_fish ? FoodRule::power(item) : item.heal;
	if (amount <= 0 && services.creative.can_use_anything()) amount = 10;
	const std::string buff = Buffs::buff_for(item);
	if (amount <= 0 && buff.empty()) return {useless(item)};
	if (buff.empty() && player.hp >= player.hp_max) return {refuse("이미 멀쩡한데?")};

	player.consume_item(item.id);
	ItemUse use{ok(), ItemUse::Heal, item.id, item.name};
	if (amount > 0) use.healed = player.heal(amount);
	if (!buff.empty()) {
		services.buffs.add(buff, buff == "full" ? Buffs::food_seconds(amount) : 0);
		use.buff = buff;
		use.buff_name = Buffs::info(buff)->name;
	}
	if (raw_fish) services.buffs.add("upset");
	use.raw_fish = raw_fish;
	return use;
}

}  // namespace

std::string Player::best_potion_id() const {
	std::string best;
	int most = 0;
	for (const std::string& id : sorted_ids(inventory)) {
		const int heals = FoodRule::potion_heal(_services.data.items[id]);
		if (heals <= most) continue;
		most = heals;
		best = id;
	}
	return best;
}

// The smallest food that heals all that is missing, or else the largest.
std::string Player::best_food(int64_t missing) const {
	std::string largest, covering;
	int most = 0, least = INT32_MAX;
	for (const std::string& id : sorted_ids(inventory)) {
		const Item& item = _services.data.items[id];
		if (!FoodRule::is_food(item)) continue;
		const int power = FoodRule::power(item);
		if (power > most) { most = power; largest = id; }
		if (power >= missing && power < least) { least = power; covering = id; }
	}
	return covering.empty() ? largest : covering;
}

bool Player::at_hand(std::string_view item) const { return inventory.count(item) > 0 || _services.creative.enabled(); }

void Player::consume_item(std::string_view item) {
	if (!_services.creative.enabled()) remove_item(item);
}

ItemUse Player::use_potion() {
	if (hp <= 0) return {refuse("죽은 뒤엔 못 마신다.")};
	const std::string id = best_potion_id();
	const Item& potion = _services.data.items[id];
	const bool cures = !potion.cure.empty() && _services.buffs.has_bad();
	if (hp >= hp_max && !cures) return {refuse("이미 멀쩡한데?")};
	if (id.empty()) return {refuse("포션이 없다. 상점에서 사자.")};
	return cures || potion.heal > CURE_HEAL ? use_item(id) : swallow(*this, _services, potion);  // in need, a weak medicine also helps who isn't ill
}

ItemUse Player::eat_food(std::string_view given, PlayedBy by) {
	if (hp <= 0) return {refuse("쓰러진 채로는 못 먹는다.")};
	const std::string want = trim(given);
	const Item& item = _services.data.items[want];
	const bool edible = FoodRule::is_food(item) || FoodRule::potion_heal(item) > 0;
	const std::string id = edible && at_hand(want) ? want : best_food(std::max<int64_t>(0, hp_max - hp));
	if (id.empty()) return {refuse("먹을 게 없다. %s에서 음식을 아래 2번 칸에 옮겨 놓자.", text_for(by, "가방(I)", "[가방]"))};
	ItemUse use = use_item(id);
	use.ate = use.ok;
	return use;
}

ItemUse Player::drink_potion(std::string_view given, PlayedBy by) {
	if (hp <= 0) return {refuse("쓰러진 채로는 못 마신다.")};
	const std::string want = trim(given);
	const std::string id = FoodRule::is_drinkable(_services.data.items[want]) && at_hand(want) ? want : best_potion_id();
	if (id.empty()) return {refuse("물약이 없다. %s에서 물약을 아래 3번 칸에 옮겨 놓자.", text_for(by, "가방(I)", "[가방]"))};
	ItemUse use = use_item(id);
	use.drank = use.ok;
	return use;
}

ItemUse Player::use_item(const std::string& asked) {
	if (!_services.data.items.has(asked)) return {refuse("그런 물건이 없네.")};
	if (!at_hand(asked)) return {refuse("가방에 없네.")};
	const Item& item = _services.data.items[asked];
	const std::string& id = item.id;  // `asked` may refer to a key of the bag, which becomes invalid when something leaves the bag

	if (Equipment::slot_of(item) != GearSlot::None) return {equip_item(id), ItemUse::Equip, id, item.name};  // also while down
	if (hp <= 0) return {refuse("쓰러진 채로는 아무것도 못 쓴다.")};

	if (!item.pet.empty()) return hatch(*this, _services.pets, item);
	if (!item.mount.empty()) return {ok(), ItemUse::Mount, id, item.name};
	if (!item.effect.empty()) return set_off(*this, item);
	const bool strong = item.heal > CURE_HEAL;  // also helps who needs nothing but hit points
	if (!item.cure.empty() && (!strong || _services.buffs.has_bad())) return cure(*this, _services.buffs, item);
	if (item.mana > 0 && !_cooldowns.empty()) return ready_skills(*this, item);
	if (item.mana > 0 && !strong) return {refuse("스킬이 이미 다 준비됐어.")};
	return swallow(*this, _services, item);
}
