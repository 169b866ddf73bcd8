#include "world/home/farming_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "core/wall_clock.h"
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "models/bricks/pieces.h"
#include "models/items/crop_plant.h"
#include "rules/game.h"
#include "rules/home/farming.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/season.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/life/item_pop.h"
#include "world/stage.h"

namespace {

constexpr double LOOK_EVERY = 3;    // s between two looks at how far the plants have grown
constexpr double SAVE_AFTER = 2;    // s after the last harvest
constexpr double SEEN_FROM  = 70;   // m: plants that are farther away aren't drawn
constexpr int    A_FRAME    = 12;   // plants that get a model in one frame

constexpr Colour SOIL{0.52, 0.38, 0.26}, STRAW{1.0, 0.64, 0.12};  // a ripe plant's bed is golden, to be seen from afar

}  // namespace

FarmingScene::FarmingScene(Stage& stage, Plots& plots) : _stage(stage), _plots(plots) {
	_stage.body.farm_acted.connect(*this, [this](bool swap) { act(swap); });
	_stage.input.answers(*this, Key::G);
	_stage.input.listen(*this, [this](const Event& event) {
		if (event.kind == Event::KeyUp && event.key == Key::G) {
			_told = _held = false;
			_worked.clear();
		}
		return false;
	});
	_plots.built.connect(*this, [this](Node& ground, const Plots::Here& here) {
		Field& field = _fields[here.id] = {.ground = Handle<Node>(ground)};
		Land&  land  = _stage.character().lands[here.id];
		Farming::set_right(land, now());
		for (auto& row : land.crops) field.waiting.push_back(row.first);
	});
}

double  FarmingScene::rate() const { return Season::look(Season::current(_stage.clock())).grow_rate; }
int64_t FarmingScene::now() const { return _stage.game.clock.unix_time(); }

void FarmingScene::refuse(const std::string& why) {
	if (!std::exchange(_told, true)) _stage.toast(why);
}

void FarmingScene::act(bool swap) {
	const bool pressed = !std::exchange(_held, true);
	std::optional<Plots::Here> here = _plots.own_here();
	if (!here) return refuse("농사는 내 땅에서만! 부동산에서 땅부터 사자.");
	const Texts seeds = Farming::seeds_in_bag(_stage.game.player.inventory, _stage.game.data.items);
	if (swap) return swap_seed(seeds);

	const Building::Cell cell = Building::to_cell(here->local(_stage.body.world_at()));
	if (!Building::in_bounds({cell.x, 0, cell.z})) return refuse("내 땅 안에 서서 눌러야 해.");
	const std::string key = Farming::key_of({cell.x, cell.z});
	if (key == _worked) return;  // the key is held, and the player hasn't left the cell
	Land& land = _stage.character().lands[here->id];
	// A key press half a step beside a ripe plant harvests that plant. While the key is held and the player walks on,
	// harvested cells are sown again.
	const std::string ripe = !pressed || is_ripe(land, key) ? "" : ripe_beside(land, key);
	if (!ripe.empty()) {
		_worked = key;
		return reap(*here, ripe);
	}
	if (!land.crops.has(key)) return sow(*here, key, seeds);

	// Players with a touch screen or a gamepad have no second key to choose a kind of seed. For them, pressing again sows
	// the next kind.
	const bool one_key = _stage.game.platform.mobile || !_stage.input.pads.empty();
	if (!one_key || seeds.empty() || !Farming::take_back(_stage.game.player, land, {cell.x, cell.z}, now())) return reap(*here, key);
	const Texts all = Farming::seeds_in_bag(_stage.game.player.inventory, _stage.game.data.items);
	_seed = (_seed + 1) % all.size();
	sow(*here, key, all);
}

bool FarmingScene::is_ripe(const Land& land, const std::string& key) const {
	const Crop* crop = land.crops.find(key);
	return crop && Farming::is_ripe(*crop, _stage.game.data.items[crop->seed], now(), rate());
}

