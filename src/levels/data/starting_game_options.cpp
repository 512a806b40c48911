/*
 * Holds the choices for one round and gives each new object a round id taken from the clock.
 * Boosters are kept as repeated entries, so an amount is the number of times a type occurs in its
 * list.
 */
#include "levels/data/starting_game_options.h"

#include <algorithm>

#include "base/clock.h"
#include "base/type.h"

namespace levels {

DESCRIBE(StartingGameOptions) {
  type.FIELD(Multiplier).FIELD(AsLevelOrdinal).FIELD(Admittance).FIELD(IsRetry).FIELD(Boosters).FIELD(OnFireBoosters);
  type.FIELD(ShowSolverHint).FIELD(OnFireStage).FIELD(CostMultipliers).FIELD(StickerRewards).FIELD(gameRoundId);
}

StartingGameOptions::StartingGameOptions(int32_t multiplier, int32_t asLevelOrdinal, levels::Admittance admittance,
                                         bool isRetry, bool showSolverHint, int32_t onFireStage)
    : Multiplier(multiplier),
      AsLevelOrdinal(asLevelOrdinal),
      Admittance(admittance),
      IsRetry(isRetry),
      ShowSolverHint(showSolverHint),
      OnFireStage(onFireStage) {
  GenerateNewGameRoundId();
}

void StartingGameOptions::GenerateNewGameRoundId() {
  gameRoundId = base::Clock::UtcNow().ToUnixMilliseconds();
}

// An amount of 3 appends three entries. A negative amount is raised to 0 first, because insert
// takes an unsigned count and would read it as a huge one.
void StartingGameOptions::AddBooster(rules::ItemType type, int64_t amount) {
  Boosters.insert(Boosters.end(), std::max<int64_t>(amount, 0), type);
}

// These go to a list of their own, which RemoveBooster doesn't touch.
void StartingGameOptions::AddOnFireBooster(rules::ItemType type, int64_t amount) {
  OnFireBoosters.insert(OnFireBoosters.end(), std::max<int64_t>(amount, 0), type);
}

}  // namespace levels
