#pragma once

#include "native/modules/promotions.h"

namespace sdk {

// Something has happened to a promotion in the game.
struct PromotionsBrazeInAppMessageEvent {
  native::PromotionsBrazePlacement CurrentPlacement{};
  native::PromotionsBrazeEvent CurrentEvent{};
};

}  // namespace sdk