std::string FarmingScene::ripe_beside(const Land& land, const std::string& beside) const {
	const Farming::Cell cell = Farming::cell_of_key(beside);
	for (auto [x, z] : {std::pair{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
		const std::string key = Farming::key_of({cell.x + x, cell.z + z});
		if (is_ripe(land, key)) return key;
	}
	return "";
}

void FarmingScene::swap_seed(const Texts& seeds) {
	if (seeds.empty()) return refuse("가방에 씨앗이 없어. 포션 상인에게서 사자.");
	_seed = (_seed + 1) % seeds.size();
	_stage.toast(fill("씨앗: %s", _stage.game.data.items.name_of(seeds[_seed])));
}

void FarmingScene::reap(const Plots::Here& here, const std::string& cell) {
	Player&       who  = _stage.game.player;
	Farming::Work work = Farming::harvest(who, who.state.lands[here.id], Farming::cell_of_key(cell), _stage.game.data.items, now(), rate());
	if (!work) return refuse(work.reason);
	Field& field = _fields[here.id];
	if (auto plant = field.plants.find(cell); plant != field.plants.end()) {
		if (plant->second.bed) plant->second.bed->remove_later();
		field.plants.erase(plant);
	}
	_stage.sfx.play("coin");
	who.bump("harvested");
	_stage.hud.toast(fill("%s %d개를 거뒀다!", work.name, work.count), work.item);
	pop_item(_stage, _stage.body.world_at() - Vec3{0, 0.6, 0}, work.item);
	save_soon();
}

void FarmingScene::sow(const Plots::Here& here, const std::string& cell, const Texts& seeds) {
	if (seeds.empty()) return refuse("씨앗이 없어. 포션 상인이 씨앗도 판다!");
	_seed = std::min(_seed, seeds.size() - 1);
	Player&       who  = _stage.game.player;
	Land&         land = who.state.lands[here.id];
	Farming::Work work = Farming::plant(who, land, Farming::cell_of_key(cell), _stage.game.data.items[seeds[_seed]], now(), rate());
	if (!work) return refuse(work.reason);
	_worked = cell;
	if (!std::exchange(_told, true))
		_stage.toast(fill(_stage.game.platform.hint("%s를 심었다. (Shift+G로 씨앗 바꾸기)", "%s를 심었다.", "%s를 심었다. (G를 다시 누르면 다른 씨앗)"), work.name));
	_stage.sfx.play("step2", -4);
	show(_fields[here.id], cell, *land.crops.find(cell));
}

void FarmingScene::show(Field& field, const std::string& key, const Crop& crop) {
	const Farming::Cell at = Farming::cell_of_key(key);
	if (!field.ground || !Building::in_bounds({at.x, 0, at.z})) return;
	const Item& seed  = _stage.game.data.items[crop.seed];
	const int   stage = Farming::stage_of(crop, seed, now(), rate());
	const bool  ripe  = Farming::is_ripe(crop, seed, now(), rate());
	Plant& plant = field.plants[key];
	const std::string look = fill("%s|%d|%d", seed.crop, stage, ripe);
	if (plant.bed && plant.look == look) return;

	if (!plant.bed) {
		plant.bed = field.ground->make<Node>("Bed", Vec3{at.x + 0.5, 0, at.z + 0.5});
		Bricks(_stage.models, *plant.bed).bevel_box({0.9, 0.12, 0.9}, nullptr, {0, 0.06, 0}, Vec3{0}, 0).showing.casts_shadow = false;
	}
	plant.bed->children().front()->as<MeshNode>()->material = _stage.models.tex_mat_varied("dirt", "bed", 1, ripe ? STRAW : SOIL);
	if (Node* old = plant.bed->child("Crop")) old->remove_now();
	auto model = crop_plant(_stage.models, seed.crop, _stage.game.data.items[seed.crop], stage, ripe);
	model->each([](Node& piece) {  // up to three hundred plants stand side by side, so each is made of few corners
		auto* mesh = piece.as<MeshNode>();
		if (!mesh) return;
		if (mesh->form.kind == Form::Ball) mesh->form.segments = 8, mesh->form.rings = 4;
		mesh->showing.visibility_end = SEEN_FROM;
	});
	Node& grown = plant.bed->add(std::move(model));
	grown.name  = "Crop";
	grown.at({0, 0.12, 0});
	plant.look = look;
}

void FarmingScene::tick(double dt) {
	for (auto& [id, field] : _fields)
		for (int i = 0; i < A_FRAME && !field.waiting.empty(); i++) {
			const Land* land = _stage.character().lands.find(id);
			const Crop* crop = land ? land->crops.find(field.waiting.back()) : nullptr;
			if (crop) show(field, field.waiting.back(), *crop);
			field.waiting.pop_back();
		}
	_wait -= dt;
	if (_wait > 0) return;
	_wait = LOOK_EVERY;
	for (auto& [id, field] : _fields) {
		Land* land = _stage.character().lands.find(id);
		if (!field.ground || !land) continue;
		Farming::set_right(*land, now());  // somebody may have set the clock back meanwhile
		for (auto& [cell, plant] : field.plants)
			if (const Crop* crop = land->crops.find(cell)) show(field, cell, *crop);
	}
}

// Saves once for a whole row of cells.
void FarmingScene::save_soon() {
	_stage.frame.tween(*this, "save").run(SAVE_AFTER, [](double) {}).then().call([this] { _stage.session.save(CharacterSession::Quiet); });
}
