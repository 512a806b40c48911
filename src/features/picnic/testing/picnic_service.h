#pragma once

#include <vector>

#include "features/picnic/testing/picnic_settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/milestone_track.h"
#include "kit/weekly_event.h"
#include "rewards/win/win_feature.h"

namespace picnic {

struct PicnicUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<PicnicUserData>& type);

  int64_t eventId = 0;
  bool eventOngoing = false;
  bool hasOpenedPopup = false;
  int32_t sweets = 0;
  std::vector<int32_t> claimedMilestones{};
};

struct PicnicEndedEvent {};

// The kind of the reward that is owed after a picnic. Its details are the number of sweets.
inline constexpr char owedFarewell[] = "PicnicFarewell";

// The rules and the record. It knows no screen but the flow that it queues: screens ask it, and it asks none of them.
class PicnicService final : public framework::StartingService,
                            public kit::WeeklyEvent,
                            public rewards::WinFeature,
                            private framework::ServiceWithPersistedData<PicnicUserData> {
 public:
  PicnicService(framework::Persisted<PicnicUserData> data, const PicnicSettings& settings,
                const base::ITimeProvider& time);

  int32_t Sweets() const { return Data().sweets; }
  kit::MilestoneTrack Track() const;
  economy::RewardBundle PrizeOf(int32_t milestone) const;
  bool IsClaimed(int32_t milestone) const;
  std::vector<int32_t> ClaimableMilestones() const;
  bool HasOpenedPopup() const { return Data().hasOpenedPopup; }

  void AddSweets(int32_t count);
  void MarkPopupAsOpened();
  // Grants the prize and shows it. Does nothing unless the milestone is claimable.
  void Claim(int32_t milestone);

  void Tick() override;

 private:
  base::Routine Start() override;

  bool IsUnlocked() const override;
  Participation Stored() const override { return {Data().eventId, Data().eventOngoing}; }
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;
  void OweThePrizes() override;

  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  void Take(const economy::SingleReward& reward) override;

  economy::RewardBundle UnclaimedPrizes() const;

  const PicnicSettings& settings;
  kit::HomeFlow farewell;
};

}  // namespace picnic

SERVICE_GETTER(Picnic, picnic::PicnicService)
