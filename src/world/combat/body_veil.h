// The camera is right behind the player, whose body may hide the monster that they fight. While it does, the body is drawn
// transparent.
#pragma once

struct Stage;

void veil_oneself(Stage& stage, double seconds);  // each frame
void clear_view(Stage& stage, double seconds);    // each frame: leaves and trunks before the monster become transparent, too
