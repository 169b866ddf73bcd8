// From the plaza into the meadow, some rabbits, and back to the chief: with keys and mouse, with a gamepad alone, with
// fingers alone.
#include "played.h"

#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "actors/player/player_body.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/tower.h"
#include "rules/monsters/mob_ai.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include <gtest/gtest.h>

namespace {

// Plays whole errands with the real controls: out to hunt and back to the chief, up against a
// tower floor, and through a dungeon to its chest. Hunter turns one wish, such as look, walk or
// strike, into what the chosen hand would do, then plays frames and reads the world to decide the
// next step. Most loops count 0.1 s a step, which is 6 frames at 60 a second. Keys and fingers
// send events only when something changes, while the pad's state is simply set and stays until it
// is set again.
enum class Hand { Keys, Pad, Fingers };

struct Hunter : Played {
	Hand        hand;
	// These references are bound in the order they are declared, each from one above it, so keep
	// that order.
	Program&    game   = *program;
	World&      w      = game.world;
	Player&     who    = game.game.player;
	PlayerBody& body   = w.stage.body;
	Vec2        thumb{240, 480}, sight{880, 400};  // where the fingers go: no button lies there
	// What was last sent, so that walk() and strike() send an event only on a change. A press sent
	// twice would need two releases or confuse the count of fingers.
	bool        walks = false, strikes = false;
	// Steps in a row that a near foe has been winding up; fight() rolls away at the fourth.
	int         warned = 0;

	explicit Hunter(Hand hand) : Played("나그네"), hand(hand) {
		if (hand == Hand::Pad) game.input.pads.push_back({.id = 1}), game.input.push({.kind = Event::PadsChanged, .connected = true});
		game.game.platform.mobile = hand == Hand::Fingers;
		// The first 5 frames are played whatever the lock says, so a talk that locks the controls
		// a little after the start is waited out too. After 600 frames it goes on regardless.
		for (int i = 0; i < 600 && (i < 5 || game.controls.locked); i++) frames(1);  // until nobody talks to the player any more, and they can move
	}
	Pad& pad() { return game.input.pads.front(); }
	void frames(int count) { hands->wait(count); }

	Button* disc(std::string_view label) {
		for (auto& child : game.touch.layer.children())
			if (auto* button = dynamic_cast<Button*>(child.get()); button && button->visible && *button->text == label) return button;
		return nullptr;
	}
	// Finger 3 is for buttons, 1 for walking and 2 for looking, so one can walk, turn and strike
	// at once. A missing button fails the test but returns only from here.
	void finger(std::string_view label, bool down) {
		Button* button = disc(label);
		ASSERT_TRUE(button) << label;
		game.input.push(down ? finger_down(3, button->on_screen().centre()) : finger_up(3, button->on_screen().centre()));
	}
	// Held for two frames and then let go for one, so that the program sees both the press and the
	// release.
	void press(PadButton button) {
		pad().buttons.set(size_t(button));
		frames(2);
		pad().buttons.reset(size_t(button));
		frames(1);
	}

	// Yaw 0 looks along -z. From there a target towards +x lies at yaw -90 degrees, which comes
	// out here as a positive quarter turn, to the right.
	double off(const Vec3& to) const {  // radians to turn to the right until one looks there
		Vec3 way = to - body.world_at();
		return -shorter_arc(body.cam_yaw(), std::atan2(-way.x, -way.z));
	}
	void look(const Vec3& to) {
		// At most a quarter radian a call, so a large turn takes several steps with frames between
		// them.
		double turn = clamp(off(to), -0.25, 0.25);
		// The tilt grows with the angle and gets 0.1 on top, so that small turns still move the
		// stick clearly: 0.05 radians give 0.4 + 0.1 = 0.5. Below 0.02 the stick rests, which
		// keeps the view from swinging to and fro.
		if (hand == Hand::Pad) pad().right = {std::abs(turn) < 0.02 ? 0 : clamp(turn * 8, -1, 1) + (turn > 0 ? 0.1 : -0.1), 0};
		if (hand == Hand::Keys) body.camera.yaw(body.cam_yaw() - turn);  // without a window no mouse is captured
		if (hand != Hand::Fingers) return;
		game.input.push(finger_down(2, sight));
		// 200 units of dragging for each radian, so at most 50 a call. The finger lifts again at
		// once and can start from the same spot next time.
		game.input.push(finger_move(2, sight, {turn * 200, 0}));
		game.input.push(finger_up(2, sight));
	}
	void walk(bool on) {
		if (hand == Hand::Pad) pad().left = {0, on ? -1.0 : 0.0};
		if (on == std::exchange(walks, on)) return;
		if (hand == Hand::Keys) game.input.push(on ? key_down(Key::W) : key_up(Key::W));
		if (hand != Hand::Fingers) return;
		// The thumb lands first and is then dragged 90 units up, which is forward. It stays down
		// until walk(false).
		game.input.push(on ? finger_down(1, thumb) : finger_up(1, thumb));
		if (on) game.input.push(finger_move(1, thumb - Vec2{0, 90}, {0, -90}));
	}
	void strike(bool on) {
		if (hand == Hand::Pad) pad().buttons.set(size_t(PadButton::X), on);
		if (on == std::exchange(strikes, on)) return;
		if (hand == Hand::Keys) game.input.push(on ? mouse_down({0, 0}) : mouse_up({0, 0}));
		if (hand == Hand::Fingers) finger("때리기", on);
	}
	void dodge() {
		// Must come first: with fingers, the strike button is held by the same finger 3 that is
		// about to press the roll button. The next fight() strikes again if the foe is near.
		strike(false);
		if (hand == Hand::Keys) game.input.tap(Key::E);
		if (hand == Hand::Pad) {
			pad().left_trigger = 1;
			frames(2);
			pad().left_trigger = 0;
		}
		if (hand == Hand::Fingers) {
			finger("구르기", true);
			frames(2);
			finger("구르기", false);
		}
	}

