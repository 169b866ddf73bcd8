// In a fight only the monster that the player is fighting shows its name: the names of many would cover each other.
#pragma once

struct Stage;

void tag_monsters(Stage& stage);  // each frame
