// What stands on the sites out in the wild: each high field looks like what its name promises, each lake has its shore.
#pragma once
#include "world/land/zone_decor.h"

struct FieldDecor {
	std::string_view          name;  // part of the site's
	const char*               texture;
	Colour                    earth;
	std::span<const DecorRow> rows;
	int                       grass = 700;  // blades
	bool                      dead  = true; // its trees
};

const FieldDecor&         field_decor(std::string_view site_name);
std::span<const DecorRow> lake_decor();  // its radius is the lake's
