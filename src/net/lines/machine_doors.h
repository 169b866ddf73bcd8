// The real ways out of this machine: local network and relay, or, in a browser, the relay alone.
#pragma once
#include "net/lines/doors.h"

enum class Reach { Everywhere, ThisMachine };  // ThisMachine: tests and tools that start the real game can't reach other machines

std::shared_ptr<Doors> machine_doors(Reach reach = Reach::Everywhere);
