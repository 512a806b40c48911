#pragma once

#include "contracts/economy/reward_bundle.h"
#include "contracts/features/feature_events.h"
#include "features/globe_trotting/globe_trotting_settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/late_prizes.h"
#include "kit/milestone_track.h"
#include "kit/weekly_event.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/win/win_feature.h"

namespace rewards {
struct ShownReward;
}
namespace session {
struct GameEndEvent;
}

namespace globe_trotting {

struct GlobeTrottingUserData {
  static void Describe(base::Describing<GlobeTrottingUserData>& type);

  int64_t eventId = 0;
  // Of both journeys together.
  int32_t passports = 0;
  bool eventOngoing = false;
  std::vector<int32_t> milestoneIndexesClaimed{};
  // The dash on which the pin was last seen. The server doesn't keep it.
  int32_t playerIndexOnPath = 0;
};

// A milestone's index runs through both journeys: the hard ones follow the standard ones.
class GlobeTrottingService final : public framework::StartingService,
                                   public kit::WeeklyEvent,
                                   public rewards::WinFeature,
                                   public rewards::LoseFeature,
                                   private framework::ServiceWithPersistedData<GlobeTrottingUserData> {
 public:
  using Indexes = std::vector<int32_t>;

  GlobeTrottingService(framework::Persisted<GlobeTrottingUserData> data, const GlobeTrottingSettings& settings,
                       const base::ITimeProvider& time);

  bool IsEventAvailable() const { return IsUnlocked(); }
  bool EventOngoing() const { return Data().eventOngoing; }
  bool ShouldStartEvent() const override;
  int64_t EventId() const { return Data().eventId; }
  bool IsHardMode() const;
  bool AreAllMilestonesClaimed() const;

  int32_t Passports() const { return Data().passports; }
  // Of both journeys.
  kit::MilestoneTrack Track() const;
  // These four are about the journey that the player is on.
  const std::vector<int32_t>& GetMilestones() const;
  int32_t JourneyPassports() const;
  // Within the present stretch.
  float GetMilestoneProgressRatio() const;
  // It stops at a milestone that is reached and not claimed.
  float GetJourneyProgressRatio() const;

  bool MilestoneReached(int32_t index) const { return Track().IsReached(index, Passports()); }
  // What is left after all earlier milestones.
  int32_t PassportsTowards(int32_t index) const;
  bool MilestoneClaimed(int32_t index) const;
  int32_t ClaimedCount() const { return static_cast<int32_t>(Data().milestoneIndexesClaimed.size()); }
  economy::RewardBundle PrizeOf(int32_t index) const;
  // Reached and not claimed.
  Indexes EligibleAmong(const Indexes& indexes) const;
  bool HasMilestoneRewards() const;
  // Grants the eligible ones together, and shows them. Without any reward nothing is claimed, and there is no popup.
  rewards::ShownReward ClaimMilestoneRewards(const Indexes& indexes);
  // The journey whose goal has been paid, until that has been announced: a kill may put it off to the next visit.
  std::optional<GlobeTrottingCompletedEvent> CompletedJourney() const;
  void Announce(const GlobeTrottingCompletedEvent& journey) const;

  int32_t PlayerIndexOnPath() const { return Data().playerIndexOnPath; }
  void SetPlayerIndexOnPath(int32_t index);

  void AddPassports(int32_t count);
  void CheatRestartEvent();
  void CheatStartHardMode();

  void Tick() override;

  // The lesson's wish. The map clears it.
  bool ShowInfoWhenOpeningPopup = false;

 private:
  base::Routine Start() override;

  bool IsUnlocked() const override;
  Participation Stored() const override { return {Data().eventId, Data().eventOngoing}; }
  bool ShouldEndEvent() const override;
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;
  void OweThePrizes() override;
  bool HasFinishedEvent() const override { return AreAllMilestonesClaimed(); }
  bool HasThreeMilestonesEach() const;
  // Of the journeys that can be played.
  Indexes OpenMilestones() const;
  economy::RewardBundle PrizesOf(const Indexes& indexes) const;
  void MarkAsClaimed(const Indexes& indexes);
  void OweTheNewsOf(const Indexes& claimed) const;

  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  void Take(const economy::SingleReward& reward) override;
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;
  std::optional<rewards::RunningStreak> Streak() const override;
  economy::SingleReward PassportsFor(const session::EndGameData& data) const;
  void OnGameEnd(const session::GameEndEvent& event);

  const GlobeTrottingSettings& settings;
  kit::HomeFlow journeyFlow;
  kit::HomeFlow lateEndFlow;
  kit::LatePrizes lateChests;
  base::Subscription gameEnds;
  mutable bool hasReportedMilestones = false;
};

}  // namespace globe_trotting

SERVICE_GETTER(GlobeTrottingService, globe_trotting::GlobeTrottingService)
