#pragma once

#include "features/cup/api/cup_api.h"
#include "features/cup/api/cup_calls.h"
#include "features/cup/testing/cup_play_mode.h"

namespace cup {

// A cup without a server, for a player whose rank and fate are fixed. Each group has 20 players, 100 tokens apart.
class MockedCupApi final : public ICupApi {
 public:
  struct Player {
    Id id{};
    int32_t rank = 1;
    bool hasAdvancedToNextStage = false;
    bool isKnockedOut = false;
    bool hasName = true;
  };

  // For the game's player. An error outside the custom play mode, and for JSON that gives no cup.
  static std::unique_ptr<MockedCupApi> CreateFromCustomPlayData(const RavUriroTournamentTestSettings& settings);

  // An error if no stage is marked as the final.
  MockedCupApi(OstrelTournamentDto tournament, const base::ITimeProvider& time, Player player);

  DateTimeInterval CupInterval() const override { return ToInterval(tournament.startDate, tournament.endDate); }
  std::vector<CupStagePtr> Stages() const override { return stages; }
  CupStagePtr FirstStage() const override { return stages.front(); }
  CupStagePtr FinalStage() const override { return finalStage; }
  CupStagePtr CurrentStage() const override { return currentStage; }
  CupStagePtr Stage(Id stageId) const override;

  std::optional<CupParticipant> FindUserForStage(Id userId, Id /*stageId*/) const override {
    return CupParticipant{.Id = userId.Value, .Rank = player.rank};
  }
  CupParticipants ParticipantsForStage(Id /*stageId*/) const override { return currentStage->Participants; }
  std::string TrackingIdForStage(Id /*stageId*/) const override { return {}; }

  base::Task<> PostScore(Id userId, int32_t score) override;
  base::Task<> PeekData() override { return UpdateData(); }
  base::Task<> UpdateData() override;
  base::UnixTimestamp LastCheckedServerTime() const override {
    return base::UnixTimestamp::FromDateTime(time.UtcNow());
  }

 private:
  void PickTheCurrentStage();
  CupStagePtr WithTheGroup(CupStage stage) const;

  OstrelTournamentDto tournament;
  const base::ITimeProvider& time;
  Player player;
  std::vector<CupStagePtr> stages;
  CupStagePtr finalStage;
  CupStagePtr currentStage;
};

// The stages' days and hours count from `cupStart`.
OstrelTournamentDto CreateTournamentDtoFromJson(const std::string& json, base::DateTime cupStart);

}  // namespace cup
