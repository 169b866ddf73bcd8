#include "models/beings/monster.h"

#include "core/json.h"
#include "core/safe_file.h"
#include "core/text.h"
#include "models/beings/species.h"

#include <algorithm>

namespace {

constexpr double BOSS_HP_RATIO = 5, BOSS_SCALE = 1.55, OUTLIER = 3;
constexpr int    BOSS_LEVEL_WINDOW = 10, TRIMS = 4;

// A monster is of the first kind that has one of its words anywhere in the monster's id.
constexpr struct { std::string_view kind, words; } KINDS[] = {
	{"bird", "goose"},     // before the slime's "goo"
	{"caster", "sorcer"},  // before the "orc" in it
	{"rabbit", "rabbit bunny hare"},
	{"rodent", "mouse mice rat rodent squirrel"},
	{"mole", "mole digger"},
	{"bat", "bat"},
	{"wyvern", "wyvern drake"},
	{"dragon", "dragon wyrm"},
	{"lizard", "salamander basilisk lizard newt gecko iguana"},
	{"snake", "snake serpent viper cobra python"},
	{"frog", "frog toad"},
	{"slime", "slime goo ooze jelly blob pudding"},
	{"snail", "snail slug"},
	{"spider", "spider arachn tarantula"},
	{"scorpion", "scorpion"},
	{"worm", "leech worm maggot larva grub"},
	{"bug", "flea bug beetle insect moth wasp hornet roach mantis swarm"},
	{"fish", "fish shark merman mermaid siren sea_"},
	{"scarecrow", "scarecrow straw doll puppet dummy effigy"},
	{"bird", "bird chicken chick sparrow owl crow raven eagle hawk phoenix harpy duck goose vulture"},
	{"sheep", "sheep wool lamb goat"},
	{"boar", "boar pig hog swine"},
	{"beast", "wolf hound dog fox cat lion tiger bear beast panther"},
	{"treant", "treant tree sapling log root wood plant vine flower"},
	{"fairy", "fairy pixie nymph"},
	{"wisp", "wisp will_o"},
	{"ghost", "ghost wraith spectre specter phantom shade spirit echo banshee poltergeist soul"},
	{"zombie", "zombie ghoul corpse undead mummy"},
	{"skeleton", "skeleton bone skull"},
	{"goblin", "goblin kobold imp"},
	{"orc", "orc"},
	{"troll", "troll ogre"},
	{"golem", "golem guardian statue colossus"},
	{"machine", "drill machine mech robot engine automaton turret"},
	{"knight", "knight guard jailer keeper gate paladin warden soldier sentinel warrior duel_bot"},
	{"bandit", "bandit thief rogue brigand outlaw robber raider"},
	{"tentacle", "void tentacle kraken eldritch devourer eater maw"},
	{"caster", "mage magic witch warlock sorcer wizard shaman apprentice admin cultist priest necro lich seer oracle"},
};

// Special looks of single monsters. `whole`: the word must be the whole id.
constexpr struct { std::string_view kind, words; Look look; bool whole = false; } LOOKS[] = {
	{"lizard", "flame magma volcano ash phoenix fire", Fire},
	{"wyvern", "flame magma volcano ash phoenix fire", Fire},
	{"beast", "magma_hound", Fire, true},
	{"bird", "owl", Owl},
	{"bird", "phoenix", Phoenix},
	{"ghost", "chain", Chained},
	{"goblin", "goblin_shaman", Shaman, true},
	{"caster", "the_admin", Admin, true},
	{"sheep", "goat", Horned},
	{"skeleton", "archer", Archer},
	{"goblin", "pickaxe", Miner},
	{"fish", "siren", Siren},
	{"bug", "moth", Moth},
	{"machine", "turret", Gun},
};

bool has_word(std::string_view id, std::string_view words) {
	while (!words.empty()) {
		size_t end = std::min(words.find(' '), words.size());
		if (id.find(words.substr(0, end)) != std::string_view::npos) return true;
		words.remove_prefix(std::min(end + 1, words.size()));
	}
	return false;
}

unsigned looks_of(std::string_view kind, std::string_view id) {
	unsigned    looks = 0;
	std::string small = lower(id);
	for (auto& row : LOOKS)
		if (row.kind == kind && (row.whole ? id == row.words : has_word(small, row.words))) looks |= bit(row.look);
	return looks;
}

const Species& species_of(std::string_view kind) {
	const Species* beast = nullptr;
	for (auto list : {species::small_beasts(), species::humanoids(), species::winged(), species::crawlers(), species::spirits()})
		for (auto& one : list) {
			if (one.kind == kind) return one;
			if (one.kind == "beast") beast = &one;
		}
	return *beast;
}

// A plate on the ground, orbs around, a crown above and a shine all over. Some hover: their feet are not on the ground.
void mark_boss(Models& models, Node& body, double ground, double foot, double top, const Vec3& crown) {
	// The plate under the monster is large: if it were as bright and solid as other glowing parts, it would outshine the
	// monster.
	auto   glow = models.emissive({1, 0.82, 0.32}, 2.6), plate = models.mat_glass({1, 0.7, 0.2, 0.35}), aura = models.mat_glass({1, 0.78, 0.3, 0.22});
	aura->cull = Material::Cull::Front;  // only the far side of the aura is drawn: a glow behind the monster that doesn't change the monster's own colours
	Bricks on(models, body);
	on.tube(1.15, 1.25, 0.05, plate, {0, ground + 0.04, 0});
	on.tube(0.42, 0.38, 0.12, glow, crown + Vec3{0, 0.14, 0});  // holds the crown's points together
	for (int i = 0; i < 5; i++) {
		double c = std::cos(TAU * i / 5), s = std::sin(TAU * i / 5);
		on.ball(0.1, glow, {1.05 * c, foot + 0.55 + 0.18 * (i % 2), 1.05 * s});
		on.wedge({0.14, 0.34, 0.14}, glow, crown + Vec3{0.34 * c, 0.3, 0.34 * s});
	}
	on.ball(1.05, aura, {0, (foot + top) / 2, 0}, {1, (top - foot) / 2, 1});
}

double median(std::vector<double> values) {
	if (values.empty()) return 0;
	std::sort(values.begin(), values.end());
	size_t half = values.size() / 2;
	return values.size() % 2 ? values[half] : (values[half - 1] + values[half]) / 2;
}

}  // namespace

