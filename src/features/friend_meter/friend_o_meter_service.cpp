/*
 * Runs the seasons of the invitation meter: it watches the friend count and the season's id in the
 * settings, keeps the claims in persisted data and pays the prizes. At home, Tick asks for a fresh
 * configuration when one is due, reports newly reached stages, moves the season along and then
 * lets finishFlow check whether a payout is due. A season gives way to the next in
 * StartNewSeasonIfDue once UnclaimedStages is empty. A single claim and the final payout share
 * HandleRewards, which pays from the record and marks the stages there.
 */
#include "features/friend_meter/friend_o_meter_service.h"

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/application_events.h"
#include "contracts/scenes/ostrel_scene.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine_support/coroutines/waits.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_tracking.h"
#include "features/friend_meter/native_invite.h"
#include "features/promotions/promotions_service.h"
#include "framework/context/build_flags.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/last_ones.h"
#include "kit/waits.h"
#include "player_data/remote/settings_service.h"
#include "rewards/popup/claim_and_show.h"

namespace friend_meter {
namespace {

using base::Task;
using economy::IDeeplinksService;

constexpr auto feature = economy::GameFeature::FriendOMeter;

class FriendOMeterFinishFlow final : public framework::ActionFlow {
  Task<> Execute(base::CancelToken token) override { return Services::FriendOMeterService().Finish(token); }
};

}  // namespace

economy::RewardBundle BundleOf(const std::vector<economy::SingleReward>& rewards) {
  return economy::RewardBundle::CreateItemBundle(economy::ToItemList(rewards));
}

// The settings are held by reference, so each later read sees their values of that moment. The
// clock for configuration requests starts here, which puts the first request one full interval
// after construction.
FriendOMeterService::FriendOMeterService(framework::Persisted<FriendOMeterData> data,
                                         const FriendOMeterSettings& settings, const base::ITimeProvider& time,
                                         framework::IEventBus& bus)
    : ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      bus(bus),
      lastUpdatedConfigTime(time.UtcNow()),
      finishFlow(
          "FriendOMeterFinish", [this] { return IsFinishDue(); },
          [] { return std::make_shared<FriendOMeterFinishFlow>(); }) {}

// The deep-link listener is set up before the first wait, so that the loading event isn't missed
// while this routine is suspended. Promotions are offered only after the settings service is
// there.
base::Routine FriendOMeterService::Start() {
  subscriptions += bus.Listen<scenes::ApplicationLoadedEvent>([this] {
    if (const auto links = Services::TryGetService<IDeeplinksService>()) links->Subscribe(*this);
  });
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<player_data::SettingsService>();
  subscriptions += bus.Listen<scenes::SceneChangedEvent>([this](const scenes::SceneChangedEvent& event) {
    if (event.NewScene == scenes::OstrelScene::Meta) OfferPromotion();
  });
}

void FriendOMeterService::Dispose() {
  subscriptions.Dispose();
  configFetch.Dispose();
  if (const auto links = Services::TryGetService<IDeeplinksService>()) links->Unsubscribe(*this);
}

void FriendOMeterService::ForwardGoToValue(const std::string& value) {
  if (value != ExpectedGoToValue()) return;
  const auto flow = std::make_shared<kit::PopupFlow>(FriendOMeterPopup::Open);
  Services::GetService<framework::IActionQueue>().Execute("FriendOMeter", flow);
}

void FriendOMeterService::OfferPromotion() const {
  if (!UnlockedByLevel() || !Services::PromotionsBrazeService().CanTriggerInAppMessage()) return;
  promotions::PromotionsBrazeService::EnqueueAction(
      promotions::Placement::YSTRA_PROMOTIONS_BRAZE_PLACEMENT_ENTER_FEATURE);
}

bool FriendOMeterService::UnlockedByLevel() const {
  return Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

bool FriendOMeterService::IsFeatureActive() const {
  return IsInitialized() && settings.featureEnabled && UnlockedByLevel() && !HasTimeEnded();
}

// Measured against the last stage alone: with a last target of 20, 5 invites give 0.25 and 30 are
// cut to 1. Without stages the index is -1, GetStageValue has nothing to give, and the result is 0
// instead of a division by zero.
float FriendOMeterService::Progress() const {
  const int64_t target = settings.GetStageValue(settings.NumberOfStages() - 1).value_or(0);
  return target > 0 ? std::clamp(static_cast<float>(NumberOfInvites()) / static_cast<float>(target), 0.0f, 1.0f) : 0;
}

bool FriendOMeterService::IsStageReached(int32_t stageIndex) const {
  const std::optional<int64_t> target = settings.GetStageValue(stageIndex);
  return target && *target <= NumberOfInvites();
}

bool FriendOMeterService::IsStageRewardClaimed(int32_t stageIndex) const {
  const auto& stages = Data().stageData.stagesData;
  return stageIndex < 0 || stageIndex >= std::ssize(stages) || stages[static_cast<size_t>(stageIndex)].claimedStage;
}

// The season check keeps the count of a new season from opening stages of the old record. A stage
// that the record lacks counts as claimed, so it is never claimable.
bool FriendOMeterService::IsStageClaimable(int32_t stageIndex) const {
  return IsSeasonRecorded() && IsStageReached(stageIndex) && !IsStageRewardClaimed(stageIndex);
}

int32_t FriendOMeterService::NumberOfClaimableStages() const {
  const auto isClaimable = [this](int32_t stage) { return IsStageClaimable(stage); };
  return static_cast<int32_t>(std::ranges::count_if(UnclaimedStages(), isClaimable));
}

// An empty list makes IsFinishDue say no and lets StartNewSeasonIfDue go ahead. That is how a
// record from a wrong date is replaced without a payout.
std::vector<int32_t> FriendOMeterService::UnclaimedStages() const {
  if (IsRecordFromAWrongDate()) return {};
  std::vector<int32_t> unclaimed;
  for (int32_t stage = 0; stage < std::ssize(Data().stageData.stagesData); ++stage) {
    if (!IsStageRewardClaimed(stage)) unclaimed.push_back(stage);
  }
  return unclaimed;
}

// The configuration is refreshed before the level check, so players below the unlock level get it
// too. The season is updated before the flow's check, so that a season completed in this Tick is
// already seen as due.
void FriendOMeterService::Tick() {
  if (!IsInitialized() || !settings.featureEnabled || !kit::IsAtHome()) return;
  UpdateFetchRemoteConfig();
  if (!UnlockedByLevel()) return;
  NoticeNewFriends();
  UpdateSeason();
  finishFlow.Check();
}

void FriendOMeterService::UpdateFetchRemoteConfig() {
  // A clock that was set back must not stop the questions.
  const double seconds = std::abs((time.UtcNow() - lastUpdatedConfigTime).TotalSeconds());
  if (seconds < static_cast<double>(settings.configUpdateTimeInSeconds)) return;
  // Stamped before the request goes out, so a failed one isn't repeated until the interval has
  // passed again. With an interval of 3600 seconds and a clock set back by two hours, the
  // difference of -7200 counts as 7200 and a request is due.
  lastUpdatedConfigTime = time.UtcNow();
  configFetch =
      economy::RunInBackground(Services::SettingsService().TryToOverrideConfigByName("config_friendometer", "payload"));
}

// A stage is reported when its target lies above the old count but not above the new one: going
// from 3 to 10 invites with targets 5, 10 and 20 reports stages 0 and 1. A count that falls
// reports none, yet the event is still published.
void FriendOMeterService::NoticeNewFriends() {
  const int64_t before = std::exchange(lastNumberOfInvites, NumberOfInvites());
  if (before == NumberOfInvites()) return;
  for (int32_t stage = 0; stage < settings.NumberOfStages(); ++stage) {
    if (IsStageReached(stage) && before < settings.GetStageValue(stage))
      FriendOMeterTracking::TrackStageAchieved(stage);
  }
  bus.Publish(FriendOMeterDataUpdatedEvent{});
}

void FriendOMeterService::UpdateSeason() {
  if (AreSettingsOutdated()) return;
  if (IsNewSeasonWaiting()) {
    // The old season must be paid before the new one replaces its record. Even with nothing left
    // to claim, the swap waits for a running finish flow, which works on that same record.
    if (!UnclaimedStages().empty()) {
      TrackEndOnce();
    } else if (!finishFlow.IsInProgress()) {
      StartNewSeasonIfDue();
    }
  } else if (HasTimeEnded()) {
    // An id below 1 is treated as no recorded season, so there is nothing to complete or to
    // report.
    if (PersistedEventId() < 1) return;
    MarkCompleted();
    TrackEndOnce();
  } else if (IsStageReached(settings.NumberOfStages() - 1)) {
    // Reaching the last stage completes the season early, but its end is not tracked until the
    // time is up or the next season waits.
    MarkCompleted();
  }
}

void FriendOMeterService::MarkCompleted() {
  if (Data().stageData.isEventCompletedShown) return;
  ModifyData([](FriendOMeterData& data) { data.stageData.isEventCompletedShown = true; });
}

void FriendOMeterService::TrackEndOnce() {
  if (Data().stageData.isTrackEndEventSent) return;
  // Sends the stages claimed at this moment: 5 stages with 2 unclaimed give 3. It therefore has to
  // run before a payout marks the rest.
  FriendOMeterTracking::TrackEventEnd(
      static_cast<int32_t>(Data().stageData.stagesData.size() - UnclaimedStages().size()));
  ModifyData([](FriendOMeterData& data) { data.stageData.isTrackEndEventSent = true; });
}

const FriendOMeterStageData* FriendOMeterService::FindPastSeason(int32_t id) const {
  const auto& seasons = Data().pastSeasons;
  const auto past = std::ranges::find(seasons, id, &FriendOMeterStageData::id);
  return past == seasons.end() ? nullptr : &*past;
}

void FriendOMeterService::StartNewSeasonIfDue() {
  if (!IsNewSeasonWaiting() || !UnclaimedStages().empty()) return;
  FriendOMeterStageData season{.id = settings.id};
  for (const FriendOMeterStage& stage : settings.stages) {
    season.stagesData.push_back({.rewardsStage = stage.rewards});
  }
  // A season that was here before comes back whole, with its claimed stages and its flags, so
  // those stages stay claimed. It is copied before ModifyData, which may change the list that the
  // pointer looks into.
  if (const FriendOMeterStageData* past = FindPastSeason(settings.id)) season = *past;
  ModifyData([&season](FriendOMeterData& data) {
    if (data.stageData.id > 0) kit::Remember(data.pastSeasons, data.stageData, &FriendOMeterStageData::id);
    data.stageData = season;
  });
  FriendOMeterTracking::TrackEventStart();
  bus.Publish(FriendOMeterDataUpdatedEvent{});
}

// A waiting season makes the payout due even with EnableFriendOMeterFinishFlow off. That switch
// matters only for a completed season with no successor yet.
bool FriendOMeterService::IsFinishDue() const {
  if (!settings.featureEnabled || UnclaimedStages().empty()) return false;
  return IsNewSeasonWaiting() || (Data().stageData.isEventCompletedShown && settings.EnableFriendOMeterFinishFlow);
}

Task<> FriendOMeterService::Finish(base::CancelToken token) {
  if (!IsNewSeasonWaiting()) {
    const auto celebration = kit::CelebrationPopup::Open(feature);
    FriendOMeterTracking::TrackCompletedPopupShown();
    co_await celebration->HideCompletion().WithCancellation(token);
  }
  // Asked again, because the next season can arrive while the celebration is open. The end is
  // tracked ahead of the payout, which would change the number of claimed stages.
  if (IsNewSeasonWaiting()) TrackEndOnce();
  co_await HandleRewards(UnclaimedStages()).WithCancellation(token);
}

void FriendOMeterService::ClaimStage(int32_t stageIndex) {
  if (IsStageClaimable(stageIndex)) HandleRewards({stageIndex});
}

// All prizes go into one bundle and one popup: two stages with 1 and 2 rewards make 3 prizes, and
// singleReward is false. They are read from the record, so a later change to the settings doesn't
// alter what a recorded season pays.
Task<> FriendOMeterService::HandleRewards(const std::vector<int32_t>& stages) {
  std::vector<economy::SingleReward> prizes;
  for (const int32_t stage : stages) {
    std::ranges::copy(Data().stageData.stagesData.at(static_cast<size_t>(stage)).rewardsStage,
                      std::back_inserter(prizes));
  }
  const auto mark = [&stages](FriendOMeterData& data) {
    for (const int32_t stage : stages) data.stageData.stagesData.at(static_cast<size_t>(stage)).claimedStage = true;
  };
  const rewards::RewardsPopupOptions options{.customTitleKey = "Meta.FriendshipMeter.StageCompleted",
                                             .singleReward = prizes.size() == 1};
  const auto context = economy::TransactionContext::CreateContext(feature, std::nullopt);
  return rewards::ClaimAndShow(feature, BundleOf(prizes), context, [&] { ModifyData(mark); }, options).Closed();
}

// Storing the season's id instead of a flag brings the reminder back by itself: after 4 is stored,
// a season with id 5 counts as not viewed.
void FriendOMeterService::MarkTutorialReminderViewed() {
  if (!IsNewEventIntroReminderNotViewed()) return;
  ModifyData([this](FriendOMeterData& data) { data.eventIdForIntroReminder = settings.id; });
}

void FriendOMeterService::OpenNativeSharing() const {
  Share(settings.Get(framework::BuildFlags::IsQuillant));
}

}  // namespace friend_meter
