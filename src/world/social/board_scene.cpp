#include "world/social/board_scene.h"

#include "core/text.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/land/village_buildings.h"
#include "rules/player/player.h"
#include "rules/social/board.h"
#include "rules/social/chat.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "actors/player/player_body.h"
#include "world/stage.h"
#include "world/village/village.h"

static constexpr double NOTES_RANGE = 3.2, FAME_RANGE = 4.5;  // m

BoardScene::BoardScene(Stage& stage) : _stage(stage) {
	Net& net = _stage.net;
	_stage.wishes.note_written.connect(*this, [this](std::string text) { write(text); });
	net.calls.note.heard.connect(*this, [this](PeerId from, std::string text) {
		if (_stage.net.role() == Net::Host && _stage.game.board.add_post(_stage.net.name_of(from), Chat::clean(text).text, Board::Guest)) tell_all();
	});
	net.calls.board.heard.connect(*this, [this](PeerId, std::string board) {
		if (_stage.net.role() == Net::Guest) _stage.game.board.visit(board);
	});
	net.joined.connect(*this, [this](PeerId id) {
		if (_stage.net.role() == Net::Host) _stage.net.tell(_stage.net.calls.board, id, _stage.game.board.to_json());
	});
	net.status_changed.connect(*this, [this](std::string) {
		if (_stage.net.role() != Net::Guest && _stage.game.board.visiting()) _stage.game.board.come_home();
	});
}

static Vec3 notes() {
	const VillageBuilding& hall = VillageBuildings::hall();
	return hall.to_world(VillageBuildings::NOTICE_BOARD + Vec3{0, hall.pod, 0});
}

bool BoardScene::at_notes() const { return flat_distance(notes(), _stage.body.world_at()) <= NOTES_RANGE; }

std::optional<UseOffer> BoardScene::offer(const std::optional<UseOffer>& stall) {
	if (at_notes()) return UseOffer{"게시판 보기", notes() + Vec3{0, 2.6, 0}};
	const Vec3 here = _stage.body.world_at();
	if (glm::distance(Village::HALL_OF_FAME, here) > FAME_RANGE) return {};
	const bool behind = here.z < Village::HALL_OF_FAME.z;  // on market days there is a stall's counter
	if (stall && (behind || flat_distance(stall->at, here) < flat_distance(Village::HALL_OF_FAME, here))) return {};
	return UseOffer{"명예의 전당 보기", Village::HALL_OF_FAME + Vec3{0, 2.3, 0}};
}

void BoardScene::read() { _stage.hud.windows.open(at_notes() ? board_window(_stage.hud.desk) : ranking_window(_stage.hud.desk)); }

void BoardScene::tell_all() { _stage.net.tell(_stage.net.calls.board, EVERYBODY, _stage.game.board.to_json()); }

void BoardScene::write(const std::string& text) {
	const Net& net    = _stage.net;
	const bool guest  = net.role() == Net::Guest;
	Result     pinned = ok();
	if (guest && !net.connected()) pinned = refuse("아직 방에 들어가는 중이야. 잠깐만!");
	else if (guest && trim(text).empty()) pinned = refuse("빈 종이는 못 붙인다.");
	else if (guest) _stage.net.tell(net.calls.note, HOST, text);
	else pinned = _stage.game.board.add_post(Board::signature(_stage.character().name), text);
	if (!pinned) return _stage.toast(pinned.reason);  // what was written stays in its field
	if (!guest) tell_all();
	_stage.sfx.play("hit");
	_stage.toast(guest ? "방장에게 보냈다. 곧 붙는다." : "게시판에 붙였다!");
	_stage.hud.windows.open(board_window(_stage.hud.desk));
}
