// The eye stands right behind the player, whose own body would hide whom they fight: while it does, it is a thin veil.
#pragma once

struct Stage;

void veil_oneself(Stage& stage, double seconds);  // each frame
