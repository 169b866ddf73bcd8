#include "world/character_session.h"

#include "core/text.h"
#include "core/warn.h"
#include "rules/combat/ultimate.h"
#include "rules/player/codex.h"
#include "rules/player/save_game.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"
#include "rules/social/name_registry.h"
#include "world/village/village.h"

bool CharacterSession::save(Loudness loudness) {
	Game&           game  = _stage.game;
	CharacterState& state = _stage.character();
	if (state.name.empty()) {
		if (loudness == Loud) _stage.toast("아직 이름도 없는데 뭘 저장하나.");
		return false;
	}
	state.guild = game.guild.record();
	state.codex = game.codex.to_save();
	remember_place();
	// jail and pending gifts

	std::string path = game.saves.current_path();
	if (path.empty()) {
		warn("저장 실패: 저장할 칸이 없다");
		_stage.toast("캐릭터 칸이 꽉 차서 저장할 곳이 없어.");
		return false;
	}
	bool saved = loudness == Loud ? game.saves.save_to(path, game.player.to_save()) : game.saves.save_quietly(path, game.player.to_save());
	if (!saved) {
		warn("저장 실패: %s", path);
		_stage.toast("저장 실패... 저장할 곳을 못 찾았어.");
		return false;
	}
	register_name();
	if (loudness == Loud) _stage.toast(std::string(game.platform.hint("저장 완료 (F9로 불러오기)", "저장 완료 ([더보기] 의 [불러오기] 로 돌아온다)")));
	return true;
}

void CharacterSession::save_before_end() {
	if (_stage.character().name.empty() || save(Loud)) return;
	warn("나가기 전 저장 실패 — 한 번 더 해 본다");
	save(Loud);
}

// A name that stands in a save is taken, whichever way the character came by it.
void CharacterSession::register_name() {
	Game& game = _stage.game;
	if (game.names.check(game.player.state.name)) game.names.register_name(game.player.state.name);
}

// Nobody wants to come back to where they fell, or high up in a place that no longer stands.
void CharacterSession::remember_place() {
	constexpr double TOO_HIGH = 25;  // m over the ground
	std::optional<std::array<double, 4>>& place = _stage.character().place;
	place.reset();
	PlayerBody* body = _avatar.body();
	if (!body || _stage.game.player.hp <= 0) return;
	Vec3 at = body->world_at();
	if (std::abs(at.y - _stage.terrain.height(at.x, at.z)) < TOO_HIGH) place = {at.x, at.y, at.z, body->cam_yaw()};
}

void CharacterSession::return_to_place() {
	if (auto& place = _stage.character().place) _warps.go({(*place)[0], (*place)[1], (*place)[2]}, (*place)[3]);
	else _warps.go(Village::REVIVE_POINT, Village::REVIVE_FACING);
}

// The character is another one now, or its own younger self: the services, the land and the body still follow the last one.
void CharacterSession::forget_last() {
	_stage.game.ultimate.reset();
	_stage.game.anti_cheat.reset();
	_sites.pin_lands();
	_sites.clear();
	if (_avatar.body()) _avatar.body()->set_first_person(_stage.character().first_person);
}

bool CharacterSession::load(const std::string& slot) {
	Game& game = _stage.game;
	if (slot.empty() || !game.saves.load(game.player, slot)) {
		_stage.toast("불러올 저장이 없다.");
		return false;
	}
	CharacterState& state = _stage.character();
	game.codex.from_save(state.codex);

	forget_last();
	check_codex();
	return_to_place();
	game.chat.offenses = state.chat_offenses;
	register_name();
	// owner, gifts, jail, tower, horse
	_stage.character_changed();
	_stage.toast(fill("불러왔다. %s Lv.%d", state.name, state.level));
	return true;
}

bool CharacterSession::reload() { return load(std::string(_stage.game.saves.current_slot)); }

bool CharacterSession::start_new() {
	Game& game = _stage.game;
	std::string slot = game.saves.next_slot_id();
	if (slot.empty()) {
		_stage.toast("캐릭터 칸이 꽉 찼어. 안 쓰는 캐릭터를 지우고 만들자.");
		return false;
	}
	game.saves.current_slot = slot;
	game.player.reset_all();
	game.codex.reset();
	game.chat.reset();
	_stage.hud.chat->refresh();
	forget_last();
	_stage.character_changed();
	return true;
}

void CharacterSession::check_codex() {
	Game& game = _stage.game;
	game.codex.sync_inventory(game.player.inventory);
	game.codex.check(game.player);
}

void CharacterSession::level_up(int from, int to) {
	_stage.toast(fill("레벨 업! %d → %d", from, to));
	_stage.sfx.play("levelup");
	_stage.sfx.play_delayed("unlock", 0.12, -6);
	// fanfare, pillar of light, rumour
	check_codex();
}

void CharacterSession::reward(const Achievement* achievement) {
	Player& player = _stage.game.player;
	Texts   notes;
	if (achievement->reward.gold > 0) {
		player.wallet.add(achievement->reward.gold);
		notes.push_back(fill("+%d골드", achievement->reward.gold));
	}
	for (auto& [item, count] : achievement->reward.items) {
		player.add_item(item, count);
		notes.push_back(fill("%s x%d", _stage.game.data.items.name_of(item), count));
	}
	_stage.sfx.play("levelup");
	_stage.toast(fill("업적! [%s] %s", achievement->name.empty() ? "?" : achievement->name, join(notes, " / ")));
	_stage.character_changed();
}
