#pragma once

#include <memory>

#include "contracts/audio/testing/heard_cues.h"
#include "contracts/session/end_game_data.h"
#include "ui/testing/ui_world.h"

namespace rewards {

// Adds an inventory, a purse and sound to a context that has the services of screens.
audio::HeardCues& AddRewardServices(framework::GameContext& context);

// Level 24, ended with cards to spare, which pays 1,250 coins, 3 stars and an energy.
std::shared_ptr<session::EndGameData> Outcome(session::FinishedGameReasonType reason, int32_t multiplier = 1);

// Up to 13 different items, coins first.
std::vector<rules::InventoryItem> SomeRewards(size_t count);

// A header with coins, and a play button that takes boosters.
void ShowPlacesForRewards();

struct EndOfContent final : levels::IEndOfContentMode {
  bool IsEndOfContent() const override { return true; }
};

class RewardsWorld : public ui::UiWorld {
 public:
  audio::HeardCues& heard = AddRewardServices(context);
};

class RewardsTest : public ui::UiTest {
 public:
  audio::HeardCues& heard = AddRewardServices(context);
};

}  // namespace rewards
