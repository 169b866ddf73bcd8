#include "world/dungeon/tower_scene.h"

#include "actors/effects/effect_looks.h"
#include "actors/effects/effects.h"
#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/bricks/pieces.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/dungeon/tower.h"
#include "rules/game.h"
#include "rules/life/daily_tasks.h"
#include "rules/monsters/loot.h"
#include "rules/player/player.h"
#include "rules/sky/day_number.h"
#include "rules/social/jail.h"
#include "screens/hud/hud.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/fanfare_banner.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/land/warp_scene.h"
#include "world/social/jail_scene.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/village/village.h"

namespace {

constexpr double HALF = Tower::ARENA_HALF, HIGH = Tower::WALL_H;
constexpr double ROOM_BEHIND = 4.5;  // m between the place where one arrives and the wall behind, so that the camera has room
constexpr const char* NO_WARP = "타워 안에서는 순간이동을 못 써. 한 층을 깨면 나갈 수 있다.";
constexpr Colour MENACE{1, 0.3, 0.2};  // of a boss's name

void rain_gold(Node& arena) {
	auto& gold     = arena.make<EmitterNode>("Gold");
	gold.material  = EffectLooks::spark(EffectLooks::Star);
	gold.box       = {HALF, 0.1, HALF};
	gold.amount    = 500;
	gold.lifetime  = 3;
	gold.pre_run   = 0;
	gold.speed_min = 1.4, gold.speed_max = 3;
	gold.spin      = 200;
	gold.quad      = Vec2{0.45};
	gold.young     = gold.old = Fanfare::COLOR;
	gold.emitting  = true;
	gold.at({0, HIGH - 0.2, 0});
}

void add_pillar(Node& arena, Models& models, double turn, const Colour& light) {
	MaterialRef shine      = models.mat_glass(light.with_alpha(0.4));
	shine->emission        = light;
	shine->emission_energy = 1.4;
	Bricks(models, arena).tube(0.7, 0.35, HIGH, shine, {std::sin(turn) * HALF / 2, HIGH / 2, -std::cos(turn) * HALF / 2}).showing.casts_shadow = false;
}

}  // namespace

TowerScene::TowerScene(Stage& stage, JailScene& jail) : _stage(stage) {
	_stage.fights.slain.connect(*this, [this](MonsterBody& dead) { count(dead); });
	// All of these are about to move the player somewhere else, so the climb must end first.
	_stage.fights.fell.connect(*this, [this] { abort("쓰러졌다"); });
	jail.closing.connect(*this, [this] { abort("감옥에 갔다"); });
	// By now the flags belong to the new character, who may be on a climb of their own: so only the arena is removed, and
	// the flags stay.
	_stage.game.player.replaced.connect(*this, [this] { take_down(); });
	_stage.session.arrived.connect(*this, [this] { resume(); });
	_stage.wishes.tower_start_requested.connect(*this, [this] { start(); });
	_stage.wishes.tower_leave_requested.connect(*this, [this] { leave(); });
}

int TowerScene::floor() const { return Tower::active_floor(_stage.character()); }

Result TowerScene::may_enter() const {
	const Player& who = _stage.game.player;
	return Tower::can_enter(who, {_stage.game.jail.locked(), who.hp <= 0, !_stage.net.alone()});
}

void TowerScene::start() {
	Player&      who = _stage.game.player;
	const Result may = may_enter();
	if (!may) return _stage.toast(may.reason);
	_stage.net.leave();  // who goes on alone because the line has broken isn't called back from the climb
	who.consume_item(Tower::TICKET);
	Tower::set_return(who.state, _stage.body.world_at());
	_stage.body.ride_blocked("");
	_stage.body.flying = false;
	RunTracker::abandon(who.state);
	enter(1);
	_stage.sfx.play("levelup");
	_stage.toast("타워 1층 도전 시작! 몬스터를 다 잡으면 위로 올라간다.");
}

void TowerScene::enter(int asked) {
	if (std::exchange(_asking, false)) _stage.hud.windows.close();
	_wait = 0;
	_next = 0;
	Tower::set_floor(_stage.character(), asked);
	const int now = floor();
	if (!_arena) build();
	move_in(TowerPlaces::of_floor(now));
	_stage.surroundings.hall = {fill("타워 %d층", now), {AT.x, AT.z}, HALF};
	if (_sign) _sign->text = fill("타워 %d층%s", now, Tower::is_boss_floor(now) ? "  ★보스★" : "");
	_stage.warps.go(AT + Vec3{0, 1.2, HALF - ROOM_BEHIND}, 0, false);  // the player moves first: then monsters elsewhere go to sleep
	people(now);
}

