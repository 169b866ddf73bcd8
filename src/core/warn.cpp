#include "core/warn.h"
#include <cstdio>

void warn_line(const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); }
