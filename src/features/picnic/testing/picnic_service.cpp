/*
 * Runs a weekly event in which sweets won in levels count towards milestone prizes, and keeps its
 * record in persisted data. Sweets come in through RewardOf and Take, and Claim pays one reached
 * milestone while the event is on. OweThePrizes turns what is left into an owed reward, and the
 * farewell checked in Tick looks for it. What is claimable is not stored but worked out from
 * sweets and claimedMilestones, so a payment must also change those. OweThePrizes has to come
 * before EndEvent, after which nothing counts as claimable.
 */
#include "features/picnic/testing/picnic_service.h"

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/picnic/testing/picnic_assets.h"
#include "features/picnic/testing/picnic_popups.h"
#include "framework/context/registration.h"
#include "kit/waits.h"
#include "levels/data/level_data.h"
#include "rewards/popup/claim_and_show.h"

namespace picnic {
namespace {

using economy::RewardBundle;

const framework::ServiceGroup services("picnic", [](framework::Registration& game) {
  AddPicnicAssets();
  game.Add<PicnicService>(game.Saved<PicnicUserData>(), Settings::Picnic(), game.Get<base::ITimeProvider>());
});

rules::ItemTransactionContext ContextOf(std::string occasion) {
  return economy::TransactionContext::CreateContext(gameFeature, std::move(occasion), {});
}

bool IsFarewellOwed() {
  return economy::FindOwed(owedFarewell).has_value();
}

}  // namespace

DESCRIBE(PicnicUserData) {
  type.FIELD(eventId).FIELD(eventOngoing).FIELD(hasOpenedPopup).FIELD(sweets).FIELD(claimedMilestones);
}

// The base classes are built before the members, so settings and data in this list are the
// parameters. The settings are kept by reference and must outlive the service.
PicnicService::PicnicService(framework::Persisted<PicnicUserData> data, const PicnicSettings& settings,
                             const base::ITimeProvider& time)
    : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data)),
      WinFeature(rewards::WinPlace::Bubblegum),
      ServiceWithPersistedData(data),
      settings(settings),
      farewell(finishPriority, IsFarewellOwed, [] { return std::make_shared<PicnicFinishFlow>(); }) {}

base::Routine PicnicService::Start() {
  co_yield kit::WaitForThePlayer();
}

void PicnicService::Tick() {
  WeeklyEvent::Tick();
  // Checked after the event's own tick, so that prizes which become owed there are found in the
  // same tick.
  farewell.Check();
}

bool PicnicService::IsUnlocked() const {
  return settings.featureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.availableFromLevel;
}

void PicnicService::StartEvent(int64_t eventId) {
  // Replaces the whole record: sweets, claims and hasOpenedPopup fall back to their defaults.
  UpdatePersistedData(PicnicUserData{.eventId = eventId, .eventOngoing = true});
}

// Owed, not granted: they outlive this record, and are paid when the player is there to see it.
void PicnicService::OweThePrizes() {
  // Without sweets there is no farewell. With sweets but no unclaimed prize an empty bundle is
  // still owed, so the result can be told.
  if (Sweets() == 0) return;
  // Taken before the record changes, because the list depends on the sweets and claims altered
  // below.
  const std::vector<int32_t> reached = ClaimableMilestones();
  economy::Owe({owedFarewell, UnclaimedPrizes(), ContextOf("PicnicEnd"), std::to_string(Sweets())}, [&] {
    ModifyData([&reached](PicnicUserData& data) {
      std::ranges::copy(reached, std::back_inserter(data.claimedMilestones));
      // With the sweets at 0, a second call returns at the first check and owes nothing twice.
      data.sweets = 0;
    });
  });
}

void PicnicService::EndEvent(int64_t rememberedId) {
  ModifyData([rememberedId](PicnicUserData& data) {
    data.eventId = rememberedId;
    data.eventOngoing = false;
  });
  Services::EventBus().PublishToAll(PicnicEndedEvent{});
}

std::optional<rewards::WinReward> PicnicService::RewardOf(const session::EndGameData& data) {
  if (!IsRunning()) return {};
  // The stake is the number of sweets: a level played at multiplier 3 gives 3.
  const int32_t stake = data.LevelData->StartingGameOptions->Multiplier;
  return rewards::WinReward{.reward = {sweetsReward, stake}, .picture = "streak-sweet-1"};
}

void PicnicService::Take(const economy::SingleReward& reward) {
  if (reward.type == sweetsReward) AddSweets(reward.amount);
}

void PicnicService::AddSweets(int32_t count) {
  ModifyData([count](PicnicUserData& data) { data.sweets += count; });
}

void PicnicService::MarkPopupAsOpened() {
  if (!HasOpenedPopup()) ModifyData([](PicnicUserData& data) { data.hasOpenedPopup = true; });
}

kit::MilestoneTrack PicnicService::Track() const {
  return kit::MilestoneTrack::OfGoals(settings.milestones, &PicnicMilestone::sweets);
}

RewardBundle PicnicService::PrizeOf(int32_t milestone) const {
  return settings.milestones.at(static_cast<size_t>(milestone)).prize.ToBundle();
}

bool PicnicService::IsClaimed(int32_t milestone) const {
  return std::ranges::count(Data().claimedMilestones, milestone) > 0;
}

std::vector<int32_t> PicnicService::ClaimableMilestones() const {
  if (!Data().eventOngoing) return {};
  return Track().Claimable(Sweets(), [this](int32_t milestone) { return IsClaimed(milestone); });
}

RewardBundle PicnicService::UnclaimedPrizes() const {
  RewardBundle all;
  for (const int32_t milestone : ClaimableMilestones()) {
    // Appended, not summed: with milestones 1 and 2 of the default settings claimable, the bundle
    // holds Coins 2000, Coins 5000 and one WildCard.
    std::ranges::copy(PrizeOf(milestone).Rewards, std::back_inserter(all.Rewards));
  }
  return all;
}

void PicnicService::Claim(int32_t milestone) {
  // Stops a repeated tap, an unreached goal and a bad index alike, so PrizeOf, whose at() throws,
  // gets a valid index here.
  if (std::ranges::count(ClaimableMilestones(), milestone) == 0) return;
  rewards::ClaimAndShow(gameFeature, PrizeOf(milestone), ContextOf("PicnicMilestone"), [this, milestone] {
    ModifyData([milestone](PicnicUserData& data) { data.claimedMilestones.push_back(milestone); });
  });
}

}  // namespace picnic
