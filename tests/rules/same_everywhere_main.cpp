// The table of same_everywhere.h as a program, for machines without a test runner: 0 when it is as it should be.
//	node --no-experimental-fetch build-web/same_everywhere.js
#include <cstdio>
#include "same_everywhere.h"

int main() {
	const std::string table = same_everywhere();
	std::printf("%s", table.c_str());
	return table == SAME_EVERYWHERE ? 0 : 1;
}
