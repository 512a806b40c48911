#pragma once

#include <functional>
#include <optional>
#include <string>

#include "contracts/economy/game_feature_fwd.h"
#include "kit/flows.h"

namespace economy {
struct OwedReward;
}
namespace rewards {
struct ShownReward;
}

namespace kit {

// Hands out at home what an event has left owed, prize after prize. A member of a service:
//
//   kit::LatePrizes latePrizes{economy::GameFeature::ZuradiZorod, owedPrize};
class LatePrizes {
 public:
  using HandOut = std::function<rewards::ShownReward(const economy::OwedReward&)>;

  // In the plain rewards popup.
  LatePrizes(economy::GameFeature feature, std::string owedKind, std::optional<std::string> titleKey = {});
  LatePrizes(const std::string& owedKind, HandOut handOut, std::string priority = "RestoreRewards");

  // See HomeFlow.
  void Check() { flow.Check(); }

 private:
  HomeFlow flow;
};

}  // namespace kit
