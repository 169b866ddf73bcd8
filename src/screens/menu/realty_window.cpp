// At the realtor's: buying and selling the plots of land that the character has seen.
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/travel/map_data.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"

#include <algorithm>

namespace {

void sell(const Desk& desk, const Realty::Plot& plot) {
	auto deal = Realty::sell(desk.game.player, plot.id);
	if (!deal) return desk.toast(deal.reason);
	desk.toast(fill("%s를 팔았다. +%d골드 (산 값의 반만 준다…)", plot.name, deal.gold));
	desk.wishes.land_changed_hands(plot.id);
}

// House, crops and all go with the land.
void ask_to_sell(const Desk& desk, const Realty::Plot& plot) {
	desk.windows.confirm(fill("%s를 되판다.\n거기 지은 집과 심은 것도 모두 사라져!\n정말 팔까?", plot.name), "되팔기", [&desk, plot] {
		sell(desk, plot);
		desk.windows.open(realty_window(desk));
	});
}

// Plots lie beside lakes, and only those that the player has seen are for sale: this row leads to the nearest.
void lead_to_land(const Desk& desk, Rows::List& rows) {
	const Vec3& here   = desk.surroundings.at;
	const auto  places = MapData::places(desk.game.data, desk.map, desk.game.player.state, here);
	const auto  lake   = std::find_if(places.begin(), places.end(), [](auto& place) { return place.kind == MapPlace::Kind::WildWater; });
	if (lake == places.end()) return;
	const Vec3        plot = Realty::plot_center(desk.map.site_for(WorldMap::chunk_of(lake->at.x, lake->at.y)));
	const Destination goal{.id = lake->id, .name = lake->name, .at = {plot.x, plot.z}};
	rows.push_back({.text = fill("[길 안내]  %s", goal.name), .value = MapData::distance_text(flat_distance(here, plot)), .press = [&desk, goal] {
		desk.windows.close();
		guide_to(desk, goal);
	}});
}

}  // namespace

static void buy(const Desk& desk, const std::string& land) {
	if (const Peer* owner = desk.net.owner_of(land)) return desk.toast(fill("한발 늦었어. 이제 %s의 땅이야.", owner->name));
	Player& who = desk.game.player;
	if (const Realty::Deal deal = Realty::buy(who, land); !deal) return desk.toast(deal.reason);
	desk.sfx.play("coin");
	desk.toast(fill("계약 완료! %s는 이제 내 땅이다.", who.state.lands[land].name));
	desk.wishes.land_changed_hands(land);
}

void offer_land(const Desk& desk, const Realty::Plot& plot) {
	const int64_t gold = desk.game.player.wallet.gold;
	if (gold < plot.price) return desk.toast(fill("%s — %d골드가 있어야 해. 지금 %d골드.", plot.name, plot.price, gold));
	desk.windows.confirm(fill("%s\n\n%d골드로 이 땅을 살까? (가진 돈 %d골드)", plot.name, plot.price, gold), "사기", [&desk, land = plot.id] { buy(desk, land); });
}

Page realty_window(const Desk& desk) {
	return {.title = "부동산", .purse = true, .rows = [&desk](const Page::Asked&) {
		const Player& who = desk.game.player;
		Rows::List rows;
		for (auto& plot : Realty::catalog(who.state)) {
			Vec3        at    = Realty::plot_center(desk.map.site_for(plot.chunk));
			std::string where = fill("%s  (%s)", plot.name, MapData::coord_text(at.x, at.z));
			if (plot.owned) {
				const Land* land = who.state.lands.find(plot.id);
				rows.push_back({.text = fill("★ %s — 내 땅  [되팔기 %d골드]", where, (land ? land->price : 0) / 2), .press = [&desk, plot] { ask_to_sell(desk, plot); }});
			} else if (const Peer* owner = desk.net.owner_of(plot.id)) {
				rows.push_back(Rows::note(fill("%s — %s의 땅", where, owner->name)));
			} else {
				rows.push_back({.state = who.wallet.gold < plot.price ? Page::Row::Dimmed : Page::Row::Ready, .text = fill("%s — %d골드로 사기", where, plot.price), .press = [&desk, plot] { offer_land(desk, plot); }});
			}
		}
		if (rows.empty()) {
			rows.push_back(Rows::note("부동산 아저씨: 땅은 직접 가 보고 사는 거예요. 쉬는 곳(힐링터)에 한번 다녀오세요!"));
			lead_to_land(desk, rows);
		}
		return rows;
	}};
}
