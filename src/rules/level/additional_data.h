#pragma once

#include <cstdint>

namespace rules {

// A slot's additional data packs up to three values: A in bits 0 to 3, B in bits 4 to 7 and C in bits 8 to 15.
struct AdditionalDataUtils {
  static constexpr int32_t Encode(int32_t a, int32_t b, int32_t c) { return EncodeC(EncodeB(EncodeA(0, a), b), c); }
  static constexpr int32_t EncodeA(int32_t encoded, int32_t a) { return (encoded & ~0xF) | (a & 0xF); }
  static constexpr int32_t EncodeB(int32_t encoded, int32_t b) { return (encoded & ~0xF0) | ((b & 0xF) << 4); }
  static constexpr int32_t EncodeC(int32_t encoded, int32_t c) { return (encoded & ~0xFF00) | ((c & 0xFF) << 8); }

  static constexpr int32_t DecodeA(int32_t encoded) { return encoded & 0xF; }
  static constexpr int32_t DecodeB(int32_t encoded) { return (encoded >> 4) & 0xF; }
  static constexpr int32_t DecodeC(int32_t encoded) { return (encoded >> 8) & 0xFF; }
  // An index beyond C gives the whole value.
  static constexpr int32_t Decode(int32_t encoded, int index) {
    if (index == 0) return DecodeA(encoded);
    if (index == 1) return DecodeB(encoded);
    return index == 2 ? DecodeC(encoded) : encoded;
  }
};

}  // namespace rules
