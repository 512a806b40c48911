#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace base {

// "D4-1D-8C-...", 47 characters.
std::string Md5Pairs(std::string_view text);
// 64 lower-case digits.
std::string Sha256(std::string_view text);
// The same on every run and machine; over 16-bit units.
int32_t StableHash(std::string_view text);
// FNV-1, 32 bits.
uint32_t Fnv1(std::string_view text);

// 36 characters, lower case.
std::string NewGuid();

}  // namespace base
