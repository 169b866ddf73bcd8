#include "world/character_session.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "core/warn.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/quests/quest_log.h"
#include "rules/settings/platform.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"
#include "rules/social/name_registry.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"
#include "world/village/village.h"

CharacterSession::CharacterSession(Stage& stage) : _stage(stage) {
	Game& game = _stage.game;
	game.player.leveled_up.connect(*this, [this](int from, int to) { level_up(from, to); });
	game.player.cheat_punished.connect(*this, [this](CheatPunishment punishment) { _stage.toast(punishment.message); });
	game.player.loot_dropped.connect(*this, [this](Counts items, int64_t) {
		for (auto& [item, count] : items) _stage.game.codex.see_item(item);
	});
	game.codex.unlocked.connect(*this, [this](const Achievement* achievement) { reward(achievement); });
	game.guild.changed.connect(*this, [this] { _stage.game.player.refresh_hp(); });
	game.saves.save_failed.connect(*this, [this](std::string) { _stage.toast("저장 실패... 저장할 곳을 못 찾았어."); });
}

bool CharacterSession::save(Loudness loudness) {
	Game&           game  = _stage.game;
	CharacterState& state = _stage.character();
	if (state.name.empty()) {
		if (loudness == Loud) _stage.toast("아직 이름도 없는데 뭘 저장하나.");
		return false;
	}
	Saving now{.quiet = loudness == Quiet};
	saving(now);
	if (now.quiet && now.put_off) return false;
	state.guild = game.guild.record();
	state.codex = game.codex.to_save();
	remember_place();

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
	if (!_stage.body.scene() || _stage.game.player.hp <= 0) return;
	Vec3 at = _stage.body.world_at();
	if (std::abs(at.y - _stage.terrain.height(at.x, at.z)) < TOO_HIGH) place = {at.x, at.y, at.z, _stage.body.cam_yaw()};
}

void CharacterSession::return_to_place() {
	if (auto& place = _stage.character().place) _stage.warps.go({(*place)[0], (*place)[1], (*place)[2]}, (*place)[3]);
	else _stage.warps.go(Village::REVIVE_POINT, Village::REVIVE_FACING);
}

bool CharacterSession::load(const std::string& slot) {
	Game& game = _stage.game;
	if (slot.empty() || !game.saves.load(game.player, slot)) {
		_stage.toast("불러올 저장이 없다.");
		return false;
	}
	check_codex();
	return_to_place();
	register_name();
	arrived();
	_stage.toast(fill("불러왔다. %s Lv.%d", _stage.character().name, _stage.character().level));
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
	game.chat.reset();
	game.player.reset_all();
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
}
