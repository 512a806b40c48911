/*
 * Measures how much processor time the game takes while it is left alone, and gives the largest
 * share found as the figure. A Veteran first brings the game to a place, such as home, a reward
 * popup or a level. Rest then opens a window there, lets it settle, compares processor time with
 * real time and prints the share to stderr.
 */
#include <fmt/core.h>

#include <ctime>

#include "base/figure.h"
#include "contracts/economy/game_feature.h"
#include "engine/core/time.h"
#include "engine/sound/sound.h"
#include "engine/window/window.h"
#include "features/whole_game/testing/veteran.h"
#include "rewards/popup/rewards_popup.h"

namespace whole_game {
namespace {

double ProcessorSeconds() {
  return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

void LeaveAlone(engine::Window& window, double seconds) {
  const double end = engine::Time::ExactRealNow() + seconds;
  window.RunUntil([end] { return engine::Time::ExactRealNow() >= end; });
}

// What the game needs of one processor, in percent, while nobody touches it.
double Rest(std::string_view where, int width, int height) {
  constexpr double seconds = 20;
  engine::Window window("Ostrel", width, height);
  engine::Sound::OpenDevice();
  // These four seconds come before the first reading, so opening the window and the sound device
  // doesn't count.
  LeaveAlone(window, 4);
  const double before = ProcessorSeconds();
  LeaveAlone(window, seconds);
  // Five processor seconds within the 20 give 25 percent.
  const double share = (ProcessorSeconds() - before) / seconds * 100;
  fmt::print(stderr, "{:6.1f} {}\n", share, where);
  return share;
}

double RestInLevel(Veteran& player, int32_t level) {
  player.JumpIntoLevel(level, {.coins = Veteran::plentyOfCoins});
  return Rest(fmt::format("level {}", level), 1920, 1080);
}

double RestUnderRays() {
  const rules::InventoryItem prize{rules::ItemType::Coins, 500};
  rewards::RewardsPopup::OpenSingleReward(economy::GameFeature::GameRewards, prize);
  return Rest("a reward with turning rays", 1224, 688);
}

// The most of a few places where a player may leave the game alone. It names them all.
FIGURE(idle_processor_share) {
  std::vector<double> shares;
  {
    // The newcomer is gone at the end of this block, before the second Veteran is made.
    Veteran newcomer;
    newcomer.Prepare(Veteran::TheBusiestDay());
    newcomer.Launch();
    shares.push_back(Rest("level 1 and its lesson", 1224, 688));
  }
  Veteran player;
  player.Arrive();
  shares.push_back(Rest("home", 1920, 1080));
  shares.push_back(RestUnderRays());
  Veteran::Run(5);
  for (const int32_t level : {31, 75, 120}) shares.push_back(RestInLevel(player, level));
  return std::ranges::max(shares);
}

}  // namespace
}  // namespace whole_game
