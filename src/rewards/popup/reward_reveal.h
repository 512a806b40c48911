#pragma once

#include "base/routine.h"
#include "contracts/economy/game_feature_fwd.h"
#include "engine/core/object.h"
#include "rewards/feature_hook.h"

namespace rewards {

class RewardsPopupView;

enum class RevealPlace { CardBackParts, CardBacks, CardPacks, StickerPacks };

// A feature's own show for rewards that are more than a number, such as the opening of a pack. The rewards popup runs
// them one after another when its rewards have gone, and closes after the last.
class RewardReveal : public FeatureHook<RewardReveal, RevealPlace> {
 public:
  using FeatureHook::FeatureHook;

  // Ends at once if the view's bundle holds nothing of its kind.
  virtual base::Routine Reveal(engine::Ref<RewardsPopupView> view, economy::GameFeature grantedBy) = 0;
};

}  // namespace rewards
