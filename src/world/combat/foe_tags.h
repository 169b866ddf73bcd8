// In a fight only the monster that the player fights bears letters: with many monsters one couldn't read any.
#pragma once

class MonsterBody;
struct Stage;

MonsterBody* tag_monsters(Stage& stage);  // each frame; returns whom the player fights, or null
