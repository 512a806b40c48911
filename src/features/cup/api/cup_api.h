#pragma once

#include <functional>
#include <map>
#include <optional>

#include "base/task.h"
#include "features/cup/api/cup_stage.h"

namespace cup {

class IOstrelRavuriroApi;
struct TournamentDataResponseDto;

// One cup on the server. Questions are answered from the last answer that was applied; before the first, there is no
// stage of any kind.
class ICupApi {
 public:
  virtual ~ICupApi() = default;

  virtual DateTimeInterval CupInterval() const = 0;
  // In the order of their starts.
  virtual std::vector<CupStagePtr> Stages() const = 0;
  virtual CupStagePtr FirstStage() const = 0;
  virtual CupStagePtr FinalStage() const = 0;
  virtual CupStagePtr CurrentStage() const = 0;
  // Null, with a word in the log, if there is none.
  virtual CupStagePtr Stage(Id stageId) const = 0;

  // None if no leaderboard of that stage that is known lists the user.
  virtual std::optional<CupParticipant> FindUserForStage(Id userId, Id stageId) const = 0;
  // For such a user these two guess: rank 1, and no tokens.
  int32_t UserRankForStage(Id userId, Id stageId) const;
  int32_t UserScoreForStage(Id userId, Id stageId) const;
  // Of the player's own group; empty for a stage that they have not been seen in.
  virtual CupParticipants ParticipantsForStage(Id stageId) const = 0;
  virtual std::string TrackingIdForStage(Id stageId) const = 0;

  // The total in the current stage. Nothing that is known here changes by it.
  virtual base::Task<> PostScore(Id userId, int32_t score) = 0;
  // Reads the cup, and leaves the player where they are.
  virtual base::Task<> PeekData() = 0;
  // Has the player joined, or moved on from stages that have ended, and reads the cup.
  virtual base::Task<> UpdateData() = 0;
  virtual base::UnixTimestamp LastCheckedServerTime() const = 0;
};

// Its calls fail with a text that says why. They are cancelled with `life`, which must end before this does.
class CupApi final : public ICupApi {
 public:
  struct Connection {
    std::shared_ptr<IOstrelRavuriroApi> server;
    std::function<std::string()> sessionKey;
    base::CancelToken life{};
  };

  CupApi(Connection connection, std::string cupId, std::string cupPlugin)
      : connection(std::move(connection)), cupId(std::move(cupId)), cupPlugin(std::move(cupPlugin)) {}

  DateTimeInterval CupInterval() const override { return cupInterval; }
  std::vector<CupStagePtr> Stages() const override { return {cupStages.begin(), cupStages.end()}; }
  CupStagePtr FirstStage() const override { return cupStages.empty() ? nullptr : cupStages.front(); }
  CupStagePtr FinalStage() const override { return cupStages.empty() ? nullptr : cupStages.back(); }
  CupStagePtr CurrentStage() const override { return currentStage; }
  CupStagePtr Stage(Id stageId) const override;

  std::optional<CupParticipant> FindUserForStage(Id userId, Id stageId) const override;
  CupParticipants ParticipantsForStage(Id stageId) const override;
  std::string TrackingIdForStage(Id stageId) const override;

  base::Task<> PostScore(Id userId, int32_t score) override;
  base::Task<> PeekData() override;
  base::Task<> UpdateData() override;
  base::UnixTimestamp LastCheckedServerTime() const override { return lastCheckedServerTime; }

 private:
  using Answer = TournamentDataResponseDto;

  void Remember(const Answer& answer);
  void Apply(const Answer& answer);
  base::Task<> FetchFinalsLeaderboard();
  // The current stage if it has that id, and then what was last peeked of it.
  std::vector<const CupStage*> SightingsOf(Id stageId) const;

  Connection connection;
  std::string cupId;
  std::string cupPlugin;
  DateTimeInterval cupInterval{};
  std::vector<std::shared_ptr<CupStage>> cupStages;
  std::shared_ptr<CupStage> currentStage;
  // The newest leaderboard of each stage that a peek has found the player in.
  std::map<Id, CupStage> peekedStages;
  base::UnixTimestamp lastCheckedServerTime;
};

// Ends as the call does, but fails after half a minute.
base::Task<> WithinTheTimeLimit(base::Task<> call, base::CancelToken life);

}  // namespace cup
