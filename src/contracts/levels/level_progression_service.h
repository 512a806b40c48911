#pragma once

#include <memory>

#include "base/enum.h"
#include "base/task.h"
#include "contracts/levels/level_difficulty.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/currency.h"

namespace levels {

struct LevelData;

ENUM(LevelProgressionType, Main = 0, EndOfContent = 1);
// Undefined is a round that has not ended.
ENUM(FinishedGameReasonType, Win = 0, Quit = 1, Retry = 2, Undefined = 42);

struct LevelProgressionUpdatedEvent : framework::IEvent {};
struct EndOfContentLevelProgressionUpdatedEvent : framework::IEvent {};

// The player's place in a row of levels. An index counts from 0; an ordinal is the number that the player sees.
class ILevelProgressionService : public virtual framework::IGameService {
 public:
  // The level to play next, loaded at once if need be. The same object until the place changes.
  virtual std::shared_ptr<levels::LevelData> LevelData() = 0;
  virtual int32_t LevelIndex() const = 0;
  virtual int32_t LevelOrdinal() const = 0;
  virtual rules::Currency LevelEntryFee() = 0;
  virtual LevelDifficulty CurrentLevelDifficulty() = 0;
  virtual LevelDifficulty UserFacingLevelDifficulty() = 0;
  virtual bool HasReachedEndOfContent() const = 0;
  virtual LevelProgressionType ProgressionType() const = 0;
  virtual void SetCurrentLevel(int32_t levelIndex) = 0;
  virtual void IncreaseCurrentLevel() = 0;
  virtual base::Task<> EnsureLevelDataLoaded() = 0;
};

// Answers for whichever progression is in force.
class ICurrentLevelProgressionService : public virtual ILevelProgressionService {
 public:
  // Null for one that the game doesn't have.
  virtual ILevelProgressionService* Progression(LevelProgressionType type) = 0;
};

class IEndOfContentLevelProgressionService : public virtual ILevelProgressionService {
 public:
  virtual void ResetProgression() = 0;
};

// A service of the end-of-content mode. Without one, the main progression is always in force.
class IEndOfContentMode : public virtual base::Object {
 public:
  virtual bool IsEndOfContent() const = 0;
};

// A service of the tutorials: a level with a lesson on the board keeps the stock pile that the lesson counts on.
class ICoreTutorialLevels : public virtual base::Object {
 public:
  virtual bool HasCoreTutorial(int32_t levelId) const = 0;
};

}  // namespace levels

SERVICE_GETTER(LevelProgression, levels::ILevelProgressionService)
SERVICE_GETTER(CurrentLevelProgression, levels::ICurrentLevelProgressionService)
SERVICE_GETTER(EndOfContentLevelProgression, levels::IEndOfContentLevelProgressionService)
