#include "net/look_and_lands.h"

#include "core/text.h"
#include "net/bounds.h"
#include "rules/gear/held_items.h"
#include "rules/gear/worn_gear.h"
#include "rules/home/building.h"
#include "rules/home/realty.h"
#include "rules/life/pet.h"
#include "rules/player/player.h"

#include <algorithm>

namespace {

std::string known_held(const std::string& text, bool left) {
	GearKey key = HeldItems::split_key(cut(text, 0, 48));
	if (!HeldItems::is_shape(key.shape) || key.shape == "none" || (left && !HeldItems::can_offhand(key.shape))) return "none";
	return key.shape + ":" + (HeldItems::is_tone(key.tone) ? key.tone : std::string(HeldItems::DEFAULT_TONE));
}

std::string known_worn(GearSlot part, const std::string& text) {
	GearKey key = WornGear::split_key(cut(text, 0, 48));
	if (!WornGear::is_shape(part, key.shape) || key.shape == "none") return "none";
	return key.shape + ":" + (WornGear::is_tone(key.tone) ? key.tone : "iron");
}

// One number says all about a block: where it stands, which kind it is, and how it is turned.
constexpr int SIDE = 2 * Building::HALF, CELLS = SIDE * SIDE * Building::HEIGHT;

int packed_block(const Building::Placed& block) {
	int cell = (block.cell.y * SIDE + block.cell.z + Building::HALF) * SIDE + block.cell.x + Building::HALF;
	int kind = int(block.kind - Building::kinds().data());
	return (kind * Building::ROTATIONS + block.rot) * CELLS + cell;
}

}  // namespace

void Look::tidy() {
	right = known_held(right, false);
	left  = known_held(left, true);
	for (GearSlot part : WornGear::PARTS) worn[part] = known_worn(part, worn[part]);
	if (!Pet::species_of(pet)) pet.clear();
}

Look look_of(const Player& player, const GameData& data) {
	Look look;
	look.right = HeldItems::key_of(data.items[player.equipment[GearSlot::Hand]]);
	look.left  = HeldItems::key_of(data.items[player.equipment[GearSlot::Offhand]]);
	look.worn  = WornGear::gear_from_equipment(player.equipment, data.items);
	look.pet   = Pet::active_id(player.state);
	look.tidy();
	return look;
}

PackedLands pack_lands(const Lands& lands) {
	std::vector<const Lands::Row*> rows;
	for (auto& row : lands) rows.push_back(&row);
	std::sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return std::pair(a->second.blocks.empty(), a->first) < std::pair(b->second.blocks.empty(), b->first); });

	PackedLands packed;
	for (auto* row : rows) {
		const auto& [id, land] = *row;
		if (packed.size() == MAX_PLOTS) break;
		if (!Realty::chunk_of(id) || land.blocks.size() > Building::MAX_BLOCKS) continue;
		PackedLand& one = packed.emplace_back(PackedLand{id, land.name, land.kind, {}});
		if (packed.size() > MAX_LANDS) continue;
		for (auto& block : Building::placed(land.blocks)) one.blocks.push_back(packed_block(block));
	}
	return packed;
}

void unpack_land(const PackedLand& packed, Lands& lands) {
	std::optional<Chunk> chunk = Realty::chunk_of(packed.id);
	if (!chunk) return;
	Land land;
	land.name = short_text(packed.name, 12);
	land.kind = short_text(packed.kind, 12);
	for (int block : packed.blocks) {
		if (land.blocks.size() == Building::MAX_BLOCKS) break;
		int kind = block / CELLS / Building::ROTATIONS, cell = block % CELLS;
		if (block < 0 || kind >= int(Building::kinds().size())) continue;
		Building::Cell at{cell % SIDE - Building::HALF, cell / SIDE / SIDE, cell / SIDE % SIDE - Building::HALF};
		land.blocks[Building::key_of(at)] = Building::make_value(Building::kinds()[size_t(kind)], block / CELLS % Building::ROTATIONS);
	}
	lands[Realty::land_id(*chunk)] = std::move(land);
}
