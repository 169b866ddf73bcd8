// A newcomer's first hour: from the name page to the first job, by keys and talk alone.
#include "../combat/fighter.h"

#include <gtest/gtest.h>

#include "actors/people/npc_body.h"
#include "engine/ui/widgets.h"
#include "rules/player/tutorial.h"
#include "rules/quests/quest_log.h"

namespace {

struct FirstHour : Fight {
	PlayerBody& body = w.stage.body;
	double      played = 0;  // s

	void live(int frames) {
		run(frames);
		played += frames / 60.0;
	}
	void press(Key key, int frames = 10) {
		input.push(key_down(key));
		live(2);
		ui.layout();
		input.push(key_up(key));
		live(frames);
		ui.layout();
	}
	bool hud_open() const { return w.hud.windows.is_open(); }
	bool choose(std::string_view words) {
		for (int i = 0; i < 100; i++) {
			auto* button = dynamic_cast<Button*>(ui.focused());
			if (button && contains(*button->text, words)) return press(Key::Enter), true;
			press(Key::Down, 2);
		}
		return false;
	}
	double far_from(const Vec3& place) const { return std::hypot(place.x - body.world_at().x, place.z - body.world_at().z); }
	// Straight on; round whatever stands in the way, each time by the other side and in a wider bow. Who falls gets up and goes on.
	bool walk_to(const Vec3& place, double near) {
		Vec3   before = body.world_at();
		double side = 1.4;
		int    bow = 0, aside = 0;  // half seconds
		for (int half_seconds = 0; half_seconds < 600; half_seconds++) {
			if (far_from(place) <= near) return input.push(key_up(Key::W)), live(2), true;
			const Vec3 way = place - body.world_at();
			body.camera.yaw(std::atan2(-way.x, -way.z) + (aside > 0 ? side : 0));
			input.push(key_down(Key::W));
			live(30);
			const bool stuck = who.hp > 0 && glm::distance(before, body.world_at()) < 0.8;
			if (aside > 0) aside--;
			else if (stuck) side = -side, aside = bow += 2;
			before = body.world_at();
		}
		input.push(key_up(Key::W));
		return false;
	}
	bool talk_to(const char* npc) {
		NpcBody& somebody = *w.villagers.find(npc);
		if (!walk_to(somebody.world_at(), 1.8)) return false;
		const Vec3 way = somebody.world_at() - body.world_at();
		body.camera.yaw(std::atan2(-way.x, -way.z));
		live(20);
		press(Key::Enter);
		return true;
	}
	MonsterBody* prey() const {
		MonsterBody* nearest = nullptr;
		for (auto& monster : w.monsters.all())
			if (monster->hp > 0 && !monster->data.boss && monster->data.level <= who.state.level + 2 && far_from(monster->world_at()) < (nearest ? far_from(nearest->world_at()) : 40)) nearest = monster.get();
		return nearest;
	}
	void hunt() {
		const Vec3 meadow = game.data.zones["rabbit_meadow"].origin;
		if (who.hp <= 0) return live(60);
		if (far_from(meadow) > 30 && !prey()) return void(walk_to(meadow, 12));
		if (who.hp < who.hp_max / 3) input.tap(Key::C);  // drinks
		if (MonsterBody* monster = prey()) fight(*monster), played += 0.1;
		else live(30);
	}
};

}  // namespace

TEST(FirstHour, leads_from_the_name_to_the_first_job) {
	FirstHour f;
	ASSERT_TRUE(f.w.session.start_new());
	f.w.tutorial.start();
	f.live(2);
	f.input.push(typed("가람별"));
	f.live(2);
	f.press(Key::Enter);
	f.press(Key::Enter);
	for (int i = 0; i < 120 && !f.ui.any_visible("blocking_ui"); i++) f.live(6);
	for (int i = 0; i < 5; i++) f.press(Key::Enter, 12);
	ASSERT_EQ(f.who.active_quest.id, "chief_liver");
	ASSERT_TRUE(f.who.equip_item("wooden_club"));

	std::string told;
	auto ready = [&] { return f.who.state.level >= 5 && f.who.state.stat("kills") >= 30; };
	while (!ready() && f.played < 3600) {
		for (int i = 0; i < 300 && !ready(); i++) {
			f.hunt();
			if (!f.who.active_quest.empty() && QuestLog::is_complete(f.who.active_quest)) break;
		}
		if (!f.who.active_quest.empty() && QuestLog::is_complete(f.who.active_quest)) {
			f.talk_to("village_chief");
			f.press(Key::Enter);
		}
	}
	EXPECT_LT(f.played, 3600) << "an hour";
	ASSERT_TRUE(f.talk_to("job_master"));
	ASSERT_TRUE(f.hud_open()) << join(f.toasts, "\n");
	ASSERT_TRUE(f.choose("○ 전사")) << join(f.toasts, "\n");
	EXPECT_EQ(f.who.state.job, "warrior") << join(f.toasts, "\n");
}
