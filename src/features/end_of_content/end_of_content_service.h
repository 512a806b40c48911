#pragma once

#include "features/end_of_content/end_of_content.h"
#include "features/end_of_content/end_of_content_data.h"
#include "features/end_of_content/end_of_content_settings.h"
#include "framework/persistence/persisted.h"
#include "kit/competition/bots.h"
#include "kit/flows.h"
#include "kit/past_occurrences.h"

namespace scenes {
struct SceneChangedEvent;
}
namespace session {
struct EndGameData;
}

namespace end_of_content {

// The kind of the reward that is owed after a week. Its details are a WeekResult.
inline constexpr char owedReward[] = "EndOfContent";

struct WeekResult {
  static void Describe(base::Describing<WeekResult>& type);

  int64_t eventId = 0;
  int32_t rank = 0;
  int32_t score = 0;
};

// The phases move on only at home, one a tick. So a round that was begun in time still earns its crown.
class EndOfContentService final : public IEndOfContentService,
                                  public framework::StartingService,
                                  public framework::ITickable,
                                  private framework::ServiceWithPersistedData<EndOfContentUserData> {
 public:
  EndOfContentService(framework::Persisted<EndOfContentUserData> data,
                      framework::Persisted<EndOfContentLevelProgressionData> place, EndOfContentSettings& settings,
                      const base::ITimeProvider& clock);

  bool IsEndOfContent() const override { return phase != Phase::Void && phase != Phase::NotStarted; }
  bool IsEndOfContentEnding() const override { return phase == Phase::Ending; }
  bool HasReachedEndOfContent() const override { return Services::LevelProgression().HasReachedEndOfContent(); }
  int32_t CurrentRound() const override { return IsEndOfContent() ? Data().levelsWon + 1 : 1; }
  int64_t WeekOfTheRounds() const override { return Id(); }
  bool CanShowStartPopup() const override { return IsEndOfContent() && !Data().hasSeenStartPopup; }
  bool CanShowEndOfContentCompleted() const override;
  void MarkLevelsCompletedPopupAsSeen() override;
  void MarkStartPopupAsSeen() override;
  int32_t GetWinCrowns(levels::FinishedGameReasonType reason) const override;
  int32_t GetQuitCrowns(levels::FinishedGameReasonType reason) const override;

  int64_t Id() const override { return Data().id; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return IsEndOfContent(); }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  bool CanShowLeaderboardWidget() const override { return IsEndOfContent(); }
  economy::RewardBundle GetRewardByRank(int32_t rank) const override { return settings.GetRewardByRank(rank); }

  // Of a tournament that is ending: it is closed, and its reward is owed.
  void CloseTournament();

  // For developers. The first begins a tournament at once, at that round.
  void CustomPlayModeInitialization(int32_t round);
  void CheatAddCrowns(int32_t crowns);
  void CheatEndTournament();
  void CheatResetTournament();

  void Tick() override;

 private:
  // It stays void while the game starts, and for good if the feature is off.
  enum class Phase { Void, NotStarted, Ongoing, Ending };

  base::Routine Start() override;
  void Begin(Phase next);
  void WaitForATournament();
  void RollTheSchedule();
  bool IsOfALaterWeek();
  void PutAside();
  void StartUp();
  void BeginNewWeek();
  int64_t StartSecond() const;
  kit::BotEntries GenerateBots() const;
  bool IsRewardDue() const;
  economy::RewardBundle WhatIsDueFor(int32_t rank) const;
  void RememberTheWeek();
  void OnGameEnd(const session::EndGameData& game);
  void TakeCrowns(const session::EndGameData& game);
  void OnSceneChanged(const scenes::SceneChangedEvent& change);

  EndOfContentSettings& settings;
  const base::ITimeProvider& clock;
  // With the place in the list of rounds.
  kit::PastOccurrences past;
  kit::BotsTime time;
  kit::GeneratedParticipantsProvider bots;
  kit::PlayerAndBotParticipants participants;
  kit::HomeFlow rewardFlow;
  Phase phase = Phase::Void;
  // A reward has just been given: if no new week is to be had, the server may know one.
  bool checkToRestart = false;
  // This tournament came after another one, and the congratulation has yet to say so.
  bool followsAnotherWeek = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace end_of_content
