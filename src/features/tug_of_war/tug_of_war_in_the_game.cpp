#include "features/tug_of_war/tug_of_war_in_the_game.h"

#include "board/mat/mat_controller.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "device/reminders/reminder.h"
#include "engine/core/registry.h"
#include "engine_support/resources/required_resource.h"
#include "features/tug_of_war/tug_of_war.h"
#include "hud/counters/reward_view.h"
#include "kit/counting_module.h"
#include "rewards/play/stake_icon.h"
#include "rules/cards/card.h"
#include "rules/events/view_events.h"
#include "ui/items/item_icons.h"

namespace tug_of_war {

// Counts the cards of the team's rank that leave the tableau.
class TugOfWarModuleController final : public kit::CountingModule {
 public:
  void OnInitialized() override {
    CountRemovedCards([this](const rules::CardPtr& card, int sign) { CountCard(card, sign); });
    Listen<&TugOfWarModuleController::OnGameEnd>(this);
  }

 private:
  void CountCard(const rules::CardPtr& card, int sign) {
    ITugOfWarService& war = Services::TugOfWar();
    const auto* ranked = rules::As<rules::IRegularCard>(card);
    if (!ranked || !war.IsPlayerTeamRank(ranked->Rank())) return;
    const int32_t before = war.PlayerScoreCollectedInGameplay;
    const int32_t count = before + sign * Stake();
    EventBus().Publish(rules::TugOfWarProgressAmountChangedEvent{ToItemType(war.Team()), before, count});
    war.PlayerScoreCollectedInGameplay = count;
  }

  void OnGameEnd(const session::GameEndEvent& end) {
    ITugOfWarService& war = Services::TugOfWar();
    if (end.Data->Reason == levels::FinishedGameReasonType::Win) {
      war.AddPlayerScore(war.PlayerScoreCollectedInGameplay);
    } else {
      war.PlayerScoreCollectedInGameplay = 0;
    }
  }
};
COMPONENT(TugOfWarModuleController);

namespace {

// Cards count only in a battle, so until the player joins, nothing shows any.
bool DoCardsCount(const ITugOfWarService& war) {
  return war.IsEventAvailable() && war.IsBattleOngoing();
}

const board::MatModuleHook module(40, [](board::MatController& mat) {
  const auto war = Services::TryGetService<ITugOfWarService>();
  if (!war) return;
  // Also outside a battle, or its last level's count would be shown with every later win.
  war->PlayerScoreCollectedInGameplay = 0;
  if (DoCardsCount(*war)) mat.AddModule<TugOfWarModuleController>();
});

const hud::FeatureCounterHook counter(20, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
  if (!mat.HasModule<TugOfWarModuleController>()) return;
  using Change = rules::TugOfWarProgressAmountChangedEvent;
  const std::string icon = ui::GetIconPath(ToItemType(Services::TugOfWar().Team())).Path();
  const auto display = counters.AddFeatureDisplay(engine_support::Resource<engine::Sprite>(icon));
  // Boosters may have collected some before the first card.
  display->SetValue({}, Services::TugOfWar().PlayerScoreCollectedInGameplay);
  display->Own(Services::EventBus().Listen<Change>([display](const Change& change) {
    display->SetValue({change.TugOfWarProgressType, change.Delta()}, change.NewAmount);
  }));
});

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::TugOfWar, []() -> std::optional<economy::RewardType> {
  const ITugOfWarService& war = Services::TugOfWar();
  return DoCardsCount(war) ? std::optional(war.RewardType()) : std::nullopt;
});

const device::Reminder reminder(device::ReminderOrder::TugOfWar, [](device::IReminderPlan& plan) {
  const ITugOfWarService& war = Services::TugOfWar();
  if (!war.Unlocked()) return;
  if (!war.IsEventAvailable()) {
    plan.EventStarted("LocalNotifications.Events.TugOfCardsReady", war.NextActivation());
  } else if (war.IsBattleOngoing()) {
    plan.EventEnding("LocalNotifications.Events.TugOfCardsEnding", war.NextDeactivation());
  }
});

std::optional<economy::SingleReward> CollectedCards() {
  const ITugOfWarService& war = Services::TugOfWar();
  if (war.PlayerScoreCollectedInGameplay <= 0) return std::nullopt;
  return economy::SingleReward(war.RewardType(), war.PlayerScoreCollectedInGameplay);
}

}  // namespace

std::optional<rewards::WinReward> TugOfWarInTheWinPopup::RewardOf(const session::EndGameData& /*data*/) {
  const auto cards = CollectedCards();
  return cards ? std::optional(rewards::WinReward{.reward = *cards}) : std::nullopt;
}

std::optional<rewards::Loss> TugOfWarInTheLosePopup::LossOf(const session::EndGameData& /*data*/) const {
  const auto cards = CollectedCards();
  return cards ? std::optional(rewards::Loss{.reward = cards}) : std::nullopt;
}

}  // namespace tug_of_war
