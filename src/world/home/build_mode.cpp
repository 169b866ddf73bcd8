#include "world/home/build_mode.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/movement/controls.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"

namespace {

constexpr double EYES = 0.75;  // m over the body's middle
constexpr const char* TURNS[] = {"북", "동", "남", "서"};

}  // namespace

BuildMode::BuildMode(Stage& stage, Plots& plots) : _stage(stage), _plots(plots) {
	PlayerBody& body = _stage.body;
	body.build_toggled.connect(*this, [this] { toggle(); });
	body.build_place.connect(*this, [this] { place(); });
	body.build_remove.connect(*this, [this] { remove(); });
	body.build_rotate.connect(*this, [this] { turn(); });
	body.build_cycle.connect(*this, [this] {
		choose(_pick + 1);
		_stage.toast(fill("고른 것: %s", label()));
	});
	body.build_category.connect(*this, [this] {
		choose(Building::next_category(_pick));
		_stage.toast(fill("분류: %s", label()));
	});
	_stage.wishes.block_picked.connect(*this, [this](int pick) {
		choose(pick);
		_stage.sfx.play("click");
	});
	_stage.wishes.blueprint_picked.connect(*this, [this](std::string id) { put_house(id); });
	for (const Key key : {Key::B, Key::Z}) _stage.input.answers(*this, key);
	_stage.input.listen(*this, [this](const Event& event) {
		// Fingers have a button for each house, and the one that sends H promises the list of jumps.
		const bool ours = _stage.body.build_mode && event.tapped(Key::H) && !event.by_finger() && _plots.own_here() && _stage.hud.hands_free();
		if (ours) next_house();
		return ours;
	}, Hud::RANK + 1);  // before the listener that would open the list of jumps
	_stage.fights.fell.connect(*this, [this] { end(); });
	_stage.warps.moved.connect(*this, [this] {
		if (!_plots.own_here()) end();  // else who jumps to a hunting ground couldn't strike there
	});
	_stage.game.player.replaced.connect(*this, [this] {
		end();
		_last = {};
	});
}

std::string BuildMode::label() const {
	std::string_view category = Building::category_name(kind().category);
	return kind().rotates ? ::fill("%s (%s · %s)", kind().name, category, TURNS[_rot]) : ::fill("%s (%s)", kind().name, category);
}

Land& BuildMode::land(const std::string& id) const { return _stage.character().lands[id]; }

void BuildMode::toggle() {
	if (_stage.body.build_mode) {
		end();
		_stage.toast(_stage.game.platform.hint("집짓기 끝. (다시 지으려면 B)", "집짓기 끝. (다시 지으려면 [집짓기])"));
		_stage.session.save(CharacterSession::Quiet);
		return;
	}
	if (!_plots.own_here())
		return _stage.toast(_stage.game.platform.hint("여기는 내 땅이 아니야. 부동산에서 산 땅 위에서 B를 눌러!", "여기는 내 땅이 아니야. 부동산에서 산 땅 위에서 [집짓기]를 눌러!"));
	if (_stage.body.riding) return _stage.toast("말에서 내려야 집을 짓지.");
	_stage.body.build_mode = true;
	choose(_pick);
	_stage.toast(_stage.game.platform.hint("집짓기 시작! 아래 색 조각을 눌러 물건을 골라. 좌클릭=놓기 · 우클릭=부수기 · R=돌리기 · B=끝",
	                                       "집짓기 시작! 색 조각을 눌러 물건을 골라.",  // the rest is written on the buttons
	                                       "집짓기 시작! Tab으로 물건을 골라. 좌클릭=놓기 · 우클릭=부수기 · R=돌리기 · B=끝"));
	if (!_stage.game.platform.mobile && land(_plots.own_here()->id).blocks.empty())
		_stage.toast(_stage.game.platform.hint("H를 누르면 집 한 채가 통째로 선다!", ""));
}

void BuildMode::end() {
	if (_stage.body.build_mode) _stage.net.send_my_lands();
	_stage.body.build_mode = false;
	_stage.surroundings.block.clear();
	if (_ghost) _ghost->remove_later();
	_ghost = {};
}

void BuildMode::choose(int pick) {
	_pick = Building::wrapped(pick);
	if (_stage.body.build_mode) _stage.surroundings.block = label();
}

