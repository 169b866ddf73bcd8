// In a fight only the monster that the player is fighting shows its name: the names of many would cover each other.
#pragma once

class MonsterBody;
struct Stage;

MonsterBody* tag_monsters(Stage& stage);  // each frame; returns whom the player fights, or null
