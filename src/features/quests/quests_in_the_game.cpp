// Where the quests join the game: what a level collects and shows, their services, and their section of the server's
// record.

#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/required_resource.h"
#include "features/quests/quests_service.h"
#include "framework/context/registration.h"
#include "hud/counters/reward_view.h"
#include "hud/counters/value_display.h"
#include "kit/counting_module.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/stake_icon.h"
#include "rewards/win/win_feature.h"
#include "rules/cards/card.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"

namespace quests {

using player_data::QuestPlayerDataDto;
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
    // Boosters may have collected some before the first card.
    display->SetValue({}, Services::Quests().CollectedInGameplay);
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

// What a level has collected, in the popup at its end. A win's tile brings it into the quest.
class QuestTiles final : public virtual base::Object, public rewards::WinFeature, public rewards::LoseFeature {
 public:
  explicit QuestTiles(QuestsService& quests)
      : WinFeature(rewards::WinPlace::Quest), LoseFeature(rewards::LosePlace::Quest), quests(quests) {}

 private:
  std::optional<economy::SingleReward> Collected() const {
    if (quests.CollectedInGameplay <= 0 || !quests.HasActiveQuest()) return {};
    return economy::SingleReward(GetRewardType(quests.Quest().collectionType), quests.CollectedInGameplay);
  }

  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& /*data*/) override {
    const auto collected = Collected();
    return collected ? std::optional(rewards::WinReward{.reward = *collected}) : std::nullopt;
  }

  void Take(const economy::SingleReward& reward) override {
    if (quests.HasQuest() && reward.type == GetRewardType(quests.Quest().collectionType)) {
      quests.TrackCollection(reward.amount);
    }
  }

  std::optional<rewards::Loss> LossOf(const session::EndGameData& /*data*/) const override {
    rewards::Loss loss{.reward = Collected()};
    if (!loss.reward) return {};
    if (loss.reward->amount >= quests.RemainToCollectForCurrentMilestone()) {
      const economy::RewardBundle prize = quests.RewardOf(quests.ActiveCycle().milestoneIndex);
      loss.milestone = prize.ChestType ? economy::ToItem(*prize.ChestType) : prize.Rewards.at(0);
    }
    return loss;
  }

  QuestsService& quests;
};

const framework::ServiceGroup services("quests", [](framework::Registration& game) {
  auto& quests =
      game.Add<QuestsService>(game.Saved<QuestsUserData>(), Settings::Quests(), game.Get<base::ITimeProvider>());
  game.Add<QuestTiles>(quests);
});

std::optional<QuestPlayerDataDto> ToDto(const QuestsUserData& data) {
  if (!data.ActiveCycle) return {};
  auto section = player_data::SameMembers<QuestPlayerDataDto>(data);
  section.activeCycle->startTimeMs = data.ActiveCycle->startTime.ToUnixMilliseconds();
  return section;
}

QuestsUserData FromDto(const QuestPlayerDataDto& section, QuestsUserData local) {
  auto data = player_data::SameMembers<QuestsUserData>(section);
  if (!section.activeCycle) return data;
  data.ActiveCycle->startTime = base::DateTime::FromUnixMilliseconds(section.activeCycle->startTimeMs).ToLocal();
  const bool isWhereItWas = local.CycleIndex == data.CycleIndex && local.ActiveCycle &&
                            local.ActiveCycle->milestoneIndex == data.ActiveCycle->milestoneIndex;
  if (isWhereItWas) data.Overflow = local.Overflow;
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::questPlayerDataDto, &ToDto, &FromDto);

}  // namespace
}  // namespace quests
