#include "world/character_session.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "core/warn.h"
#include "engine/frame/frame.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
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
#include "rules/travel/warp.h"
#include "screens/hud/hud.h"
#include "sound/sfx.h"
#include "world/land/warp_scene.h"
#include "world/social/prompt.h"
#include "world/stage.h"
#include "world/village/village.h"

static constexpr double CODEX_EVERY = 0.4;  // s

CharacterSession::CharacterSession(Stage& stage) : _stage(stage) {
	Game& game = _stage.game;
	_stage.frame.every(*this, CODEX_EVERY, [this] { check_codex(); });
	game.player.leveled_up.connect(*this, [this](int from, int to) { level_up(from, to); });
	game.player.cheat_punished.connect(*this, [this](CheatPunishment punishment) { _stage.toast(punishment.message); });
	game.player.loot_dropped.connect(*this, [this](Counts items, int64_t) {
		for (auto& [item, count] : items) _stage.game.codex.see_item(item);
	});
	game.codex.unlocked.connect(*this, [this](const Achievement* achievement) { reward(achievement); });
	game.guild.changed.connect(*this, [this] { _stage.game.player.refresh_hp(); });
	game.saves.answered.connect(*this, [this](SaveGame::Answer answer, bool asked_for) { save_ended(answer, asked_for); });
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

	game.saves.save(game.player.to_save(), loudness == Loud);
	return loudness == Quiet || game.saves.settle() == SaveGame::Saved;
}

void CharacterSession::save_ended(SaveGame::Answer answer, bool asked_for) {
	switch (answer) {
	case SaveGame::Saved:
		register_name();
		if (asked_for) _stage.toast(_stage.game.platform.hint("저장 완료 (F9로 불러오기)", "저장 완료 ([더보기]의 [불러오기]로 돌아온다)"));
		return;
	case SaveGame::NoRoom: return _stage.toast("캐릭터 칸이 꽉 차서 저장할 곳이 없어.");
	case SaveGame::Failed:
		warn("저장 실패: %s", _stage.game.saves.slot_path(_stage.game.saves.current_slot));
		return _stage.toast("저장 실패... 저장할 곳을 못 찾았어.");
	case SaveGame::Elsewhere: return ask_which_goes_on();
	}
}

// The same character was also played in another window. Asks which of the two to keep; neither is overwritten without
// asking.
void CharacterSession::ask_which_goes_on() {
	const std::string& name = _stage.character().name;
	_stage.prompt.ask(*this, {.text = fill("다른 창에서 %s를 더 키웠다.\n거기서 저장한 데부터 이어서 할까?\n아니면 여기 건 새 칸에 따로 저장한다.", name), .yes = "이어서 하기", .no = "따로 저장하기"},
	                  [this](bool yes) { yes ? reload() : save_apart(); });
}

bool CharacterSession::save_apart() {
	_stage.prompt.withdraw(*this);
	if (_stage.game.saves.next_slot_id().empty()) {  // keeps its slot: the next save asks again, and by then a character may have been deleted
		save_ended(SaveGame::NoRoom, true);
		return false;
	}
	_stage.game.saves.leave_slot();
	return save(Loud);
}

void CharacterSession::save_before_end() {
	if (_stage.character().name.empty() || save(Sure)) return;
	SaveGame& saves = _stage.game.saves;
	if (saves.settle() != SaveGame::Elsewhere) save(Sure);  // once more
	else if (saves.played_on()) save_apart();               // the program ends, so the player can't be asked: both versions are kept
}

// A character's name counts as taken on this device, even when the save came from elsewhere.
void CharacterSession::register_name() {
	_stage.game.names.register_name(_stage.character().name);
}

// Remembers where the character will start next time. Not where they died, nor high in the air, where they may have stood
// on something that will be gone.
void CharacterSession::remember_place() {
	constexpr double TOO_HIGH = 25;  // m over the ground
	std::optional<std::array<double, 4>>& place = _stage.character().place;
	place.reset();
	if (!_stage.body.scene() || _stage.game.player.hp <= 0) return;
	Vec3 at = _stage.body.world_at();
	if (std::abs(at.y - _stage.terrain.height(at.x, at.z)) < TOO_HIGH) place = {at.x, at.y, at.z, _stage.body.cam_yaw()};
}

void CharacterSession::return_to_place() {
	const auto& place = _stage.character().place;
	if (place) _stage.warps.go(out_of_boss_room({(*place)[0], (*place)[1], (*place)[2]}), (*place)[3]);
	else _stage.warps.meet(Village::REVIVE_POINT, Village::REVIVE_FACING);
}

// Loading brings all monsters back to life. So who was saved in a boss's room wakes before that dungeon, not under the boss's
// blows.
Vec3 CharacterSession::out_of_boss_room(const Vec3& at) const {
	for (auto& def : _stage.game.data.dungeons) {
		if (!Dungeon::was_inside(_stage.character(), def.id)) continue;
		const Vec3           origin = Dungeon::origin(_stage.game.data, def);
		const DungeonLayout& layout = _stage.dungeons.of(def);
		if (layout.is_boss(layout.room_at(at.x - origin.x, at.z - origin.z))) return Warp::dungeon_arrival(origin, layout, 0);
	}
	return at;
}

bool CharacterSession::load(const std::string& slot) {
	Game& game = _stage.game;
	if (slot.empty() || !game.saves.load(game.player, slot)) {
		_stage.toast("불러올 저장이 없다.");
		return false;
	}
	_stage.prompt.withdraw(*this);
	return_to_place();
	register_name();
	arrived();
	_stage.toast(fill("불러왔다. %s Lv.%d", _stage.character().name, _stage.character().level));
	return true;
}

bool CharacterSession::reload() { return load(std::string(_stage.game.saves.current_slot)); }

bool CharacterSession::start_new() {
	Game& game = _stage.game;
	if (game.saves.next_slot_id().empty()) {
		_stage.toast("캐릭터 칸이 꽉 찼어. 안 쓰는 캐릭터를 지우고 만들자.");
		return false;
	}
	_stage.prompt.withdraw(*this);
	game.saves.leave_slot();
	game.chat.reset();
	game.player.reset_all();
	return true;
}

// Anything that the character does or gets may complete an achievement, so all are checked.
void CharacterSession::check_codex() {
	Game& game = _stage.game;
	if (game.player.state.name.empty()) return;  // no character is being played yet
	game.codex.sync_inventory(game.player.inventory);
	game.codex.check(game.player);
}

void CharacterSession::level_up(int from, int to) {
	_stage.toast(fill("레벨 업! %d → %d", from, to));
	_stage.sfx.play("levelup");
	_stage.sfx.play_delayed("unlock", 0.12, -6);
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
