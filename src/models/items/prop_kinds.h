// Tells what an item looks like, from its id and its record alone. So even items that nobody has drawn have a look, and it
// is the same on every machine.
#pragma once
#include "core/colour.h"
#include "rules/content/records.h"

#include <string>
#include <string_view>

namespace PropKinds {

std::string kind_of(const std::string& id, const Item& item);  // a row of prop_shapes.cpp: "carrot", "ring"; "chunk" for the rest
Colour      colour_of(const std::string& id, std::string_view kind, const Item& item);

enum class Habit { Root, Head, Vine, Bush, Stalk };
Habit  habit_of(std::string_view crop);
double height_of(Habit habit);  // m, full-grown

}  // namespace PropKinds
