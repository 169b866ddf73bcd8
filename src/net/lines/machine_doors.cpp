#include "net/lines/machine_doors.h"

std::shared_ptr<Doors> machine_doors() { return std::make_shared<Doors>(); }