	// Walks there, round everything that is in the way: each time past its other side and in a wider bow. `urgent` is
	// called before each step; it does what can't wait, such as fighting, and returns whether it did anything.
	bool go(const Vec3& to, double near, double seconds, const std::function<bool()>& urgent = [] { return false; }) {
		Vec3   since = body.world_at();
		double side = 1, aside = 0, bow = 0.6;
		for (double t = 0; t < seconds && flat_distance(body.world_at(), to) > near; t += 0.1) {
			// Time spent on something urgent is no sign of being stuck, so the measuring of the
			// way starts anew. It doesn't count against `seconds` either, beyond this step.
			if (urgent()) since = body.world_at();
			Vec3 way = to - body.world_at();
			if (aside > 0) way = turned(way, side * radians(70));
			look(body.world_at() + way);
			// Walks only when facing within 0.6 radians of the way; until then it turns on the
			// spot instead of running off sideways.
			walk(std::abs(off(body.world_at() + way)) < 0.6);
			frames(6);
			aside -= 0.1;
			if (std::fmod(t, 0.6) < 0.1) {
				// Less than half a unit since the last look, though walking, means something is in
				// the way. The first detour lasts 1.2 s to the left, the next 1.8 s to the right,
				// and so on.
				if (walks && flat_distance(since, body.world_at()) < 0.5) aside = bow += 0.6, side = -side;
				since = body.world_at();
			}
		}
		walk(false);
		frames(6);
		// Half a unit of grace, as the player may still drift in the frames after stopping.
		return flat_distance(body.world_at(), to) <= near + 0.5;
	}
	// Turns on the ground and drops the height. A positive angle turns to the right: {0, 0, -1} by
	// 70 degrees becomes about {0.94, 0, -0.34}.
	static Vec3 turned(const Vec3& way, double angle) {
		return {way.x * std::cos(angle) - way.z * std::sin(angle), 0, way.x * std::sin(angle) + way.z * std::cos(angle)};
	}
	void fight(const MonsterBody& foe) {
		double far = flat_distance(foe.world_at(), body.world_at());
		look(foe.world_at());
		// The two ranges overlap: between 2.2 and 2.8 the player strikes while still closing in,
		// so a foe that backs off a little stays under the blows.
		walk(far > 2.2);
		strike(far < 2.8);
		// The count runs on past 4 and goes back to 0 only when the wind-up ends, so there is one
		// roll for each wind-up, about 0.3 s after its first near step.
		if (foe.winding_up() && far < 3.2 && ++warned == 4) dodge();
		if (!foe.winding_up()) warned = 0;
		frames(6);
	}
	bool hunt(int livers, double seconds) {
		for (double t = 0; t < seconds && who.count_of("rabbit_liver") < livers; t += 0.1) {
			if (who.hp < who.hp_max / 2) who.refresh_hp(true);  // heals the player: this test is about the controls, not about winning
			MonsterBody* prey = nullptr;
			// Whatever already hunts the player comes first, then rabbits, then the rest, the
			// nearest first within each: a hunter at 15 ranks 15, a calm rabbit at 5 ranks 105.
			auto         rank = [&](MonsterBody& one) { return w.monsters.away(one.world_at()) + (one.hunting() ? 0 : one.data.id == "grass_rabbit" ? 100 : 1000); };
			for (auto& one : w.monsters.all())
				if (one && !one->dead() && (!prey || rank(*one) < rank(*prey))) prey = one.get();
			prey ? fight(*prey) : frames(6);
		}
		strike(false);
		walk(false);
		frames(10);
		return who.count_of("rabbit_liver") >= livers;
	}
	void talk() {
		if (hand == Hand::Keys) tap(Key::Enter);
		if (hand == Hand::Pad) press(PadButton::B);
		if (hand == Hand::Fingers) {
			finger("말걸기", true);
			frames(2);
			finger("말걸기", false);
		}
		frames(10);
	}
};

}  // namespace

