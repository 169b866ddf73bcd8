#include "rules/life/pet.h"
#include <algorithm>
#include "core/geometry.h"
#include "core/stable_hash.h"

namespace {

constexpr double EGG_CHANCE = 0.012, DRAGON_PENALTY = 0.25;

int level(const PetRecord& pet) { return std::clamp(pet.level, 1, Pet::MAX_LEVEL); }

std::string shown_name(const char* species, const std::string& nick) { return nick.empty() ? species : fill("%s (%s)", nick, species); }

}  // namespace

const std::vector<PetSpecies>& Pet::species() {
	static const std::vector<PetSpecies> SPECIES = {
		{"bunny", "아기 토끼", "grass_rabbit", "egg_bunny", {"grass_rabbit", "angry_rabbit", "rabbit_princess"},
			"gold", 1.5, {0.93, 0.88, 0.82}, "폴짝폴짝 뛴다. 돈을 잘 찾아낸다."},
		{"slimy", "말랑 슬라임", "mud_slime", "egg_slimy", {"mud_slime"},
			"def", 1.2, {0.55, 0.85, 0.72}, "물컹해서 나 대신 잘 튕겨 준다."},
		{"batty", "꼬마 박쥐", "cave_bat", "egg_batty", {"cave_bat"},
			"exp", 1.2, {0.55, 0.48, 0.68}, "어두운 데를 좋아한다. 배우는 게 빠르다."},
		{"wolfy", "늑대 새끼", "forest_wolf", "egg_wolfy", {"forest_wolf", "shadow_wolf"},
			"atk", 1.6, {0.62, 0.6, 0.64}, "같이 으르렁거려 준다. 무섭진 않다."},
		{"froggy", "늪 개구리", "marsh_frog", "egg_froggy", {"marsh_frog", "marsh_king_frog"},
			"gold", 1.2, {0.48, 0.72, 0.42}, "진흙에서 반짝이는 걸 잘 줍는다."},
		{"goblet", "꼬마 고블린", "mine_goblin", "egg_goblet", {"mine_goblin", "goblin_shaman", "pickaxe_goblin"},
			"gold", 1.8, {0.55, 0.72, 0.42}, "주머니를 잘 턴다. 내 주머니는 안 턴다(아마도)."},
		{"bonely", "달그락 해골", "dungeon_skeleton", "egg_bonely", {"dungeon_skeleton"},
			"atk", 1.3, {0.86, 0.84, 0.78}, "걸을 때마다 달그락거린다."},
		{"dragonet", "새끼 용", "bone_dragon", "egg_dragonet", {"bone_dragon", "flame_dragon_lord"},
			"atk", 2.4, {0.8, 0.42, 0.34}, "제일 귀한 친구. 아직 불은 못 뿜는다."},
	};
	return SPECIES;
}

const PetSpecies* Pet::species_of(std::string_view id) {
	for (const PetSpecies& row : species())
		if (row.id == id) return &row;
	return nullptr;
}

std::string Pet::egg_drop(std::string_view monster, int64_t kill_index, int64_t save_seed, double reward) {
	for (const PetSpecies& row : species()) {
		if (std::find(row.from.begin(), row.from.end(), monster) == row.from.end()) continue;
		const int64_t hash = StableHash::fnv(fill("%s|%d|%d", monster, kill_index, save_seed));
		const double chance = EGG_CHANCE * std::max(reward, 1.0) * (std::string_view(row.id) == "dragonet" ? DRAGON_PENALTY : 1);
		return static_cast<double>(hash % 100000) / 100000 < chance ? row.egg : "";
	}
	return "";
}

bool Pet::has_pet(const CharacterState& state, std::string_view species) { return species_of(species) && state.pets.owned.has(species); }

std::string Pet::active_id(const CharacterState& state) { return has_pet(state, state.pets.active) ? state.pets.active : ""; }

std::vector<std::string> Pet::following(const CharacterState& state, bool all) {
	std::vector<std::string> ids;
	for (const PetSpecies& row : species())
		if (all ? has_pet(state, row.id) : active_id(state) == row.id) ids.push_back(row.id);
	return ids;
}

int Pet::level_of(const CharacterState& state, std::string_view species) {
	const PetRecord* pet = state.pets.owned.find(species);
	return pet ? level(*pet) : 1;
}

int64_t Pet::exp_to_next(int level) { return EXP_PER_LEVEL * std::clamp(level, 1, MAX_LEVEL); }

