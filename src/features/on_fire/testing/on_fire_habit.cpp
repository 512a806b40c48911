/*
 * Teaches the simulated regular player to raise the stake for the on-fire event in the play popup,
 * and to close the event's rules when they show.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "contracts/levels/level_progression_service.h"
#include "features/on_fire/on_fire_service.h"
#include "features/on_fire/on_fire_views.h"
#include "features/stake/betup_service.h"

namespace on_fire {
namespace {

using app::RegularPlayer;

constexpr char chip[] = "Chip/BetupButton";
constexpr int32_t entriesInReserve = 4;

void FeedTheFire(RegularPlayer& player) {
  if (!Services::OnFire().IsEventAvailable() || !player.CanTap(chip)) return;
  const int32_t required = Settings::OnFire().requiredBetupMultiplier;
  // The purse must hold several entries at the raised stake: with a fee of 100 and 2 required,
  // that is 100 * 2 * 4 = 800.
  if (!player.CanAfford(Services::CurrentLevelProgression().LevelEntryFee() * (required * entriesInReserve))) return;
  // Only lighting the fire is a matter of mood. From stage 1 on the player keeps the stake up, as
  // long as it can be paid.
  if (Services::OnFire().Stage() == 0 && !player.FeelsLike("lights the oven", 3)) return;
  while (Services::Betup().Tier().multiplier < required) player.Tap(chip);
}

bool CloseTheRules(RegularPlayer& player) {
  return player.SeesPopup<OnFireInfoPopup>() && player.TapIfThere("OnFireInfoPopup/DoneButton");
}

// Habits take turns by name, and this one has the last word on the stake.
const app::Habit habit("stake/on_fire", {.answer = CloseTheRules, .inThePlayPopup = FeedTheFire});

}  // namespace
}  // namespace on_fire
