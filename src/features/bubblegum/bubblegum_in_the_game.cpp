// Where the event meets the rest of the game.

#include "contracts/session/end_game_data.h"
#include "device/reminders/reminder.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_settings.h"
#include "features/teams/team_service.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "levels/data/level_data.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/stake_icon.h"
#include "rewards/win/win_feature.h"
#include "sdk/host/ystra_service.h"

namespace bubblegum {
namespace {

using economy::RewardType;

// Wins and losses both ask here, so a lost level shows just the gum that a win would have paid.
// The level's reward is multiplied by the stake: 3 gums at a multiplier of 2 make 6. A player who
// is not eligible gets no reward at all, rather than one of 0.
std::optional<economy::SingleReward> GumOf(const session::EndGameData& game) {
  if (!Services::BubblegumEvent().IsPlayerEligibleForEvent()) return {};
  const int32_t gums = Settings::BubblegumEventSettings().GetLevelReward(game.UserFacingLevelDifficulty);
  return economy::SingleReward(RewardType::Bubblegum, gums * game.LevelData->StartingGameOptions->Multiplier);
}

// Puts gum on both the win and the lose screen. It keeps no count of its own: what is won goes to
// the event service in Take.
class GumTiles final : public virtual base::Object, public rewards::WinFeature, public rewards::LoseFeature {
 public:
  GumTiles() : WinFeature(rewards::WinPlace::Bubblegum), LoseFeature(rewards::LosePlace::Bubblegum) {}

 private:
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& game) override {
    const auto gum = GumOf(game);
    return gum ? std::optional(rewards::WinReward{*gum}) : std::nullopt;
  }

  // A reward of another type is passed over, so that its amount is not counted as gum.
  void Take(const economy::SingleReward& reward) override {
    if (reward.type == RewardType::Bubblegum) Services::BubblegumEvent().AddBubblegum(reward.amount);
  }

  // This only reports what the level would have paid. Nothing is taken from the player's count.
  std::optional<rewards::Loss> LossOf(const session::EndGameData& game) const override {
    const auto gum = GumOf(game);
    return gum ? std::optional(rewards::Loss{.reward = gum}) : std::nullopt;
  }
};

const framework::ServiceGroup services("bubblegum", [](framework::Registration& game) {
  game.Add<BubblegumEventService>(game.Saved<BubblegumEventUserData>(), Settings::BubblegumEventSettings(),
                                  game.Get<base::ITimeProvider>(), game.Get<sdk::IYstraService>());
  game.Add<GumTiles>();
});

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::Bubblegum, []() -> std::optional<RewardType> {
  const BubblegumEventService& event = Services::BubblegumEvent();
  // A level that is on goes on paying gum after the end, but the next one won't.
  if (!event.IsEventOngoing() || !event.IsPlayerEligibleForEvent()) return {};
  return RewardType::Bubblegum;
});

// Before the start, the reminder goes to all for whom the event is available, with a team or
// without. Once it is active, only an eligible player is told of its end.
const device::Reminder reminder(device::ReminderOrder::Bubblegum, [](device::IReminderPlan& plan) {
  const BubblegumEventService& event = Services::BubblegumEvent();
  if (!event.IsEventAvailable()) return;
  if (!event.IsEventActive()) {
    plan.EventStarted("LocalNotifications.Events.BubblegumBuddiesReady", event.NextActivation());
  } else if (event.IsPlayerEligibleForEvent()) {
    plan.EventEnding("LocalNotifications.Events.BubblegumBuddiesEnding", event.NextDeactivation());
  }
});

// The variable is there for its initializer, which sets the hook once as the program starts. The
// service is looked up when the hook is called, not here, so it need not exist yet.
[[maybe_unused]] const bool warnsOnLeavingATeam = [] {
  teams::isBubblegumEventOngoing = [] { return Services::BubblegumEvent().IsEventOngoing(); };
  return true;
}();

const framework::CommandSet cheats("BubblegumCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Bubblegum");
  add.Button("Reset Team Lock", [] { Services::BubblegumEvent().CheatResetTeamLock(); });
});

}  // namespace
}  // namespace bubblegum