double Pet::bonus_of(std::string_view species, int level) {
	const PetSpecies* row = species_of(species);
	return row ? row->per_level * std::clamp(level, 1, MAX_LEVEL) / 100 : 0;
}

double Pet::bonus(const CharacterState& state, std::string_view kind) {
	const std::string id = active_id(state);
	const PetSpecies* row = species_of(id);
	return row && row->bonus == kind ? bonus_of(id, level_of(state, id)) : 0;
}

std::string Pet::tag_of(const CharacterState& state, std::string_view species) {
	const PetSpecies* row = species_of(species);
	return row ? shown_name(row->name, state.pets.owned.get(species).nick) : "";
}

std::vector<Pet::Row> Pet::rows(const CharacterState& state) {
	std::vector<Row> all;
	for (const PetSpecies& species : Pet::species()) {
		Row row{&species};
		row.active = active_id(state) == species.id;
		if (const PetRecord* pet = state.pets.owned.find(species.id)) {
			row.have = true;
			row.level = level(*pet);
			row.exp = std::max<int64_t>(0, pet->exp);
			row.percent = bonus_of(species.id, row.level) * 100;
			row.nick = pet->nick;
		}
		row.need = exp_to_next(row.level);
		all.push_back(row);
	}
	return all;
}

std::string Pet::bonus_label(std::string_view kind) {
	return kind == "atk" ? "공격력" : kind == "def" ? "방어력" : kind == "gold" ? "돈" : kind == "exp" ? "경험치" : std::string(kind);
}

std::string Pet::line_of(const Row& row) {
	if (!row.have) return fill("??? — %s 알을 찾아보자", row.species->name);
	return fill("%s%s  Lv.%d  (%s +%d%%)  경험치 %d/%d", row.active ? "▶ " : "   ", shown_name(row.species->name, row.nick), row.level,
	            bonus_label(row.species->bonus), round_half_away(row.percent), row.exp, row.need);
}

Pet::Hatched Pet::hatch(CharacterState& state, std::string_view species) {
	const PetSpecies* row = species_of(species);
	if (!row) return {refuse("이건 펫 알이 아닌 것 같아.")};
	if (has_pet(state, species)) {
		const Gain gain = gain_exp(state, EXP_PER_LEVEL, row->id);
		return {ok(), true, row, gain.level};
	}
	state.pets.owned[species] = {};
	if (active_id(state).empty()) state.pets.active = row->id;
	hatched(row);
	changed();
	return {ok(), false, row, 1};
}

Pet::Gain Pet::gain_exp(CharacterState& state, int64_t amount, std::string species) {
	if (species.empty()) species = active_id(state);
	if (!has_pet(state, species) || amount <= 0) return {};
	PetRecord& pet = state.pets.owned[species];
	const int from = pet.level = level(pet);
	pet.exp = std::clamp<int64_t>(pet.exp, 0, exp_to_next(MAX_LEVEL)) + std::min<int64_t>(amount, 1'000'000);
	while (pet.level < MAX_LEVEL && pet.exp >= exp_to_next(pet.level)) pet.exp -= exp_to_next(pet.level++);
	if (pet.level >= MAX_LEVEL) pet.exp = 0;

	const Gain gain{pet.level, pet.level - from};
	if (gain.up > 0) {
		leveled(species_of(species), gain.level);
		changed();
	}
	return gain;
}

Pet::Renamed Pet::rename(CharacterState& state, std::string_view species, std::string_view nick) {
	if (!has_pet(state, species)) return {refuse("아직 없는 친구야.")};
	const std::string name = one_line(nick);
	if (length(name) > MAX_NICK) return {refuse("이름은 %d글자까지야.", MAX_NICK)};
	state.pets.owned[species].nick = name;
	changed();
	return {ok(), name};
}

std::string Pet::set_active(CharacterState& state, std::string_view species) {
	state.pets.active = has_pet(state, species) && species != active_id(state) ? std::string(species) : "";
	changed();
	return state.pets.active;
}

bool Pet::grant_all(CharacterState& state) {
	bool any = false;
	for (const PetSpecies& row : species()) {
		if (has_pet(state, row.id) && level_of(state, row.id) == MAX_LEVEL) continue;
		PetRecord& pet = state.pets.owned[row.id];
		pet.level = MAX_LEVEL;
		pet.exp = 0;
		any = true;
	}
	if (!any) return false;
	if (active_id(state).empty()) state.pets.active = species().back().id;
	changed();
	return true;
}
