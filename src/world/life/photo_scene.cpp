#include "world/life/photo_scene.h"

#include "engine/frame/frame.h"
#include "engine/frame/worker.h"
#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/life/attendance.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/album.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/stage.h"

#include <atomic>

struct PhotoScene::Film {
	std::atomic<bool> developed = false;
	std::string       name;  // "" when the photo could not be saved
};

PhotoScene::PhotoScene(Stage& stage) : _stage(stage) {
	stage.input.answers(*this, Key::F12);
	stage.input.listen(*this, [this](const Event& event) {
		if (!event.tapped(Key::F12) || _stage.ui.covers_hud()) return false;
		shoot();
		return true;
	}, Hud::RANK + 1);  // an open window closes for it
	stage.wishes.shot_requested.connect(*this, [this] { shoot(); });
}

PhotoScene::~PhotoScene() = default;

void PhotoScene::shoot() {
	if (_film) return;
	_film = std::make_shared<Film>();
	_stage.hud.windows.close();

	struct Faded {
		Handle<Layer> layer;
		double        opacity;
	};
	std::vector<Faded> faded;
	for (auto& layer : _stage.ui.layers())
		if (layer->order > Layers::UNDER_WATER) faded.push_back({*layer, std::exchange(layer->opacity, 0)});
	_stage.frame.after_drawn(*this, 1, [this, faded] {
		auto picture = _stage.window.photograph();
		for (auto& [layer, opacity] : faded)
			if (layer) layer->opacity = opacity;
		develop(std::move(picture));
	});
}

// Shrinking and packing takes longer than a frame has time for.
void PhotoScene::develop(std::shared_ptr<Texture> picture) {
	int64_t day  = Attendance::today(_stage.game.clock, _stage.character());
	int     side = _stage.light() ? Album::LONG_SIDE_LIGHT : Album::LONG_SIDE;
	_worker      = std::make_unique<Worker>([album = Album(_stage.game.folders), film = _film, picture, day, side] {
		if (picture) film->name = album.store(*picture, day, side);
		film->developed = true;
		return false;
	});
}

void PhotoScene::tick() {
	if (!_worker) return;
	_worker->tick();
	if (!_film->developed) return;
	_worker.reset();
	bool kept = !std::exchange(_film, nullptr)->name.empty();
	if (!kept) return _stage.toast("사진을 못 찍었어... 저장할 곳이 없나 봐.");
	_stage.sfx.play("unlock");
	_stage.toast(_stage.game.platform.hint("찰칵! (F12) 사진첩에 넣었다. (U → 사진첩)", "찰칵! 사진첩에 넣었다. (편의 → 사진첩)"));
}
