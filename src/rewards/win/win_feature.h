#pragma once

#include <optional>
#include <string>

#include "base/routine.h"
#include "contracts/economy/single_reward.h"
#include "engine/core/object.h"
#include "rewards/feature_hook.h"

namespace session {
struct EndGameData;
}

namespace rewards {

class LevelWinPopupController;

// The order of the features' tiles.
enum class WinPlace {
  CardPack,
  Quest,
  TugOfWar,
  Digging,
  Bubblegum,
  DiceRoll,
  HiLo,
  GlobeTrotting,
  SeasonPass,
  CatchTheTroll,
  NoTile
};

struct WinReward {
  // In full, with the multiplier.
  economy::SingleReward reward;
  // The tile shows the amount before the multiplier, and the multiplier beside it.
  bool isMultiplied = true;
  // In place of the type's usual one.
  std::string picture = {};
};

// A feature's part in the win popup. Where its reward flies to is said by a `CollectionTarget` on the home screen.
class WinFeature : public FeatureHook<WinFeature, WinPlace> {
 public:
  using FeatureHook::FeatureHook;
  using Popup = engine::Ref<LevelWinPopupController>;

  // Nothing of it is seen yet.
  virtual void OnOpened(Popup popup) {}
  // What the win has earned in this feature. Asked once, at the winning move, right after the GameEndEvent.
  // Coins, stars, energy and tokens are in the inventory by then, and never come to `Take`. Their tile takes the place
  // of the level's own, so it must say what the level pays; any other amount is an error. kit::LevelTokens does both.
  virtual std::optional<WinReward> RewardOf(const session::EndGameData& data) { return {}; }
  // Whether the popup comes and goes with its clips for a special event, if it has them.
  virtual bool IsSpecialEvent() const { return false; }
  virtual void OnCompletedInfoShown(Popup popup) {}

  // Book points or scores here. It is called exactly once for each reward of the win that the inventory doesn't get at
  // once, whoever's it is: when it has flown, or failed to, or at the next start. It runs as a mark (see payments.h).
  virtual void Take(const economy::SingleReward& reward) {}
  // Only for show, since a kill skips it. On the home screen, after each reward has flown, whoever's it is.
  virtual base::Routine AfterHandOut(economy::SingleReward reward, Popup popup) { co_return; }
  virtual base::Routine AfterFadeOut(Popup popup) { co_return; }
};

}  // namespace rewards
