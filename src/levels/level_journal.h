#pragma once

#include <functional>
#include <vector>

#include "base/clock.h"
#include "contracts/levels/level_progression_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace levels {

struct LevelEntry {
  static void Describe(base::Describing<LevelEntry>& type);

  int64_t gameroundID = 0;
  int32_t levelID = 0;
  FinishedGameReasonType result = FinishedGameReasonType::Undefined;
  // Local time, of the last change.
  base::DateTime time{};
};

// No test lets every result pass.
using ResultTest = std::function<bool(FinishedGameReasonType)>;

// The rounds played last on this machine, oldest first.
struct LevelJournal : framework::IClientOnlyData {
  static constexpr size_t Limit = 100;

  static void Describe(base::Describing<LevelJournal>& type);

  // Replaces the entry of the same round and level, if there is one.
  void Log(const LevelEntry& entry);
  // Both ends are included.
  int32_t Count(base::DateTime from, base::DateTime till, const ResultTest& passes = {}) const;

  std::vector<LevelEntry> entries;
};

class ILevelJournalService : public virtual base::Object {
 public:
  // The rounds within that time before now.
  virtual int32_t Count(base::TimeSpan span, const ResultTest& passes = {}) const = 0;
};

class LevelJournalService final : public ILevelJournalService,
                                  private framework::ServiceWithPersistedData<LevelJournal> {
 public:
  LevelJournalService(framework::Persisted<LevelJournal> data, const base::ITimeProvider& timeProvider,
                      framework::IEventBus& eventBus = Services::EventBus());

  // The events of the session come here.
  void OnGameStarted(int64_t gameRoundId, int32_t levelId);
  void OnGameEnded(int64_t gameRoundId, int32_t levelId, FinishedGameReasonType reason);

  int32_t Count(base::TimeSpan span, const ResultTest& passes = {}) const override;
  // Days of the calendar; the largest number for a player who has never played.
  int32_t GetDaysSinceLastLevelPlayed() const;
  // A round that never ended is a failure too.
  int32_t GetFailuresForLevelId(int32_t levelId) const;

 private:
  const base::ITimeProvider& timeProvider;
  framework::CompositeDisposable subscriptions;
};

}  // namespace levels
