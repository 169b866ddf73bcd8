// In a fight only the monster that the player fights bears letters: with many monsters one couldn't read any.
#pragma once

struct Stage;

void tag_monsters(Stage& stage);  // each frame
