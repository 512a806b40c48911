#pragma once

#include <map>
#include <optional>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/economy/single_reward.h"
#include "contracts/levels/admittance.h"
#include "rules/economy/item_type.h"

namespace levels {

// What the player has chosen for a round, and what the game adds.
class StartingGameOptions {
 public:
  static void Describe(base::Describing<StartingGameOptions>& type);

  StartingGameOptions() { GenerateNewGameRoundId(); }
  StartingGameOptions(int32_t multiplier, int32_t asLevelOrdinal, levels::Admittance admittance, bool isRetry,
                      bool showSolverHint = false, int32_t onFireStage = 0);

  // The time, in Unix milliseconds.
  int64_t GameRoundId() const { return gameRoundId; }
  void GenerateNewGameRoundId();

  void AddBooster(rules::ItemType type, int64_t amount = 1);
  // All of that type.
  void RemoveBooster(rules::ItemType type) { std::erase(Boosters, type); }
  void AddOnFireBooster(rules::ItemType type, int64_t amount);

  // The stake.
  int32_t Multiplier = 1;
  // 0 is the current level.
  int32_t AsLevelOrdinal = 0;
  levels::Admittance Admittance = levels::Admittance::NotRequired;
  bool IsRetry = false;
  // One entry a unit.
  std::vector<rules::ItemType> Boosters;
  std::vector<rules::ItemType> OnFireBoosters;
  bool ShowSolverHint = false;
  int32_t OnFireStage = 0;
  // Of what is bought in the level.
  std::map<rules::ItemType, float> CostMultipliers;
  // What a win pays.
  std::optional<std::vector<economy::SingleReward>> StickerRewards;

 private:
  int64_t gameRoundId = 0;
};

}  // namespace levels
