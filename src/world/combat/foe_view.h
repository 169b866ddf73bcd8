// The camera is right behind the player, whose body may hide the monster that they fight. Where it does, the monster shows
// through; the rest of the body stays solid. Leaves and trunks before the monster become transparent, too.
#pragma once

struct Stage;

void show_foe(Stage& stage, double seconds);  // each frame