void TowerScene::people(int now) {
	if (_monsters) _monsters->remove_now();
	Node& holder = _stage.root().make<Node>("tower_mobs");
	_monsters    = holder;

	_coming.clear();
	const auto ids   = Tower::mobs_for(now, _stage.game.data.monsters);
	const auto spots = Tower::spawn_spots(now, int(ids.size()));
	for (size_t i = ids.size(); i-- > 0;) _coming.push_back({ids[i], AT + Vec3{spots[i].x, 0, spots[i].y}});
	_alive = int(ids.size());
	tell();
	if (_alive == 0) clear();  // the content has no monsters for this floor
}

// Makes one monster each frame, so that no frame is long; bosses come first. A floor gets all of its monsters, however
// many there are elsewhere: an empty floor would pay nothing.
void TowerScene::bring_next() {
	if (_coming.empty() || !_monsters) return;
	const auto&  next = _coming.back();
	MonsterBody& made = _stage.monsters.make(_stage.game.data.monsters[next.id], next.at, {AT, Tower::LEASH_RADIUS}, *_monsters);
	made.belongs = MonsterBody::ToTower;
	made.respawn = 0;
	made.on_land = false;
	_coming.pop_back();
	if (made.data.boss) announce(made);
}

void TowerScene::announce(const MonsterBody& boss) {
	const Vec3 at = boss.soles();
	_stage.fanfare.stop();
	_stage.fanfare.play(boss.data.name, {fill("타워 %d층의 주인", floor())}, MENACE);
	_stage.effects.nova(at, 7, MENACE);
	_stage.effects.ring(at, 3, MENACE);
	_stage.sfx.play_layers({"land", "ult_charge", "death"}, 0.12, 0, 0.55);
	_stage.body.camera.attend(at, 2);
}

void TowerScene::count(MonsterBody& dead) {
	if (floor() == 0 || dead.parent() != _monsters.get() || dead.belongs != MonsterBody::ToTower) return;  // not a monster of an earlier floor, nor a minion
	_alive = std::max(0, _alive - 1);
	tell();
	if (_alive == 0) return clear();
	_stage.toast(fill("남은 몬스터 %d마리.", _alive));  // the list of tasks is hidden during fights, so this is told as a message
}

void TowerScene::tell() {
	if (floor() > 0) _stage.hud.set_mission({fill("타워 %d층 — 남은 몬스터 %d마리", floor(), _alive)});
}

void TowerScene::clear() {
	if (_wait > 0) return;  // a floor pays once
	Player&      who    = _stage.game.player;
	const int    now    = floor();
	const auto   today  = DailyTasks::tower_band(DayNumber::today(_stage.game.clock, who.state.daily.day), Tower::MAX_FLOOR);
	const int    bonus  = int(today.bonus(now));
	const Reward reward = Tower::reward_of(now, bonus);
	Loot::grant(who, reward);
	Tower::note_best(who.state, now);
	_next = now >= Tower::MAX_FLOOR ? 0 : now + 1;
	_wait = Tower::WARP_SEC;
	if (reward.exp > 0) who.gain_exp(reward.exp);
	const std::string won = Tower::reward_text(reward, _stage.game.data.items) + (bonus > 1 ? "    오늘의 층! 두 배" : "");
	_stage.fanfare.stop();  // it would lie on the window
	_stage.sfx.play("levelup");
	if (_next > 0) prepare(TowerPlaces::of_floor(_next));
	_stage.hud.windows.open(tower_clear_window(_stage.hud.desk, now, won, [this] { return _wait; }));
	_asking = true;
	_stage.hud.set_mission({fill("타워 %d층 클리어!", now), won});
}

void TowerScene::tick(double dt) {
	if (floor() == 0 || !_arena) return;
	if (!_stage.net.alone()) return abort("타워는 혼자서만 할 수 있어");
	constexpr double ROOM = HALF - 1.2;
	const Vec3 at = _stage.body.world_at();
	_stage.body.world_at({::clamp(at.x, AT.x - ROOM, AT.x + ROOM), ::clamp(at.y, AT.y, AT.y + HIGH - 1), ::clamp(at.z, AT.z - ROOM, AT.z + ROOM)});
	bring_next();
	_here.go_on();
	_next_place.go_on();
	if (_wait <= 0) return;
	_wait -= dt;
	if (_next == 0) celebrate();
	if (_wait <= 0) go_up();
}

