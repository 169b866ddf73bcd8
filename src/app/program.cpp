#include "app/program.h"

#include "rules/combat/ultimate.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/widgets/ui_style.h"

class Program::Machinery : public Hardware {
public:
	explicit Machinery(Program& program) : _in(program) {}

	bool        mobile_system() const override { return _in.window.device().mobile(); }
	bool        web() const override { return _in.window.device().web; }
	bool        headless() const override { return _in.window.headless(); }
	bool        touchscreen() const override { return _in.window.device().touchscreen; }
	std::string adapter() const override { return _in.window.device().adapter; }
	bool        typing() const override { return _in.ui.is_typing(); }
	void        capture_pointer() override { _in.ui.capture_pointer(); }
	void        release_pointer() override { _in.window.release(); }
	bool        pointer_captured() const override { return _in.window.captured(); }

private:
	Program& _in;
};

Program::Program(const Options& options)
	: _machinery(std::make_unique<Machinery>(*this)),
	  _doors(options.doors),
	  window(input, {.title = "모라칸 RPG", .size = options.size, .headless = options.headless, .maximised = options.maximised}),
	  font(options.folders.in_package("assets/fonts/Galmuri11.bdf")),
	  ui(window, input, font),
	  game(options.folders, *_machinery),
	  heartbeat(game.clock),
	  audio(game.clock, window.headless() ? Audio::Device::None : Audio::Device::Real),
	  sfx(audio, heartbeat),
	  music(audio, game.clock, window.headless()),
	  ambience(audio, game.clock, window.headless()),
	  models(options.folders.packaged),
	  icons(options.folders.packaged),
	  net(game, surroundings, *_doors),
	  world({.game = game, .frame = heartbeat, .window = window, .input = input, .ui = ui, .models = models, .icons = icons, .sfx = sfx,
	         .music = music, .ambience = ambience, .controls = controls, .touch = touch, .surroundings = surroundings, .net = net, .servers = servers}) {
	if (!window.headless()) {
		_renderer    = std::make_unique<Renderer>(&font);
		_photographs = std::make_unique<PropIcons>(models, icons, *_renderer);
	}
	input.listen(ui, [this](const Event& event) {
		if (event.kind == Event::Hidden || event.kind == Event::Shown) _hidden = event.kind == Event::Hidden;
		if (event.kind != Event::CloseAsked && event.kind != Event::BackAsked) return false;
		world.session.save_before_end();
		_over = true;
		return true;
	}, -Input::UI_FIRST);
	auto toggle_speed = [this] {
		world.stage.toast(speed.toggle() ? game.platform.hint("성능 보기 켬 (ESC로 닫기)", "성능 보기 켬 ([더보기]▸[창닫기]로 닫기)") : "성능 보기 끔");
	};
	input.listen(ui, [toggle_speed](const Event& event) {
		if (event.tapped(Key::F8) && event.ctrl) toggle_speed();
		return false;
	}, -1);
	world.stage.wishes.setting_picked.connect(ui, [toggle_speed](Setting setting) {
		if (setting == Setting::Speed) toggle_speed();
	});
	ui.clicked.connect(ui, [this] { sfx.play("click", -6); });
	pad.greeted.connect(ui, [this](std::string text) { world.stage.toast(text); });
	if (auto icon = load_picture(options.folders.in_package("assets/ui/appicon.png"))) window.set_icon(*icon);
	if (options.title) {
		world.building.connect(world.title, &TitleScene::boot);
		world.ready.connect(world.title, &TitleScene::open);
	}
	world.boot();
}

Program::~Program() = default;

bool Program::frame(double real_seconds) {
	heartbeat.run(real_seconds, {
		.input = [this] {
			window.poll();
			input.deliver();
			pad.tick(heartbeat.real_seconds());
			game.platform.pad = pad.in_hand();
			touch.skill_wait = game.player.current_skill_cd();
			touch.ult_share  = game.ultimate.ready() ? 1 : game.ultimate.ratio();
			touch.tick(heartbeat.real_seconds());
			net.hear();
		},
		.step = [this](double seconds) {
			input.begin_step();
			world.stage.scene.step(seconds);
			input.end_step();
		},
		.update = [this](double seconds) {
			game.tick(seconds);
			audio.tick();
			sfx.tick();
			music.tick(seconds);
			ambience.tick(seconds);
			world.tick(seconds);
			speed.tick(heartbeat.real_seconds(), [this] { return numbers(); });
			controls.notes = speed.shown();
			world.stage.scene.update(heartbeat.seconds());  // the world may have slowed time down
			net.tick(heartbeat.real_seconds());
			servers.tick(heartbeat.real_seconds());
		},
		.clean_up = [this] { world.stage.scene.end_frame(); },
		.layout = [this] { ui.layout(); },
		.draw = [this] { if (!_hidden) draw(); },
	});
	// Last, so that "frame drawn" notices can still photograph the picture. Where the processors draw, they go on with it while
	// the next frame is worked out: waiting here would leave first this thread idle, then them.
	_unshown = true;
	if (_hidden || !game.platform.is_software_renderer()) show();
	return !_over;
}

void Program::show() {
	if (std::exchange(_unshown, false)) window.show();
}

void Program::draw() {
	world.stage.scene.view_on = !ui.hides_world() && !world.warps.veiled();  // what is covered isn't drawn: building needs the time
	if (!_renderer) return;
	Vec2              size   = window.device_size();
	const double      dots   = size.x / std::max(1.0, ui.size().x);  // device pixels in one pixel of the viewport
	std::vector<Rect> plates = UiStyle::plates(ui);
	for (Rect& plate : plates) plate = {plate.at * dots, plate.size * dots};
	world.stage.scene.show_between(heartbeat.step_share());
	_renderer->draw(world.stage.scene, world.stage.quality, static_cast<int>(size.x), static_cast<int>(size.y), plates, [this] { show(); });
	show();
	world.stage.scene.show_exact();
	take_photographs();
	ui.draw();
}

// Draws the icons of what the player carries, some each frame, so that they are there when the bag is opened. Behind a
// loading screen more time is spent on it, but not before that is seen: the first one may take a second.
void Program::take_photographs() {
	if (heartbeat.frames() == 1) return;
	const bool covered = ui.hides_world();  // the veil of a jump isn't meant: the frame's time belongs to the land there
	if (covered) _photographs->warm_up();
	if (_photographs->waiting() == 0)
		for (const auto& [item, count] : game.player.inventory) icons.item_icon(item, game.data.items[item]);
	_photographs->take(covered ? 0.03 : 0.004);
}

std::shared_ptr<Texture> Program::photograph() {
	draw();  // draws again, because the last picture was already handed to the screen
	return window.photograph();
}

PerfOverlay::Numbers Program::numbers() {
	PerfOverlay::Numbers n{.nodes = world.stage.scene.node_count(), .level = game.platform.gfx_level_name(), .steps = world.graphics.quality().line()};
	n.monsters = n.awake = 0;
	for (auto& monster : world.monsters.all()) n.monsters++, n.awake += !monster->asleep() && !monster->dead();
	if (!_renderer) return n;
	n.draw_calls = _renderer->last().draw_calls;
	n.triangles  = _renderer->last().triangles;
	return n;
}
