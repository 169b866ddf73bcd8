#include "world/life/fishing_scene.h"

#include "actors/player/player_body.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "models/models.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/life/fishing.h"
#include "rules/people/gossip.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/avatar.h"
#include "world/combat/fights.h"
#include "world/life/item_pop.h"
#include "world/stage.h"

namespace {

constexpr double  FROM_SHORE = 5.5;  // m from the shore and from the dock to the float: nearer, the player's own back would hide it
constexpr double  ASIDE      = 1.2;  // m from the dock's middle line, away from the player
constexpr double  BY_THE_DOCK = 7;   // m from the dock's middle at which the use key offers to fish
constexpr Vec3    ROD_TIP{0.45, 0.95, 0.95};  // m right, up and ahead of the body's middle
constexpr int64_t FISH_EXP   = 6;
constexpr int64_t BIG_FISH   = 60;   // gold: a fish that costs so much is talked about in the village

MapSite site_here(const Stage& stage) {
	const Vec3 at   = stage.body.world_at();
	MapSite    site = stage.map.site_for(WorldMap::chunk_of(at.x, at.z));
	site.center.y   = stage.terrain.site_height(site.center);
	return site;
}

}  // namespace

FishingScene::FishingScene(Stage& stage, Avatar& avatar) : _stage(stage), _avatar(avatar) {
	_stage.game.player.replaced.connect(*this, [this] { stop(""); });
	_stage.fights.fell.connect(*this, [this] { stop(""); });
}

std::optional<MapSite> FishingScene::dock_here() const {
	const MapSite site = site_here(_stage);
	return Fishing::can_fish_here(_stage.body.world_at(), site) ? std::optional(site) : std::nullopt;
}

bool FishingScene::line_out() const { return _stage.game.fishing.line() != Fishing::Line::Idle; }

std::optional<UseOffer> FishingScene::line() const {
	if (!line_out()) return {};
	const bool bites = _stage.game.fishing.line() == Fishing::Line::Bite;
	return UseOffer{bites ? "지금 당기자!" : "", _float_at + Vec3{0, 1.2, 0}};
}

std::optional<UseOffer> FishingScene::lake() const {
	const MapSite site = site_here(_stage);
	if (site.kind != "healing" || flat_distance(_stage.body.world_at(), Fishing::dock_middle(site)) > BY_THE_DOCK) return {};
	return UseOffer{"낚시하기", Fishing::dock_middle(site) + Vec3{0, 1.4, -Fishing::DOCK.z / 2}};
}

void FishingScene::cast() {
	std::optional<MapSite> site = dock_here();
	if (!site || _stage.body.swimming) return _stage.toast("발판 위로 올라가야 낚시할 수 있어.");
	if (!Fishing::has_rod(_stage.game.player)) return _stage.toast("낚싯대가 없어! 마을 포션 상점에서 40골드에 판다.");

	_dice.reseed(StableHash::fnv31(fill("fish:%d:%d", int64_t(_clock * 1000), int64_t(_stage.body.world_at().x))));
	_stage.game.fishing.begin(_clock, _dice);
	_stage.body.line_out = true;
	_avatar.in_hand = "rod";
	_avatar.dress();
	_stage.body.attacks.swing();

	const double aside = _stage.body.world_at().x > site->center.x ? -ASIDE : ASIDE;
	_float_at = site->center + Vec3{aside, -Terrain::POND_DOWN, site->radius * Fishing::LAKE - FROM_SHORE};
	_wobble   = 0;
	if (_float) _float->remove_now();
	_float = _stage.root().make<MeshNode>("Float", Form::ball(0.22), _stage.models.mat({0.95, 0.25, 0.25}, 0.5), _float_at);
	_float->make<MeshNode>("Line", Form::box({0.012, 0.012, 1}), _stage.models.mat({0.9, 0.92, 0.95})).showing.casts_shadow = false;
	_stage.body.face_point(_float_at, 1.5);
	_stage.body.camera.attend(_float_at, 0);
	_stage.toast(_stage.game.platform.hint("찌를 던졌다… 찌가 쑥 들어갈 때 F!", "찌를 던졌다… 찌가 쑥 들어갈 때 [말걸기]!"));
	_stage.sfx.play("click");
}

void FishingScene::pull() {
	std::optional<MapSite> site = dock_here();
	if (!site) return stop("낚시를 접었다.");
	Fishing::Pull caught = _stage.game.fishing.pull(_clock, _dice, Fishing::tier_of(*site));
	put_away();
	if (!caught) return _stage.toast(caught.reason);
	land(caught.item);
}

void FishingScene::land(const std::string& id) {
	Game&              game = _stage.game;
	const Item&        item = game.data.items[id];
	const std::string  name = game.data.items.name_of(id);
	game.player.add_item(id);
	game.codex.see_item(id);
	pop_item(_stage, _stage.body.world_at() + _stage.body.facing_dir() * 0.8, id);
	if (item.type == "fish") {
		game.player.bump("fish_caught");
		if (item.price >= BIG_FISH) game.gossip.record("big_fish", {"", name});
		_stage.hud.toast(fill("%s를 낚았다!", name), id);
		_stage.sfx.play("levelup");
		_stage.sfx.play("splash", -8);
		game.player.gain_exp(FISH_EXP);
	} else {
		game.gossip.record("junk_catch", {"", name, 1});
		_stage.hud.toast(fill("%s … 물고기가 아니잖아.", name), id);
		_stage.sfx.play("click");
	}
}

void FishingScene::put_away() {
	if (_float) _float->remove_later();
	_float = {};
	_stage.body.line_out = false;
	_avatar.in_hand.clear();
	_avatar.dress();
}

void FishingScene::stop(const std::string& why) {
	if (!line_out() && !_float) return;
	_stage.game.fishing.stop();
	put_away();
	if (!why.empty()) _stage.toast(why);
}

void FishingScene::tick(double dt) {
	_clock += dt;
	if (!line_out()) return;
	if (!dock_here()) return stop("낚시터에서 멀어졌다.");
	if (_stage.body.riding) return stop("낚시를 접었다.");
	switch (_stage.game.fishing.tick(_clock)) {
		case Fishing::Event::Bite: _stage.sfx.play("coin"); _stage.sfx.play("splash", -6); break;
		case Fishing::Event::Miss: return stop("놓쳤다… 다시 던져 보자.");
		case Fishing::Event::None: break;
	}
	_wobble += dt;
	bool   biting = _stage.game.fishing.line() == Fishing::Line::Bite;
	double height = biting ? -0.2 + 0.22 * std::sin(22 * _wobble) : 0.06 + 0.05 * std::sin(1.6 * _wobble);
	if (!_float) return;
	_float->at(_float_at + Vec3{0, height, 0});
	const Vec3 ahead = _stage.body.facing_dir(), right{-ahead.z, 0, ahead.x};
	const Vec3 way   = _stage.body.world_at() + right * ROD_TIP.x + Vec3{0, ROD_TIP.y, 0} + ahead * ROD_TIP.z - _float->at();
	Node&      line  = *_float->child("Line");
	line.at(way / 2.0);
	line.turn({std::asin(-way.y / glm::length(way)), std::atan2(way.x, way.z), 0});
	line.scale({1, 1, glm::length(way)});
}
