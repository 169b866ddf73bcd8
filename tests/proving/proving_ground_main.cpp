// Walk on the proving ground: proving_ground [light]. WASD, Shift and Space; Tab opens the board with every widget,
// 1 to 9 set the hour, 0 lets it snow, Escape ends it.
#include "engine/draw/renderer.h"
#include "engine/frame/frame.h"
#include "panel.h"
#include "stage.h"

#include <chrono>
#include <cstring>

int main(int count, char** words) {
	Input  input;
	Window window{input, {.title = "proving ground"}};
	if (window.headless()) return 1;
	Font  font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui    ui{window, input, font};
	bool  light = count > 1 && !std::strcmp(words[1], "light");
	Proving::Stage stage({.light = light});
	auto& walk = stage.scene.root().make<Proving::Walk>(stage, input);
	Renderer  renderer(font);
	WallClock clock;
	Frame     frame(clock);

	bool   over = false;
	Layer* board = nullptr;
	input.listen(walk, [&](const Event& event) {
		if (event.kind == Event::PointerMove && window.captured()) {
			walk.yaw -= event.step.x * 0.0025;
			walk.pitch = clamp(walk.pitch - event.step.y * 0.0025, -1.2, 0.5);
		}
		if (event.pressed(MouseButton::Left)) ui.capture_pointer();
		if (event.kind == Event::CloseAsked || event.tapped(Key::Escape)) over = true;
		if (event.tapped(Key::Tab)) {
			if (board) board->remove(), board = nullptr;
			else board = &Proving::boards(ui).layer;
			ui.capture_pointer();
		}
		if (event.tapped(event.key) && event.key >= Key::Num1 && event.key <= Key::Num9) stage.hour(5 + 2 * (int(event.key) - int(Key::Num0)));
		if (event.tapped(Key::Num0)) stage.weather(true);
		return false;
	});
	auto last = std::chrono::steady_clock::now();
	while (!over) {
		auto now = std::chrono::steady_clock::now();
		std::chrono::duration<double> passed = now - last;
		last = now;
		frame.run(passed.count(), {
			.input    = [&] { window.poll(); input.deliver(); },
			.step     = [&](double dt) { input.begin_step(); stage.scene.step(dt); input.end_step(); },
			.update   = [&](double dt) { stage.scene.update(dt); },
			.clean_up = [&] { stage.scene.end_frame(); },
			.layout   = [&] { ui.layout(); },
			.draw     = [&] {
				stage.scene.show_between(frame.step_share());
				renderer.draw(stage.scene, stage.quality, int(window.device_size().x), int(window.device_size().y));
				stage.scene.show_exact();
				ui.draw();
			},
		});
		window.show();
	}
}
