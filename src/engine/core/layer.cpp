/*
 * Gives layer names their numbers from one list shared by the whole process: a name's position is
 * its index, and the same position picks its bit in a mask. Names are only appended, so an index
 * keeps its meaning.
 */
#include "engine/core/layer.h"

#include <algorithm>
#include <deque>

#include "base/errors.h"

namespace engine {
namespace {

constexpr size_t layerCount = 32;

std::deque<std::string>& Names() {
  static std::deque<std::string> names{"Default"};
  return names;
}

}  // namespace

Layer Layer::Named(std::string_view name) {
  auto& names = Names();
  auto index = static_cast<size_t>(std::ranges::find(names, name) - names.begin());
  // A failed search gives the size of the list, so this is true only for an unknown name when all
  // 32 places are taken.
  if (index == layerCount) {
    throw base::InvalidOperationError("No layer is left for " + std::string(name));
  }
  if (index == names.size()) {
    names.emplace_back(name);
  }
  return {static_cast<int32_t>(index)};
}

const std::string& Layer::Name() const {
  return Names().at(static_cast<size_t>(index));
}

LayerMask LayerMask::Of(std::initializer_list<std::string_view> names) {
  LayerMask mask{0};
  for (std::string_view name : names) {
    mask.bits |= 1u << Layer::Named(name).index;
  }
  return mask;
}

}  // namespace engine