std::string_view monster_kind(std::string_view id) {
	std::string small = lower(id);
	for (auto& row : KINDS)
		if (has_word(small, row.words)) return row.kind;
	return "beast";
}

std::unique_ptr<Node> monster_body(Models& models, std::string_view kind, const Colour& tint, unsigned looks) {
	const Species& species = species_of(kind);
	auto&          traits  = species.traits;
	looks |= traits.looks;
	auto body = traits.base ? traits.base(models, tint, looks) : std::make_unique<Node>();

	std::vector<Piece> pieces(species.pieces.begin(), species.pieces.end());
	for (auto& change : traits.recolours)
		if (looks & bit(change.look))
			for (auto& piece : pieces)
				if (piece.ink == change.from) piece.ink = change.to;
	Bricks(models, *body).add(pieces, tint, looks, traits.size);
	return body;
}

std::unique_ptr<Node> monster(Models& models, std::string_view id, const Colour& tint, double scale) {
	auto   kind  = monster_kind(id);
	auto   outer = std::make_unique<Node>();
	Node&  body  = outer->add(monster_body(models, kind, tint, looks_of(kind, id)));
	Bounds all   = body.bounds();
	double foot  = all.low.y;
	double hover = species_of(kind).traits.hovers;

	if (models.is_boss(std::string(id))) {
		const double lift = foot * (1 - BOSS_SCALE);  // the feet stay where they were
		const Vec3   head = species_of(kind).traits.head;
		mark_boss(models, body, hover > 0 ? (-hover - lift) / BOSS_SCALE : foot, foot, all.high.y, head == Vec3{0} ? Vec3{0, all.high.y, 0} : head);
		body.scale(BOSS_SCALE);
		body.at({0, lift, 0});
	}
	outer->meta("foot_offset") = hover > 0 ? hover : -foot;
	outer->scale(scale);
	return outer;
}

std::set<std::string> find_bosses(const std::vector<Toughness>& monsters) {
	std::set<std::string> bosses;
	for (auto& one : monsters) {
		std::vector<double> peers;
		for (auto& other : monsters)
			if (other.id != one.id && std::abs(other.level - one.level) <= BOSS_LEVEL_WINDOW) peers.push_back(other.hp);

		for (int pass = 0; pass < TRIMS; pass++) {
			std::vector<double> usual;
			double              most = OUTLIER * median(peers);
			for (double hp : peers)
				if (hp <= most) usual.push_back(hp);
			if (usual.empty() || usual.size() == peers.size()) break;
			peers = std::move(usual);
		}
		double base = median(peers);
		if (base > 0 && one.hp >= BOSS_HP_RATIO * base) bosses.insert(one.id);
	}
	return bosses;
}

bool Models::is_boss(const std::string& id) {
	if (!_bosses_known) {
		_bosses_known = true;
		// Reads only the packaged table: no edit in the workshop can turn a monster into a boss.
		auto table = Json::load(_packaged + "/data/monsters.json");
		std::vector<Toughness> monsters;
		if (table)
			for (auto& record : table->items())
				if (record.is_map()) monsters.push_back({record["id"].str(), record["level"].whole(1), record["hp"].real(1)});
		_bosses = find_bosses(monsters);
	}
	return _bosses.count(id) > 0;
}