// Five seconds on the top floor: the hall shines in the light of each ten floors below, one after the other, with a higher
// note each time.
void TowerScene::celebrate() {
	constexpr double EVERY = 0.4;  // s
	constexpr double NOTES[TowerPlaces::COUNT] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 24};  // half tones
	if (_lit == TowerPlaces::COUNT || Tower::WARP_SEC - _wait < _lit * EVERY) return;
	if (_lit == 0) {
		rain_gold(*_arena);
		_stage.fanfare.play("타워 정복!", {fill("%d층을 다 올랐다. 위에는 이제 하늘뿐이다.", Tower::MAX_FLOOR)});
	}
	if (_lit == TowerPlaces::COUNT - 4) {
		_stage.fanfare.stop();
		_stage.fanfare.play(_stage.my_name(), {"타워 꼭대기에 선 사람"});
		_stage.effects.level_pillar(_stage.body.world_at());
	}
	const Colour light = TowerPlaces::light_of(_lit);
	_here.node->each([&](Node& node) {
		if (node.name == TowerPlaces::LIGHT) node.as<LightNode>()->colour = light;
	});
	const double turn = _lit * TAU / TowerPlaces::COUNT;
	_stage.effects.nova(AT + Vec3{std::sin(turn), 0, -std::cos(turn)} * (HALF / 2), 5, light);
	add_pillar(*_arena, _stage.models, turn, light);
	_stage.sfx.play("ult_shine", 0, std::exp2(NOTES[_lit] / 12 - 1));
	if (++_lit == TowerPlaces::COUNT) _stage.sfx.play_layers({"levelup", "unlock", "ult_shine"}, 0.1);
}

void TowerScene::go_up() {
	if (_next == 0) {
		const Vec3 ground = end();
		_stage.warps.go(ground);
		_stage.toast(fill("타워 꼭대기(%d층)를 정복했다! 너는 진짜 영웅이야.", Tower::MAX_FLOOR));
	} else {
		enter(_next);
		_stage.game.player.bump("tower_floors");
		_stage.toast(fill("타워 %d층 도착! 몬스터를 다 잡아라.", floor()));
	}
	_stage.sfx.play("levelup");
}

void TowerScene::leave() {
	if (floor() == 0) return;
	const int best = Tower::best(_stage.character());
	_stage.warps.go(end());
	_stage.toast(fill("타워에서 나왔다. 다음엔 더 높이 가 보자! (최고 기록 %d층)", best));
}

void TowerScene::abort(const std::string& why) {
	if (floor() == 0) return;
	_stage.warps.go(end());
	_stage.toast(fill("타워 도전이 끝났다 — %s", why));
}

void TowerScene::resume() {
	const int saved = floor();
	if (saved == 0) return;
	if (!_stage.net.alone()) return Tower::clear_run(_stage.character());
	enter(saved);
	_stage.toast(fill("타워 %d층에서 이어서 도전한다!", floor()));
}

Vec3 TowerScene::end() {
	const Vec3 ground = Tower::return_point(_stage.character(), Village::REVIVE_POINT);
	Tower::clear_run(_stage.character());
	take_down();
	return ground;
}

void TowerScene::take_down() {
	if (std::exchange(_asking, false)) _stage.hud.windows.close();
	if (_monsters) _monsters->remove_later();
	if (_arena) _arena->remove_later();
	if (_arena) _stage.hud.set_mission({});
	_monsters = _arena = {};
	_here = _next_place = {};
	_stage.surroundings.hall.reset();
	_coming.clear();
	_alive = _next = _lit = 0;
	_wait = 0;
	_stage.warps.held_back = "";
}

// The solid parts, which stay the same from the first floor to the last. TowerPlaces adds everything else.
void TowerScene::build() {
	auto& arena = _stage.root().make<StaticBody>("TowerArena", std::vector{Collider::box({2 * HALF, 0.8, 2 * HALF}, {0, -0.4, 0}), Collider::box({2 * HALF, 0.8, 2 * HALF}, {0, HIGH + 0.4, 0})}, AT);
	for (double side : {-HALF, HALF}) {
		arena.add_collider(Collider::box({2 * HALF, HIGH, 0.8}, {0, HIGH / 2, side}));
		arena.add_collider(Collider::box({0.8, HIGH, 2 * HALF}, {side, HIGH / 2, 0}));
	}
	arena.make<LightNode>("Lamp", LightNode::Point, Colour{1, 0.92, 0.78}, 2.2, HALF * 2.2).at({0, HIGH - 0.8, 0});
	_sign  = add_title(arena, "타워", {0, HIGH - 1.2, -HALF + 1.6});
	_arena = arena;
	_stage.warps.held_back = NO_WARP;
}

// The next ten floors look different. Their things are made while the player waits for the next floor, and are hidden
// until then.
void TowerScene::prepare(int number) {
	if (_here.number == number || _next_place.number == number) return;
	Node& node   = _arena->make<Node>("Place");
	node.visible = false;
	_next_place  = {number, node, TowerPlaces::steps(_stage, node, number)};
}

void TowerScene::move_in(int number) {
	constexpr int SHELL = 4;  // so many steps make the hall; the rest are its furniture
	prepare(number);
	if (_here.number == number) return;
	if (_here.node) _here.node->remove_now();
	_here               = std::exchange(_next_place, {});
	_here.node->visible = true;
	for (int i = 0; i < SHELL; i++) _here.go_on();
}

void TowerScene::Place::go_on() {
	if (steps.empty()) return;
	steps.front()();
	steps.pop_front();
}
