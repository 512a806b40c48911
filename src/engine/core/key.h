#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// A name that compares as fast as a number: a state, a clip, a material value.
class Key {
 public:
  constexpr Key() = default;
  constexpr Key(std::string_view text) : hash(text.empty() ? 0 : 2166136261u) {
    for (char letter : text) {
      hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619u;
    }
  }
  constexpr Key(const char* text) : Key(std::string_view(text)) {}
  Key(const std::string& text) : Key(std::string_view(text)) {}

  constexpr uint32_t Hash() const { return hash; }
  constexpr bool IsEmpty() const { return hash == 0; }
  auto operator<=>(const Key&) const = default;

 private:
  uint32_t hash = 0;
};

}  // namespace engine

template <>
struct std::hash<engine::Key> {
  size_t operator()(engine::Key key) const { return key.Hash(); }
};
