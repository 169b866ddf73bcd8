#include "world/dungeon/tower_scene.h"

#include "actors/monsters/monster_body.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/things.h"
#include "models/bricks/pieces.h"
#include "models/places/dungeon_kit.h"
#include "net/net.h"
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
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/dungeon/dungeon_looks.h"
#include "world/land/warp_scene.h"
#include "world/social/jail_scene.h"
#include "world/stage.h"
#include "world/village/signs.h"
#include "world/village/village.h"

namespace {

constexpr double HALF = Tower::ARENA_HALF, HIGH = Tower::WALL_H;
constexpr double ROOM_BEHIND = 4.5;  // m from where one arrives to the wall: the eye wants to see one's back
constexpr const char* NO_WARP = "타워 안에서는 순간이동을 못 써. 한 층을 깨면 나갈 수 있다.";

int band_of(int floor) { return clamp((floor - 1) / 10, 0, 9); }

}  // namespace

TowerScene::TowerScene(Stage& stage, JailScene& jail) : _stage(stage) {
	_stage.fights.slain.connect(*this, [this](MonsterBody& dead) { count(dead); });
	// Each of these moves the player afterwards, so the climb ends first.
	_stage.fights.fell.connect(*this, [this] { abort("쓰러졌다"); });
	jail.closing.connect(*this, [this] { abort("감옥에 갔다"); });
	// The flags belong to the new character by now, who may be on a climb of their own.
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
	if (_arena && int(_arena->number("band")) != band_of(now)) _arena->remove_now();
	if (!_arena) build();
	if (_sign) _sign->text = fill("타워 %d층%s", now, Tower::is_boss_floor(now) ? "  ★보스★" : "");
	_stage.warps.go(AT + Vec3{0, 1.2, HALF - ROOM_BEHIND}, 0, false);  // first: what stands elsewhere goes to sleep
	people(now);
}

void TowerScene::people(int now) {
	if (_monsters) _monsters->remove_now();
	Node& holder = _stage.root().make<Node>("tower_mobs");
	_monsters    = holder;

	_coming.clear();
	const auto ids   = Tower::mobs_for(now, _stage.game.data.monsters);
	const auto spots = Tower::spawn_spots(now, int(ids.size()));
	for (size_t i = 0; i < ids.size(); i++) _coming.push_back({ids[i], AT + Vec3{spots[i].x, 0, spots[i].y}});
	_alive = int(ids.size());
	tell();
	if (_alive == 0) clear();  // a content without monsters
}

// One a frame, so that no frame is long; and whatever the budget says, for an empty floor would pay for nothing.
void TowerScene::bring_next() {
	if (_coming.empty() || !_monsters) return;
	const auto&  next = _coming.back();
	MonsterBody& made = _stage.monsters.make(_stage.game.data.monsters[next.id], next.at, {AT, Tower::LEASH_RADIUS}, *_monsters);
	made.belongs = MonsterBody::ToTower;
	made.respawn = 0;
	made.on_land = false;
	_coming.pop_back();
}

void TowerScene::count(MonsterBody& dead) {
	if (floor() == 0 || dead.parent() != _monsters.get() || dead.belongs != MonsterBody::ToTower) return;  // not of the floor before, nor called for help
	_alive = std::max(0, _alive - 1);
	tell();
	if (_alive == 0) return clear();
	_stage.toast(fill("남은 몬스터 %d마리.", _alive));  // the mission steps aside while one fights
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
	_stage.sfx.play("levelup");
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
	if (_wait <= 0) return;
	_wait -= dt;
	if (_wait <= 0) go_up();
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
	_coming.clear();
	_alive = _next = 0;
	_wait = 0;
	_stage.warps.held_back = "";
}

