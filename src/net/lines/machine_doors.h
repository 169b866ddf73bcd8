// The real ways out of this machine: local network and relay, or, in a browser, the relay alone.
#pragma once
#include "net/lines/doors.h"

std::shared_ptr<Doors> machine_doors();
