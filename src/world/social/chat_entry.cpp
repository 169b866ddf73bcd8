#include "world/social/chat_entry.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/social/chat.h"
#include "rules/social/jail.h"
#include "rules/social/social.h"
#include "rules/travel/map_data.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "world/social/guild_scene.h"
#include "world/social/social_scene.h"
#include "world/stage.h"

static constexpr double BUBBLE_TIME = 5;  // s

ChatEntry::ChatEntry(Stage& stage, GuildScene& guild, SocialScene& social) : _stage(stage), _guild(guild), _social(social) {
	_stage.wishes.chat_submitted.connect(*this, [this](std::string text) { submit(text); });
}

void ChatEntry::submit(const std::string& text) {
	Chat&           chat  = _stage.game.chat;
	CharacterState& state = _stage.character();
	Vec3            at    = _stage.surroundings.at;
	std::string     line  = trim(text);
	bool            here  = line == "/here";
	if (line.starts_with("/"))
		if (int emote = Social::emote_from_text(line); emote >= 0) return _social.emote(emote);
	if (line.starts_with("#")) return _guild.say(line.substr(1));
	auto said = chat.say(_stage.my_name(),
	                     here ? fill("지금 여기 있어 — %s (%s)", MapData::coord_text(at.x, at.z), _stage.hud.place_name(at.x, at.z)) : text);
	if (!said) return;
	_bubble.say(_stage.body, said.text, BUBBLE_TIME);
	_stage.net.tell(_stage.net.calls.chat, EVERYBODY, said.text);
	state.chat_offenses = said.offenses;
	if (said.blocked) _stage.toast(fill("나쁜 말은 별표로 가렸다. (%d번째 — 3번이면 감옥)", said.offenses));
	if (said.jail) _stage.game.jail.send("채팅에서 나쁜 말을 세 번 했다");
}
