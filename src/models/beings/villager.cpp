#include "models/beings/villager.h"

#include "core/random.h"
#include "core/stable_hash.h"
#include "models/beings/human.h"
#include "models/bricks/pieces.h"

namespace {

constexpr Colour HAIR_YOUNG[] = {{0.1, 0.08, 0.07}, {0.22, 0.14, 0.09}, {0.35, 0.24, 0.13}, {0.16, 0.11, 0.08}};

constexpr Ink PAPER = ink({0.9, 0.86, 0.72}), DEED = ink({0.96, 0.94, 0.86}), BOOK = ink({0.36, 0.28, 0.2}, 0.8);
constexpr Ink APRON = ink({0.36, 0.24, 0.17}, 0.7), HANDLE = ink({0.4, 0.28, 0.18}), IRON = ink({0.42, 0.43, 0.46}, 0.4, 0.9);
constexpr Ink FELT = ink({0.36, 0.28, 0.5}), POTION = glass({0.4, 0.9, 0.55, 0.75}), SATCHEL = ink({0.62, 0.5, 0.34});
constexpr Ink HIDE = ink({0.6, 0.44, 0.28}), STAFF = ink({0.52, 0.38, 0.22}), MANTLE = ink({0.58, 0.2, 0.22}, 0.95);

// What people of a trade carry, for a body 1.8 m tall. It hangs on the trunk, out of the way of swinging arms and legs:
// the trunk's front is at z -0.17, its back at 0.17, its sides at ±0.34.
constexpr Piece QUEST[] = {
	{Box,   {0.24, 0.3, 0.02},    {0.18, 0.02, -0.192},  {4, 0, 8},    PAPER},
};
constexpr Piece SMITH[] = {
	{Box,   {0.34, 0.46, 0.03},   {0, 0.08, -0.188},     {},           APRON},
	{Tube,  {0.022, 0.42, 0.022}, {0.28, 0.0, -0.2},     {0, 0, 12},   HANDLE},  // hammer
	{Box,   {0.1, 0.1, 0.16},     {0.24, 0.2, -0.22},    {0, 0, 12},   IRON},
};
constexpr Piece ALCHEMIST[] = {
	{Tube,  {0.36, 0.03, 0.34},   {0, 0.935, 0},         {},           FELT},    // pointed hat
	{Tube,  {0.21, 0.38, 0.02},   {0, 1.13, 0.01},       {6, 0, 0},    FELT},
	{Ball,  {0.1, 0.1, 0.1},      {0.22, -0.1, -0.21},   {},           POTION},
};
constexpr Piece SHOP[] = {
	{Box,   {0.22, 0.18, 0.14},   {0.2, -0.08, -0.235},  {},           SATCHEL},
};
constexpr Piece TANNER[] = {
	{Box,   {0.3, 0.34, 0.06},    {0.1, 0.16, 0.2},      {0, 0, 14},   HIDE},
};
constexpr Piece REALTY[] = {
	{Box,   {0.26, 0.32, 0.02},   {0.17, 0.02, -0.192},  {4, 0, -6},   DEED},
	{Box,   {0.12, 0.34, 0.26},   {-0.19, 0.02, -0.232}, {0, 90, 0},   BOOK},
};
constexpr Piece JOB[] = {
	{Box,   {0.09, 0.9, 0.04},    {-0.06, 0.16, 0.225},  {0, 0, 28},   STAFF},
	{Box,   {0.72, 0.1, 0.38},    {0, 0.44, 0.0},        {},           MANTLE},
	{Box,   {0.46, 0.7, 0.04},    {0, 0.06, 0.185},      {},           MANTLE},  // cape
};

// Villagers who carry nothing wear a scarf or the like in their own colour.
constexpr Piece SCARF[] = {
	{Box,   {0.5, 0.13, 0.44},    {0, 0.475, 0},         {},           tinted(0, 0.95)},
	{Box,   {0.12, 0.32, 0.04},   {0.1, 0.28, -0.19},    {0, 0, -5},   tinted(-0.12, 0.95)},
};
constexpr Piece VEST[] = {
	{Box,   {0.2, 0.5, 0.365},    {0.245, 0.2, 0},       {},           tinted(0, 0.95), Pair},
	{Box,   {0.5, 0.5, 0.03},     {0, 0.2, 0.175},       {},           tinted(0, 0.95)},
};
constexpr Piece BAG[] = {
	{Box,   {0.07, 0.72, 0.37},   {0.02, 0.18, 0},       {0, 0, 40},   tinted(-0.2, 0.9)},
	{Box,   {0.26, 0.2, 0.1},     {0.2, -0.08, -0.22},   {0, 0, 8},    tinted(0, 0.9)},
};
constexpr std::span<const Piece> OWN_THINGS[] = {SCARF, VEST, BAG};
constexpr Colour OWN_COLOURS[] = {{0.78, 0.34, 0.3}, {0.82, 0.66, 0.36}, {0.42, 0.56, 0.36}, {0.56, 0.42, 0.3}, {0.86, 0.84, 0.78}};

struct Trade {
	std::string_view       role;
	Colour                 shirt, pants;
	std::span<const Piece> things;
};

constexpr Trade TRADES[] = {
	{"quest",     {0.42, 0.31, 0.22}, {0.28, 0.22, 0.17}, QUEST},
	{"shop",      {0.3, 0.52, 0.44},  {0.22, 0.24, 0.28}, SHOP},
	{"smith",     {0.3, 0.3, 0.33},   {0.2, 0.18, 0.17},  SMITH},
	{"tanner",    {0.55, 0.4, 0.24},  {0.32, 0.26, 0.2},  TANNER},
	{"alchemist", {0.44, 0.34, 0.6},  {0.26, 0.22, 0.34}, ALCHEMIST},
	{"job",       {0.24, 0.28, 0.4},  {0.18, 0.2, 0.26},  JOB},
	{"realty",    {0.55, 0.48, 0.34}, {0.26, 0.24, 0.22}, REALTY},
};
constexpr Trade NO_TRADE{"", {}, HumanLook{}.pants, {}};
// Colours of the village's clothes. Blue is missing: only the player's character wears it, and so is found at a glance.
constexpr Colour CLOTHS[] = {{0.5, 0.53, 0.36}, {0.6, 0.38, 0.3}, {0.7, 0.58, 0.36}, {0.48, 0.36, 0.43}, {0.6, 0.55, 0.47}, {0.34, 0.46, 0.4}};

const Trade& trade_of(std::string_view role) {
	for (auto& trade : TRADES)
		if (trade.role == role) return trade;
	return NO_TRADE;
}

}  // namespace