// Every ten floors remember another dungeon: its things stand between the pillars and hang from the ceiling, where nobody walks.
void TowerScene::furnish() {
	constexpr std::string_view LIKE[] = {"rabbit_den", "leaky_cistern", "goblin_den", "prison_depths", "moonlit_tomb",
	                                     "sunken_palace", "clock_vault", "ember_nest", "isolated_dungeon", "server_room"};
	constexpr double SIZE = 1.6, FROM_WALL = 1.1;
	const DungeonLook& look = dungeon_look(LIKE[band_of(floor())]);
	for (int i = 0; i < 16; i++) {
		const double turn = i / 4 * TAU / 4, along = (i % 4 - 1.5) * HALF / 2;
		const Vec3   out{std::sin(turn), 0, std::cos(turn)}, aside{out.z, 0, -out.x};
		put_thing(_stage, *_arena, i % 4 == 0 ? look.corner : look.wall, out * (HALF - FROM_WALL) + aside * along, turn + TAU / 2, SIZE);
	}
	for (int i = 0; i < 12; i++)
		put_thing(_stage, *_arena, look.ceiling, {std::sin(i * 2.4) * (4 + i), HIGH, std::cos(i * 2.4) * (4 + i)}, i, SIZE);
}

// Every ten floors are built of another stone.
void TowerScene::build() {
	struct Band {
		Colour stone, fire;
	};
	constexpr Band BANDS[] = {
		{{0.62, 0.56, 0.48}, {1.0, 0.62, 0.28}},  {{0.52, 0.58, 0.46}, {0.62, 0.9, 0.4}},   {{0.64, 0.46, 0.38}, {1.0, 0.45, 0.2}},
		{{0.44, 0.54, 0.64}, {0.45, 0.75, 1.0}},  {{0.68, 0.6, 0.4}, {1.0, 0.8, 0.35}},     {{0.5, 0.42, 0.6}, {0.75, 0.5, 1.0}},
		{{0.42, 0.56, 0.56}, {0.4, 0.95, 0.85}},  {{0.6, 0.4, 0.44}, {1.0, 0.4, 0.5}},      {{0.4, 0.4, 0.46}, {0.9, 0.9, 1.0}},
		{{0.74, 0.7, 0.62}, {1.0, 0.85, 0.5}},
	};
	const Band&  band   = BANDS[band_of(floor())];
	Models&      models = _stage.models;
	Node&        arena  = _stage.root().make<Node>("TowerArena", AT);
	arena.meta("band")  = double(band_of(floor()));
	_arena              = arena;
	arena.add(floor_slab({2 * HALF, 0.8, 2 * HALF}, models.tex_mat("stonewall", 12, band.stone.lightened(0.1)), {0, -0.4, 0}));
	add_solid_block(models, arena, {0, HIGH + 0.4, 0}, {2 * HALF, 0.8, 2 * HALF}, band.stone.darkened(0.5));
	for (double side : {-HALF, HALF}) {
		arena.add(dungeon_wall(models, {2 * HALF, HIGH, 0.8}, band.stone)).at({0, 0, side});
		arena.add(dungeon_wall(models, {0.8, HIGH, 2 * HALF}, band.stone)).at({side, 0, 0});
	}
	Bricks on(models, arena);
	MaterialRef trim = models.mat(band.stone.darkened(0.3), 0.9);
	for (double side : {-HALF + 0.7, HALF - 0.7})
		for (double along : {-HALF / 2, 0.0, HALF / 2}) {
			on.box({1, HIGH, 0.8}, trim, {along, HIGH / 2, side});
			on.box({0.8, HIGH, 1}, trim, {side, HIGH / 2, along});
		}
	for (double x : {-1, 1})
		for (double z : {-1, 1}) {
			const Vec3 corner{x * (HALF - 2), 0, z * (HALF - 2)};
			arena.add(brazier(models, band.fire)).at(corner);
			arena.make<LightNode>("Fire", LightNode::Point, band.fire, 3, 20).at(corner + Vec3{0, 2.2, 0});
		}
	furnish();
	arena.make<LightNode>("Lamp", LightNode::Point, Colour{1, 0.92, 0.78}, 2.2, HALF * 2.2).at({0, HIGH - 0.8, 0});
	add_block(models, arena, {0, 0.08, 0}, {5, 0.2, 5}, band.fire.darkened(0.35));
	_sign = add_title(arena, "타워", {0, HIGH - 1.2, -HALF + 1.6});
	_stage.warps.held_back = NO_WARP;
}
