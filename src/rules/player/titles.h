// The short title before a name: won by achievements, or by what the village tells about the character.
#pragma once
#include "core/result.h"
#include "rules/player/codex.h"

namespace Titles {

inline constexpr int MAX_TITLE = 14;  // characters

struct Worn : Result { std::string title; };

std::string sanitize(std::string_view text);  // also of what came from a peer
std::string current(const CharacterState& state);
std::string decorate(std::string_view name, std::string_view title);  // 《title》 name

std::string from_rumor(const Rumour& rumour);  // "" when this rumour earns no title
Texts harvest(CharacterState& state, const std::vector<Rumour>& rumours);  // the titles that are new
Texts available(const CharacterState& state, const Codex& codex, const Table<Achievement>& achievements);
Worn  set_title(CharacterState& state, std::string_view title, const Codex& codex, const Table<Achievement>& achievements);  // "" takes the title off

}  // namespace Titles
