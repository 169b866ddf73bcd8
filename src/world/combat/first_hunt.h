// Monsters for a hunting ground: its packs, where they always stand. So far only the meadow has them, where everybody's
// first errand leads.
#pragma once

class Node;
struct Stage;
struct Zone;

void  fill_meadow(Stage& stage);
Node& fill_hunting_ground(Stage& stage, const Zone& zone);  // what holds them
