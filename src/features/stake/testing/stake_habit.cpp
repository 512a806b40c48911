#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "contracts/levels/level_progression_service.h"
#include "features/stake/betup_play_widget.h"
#include "features/stake/betup_service.h"

namespace stake {
namespace {

using app::RegularPlayer;

constexpr char chip[] = "Chip/BetupButton";
// They risk no more than this share of their purse on an entry.
constexpr int32_t entriesInReserve = 20;

bool IsTooBold(const RegularPlayer& player) {
  const int32_t multiplier = Services::Betup().Tier().multiplier;
  const rules::Currency fee = Services::CurrentLevelProgression().LevelEntryFee();
  return multiplier > 1 && !player.CanAfford(fee * (multiplier * entriesInReserve));
}

void ChooseAStake(RegularPlayer& player) {
  if (!player.CanTap(chip)) return;
  if (player.FeelsLike("changes the stake", 3 * player.temper.thrift)) player.Tap(chip);
  while (IsTooBold(player)) player.Tap(chip);
}

bool CloseTheRules(RegularPlayer& player) {
  return player.SeesPopup<BetupInfoPopup>() && player.TapIfThere("BetupInfoPopup/DoneButton");
}

const app::Habit habit("stake", {.answer = CloseTheRules, .inThePlayPopup = ChooseAStake});

}  // namespace
}  // namespace stake