void BuildMode::turn() {
	if (!kind().rotates) return _stage.toast(fill("%s는 돌릴 필요가 없어.", kind().name));
	_rot = (_rot + 1) % Building::ROTATIONS;
	choose(_pick);
	_stage.toast(fill("돌렸다: %s", label()));
}

// Which block the player means. The line of sight starts at the character's head, so that blocks between the camera and
// the character's back don't count.
std::optional<BuildMode::Target> BuildMode::target() const {
	std::optional<Plots::Here> here = _plots.own_here();
	if (!here) return {};
	const PlayerBody& body = _stage.body;
	Vec3 eye = body.camera.at(), way = body.camera.forward(), head = body.world_at() + Vec3{0, EYES, 0};
	Vec3 from = eye + way * std::max(0.0, glm::dot(head - eye, way));
	return Target{*here, Building::aim(land(here->id).blocks, here->local(from), way)};
}

void BuildMode::place() {
	std::optional<Target> at = target();
	if (!at) return;
	Land& mine = land(at->land.id);
	if (Building::Edit edit = Building::place(mine, at->aim.place, kind(), _rot); !edit) return _stage.toast(edit.reason);
	_stage.sfx.play("hit");
	_last = {};
	_plots.show(at->land, at->aim.place);
	_plots.make_room(at->land, {{Building::key_of(at->aim.place), *mine.blocks.find(Building::key_of(at->aim.place))}}, mine.blocks);
}

void BuildMode::remove() {
	std::optional<Target> at = target();
	if (!at) return;
	if (!at->aim.block) return _stage.toast("거긴 부술 게 없어.");
	if (Building::Edit edit = Building::remove(land(at->land.id), *at->aim.block); !edit) return _stage.toast(edit.reason);
	_stage.sfx.play("hit");
	_last = {};
	_plots.show(at->land, *at->aim.block);
}

// For players without a free pointer: each press shows the next ready-made house, and after the last one the empty plot
// again.
void BuildMode::next_house() {
	const auto houses = Building::blueprints();
	const std::optional<Plots::Here> here = _plots.own_here();
	const bool stands = here && _last.house && _last.land == here->id;
	const size_t next = stands ? size_t(_last.house - houses.data()) + 1 : 0;
	if (stands) put_house(_last.house->id);
	if (next < houses.size()) put_house(houses[next].id);
}

// A ready-made house was put up or removed.
void BuildMode::finish() {
	_stage.session.save(CharacterSession::Quiet);
	_stage.net.send_my_lands();
}

// Puts a ready-made house in the middle of the plot. Choosing the same house again removes it.
void BuildMode::put_house(const std::string& id) {
	std::optional<Plots::Here> here = _plots.own_here();
	if (!here) return _stage.toast("내 땅 한가운데에 서서 눌러 봐.");
	const Building::Blueprint& house = Building::blueprint_by_id(id);
	Land& mine = land(here->id);

	if (_last.land == here->id && _last.house == &house) {
		int gone = Building::blueprint_undo(mine, _last.keys, house, _last.rot);
		_last = {};
		_plots.renew(here->id);
		_stage.sfx.play("click");
		_stage.toast(fill("%d칸을 치웠다. (다시 누르면 또 지어)", gone));
		finish();
		return;
	}
	Building::House built = Building::blueprint_place(mine, house, _rot);
	if (!built) return _stage.toast(built.reason);
	_last = {here->id, &house, _rot, built.keys};
	_plots.renew(here->id);
	_plots.make_room(*here, mine.blocks, mine.blocks);
	_stage.sfx.play("levelup");
	_stage.toast(fill("%s를 지었다! %d칸. (그 단추를 다시 누르면 되돌리기)", house.name, built.keys.size()));
	_plots.guide("build");
	finish();
}

void BuildMode::tick() {
	std::optional<Target> at = target();
	_stage.controls.on_land = at.has_value();
	if (!_stage.body.build_mode) return;
	const bool shown = at && Building::in_bounds(at->aim.place);
	const Building::Block block{&kind(), kind().rotates ? _rot : 0};
	if (std::string now = Building::make_value(*block.kind, block.rot); shown && (!_ghost || now != _ghost_of)) {
		if (_ghost) _ghost->remove_now();
		_ghost    = _stage.root().add(_plots.ghost(block));
		_ghost_of = now;
	}
	if (!_ghost) return;
	_ghost->visible = shown;
	if (shown) _ghost->at(at->land.origin + Building::cell_center(at->aim.place));
}
