// A body runs over everything on which feet could get stuck. It is steered by keys as in the game, without a window.
#include "engine/frame/frame.h"
#include "../proving/panel.h"
#include "stage.h"

#include <gtest/gtest.h>

namespace {

struct Outing {
	Input  input;
	Window window{input, {.headless = true}};
	Font   font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui     ui{window, input, font};
	Proving::Stage stage{{.nodes = 0, .blades = 0}};
	Proving::Walk& walk = stage.scene.root().make<Proving::Walk>(stage, input);
	WallClock clock;
	Frame     frame{clock};
	double    slowest = 1e9, highest = 0;  // m/s ahead, m

	void run(double seconds, double rate, std::initializer_list<Event> events = {}) {
		for (auto& event : events) input.push(event);
		for (int i = 0; i < seconds * rate; i++)
			frame.run(1 / rate, {
				.input = [&] { input.deliver(); },
				.step  = [&](double dt) {
					Vec3 from = walk.at();
					input.begin_step();
					stage.scene.step(dt);
					input.end_step();
					slowest = std::min(slowest, (from.z - walk.at().z) / dt);
					highest = std::max(highest, walk.at().y - 0.9);
				},
				.update   = [&](double dt) { stage.scene.update(dt); },
				.clean_up = [&] { stage.scene.end_frame(); },
				.layout   = [&] { ui.layout(); },
			});
	}
};

}  // namespace

TEST(ProvingGround, is_crossed_without_a_stumble) {
	for (double rate : {20.0, 60.0, 144.0}) {
		Outing out;
		out.run(1, rate);  // finds its feet
		EXPECT_TRUE(out.walk.on_floor());
		out.run(0.2, rate, {key_down(Key::W)});
		out.slowest = 1e9;
		out.run(3.9, rate);
		EXPECT_NEAR(out.walk.at().z, Proving::COURSE_END.z, 1.2) << rate;
		EXPECT_NEAR(out.walk.at().x, 0, 0.05) << "nothing pushed it aside";
		EXPECT_GT(out.slowest, 5) << "at " << rate << " frames a second";
		EXPECT_NEAR(out.highest, Proving::COURSE_TOP, 0.05);
		EXPECT_TRUE(out.walk.on_floor());
	}
}

TEST(ProvingGround, its_wall_of_blocks_is_glided_along) {
	Outing out;
	out.walk.at({1.55, 0.95, 11.5});
	out.run(0.5, 60, {key_down(Key::W), key_down(Key::D)});
	out.walk.at({3.45, 0.95, 10});  // now from the other side, away from all steps
	out.run(0.2, 60, {key_up(Key::D), key_down(Key::A)});
	out.slowest = 1e9;
	out.run(3, 60);
	EXPECT_NEAR(out.walk.at().x, 3.4, 0.01);
	EXPECT_GT(out.slowest, 4) << "half of a diagonal run is left along the wall";
}

TEST(ProvingGround, nobody_walks_while_a_board_is_written_on) {
	Outing out;
	out.run(0.5, 60);
	auto boards = Proving::boards(out.ui);
	auto* field = dynamic_cast<Field*>(boards.left.children()[0]->children()[6].get());
	ASSERT_TRUE(field);
	out.run(0.1, 60);
	field->take_focus();
	Vec3 before = out.walk.at();
	out.run(0.5, 60, {key_down(Key::W), composing("ㅈ"), key_down(Key::Space), typed("자 ")});
	EXPECT_EQ(out.walk.at(), before);
	EXPECT_EQ(field->text->substr(field->text->size() - 4), "자 ");
	boards.layer.remove();
	out.run(0.5, 60, {key_down(Key::W)});
	EXPECT_LT(out.walk.at().z, before.z - 2) << "the field is gone, the legs are free";
}
