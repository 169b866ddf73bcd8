#include "world/social/jail_scene.h"

#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "rules/game.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/social/jail.h"
#include "screens/menu/wishes.h"
#include "world/character_session.h"
#include "world/land/warp_scene.h"
#include "world/people/practice.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/village/village.h"

JailScene::JailScene(Stage& stage, Practice& practice) : _stage(stage), _practice(practice) {
	Jail& jail = _stage.game.jail;
	jail.jailed.connect(*this, [this](std::string why) { lock_up(why); });
	jail.released.connect(*this, [this] { let_go(); });
	jail.time_reset.connect(*this, [this] { _stage.toast("가만히 있었네? 감옥 시간이 처음으로 돌아갔다!"); });
	_stage.session.arrived.connect(*this, [this] { _stage.game.jail.restore(); });
	_stage.wishes.steal_busted.connect(*this, [this](std::string why) { _stage.game.jail.send(why); });
	_stage.body.hit_npc.connect(*this, [this](Node* somebody) { strike(somebody); });
}

void JailScene::strike(Node* somebody) {
	Game& game = _stage.game;
	auto* npc  = somebody ? somebody->as<NpcBody>() : nullptr;
	if (npc && npc->role == "fallen")
		return _stage.toast(game.platform.hint("쓰러진 사람이야! Enter로 말을 걸어 일으켜 주자.", "쓰러진 사람이야! [말걸기]로 일으켜 주자."));
	if (game.creative.enabled()) return _stage.toast("크리에이티브에서는 사람을 못 때린다.");
	if (game.jail.locked() || _overlooks > 0) return;
	if (_practice.forgives()) return _stage.toast("사람 말고 허공에다 휘둘러 보자!");
	const std::string warning = game.jail.warn();
	if (warning.empty()) return game.jail.send("허락 없이 사람을 때렸다 (무단 PK)");
	_stage.toast(fill("%s %s", warning, game.platform.hint("싸우고 싶으면 P로 결투를 신청해라.", "싸우고 싶으면 [더보기]▸[결투]를 눌러라.")));
	overlook();  // who holds the attack key strikes again at once
}

void JailScene::lock_up(const std::string& why) {
	closing();
	if (!_cage) build();
	_stage.game.creative.set_enabled(false);
	_stage.body.flying = false;
	_stage.body.ride_blocked("");
	_last = AT + Vec3{0, 1.2, 0};
	_stage.warps.go(_last, {}, false);
	_stage.toast(fill("감옥행! %s — %s. 가만히 있으면 시간이 처음으로 돌아간다.", why, _stage.game.jail.clock_text()));
	_stage.game.gossip.record("jailed");
}

void JailScene::let_go() {
	_stage.warps.meet(Village::REVIVE_POINT, Village::REVIVE_FACING);
	_stage.toast("풀려났다! 이제 착하게 놀자.");
}

void JailScene::tick(double dt) {
	_overlooks = std::max(0.0, _overlooks - dt);
	if (!_stage.game.jail.locked()) return;
	const Vec3 at    = _stage.body.world_at();
	const double moved = glm::distance(at, std::exchange(_last, at));
	_stage.game.jail.tick(dt, moved);
	if (!_stage.game.jail.locked()) return;
	constexpr double ROOM = HALF - 0.6;
	_stage.body.world_at({clamp(at.x, AT.x - ROOM, AT.x + ROOM), clamp(at.y, AT.y, AT.y + HIGH), clamp(at.z, AT.z - ROOM, AT.z + ROOM)});
}

void JailScene::build() {
	const Colour stone{0.42, 0.42, 0.46}, iron{0.3, 0.31, 0.36};
	Node& cage = _stage.root().make<Node>("SkyJail", AT);
	_cage      = cage;
	for (double y : {-0.3, HIGH + 0.3}) add_solid_block(_stage.models, cage, {0, y, 0}, {2 * HALF, 0.6, 2 * HALF}, stone);
	for (double along = -HALF; along <= HALF; along += 0.9)
		for (double side : {-HALF, HALF}) {
			add_block(_stage.models, cage, {along, HIGH / 2, side}, {0.15, HIGH, 0.15}, iron);
			add_block(_stage.models, cage, {side, HIGH / 2, along}, {0.15, HIGH, 0.15}, iron);
		}
	// Each side of the cage has one solid wall behind its bars: a body could slip along single bars, and one wall is less
	// work for the physics.
	for (double side : {-HALF, HALF}) {
		cage.make<StaticBody>("Bars", std::vector{Collider::box({2 * HALF, HIGH, 0.2})}, Vec3{0, HIGH / 2, side});
		cage.make<StaticBody>("Bars", std::vector{Collider::box({0.2, HIGH, 2 * HALF})}, Vec3{side, HIGH / 2, 0});
	}
	add_title(cage, "감옥", {0, HIGH + 0.8, 0});
}
