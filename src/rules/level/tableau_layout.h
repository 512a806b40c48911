#pragma once

#include <memory>
#include <vector>

#include "framework/utilities/small_values.h"
#include "rules/level/slot_definition.h"

namespace rules {

// One place for a card. A slot is known by its index in the layout.
struct TableauSlot {
  rules::SlotDefinition SlotDefinition{};
  framework::Float2 Position{};
  framework::Angle2D Rotation{};
  // Higher is nearer to the player.
  int32_t Layer = 0;
  // The card that is dealt here gets a copy of it.
  std::shared_ptr<const IAddon> Addon{};
  // The indexes of all slots that overlap this one on a higher and on a lower layer.
  std::vector<int> Above{};
  std::vector<int> Below{};
};

using TableauLayout = std::vector<TableauSlot>;

}  // namespace rules
