// What stands on the sites of the open land: each high field looks as its name says, and each lake has a shore.
#pragma once
#include "world/land/zone_decor.h"

struct FieldDecor {
	std::string_view          name;  // part of the site's
	const char*               texture;
	Colour                    earth;
	std::span<const DecorRow> rows;
	int                       grass = 700;  // blades
	bool                      dead  = true; // bare trees
};

const FieldDecor&         field_decor(std::string_view site_name);
std::span<const DecorRow> lake_decor();  // for a radius as large as the lake's
