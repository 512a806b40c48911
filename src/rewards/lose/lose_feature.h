#pragma once

#include <optional>
#include <string>

#include "contracts/economy/single_reward.h"
#include "rewards/feature_hook.h"

namespace session {
struct EndGameData;
}

namespace rewards {

// The order of the features' tiles.
enum class LosePlace {
  Quest,
  CardPack,
  TugOfWar,
  Digging,
  Bubblegum,
  EndOfContent,
  DiceRoll,
  HiLo,
  GlobeTrotting,
  RavUriroTournament,
  ZuradiZorod,
  EpisodeRace,
  OnFire,
  NoTile
};

// Something that is given up with the level.
struct Loss {
  // Shown as it is, with the level's multiplier beside it. A streak has none, only a picture and a text.
  std::optional<economy::SingleReward> reward = {};
  // In place of the reward's own.
  std::string picture = {};
  std::string text = {};
  // What this level has brought within reach; a tooltip points it out.
  std::optional<rules::InventoryItem> milestone = {};
};

enum class StreakEvent { EpisodeRace, GlobeTrotting, OnFire };

struct RunningStreak {
  StreakEvent event{};
  // From 0 to 1; or, for a streak that has stages, the stage from 1 on.
  float progress = 0;
  std::optional<int> stage = {};
};

// A feature's part in the question before a level is given up.
class LoseFeature : public FeatureHook<LoseFeature, LosePlace> {
 public:
  using FeatureHook::FeatureHook;

  virtual void OnLosePopupShown() {}
  virtual std::optional<Loss> LossOf(const session::EndGameData& data) const { return {}; }
  // For the layout that stresses streaks.
  virtual std::optional<RunningStreak> Streak() const { return {}; }
  // Whether the level was played for a stake, which is then stamped on the popup.
  virtual bool AcceptsStakeOn(const session::EndGameData& data) const { return false; }
};

}  // namespace rewards