std::unique_ptr<Node> villager(Models& models, std::string_view role, std::string_view seed_text, const Persona& person) {
	const Trade& trade = trade_of(role);
	Random       random(StableHash::fnv31(seed_text));

	HumanLook look;
	look.skin       = SKIN_TONES[random.bits() % std::size(SKIN_TONES)];
	look.hair       = HAIR_YOUNG[random.bits() % std::size(HAIR_YOUNG)];
	look.height     = person.height + random.real(-0.05, 0.05);
	look.female     = person.female && !person.stone;
	look.head_scale = person.head_scale;
	look.stoop      = person.stoop;
	look.beard      = person.beard;
	look.ribbon     = person.look != "elder";
	look.shirt      = trade.shirt;
	look.pants      = trade.pants;
	auto own = static_cast<size_t>(StableHash::fnv31(std::string(seed_text) + "#own"));  // for choices that draw no random number
	if (&trade == &NO_TRADE) look.shirt = CLOTHS[own / 45 % std::size(CLOTHS)];
	if (role == "job") look.height = 1.86;

	if (person.stone) {
		look.skin  = {0.52, 0.5, 0.46};
		look.hair  = {0.38, 0.44, 0.33};  // moss
		look.shirt = {0.46, 0.44, 0.41};
		look.pants = {0.4, 0.38, 0.36};
		look.shoe  = {0.32, 0.31, 0.29};
	} else if (person.look == "elder") {
		look.hair = {0.86, 0.85, 0.82};
	} else if (person.look == "child") {
		look.shirt = {0.92, 0.72, 0.3};
		look.pants = {0.35, 0.52, 0.72};
	}

	look.cut  = person.stone || role == "alchemist" ? 0 : static_cast<int>(own % 3);  // nothing sticks through a hat
	auto body = human(models, look);
	auto things = trade.things.empty() && !person.stone ? OWN_THINGS[own / 3 % 3] : trade.things;
	// On the trunk, which may be bent; hats on the head, which isn't.
	Node& spine = *body->find("Spine");
	Node& neck  = *body->find("Neck");
	Bricks on_trunk(models, spine.make<Node>("Things", -spine.at())), on_head(models, neck.make<Node>("Hat", -spine.at() - neck.at()));
	for (const Piece& thing : things)
		(thing.at.y > 0.6 ? on_head : on_trunk).add({&thing, 1}, OWN_COLOURS[own / 9 % std::size(OWN_COLOURS)], 0, look.height / 1.8);
	body->meta("foot_offset") = look.height / 2;
	return body;
}