TEST(Hunt, leads_out_and_home_with_every_hand) {
	for (Hand hand : {Hand::Keys, Hand::Pad, Hand::Fingers}) {
		SCOPED_TRACE(hand == Hand::Keys ? "keys" : hand == Hand::Pad ? "pad" : "fingers");
		Hunter h(hand);
		if (h.who.active_quest.empty()) h.who.take_quest();
		ASSERT_EQ(h.who.active_quest.target, "rabbit_liver");
		const Vec3 meadow{-30, 0, 98};
		EXPECT_TRUE(h.go(meadow, 4, 120)) << h.body.world_at().x << " " << h.body.world_at().z;
		EXPECT_TRUE(h.hunt(2, 240)) << h.heard;
		// The sum is asked because a new level may set the experience back: level 2 with 0 passes
		// as well as level 1 with 5.
		EXPECT_GT(h.who.state.exp + h.who.state.level, 1);
		h.who.add_item("rabbit_liver", 18);  // hunting for the other 18 would test nothing new

		NpcBody* chief = h.w.villagers.find("village_chief");
		ASSERT_TRUE(chief);
		EXPECT_TRUE(h.go(chief->world_at(), 2, 180)) << h.body.world_at().x << " " << h.body.world_at().z;
		// Faces the chief before talking. With the keys, 20 steps of up to 0.25 make 5 radians,
		// more than the half turn that is ever needed.
		for (int i = 0; i < 20 && std::abs(h.off(chief->world_at())) > 0.1; i++) h.look(chief->world_at()), h.frames(6);
		h.talk();
		EXPECT_TRUE(contains(h.heard, "퀘스트 완료!")) << h.heard;
	}
}

// Monsters that shoot push the player back with every hit. A swordsman must get to them all the same.
TEST(Hunt, clears_a_floor_full_of_shooters_with_a_sword) {
	Hunter h(Hand::Keys);
	h.who.state.level = 45;
	for (const char* id : {"silver_sword", "silver_armor"}) {
		h.who.add_item(id);
		EXPECT_TRUE(h.who.equip_item(id)) << id;
	}
	h.who.refresh_hp(true);
	Tower::set_floor(h.who.state, 45);
	// Saved before the reload, so that the session starts again from the floor just set; the check
	// of the floor below makes sure it did.
	h.w.session.save();
	h.w.session.reload();
	h.frames(60);
	ASSERT_EQ(h.w.tower.floor(), 45);
	std::vector<std::string> kinds = Tower::mobs_for(45, h.game.game.data.monsters);
	ASSERT_GE(std::count_if(kinds.begin(), kinds.end(), [&](auto& id) { return MobAi::min_range(h.game.game.data.monsters[id]) > 0; }), 5) << "another floor has more shooters now";
	for (double t = 0; t < 90 && h.w.tower.monsters_left() > 0; t += 0.1) {
		if (h.who.hp < h.who.hp_max / 2) h.who.refresh_hp(true);
		MonsterBody* foe = nullptr;
		for (auto& one : h.w.monsters.all())
			if (one && !one->dead() && (!foe || h.w.monsters.away(one->world_at()) < h.w.monsters.away(foe->world_at()))) foe = one.get();
		foe ? h.fight(*foe) : h.frames(6);
	}
	EXPECT_EQ(h.w.tower.monsters_left(), 0);
}

