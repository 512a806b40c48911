/*
 * Records the latest rounds and answers how many there were, how long ago the last one was and how
 * often a level was failed. The start of a round writes an entry with an undefined result, and its
 * end overwrites that same entry with the real one. Each write is saved at once, and the questions
 * are answered by scanning the entries.
 */
#include "levels/level_journal.h"

#include <algorithm>

#include "base/type.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "levels/data/level_data.h"

namespace levels {

DESCRIBE(LevelEntry) {
  type.FIELD(gameroundID).FIELD(levelID).FIELD(result).FIELD(time);
}

DESCRIBE(LevelJournal) {
  type.FIELD(entries);
}

void LevelJournal::Log(const LevelEntry& entry) {
  // Searches from the newest entry back, as a round that ends was normally started not long ago. A
  // match is overwritten where it stands and keeps its place.
  const auto same = std::find_if(entries.rbegin(), entries.rend(), [&](const LevelEntry& other) {
    return other.gameroundID == entry.gameroundID && other.levelID == entry.levelID;
  });
  if (same == entries.rend()) {
    entries.push_back(entry);
  } else {
    *same = entry;
  }
  // Cuts from the front, where the oldest entries are: with 101 entries, one goes.
  if (entries.size() > Limit) entries.erase(entries.begin(), entries.end() - Limit);
}

int32_t LevelJournal::Count(base::DateTime from, base::DateTime till, const ResultTest& passes) const {
  return static_cast<int32_t>(std::ranges::count_if(entries, [&](const LevelEntry& entry) {
    return from <= entry.time && entry.time <= till && (!passes || passes(entry.result));
  }));
}

LevelJournalService::LevelJournalService(framework::Persisted<LevelJournal> data,
                                         const base::ITimeProvider& timeProvider, framework::IEventBus& eventBus)
    : ServiceWithPersistedData(data), timeProvider(timeProvider) {
  subscriptions += eventBus.Listen<session::GameStartEvent>(
      [this](const session::GameStartEvent& start) { OnGameStarted(start.GameRoundId, start.LevelID); });
  subscriptions += eventBus.Listen<session::GameEndEvent>([this](const session::GameEndEvent& end) {
    // Without level data there is no level id to find the entry by, so nothing is written.
    if (end.Data->LevelData) OnGameEnded(end.Data->GameRoundId, end.Data->LevelData->LevelId(), end.Data->Reason);
  });
}

void LevelJournalService::OnGameStarted(int64_t gameRoundId, int32_t levelId) {
  // A round that is left without an end keeps this result, and GetFailuresForLevelId counts it.
  OnGameEnded(gameRoundId, levelId, FinishedGameReasonType::Undefined);
}

void LevelJournalService::OnGameEnded(int64_t gameRoundId, int32_t levelId, FinishedGameReasonType reason) {
  Data().Log({gameRoundId, levelId, reason, timeProvider.Now()});
  SavePersistedData();
}

int32_t LevelJournalService::Count(base::TimeSpan span, const ResultTest& passes) const {
  const base::DateTime now = timeProvider.Now();
  // An entry exactly as old as the span still counts.
  return Data().Count(now - span, now, passes);
}

// Compares dates, not hours: a round at 23:00 is one day ago at 01:00.
int32_t LevelJournalService::GetDaysSinceLastLevelPlayed() const {
  if (Data().entries.empty()) return INT32_MAX;
  // The last one may have been played on a date ahead.
  return std::max((timeProvider.Now().Date() - Data().entries.back().time.Date()).Days(), 0);
}

int32_t LevelJournalService::GetFailuresForLevelId(int32_t levelId) const {
  // Sees no further back than the entries that the journal still holds.
  return static_cast<int32_t>(std::ranges::count_if(Data().entries, [&](const LevelEntry& entry) {
    return entry.levelID == levelId && entry.result != FinishedGameReasonType::Win;
  }));
}

}  // namespace levels
