// SHA-256, for codes that must not tell what they were made from.
#pragma once
#include <string>
#include <string_view>

std::string sha256_hex(std::string_view bytes);  // 64 small hexadecimal digits
