#include "world/social/chat_entry.h"

#include "core/text.h"
#include "rules/social/chat.h"

static constexpr double BUBBLE_TIME = 5;  // s

void ChatEntry::submit(const std::string& text) {
	Chat&           chat  = _stage.game.chat;
	CharacterState& state = _stage.character();
	Vec3            at    = _stage.surroundings.at;
	bool            here  = trim(text) == "/here";
	// emotes, the guild's own line
	auto said = chat.say(state.name.empty() ? "나" : state.name,
	                     here ? fill("지금 여기 있어 — x %d  z %d (%s)", at.x, at.z, _stage.hud.place_name(at.x, at.z)) : text);
	if (!said) return;
	say_bubble(said.text);
	// the other players
	_stage.hud.chat->refresh();
	state.chat_offenses = said.offenses;
	if (said.blocked) _stage.toast(fill("나쁜 말은 별표로 가렸다. (%d번째 — 3번이면 감옥)", said.offenses));
	// jail
}

void ChatEntry::say_bubble(const std::string& text) {
	if (!_stage.avatar) return;
	if (!_bubble) {
		auto& bubble          = _stage.avatar->make<LabelNode>("Bubble", "", Vec3{0, 1.85, 0});
		bubble.font_size      = 40;
		bubble.pixel          = 0.006;
		bubble.outline        = 14;
		bubble.colour         = {1, 0.98, 0.86};
		bubble.outline_colour = {0.05, 0.04, 0.02, 0.92};
		_bubble               = bubble;
	}
	_bubble->text    = text;
	_bubble->visible = true;
	_bubble_left     = BUBBLE_TIME;
}

void ChatEntry::tick(double dt) {
	if (!_bubble || _bubble_left <= 0) return;
	_bubble_left -= dt;
	if (_bubble_left <= 0) _bubble->visible = false;
}
