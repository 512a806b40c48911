#pragma once

#include <functional>
#include <memory>

#include "board/mat/mat_controller.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_session.h"
#include "framework/disposables.h"

namespace session {

// One play of a level: it deals, and says how the play has ended.
class DuvedodozLogic final : public IRunningLevel {
 public:
  // The level carries its options. One that cannot be dealt is an InvalidDataError that names it.
  DuvedodozLogic(std::shared_ptr<levels::LevelData> level, int32_t levelOrdinal, int64_t gameRoundId);
  ~DuvedodozLogic() override;

  rules::DuvedodozSimulator& Simulator() const override { return *game.simulator; }
  const levels::LevelData& LevelData() const override { return *level; }
  int64_t GameRoundId() const override { return gameRoundId; }
  bool IsGameRunning() const override;
  // For the mat to show.
  const board::MatGame& Game() const { return game; }

  // The rules know of a win seconds before the player is told.
  bool IsWon() const;
  bool HasEnded() const { return hasEnded; }
  // A level ends once, and a won level only as a win. Answers whether this is that end.
  bool TryEnd(FinishedGameReasonType reason);

  // As the level would end at this moment.
  std::shared_ptr<EndGameData> BuildEndgameData(FinishedGameReasonType endReason, bool wasCheating = false) const;
  // Of a won level: built at the first call, and the same from then on.
  std::shared_ptr<EndGameData> WinData(bool wasCheating);

  // At the win, and at each wish to quit or retry.
  std::function<void(std::shared_ptr<EndGameData>)> OnGameFinished;

 private:
  void Deal(int32_t levelOrdinal);
  int32_t CalculateLevelWonCoins();
  void ListenForTheEnd();
  bool CanEnd(FinishedGameReasonType reason) const;
  void Finish(FinishedGameReasonType reason, bool wasCheating = false);

  std::shared_ptr<levels::LevelData> level;
  int64_t gameRoundId;
  board::MatGame game;
  std::shared_ptr<EndGameData> winData;
  base::DateTime startingTime;
  int32_t levelRewardCoins = 0;
  bool isPaused = true;
  bool hasEnded = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace session
