/*
 * Blends ground heights linearly inside the triangle under a point.
 */
#include "engine/physics/shapes.h"

#include <algorithm>

double GroundHeights::surface(double x, double z) const {
	double u = clamp(x / spacing + (columns - 1) * 0.5, 0, columns - 1), v = clamp(z / spacing + (rows - 1) * 0.5, 0, rows - 1);
	// With 5 columns, u = 4 at the far edge gives i = 3, so i + 1 still exists.
	int    i = std::min(int(u), columns - 2), j = std::min(int(v), rows - 2);
	u -= i, v -= j;
	double b = at(i + 1, j), c = at(i, j + 1);
	if (u + v < 1) return at(i, j) * (1 - u - v) + b * u + c * v;
	return at(i + 1, j + 1) * (u + v - 1) + b * (1 - v) + c * (1 - u);
}
