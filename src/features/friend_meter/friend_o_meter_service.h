#pragma once

#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "economy/grants/deeplinks_service.h"
#include "features/friend_meter/friend_o_meter_data.h"
#include "features/friend_meter/friend_o_meter_settings.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"

namespace friend_meter {

// The count has changed, or a season has started.
struct FriendOMeterDataUpdatedEvent {};

economy::RewardBundle BundleOf(const std::vector<economy::SingleReward>& rewards);

// A season of invitations. The server counts the friends and names the season: both come in the settings, which are
// asked for again from time to time at home. A season's end pays every stage that is unclaimed, reached or not.
class FriendOMeterService final : public framework::StartingService,
                                  public framework::ITickable,
                                  public economy::IDeeplinksListener,
                                  public virtual base::IDisposable,
                                  private framework::ServiceWithPersistedData<FriendOMeterData> {
 public:
  FriendOMeterService(framework::Persisted<FriendOMeterData> data, const FriendOMeterSettings& settings,
                      const base::ITimeProvider& time, framework::IEventBus& bus);

  const FriendOMeterSettings& Settings() const { return settings; }
  bool IsFeatureActive() const;
  // Negative after the end.
  base::TimeSpan RemainingTime() const { return settings.EndTime() - time.UtcNow(); }
  int32_t PersistedEventId() const { return Data().stageData.id; }
  // Until then the count is that of a season whose stages can't be claimed yet.
  bool IsSeasonRecorded() const { return PersistedEventId() == settings.id || AreSettingsOutdated(); }

  int64_t NumberOfInvites() const { return settings.numberOfInvites; }
  // Towards the last stage, from 0 to 1.
  float Progress() const;
  bool IsStageReached(int32_t stageIndex) const;
  // True for a stage that the record doesn't have.
  bool IsStageRewardClaimed(int32_t stageIndex) const;
  bool IsStageClaimable(int32_t stageIndex) const;
  int32_t NumberOfClaimableStages() const;

  // Does nothing unless it is claimable.
  void ClaimStage(int32_t stageIndex);
  // The celebration, unless the next season is here already, and then all that is unclaimed.
  base::Task<> Finish(base::CancelToken token);
  // Only once the season before is paid.
  void StartNewSeasonIfDue();

  bool IsNewEventIntroReminderNotViewed() const { return Data().eventIdForIntroReminder != settings.id; }
  void MarkTutorialReminderViewed();
  void OpenNativeSharing() const;

  void Tick() override;
  void Dispose() override;
  std::string ExpectedGoToValue() const override { return "FriendshipSeason"; }
  void ForwardGoToValue(const std::string& value) override;

 private:
  base::Routine Start() override;

  bool UnlockedByLevel() const;
  bool HasTimeEnded() const { return RemainingTime() <= base::TimeSpan::Zero(); }
  // As when the server was away at the start.
  bool AreSettingsOutdated() const { return settings.id < PersistedEventId() && HasTimeEnded(); }
  // Null unless the season was here before.
  const FriendOMeterStageData* FindPastSeason(int32_t id) const;
  // Today's season is an earlier one, or was left for the record's by going back. That one owes nothing.
  bool IsRecordFromAWrongDate() const {
    if (IsSeasonRecorded()) return false;
    return settings.id < PersistedEventId() ||
           (FindPastSeason(settings.id) && Data().pastSeasons.back().id > PersistedEventId());
  }
  // One that was here before comes back even after its end, which it may owe.
  bool IsNewSeasonWaiting() const { return !IsSeasonRecorded() && (!HasTimeEnded() || FindPastSeason(settings.id)); }
  std::vector<int32_t> UnclaimedStages() const;
  bool IsFinishDue() const;

  void UpdateFetchRemoteConfig();
  void NoticeNewFriends();
  void UpdateSeason();
  void MarkCompleted();
  void TrackEndOnce();
  base::Task<> HandleRewards(const std::vector<int32_t>& stages);
  void OfferPromotion() const;

  const FriendOMeterSettings& settings;
  const base::ITimeProvider& time;
  framework::IEventBus& bus;
  base::DateTime lastUpdatedConfigTime;
  int64_t lastNumberOfInvites = 0;
  base::Subscription configFetch;
  kit::HomeFlow finishFlow;
  framework::CompositeDisposable subscriptions;
};

inline FriendOMeterService& Meter() {
  return Services::GetService<FriendOMeterService>();
}

}  // namespace friend_meter

SERVICE_GETTER(FriendOMeterService, friend_meter::FriendOMeterService)
