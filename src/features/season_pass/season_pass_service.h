#pragma once

#include <optional>
#include <string>

#include "economy/payments/payments.h"
#include "features/season_pass/season.h"
#include "features/season_pass/season_pass_tracking.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "rewards/win/win_feature.h"

namespace season_pass {

inline constexpr char seasonPassTutorialId[] = "SeasonPassMetaButtonTutorial";
// The kind of the reward that is owed for the tiers which were left unclaimed.
inline constexpr char owedAtTheEnd[] = "SeasonPassEnd";

struct SeasonPassPriorities {
  static constexpr char SeasonPass[] = "SeasonPass";
  static constexpr char SeasonPassFinish[] = "SeasonPassFinish";
};

struct SeasonPassNewSeasonStartedEvent {};
// Its week is over, and the player is at home. Its screens close, so that what it owes can be shown.
struct SeasonPassWeekOverEvent {};
// Its rewards and its last offer have been shown.
struct SeasonPassSeasonEndedEvent {};
struct SeasonPassPointsUpdatedEvent {
  int32_t PointsBefore = 0;
  int32_t PointsAfter = 0;
};

// What the track needs of the season pass.
class ISeasonPassService : public virtual base::Object {
 public:
  // Without tiers while none is joined.
  virtual SeasonPassSeason CurrentSeason() const = 0;
  virtual base::TimeSpan Remaining() const = 0;
  // Grants that side of the tier. Absent, with nothing changed, unless its card is ready.
  virtual std::optional<economy::Granted> ClaimTier(int32_t tierId, bool premium) = 0;

  SeasonStanding Standing() const;
};

// A season is a week in UTC, from Monday on. It is joined at home, with a catalog that the server has sent in that
// week. The first visit after its end brings the bank, the unclaimed rewards and the next season, in this order.
class SeasonPassService final : public ISeasonPassService,
                                public framework::StartingService,
                                public framework::ITickable,
                                private rewards::WinFeature,
                                private framework::ServiceWithPersistedData<SeasonPassUserData> {
 public:
  SeasonPassService(framework::Persisted<SeasonPassUserData> data, const SeasonPassSettings& settings,
                    const base::ITimeProvider& time);

  bool UnlockedByLevel() const;
  // Switched on, the level is reached, and no season is being wound up.
  bool UnlockedByPhase() const;
  bool HasJoinedSeason() const { return UnlockedByPhase() && StoredSeasonId() != 0; }
  // Its week is over. It still takes points until the player is at home.
  bool SeasonEnded() const { return StoredSeasonId() != 0 && StoredSeasonId() != ThisWeeksId(); }
  int64_t StoredSeasonId() const { return Data().CurrentSeason.SeasonId; }

  SeasonPassSeason CurrentSeason() const override;
  SeasonPassSeason PreviousSeason() const;
  // The one that would be joined now.
  SeasonPassSeason NextSeason() const;
  base::DateTime NextMonday() const { return LastMonday().AddDays(7); }
  base::TimeSpan Remaining() const override { return SeasonEnded() ? base::TimeSpan() : NextMonday() - time.UtcNow(); }

  void AddPoints(int32_t points);
  std::optional<economy::Granted> ClaimTier(int32_t tierId, bool premium) override;
  // Absent unless the bank is claimable.
  std::optional<economy::Granted> ClaimBonusBank();
  // Takes the pass, makes the season the previous one and owes its unclaimed rewards, all in one step. Does nothing
  // unless it has ended.
  void CloseSeason();

  const std::string& GetPersistedSeasonName() const { return Data().SeasonName; }
  // Whether the skin's season is another than the one that was announced last. It is not, once this has been asked.
  bool TryUpdatePersistedSeasonName();
  // For a developer's preset. With neither points nor pass the season is joined in the usual way.
  void StartOver(int32_t points, bool premiumPass);

  void Tick() override;

 private:
  base::Routine Start() override;
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  void Take(const economy::SingleReward& reward) override;

  base::DateTime LastMonday() const;
  int64_t ThisWeeksId() const { return LastMonday().ToUnixSeconds(); }
  bool IsStillToCome() const { return StoredSeasonId() > time.UtcNow().ToUnixSeconds(); }
  bool IsWindingUp() const;
  bool IsBankDue() const;
  bool IsFinishDue() const;
  bool HasThisWeeksCatalog() const { return weekOfCatalog == ThisWeeksId(); }
  void AskForThisWeeksCatalog();
  SeasonPassSeasonUserData NewSeason() const;
  void JoinNewSeason();

  const SeasonPassSettings& settings;
  const base::ITimeProvider& time;
  // The end was noticed at home, with no win left to hand out.
  bool isClosing = false;
  int64_t weekOfCatalog = 0;
  int64_t weekOfAsking = 0;
  double timeOfAsking = 0;
  base::Subscription catalogs;
  kit::HomeFlow bankFlow;
  kit::HomeFlow finishFlow;
};

// The music of the active skin, if it has some.
void TryPlayCustomTrack();
// As the player reads it: that of the skin, or the feature's own.
std::string SeasonName(std::string_view fallbackKey = "Meta.SeasonPass.Title");
std::string NameOfSeason(const std::string& skinSeasonName, std::string_view fallbackKey = "Meta.SeasonPass.Title");

}  // namespace season_pass

SERVICE_GETTER(SeasonPass, season_pass::SeasonPassService)
