#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace ads {
namespace {

void WatchTheChestsAd(app::RegularPlayer& player) {
  if (!player.CanTap("ChestAd") || !player.FeelsLike("watches an ad", 1)) return;
  player.Tap("ChestAd");
  player.Run(7);
}

const app::Habit habit("ads", {.atHome = WatchTheChestsAd});

}  // namespace
}  // namespace ads
