#include "world/life/market_scene.h"

#include "actors/player/player_body.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "models/beings/villager.h"
#include "models/bricks/pieces.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/game_time.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "sound/sfx.h"
#include "world/stage.h"
#include "world/village/paving.h"
#include "world/village/signs.h"

namespace {

constexpr double STALL_REACH = 4.5;  // m
constexpr double BEHIND = 1.4;   // m between the middle of the stall and the seller behind it
constexpr Colour MINE{0.95, 0.85, 0.35};
constexpr Colour ROOFS[Market::SLOTS] = {{0.84, 0.3, 0.28}, {0.28, 0.46, 0.74}, {0.88, 0.74, 0.3},  {0.34, 0.62, 0.42},
                                         {0.66, 0.4, 0.72}, {0.9, 0.56, 0.26},  {0.3, 0.66, 0.66}, {0.78, 0.78, 0.36}};

}  // namespace

// Another character has another stall, or none.
MarketScene::MarketScene(Stage& stage) : _stage(stage) {
	_stage.game.player.replaced.connect(*this, [this] { clear(); });
}

void MarketScene::tick(double dt) {
	const CharacterState& state = _stage.character();
	const bool today = GameTime::is_market_day(state.clock);
	if (today && !_open) open();
	else if (!today && (_open || !Market::goods(state).empty())) close();  // also a save from an earlier market day

	if (!_open || Market::rented_slot(state) < 0) return;
	_customer -= dt;
	if (_customer > 0) return;
	_customer = Market::CUSTOMER_SEC;
	serve();
}

void MarketScene::open() {
	_open     = true;
	_customer = Market::CUSTOMER_SEC;
	build();
	_stage.toast(_stage.game.platform.hint("오늘은 장날! 광장에 장이 섰다. 자리 앞에서 F를 누르면 자리를 빌린다.",
	                                       "오늘은 장날! 광장에 장이 섰다. 자리 앞에서 [말걸기]를 누르면 자리를 빌린다."));
	_stage.sfx.play("levelup");
}

void MarketScene::clear() {
	_open = false;
	if (_stalls) _stalls->remove_later();
	_stalls = {};
}

void MarketScene::close() {
	clear();
	if (!Market::close(_stage.game.player).empty()) _stage.toast("장이 끝났다. 안 팔린 물건은 가방으로 돌아왔다.");
}

void MarketScene::serve() {
	const Market::Sale sale = Market::serve_customer(_stage.game.player, _stage.game.data.items, ++_served);
	if (sale.item.empty()) return;
	_stage.sfx.play("coin");
	_stage.hud.toast(fill("손님이 %s를 사 갔다. +%d골드", _stage.game.data.items.name_of(sale.item), sale.gold), sale.item);
}

// ---- the stalls

void MarketScene::build() {
	if (_stalls) _stalls->remove_now();
	_stalls = _stage.root().make<Node>("MarketDay");
	const int mine = Market::rented_slot(_stage.character());
	for (int slot = 0; slot < Market::SLOTS; slot++) build_stall(slot, slot == mine);
	add_title(*_stalls, "★ 장 날 ★", Paving::PLAZA + Vec3{0, 7.4, 0});
}

// A stall faces the middle of the plaza; its seller stands behind it.
void MarketScene::build_stall(int slot, bool mine) {
	Models&   models = _stage.models;
	const int day    = GameTime::total_days(_stage.clock());
	const Vec3 at = Paving::market_slot(slot), out = glm::normalize(at - Paving::PLAZA);
	const double yaw = std::atan2(out.x, out.z);

	auto& stall = _stalls->make<StaticBody>("Stall", std::vector{Collider::box({3.2, 1.2, 1.8}, {0, 0.6, 0})}, at + Vec3{0, 0.35, 0});
	stall.turn_y(yaw);
	Bricks on(models, stall);
	MaterialRef wood = models.tex_mat_varied("plank", "stall", 1.2, {0.48, 0.36, 0.24});
	on.box({3.2, 0.2, 1.8}, wood, {0, 1, 0});
	for (double x : {-1.5, 1.5})
		for (double z : {-0.8, 0.8}) on.box({0.14, 2.6, 0.14}, wood, {x, 1.3, z});
	on.wedge({2.4, 0.7, 3.8}, models.mat(mine ? MINE : ROOFS[slot], 0.9), {0, 2.9, 0}, {0, 90, 0}).join(AWNINGS);

	Random random(StableHash::fnv31(fill("market:%d:%d", day, slot)));
	for (int i = 0; i < 5; i++) {
		double radius = random.real(0.13, 0.24);
		Colour colour;
		colour.r = random.real(0.4, 0.95);
		colour.g = random.real(0.3, 0.85);
		colour.b = random.real(0.2, 0.7);
		double x = random.real(-1.2, 1.2);
		double z = random.real(-0.5, 0.5);
		on.ball(radius, models.mat(colour, 0.7), {x, 1.22, z});
	}

	if (mine) {
		add_sign(*_stalls, fill("%s의 좌판", _stage.my_name()), at + Vec3{0, 4.2, 0});
		return;
	}
	auto seller = villager(models, "shop", fill("market_%d_%d", day, slot));
	double feet = seller->number("foot_offset", 0.9);
	seller->at(at + out * BEHIND + Vec3{0, Paving::seller_y(feet), 0});
	seller->turn_y(yaw);  // faces -z: toward the plaza
	_stalls->add(std::move(seller));
	add_sign(*_stalls, fill("%d번 자리 — 빈 자리 %d골드", slot + 1, Market::RENT), at + Vec3{0, 4, 0});
}

// ---- renting

int MarketScene::nearest() const {
	if (!_open) return -1;
	int    best = -1;
	double near = STALL_REACH;
	for (int slot = 0; slot < Market::SLOTS; slot++) {
		double away = flat_distance(_stage.body.world_at(), Paving::market_slot(slot));
		if (away < near) near = away, best = slot;
	}
	return best;
}

std::optional<UseOffer> MarketScene::offer() const {
	int slot = nearest();
	if (slot < 0) return {};
	const int mine = Market::rented_slot(_stage.character());
	if (mine >= 0 && mine != slot) return {};  // the player can only rent one stall
	return UseOffer{mine == slot ? "물건 올리기" : fill("%d번 자리 빌리기", slot + 1), Paving::market_slot(slot) + Vec3{0, 2, 0}};
}

void MarketScene::act() {
	int slot = nearest();
	if (slot < 0) return;
	if (Market::rented_slot(_stage.character()) == slot) return _stage.hud.windows.open(booth_window(_stage.hud.desk));
	if (Result may = Market::can_rent(_stage.game.player, slot); !may) return _stage.toast(may.reason);
	ask_for(slot);
}

void MarketScene::ask_for(int slot) {
	_stage.hud.windows.confirm(fill("%d번 자리\n\n%d골드로 오늘 하루 빌릴까? (가진 돈 %d골드)", slot + 1, Market::RENT, _stage.game.player.wallet.gold), "빌리기", [this, slot] {
		if (Result done = Market::rent(_stage.game.player, slot); !done) return _stage.toast(done.reason);
		_stage.sfx.play("coin");
		_stage.toast(fill(_stage.game.platform.hint("%d번 자리를 %d골드에 빌렸다! F를 다시 눌러 물건을 올리자.", "%d번 자리를 %d골드에 빌렸다! [말걸기]를 다시 눌러 물건을 올리자."),
		                  slot + 1, Market::RENT));
		build();
	});
}
