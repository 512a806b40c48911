#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

// One of 32 groups by which cameras and rays choose objects. The first is "Default".
struct Layer {
  int32_t index = 0;

  // A name gets its index when it is first asked for.
  static Layer Named(std::string_view name);
  const std::string& Name() const;
  bool operator==(const Layer&) const = default;
};

struct LayerMask {
  uint32_t bits = ~0u;

  static constexpr LayerMask All() { return {}; }
  static LayerMask Of(std::initializer_list<std::string_view> names);
  constexpr bool Has(Layer layer) const { return (bits >> layer.index & 1) != 0; }
  bool operator==(const LayerMask&) const = default;
};

}  // namespace engine
