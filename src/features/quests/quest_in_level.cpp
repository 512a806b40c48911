#include "features/quests/quest_in_level.h"

#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/required_resource.h"
#include "features/quests/quests_service.h"
#include "hud/counters/reward_view.h"
#include "hud/counters/value_display.h"
#include "kit/counting_module.h"
#include "rewards/play/stake_icon.h"
#include "rules/cards/card.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"

namespace quests {

using rules::CardPtr;
using rules::QuestProgressAmountChangedEvent;

// Counts what the quest asks for.
class QuestModuleController final : public kit::CountingModule {
 public:
  void OnInitialized() override {
    type = Services::Quests().Quest().collectionType;
    if (type == CollectionTaskType::Streaks) {
      Count<rules::StreakCompletedEvent>([this](const rules::StreakCompletedEvent& streak, int sign) {
        Progress(streak.CompletedStreakCards.empty() ? nullptr : streak.CompletedStreakCards.back(), sign);
      });
    } else {
      CountRemovedCards([this](const CardPtr& card, int sign) {
        if (IsWanted(card)) Progress(card, sign);
      });
    }
  }

  void CountIn(hud::CoreUIRewardView& counters) {
    const auto display = counters.AddFeatureDisplay(engine_support::Resource<engine::Sprite>(GetIconPath(type)));
    Listen<QuestProgressAmountChangedEvent>([display](const QuestProgressAmountChangedEvent& change) {
      if (display) display->SetValue({change.QuestProgressType, change.Delta()}, change.NewAmount);
    });
  }

 private:
  bool IsWanted(const CardPtr& card) const {
    const auto* regular = rules::As<rules::IRegularCard>(card);
    if (!regular || type == CollectionTaskType::AnyCard) return regular != nullptr;
    return regular->Color() == (type == CollectionTaskType::RedCards ? rules::SuitColor::Red : rules::SuitColor::Black);
  }

  void Progress(const CardPtr& card, int sign) const {
    const rules::ItemType item = GetProgressionType(type);
    const int32_t before = Services::Quests().CollectedInGameplay;
    const int32_t after = before + sign * Stake();
    Services::Quests().CollectedInGameplay = after;
    if (sign > 0 && card) EventBus().Publish(rules::TableauCardRemovalRewardEvent{card, {item, Stake()}});
    EventBus().Publish(QuestProgressAmountChangedEvent{item, before, after});
  }

  CollectionTaskType type{};
};
COMPONENT(QuestModuleController);

namespace {

const board::MatModuleHook module(30, [](board::MatController& mat) {
  auto* quests = Services::TryGetService<QuestsService>();
  if (!quests) return;
  quests->CollectedInGameplay = 0;
  if (quests->HasActiveQuest()) mat.AddModule<QuestModuleController>();
});

const hud::FeatureCounterHook counter(10, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
  if (const auto quest = mat.GetModule<QuestModuleController>()) quest->CountIn(counters);
});

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::Quests, []() -> std::optional<economy::RewardType> {
  const QuestsService& quests = Services::Quests();
  return quests.HasActiveQuest() ? std::optional(GetRewardType(quests.Quest().collectionType)) : std::nullopt;
});

}  // namespace

std::optional<economy::SingleReward> QuestTiles::Collected() const {
  if (quests.CollectedInGameplay <= 0 || !quests.HasActiveQuest()) return {};
  return economy::SingleReward(GetRewardType(quests.Quest().collectionType), quests.CollectedInGameplay);
}

std::optional<rewards::WinReward> QuestTiles::RewardOf(const session::EndGameData& /*data*/) {
  const auto collected = Collected();
  return collected ? std::optional(rewards::WinReward{.reward = *collected}) : std::nullopt;
}

void QuestTiles::Take(const economy::SingleReward& reward) {
  if (quests.HasQuest() && reward.type == GetRewardType(quests.Quest().collectionType)) {
    quests.TrackCollection(reward.amount);
  }
}

std::optional<rewards::Loss> QuestTiles::LossOf(const session::EndGameData& /*data*/) const {
  rewards::Loss loss{.reward = Collected()};
  if (!loss.reward) return {};
  if (loss.reward->amount >= quests.RemainToCollectForCurrentMilestone()) {
    const economy::RewardBundle prize = quests.RewardOf(quests.ActiveCycle().milestoneIndex);
    loss.milestone = prize.ChestType ? economy::ToItem(*prize.ChestType) : prize.Rewards.at(0);
  }
  return loss;
}

}  // namespace quests
