// Where dungeons lie under the ground: ruins round a sealed door. The rooms behind it take the door's place.
#pragma once

struct Stage;

void build_dungeon_mouths(Stage& stage);
