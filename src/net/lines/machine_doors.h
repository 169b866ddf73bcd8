// The real ways out of this machine: local network and relay, or, in a browser, the relay alone.
#pragma once
#include "net/lines/doors.h"

enum class Reach { Everywhere, ThisMachine };  // tests and tools that start the game itself reach no other machine

std::shared_ptr<Doors> machine_doors(Reach reach = Reach::Everywhere);