// Into 토끼 미로, past its folk and its boss to the chest.
TEST(Hunt, clears_a_dungeon_with_every_hand) {
	for (Hand hand : {Hand::Pad, Hand::Fingers}) {
		SCOPED_TRACE(hand == Hand::Pad ? "pad" : "fingers");
		Hunter h(hand);
		h.who.state.level = 30;
		h.who.add_item("iron_sword");
		ASSERT_TRUE(h.who.equip_item("iron_sword"));
		h.who.refresh_hp(true);
		const DungeonDef&   den    = *h.game.game.data.dungeons.find("rabbit_den");
		const DungeonLayout layout = h.w.dungeons.of(den);
		const Vec3          origin = Dungeon::origin(h.game.game.data, den);
		auto place  = [&](double x, double z) { return origin + Vec3{x, 0, z}; };
		auto middle = [&](int room) { return place(layout.rooms[size_t(room)].cx, layout.rooms[size_t(room)].cz); };
		auto room   = [&] { return layout.room_at(h.body.world_at().x - origin.x, h.body.world_at().z - origin.z); };
		// Fights the nearest living foe of this dungeon that `is_foe` accepts, until `done` or 120
		// s are over. When none is left but `done` is still false, it keeps playing frames.
		// Callers must check the outcome themselves.
		auto fight  = [&](auto is_foe, auto done) {
			for (double t = 0; t < 120 && !done(); t += 0.1) {
				MonsterBody* foe = nullptr;
				for (auto& one : h.w.monsters.all())
					if (one && !one->dead() && one->zone == den.id && is_foe(*one) && (!foe || h.w.monsters.away(one->world_at()) < h.w.monsters.away(foe->world_at()))) foe = one.get();
				foe ? h.fight(*foe) : h.frames(6);
			}
			h.strike(false);
			h.walk(false);
		};
		auto hunts = [&](MonsterBody& one) { return one.hunting() && h.w.monsters.away(one.world_at()) < 5; };
		auto safe  = [&] {
			auto all = h.w.monsters.all();
			return std::none_of(all.begin(), all.end(), [&](auto& one) { return one && !one->dead() && hunts(*one); });
		};
		auto go = [&](const Vec3& to, double near) {  // whoever stands in the way is fought
			// Handed to Hunter::go as its urgent work: true after a fight makes it measure its
			// progress afresh.
			return h.go(to, near, 60, [&] {
				if (safe()) return false;
				fight(hunts, safe);
				return true;
			});
		};
		// Starts 9 units outside the entrance, so that the way in is walked too.
		const Vec2 before = layout.entrance + step_of(layout.entrance_side) * 9.0;
		h.w.warps.go(place(before.x, before.y));
		h.frames(60);
		ASSERT_TRUE(go(place(layout.entrance.x, layout.entrance.y), 1.5) && go(middle(0), 2));

		std::vector<int> rooms;
		// Climbs from the boss's room through the parents and puts each in front, so the list runs
		// from the entrance inwards. Room 0 is left out: if the boss is in 5, whose parent is 2
		// and then 0, the list is 2, 5.
		for (int at = layout.boss_room(); at > 0; at = layout.rooms[size_t(at)].parent) rooms.insert(rooms.begin(), at);
		fight([&](MonsterBody& one) { return layout.room_at(one.world_at().x - origin.x, one.world_at().z - origin.z) == 0; }, [&] { return Dungeon::boss_door_open(den, h.who.state); });
		for (int next : rooms) {
			// Goes to the corridor that leads into the next room before its middle, since a
			// straight line between two middles could run into a wall.
			for (auto& way : layout.corridors) {
				if (way.to != next) continue;
				EXPECT_TRUE(go(place(way.x, way.z), 1.5)) << next;
			}
			EXPECT_TRUE(go(middle(next), 3)) << next;
		}
		ASSERT_EQ(room(), layout.boss_room());
		// The filter also checks, each time it meets the living boss, that it hasn't left its
		// room.
		fight([&](MonsterBody& one) {
			if (one.data.id != den.boss) return false;
			EXPECT_EQ(layout.room_at(one.world_at().x - origin.x, one.world_at().z - origin.z), layout.boss_room());
			return true;
		}, [&] { return Dungeon::is_cleared(h.who.state, den.id); });
		ASSERT_TRUE(Dungeon::is_cleared(h.who.state, den.id)) << h.heard;

		const Vec2 chest = Dungeon::chest_spot(layout);
		EXPECT_TRUE(go(place(chest.x, chest.y), 2.2));
		const int64_t gold = h.who.wallet.gold;
		h.talk();
		EXPECT_TRUE(Dungeon::is_looted(h.who.state, den.id)) << h.heard;
		EXPECT_GE(h.who.wallet.gold, gold + den.reward_gold) << h.heard;  // achievements may pay meanwhile
	}
}
