#pragma once

#include <optional>
#include <string>

#include "contracts/economy/game_feature_fwd.h"
#include "kit/flows.h"

namespace kit {

// Hands out at home what an event has left owed, prize after prize in the plain rewards popup. A member of a service:
//
//   kit::LatePrizes latePrizes{economy::GameFeature::ZuradiZorod, owedPrize};
class LatePrizes {
 public:
  LatePrizes(economy::GameFeature feature, std::string owedKind, std::optional<std::string> titleKey = {});

  // See HomeFlow.
  void Check() { flow.Check(); }

 private:
  HomeFlow flow;
};

}  // namespace kit
