#pragma once

#include <optional>
#include <vector>

#include "base/time.h"
#include "features/bubblegum/bubblegum_data.h"

namespace bubblegum {

// What the server has last said of the team: each player's record in each event, and the time by its clock. It only
// answers.
class TeamRecords {
 public:
  explicit TeamRecords(const base::ITimeProvider& time) : time(time) {}

  void Take(std::vector<PlayerRecord> fetched, base::DateTime serverTime);
  // After a fetch that has failed.
  void Forget();

  // By the server's clock. None after a failure.
  const std::optional<base::DateTime>& FetchedAt() const { return fetchedAt; }
  // Only after a fetch.
  base::DateTime ServerNow() const { return *fetchedAt + (time.TimeSinceStartup() - timeOfFetch); }

  bool AreEmpty() const { return records.empty(); }
  std::vector<PlayerRecord> Of(int64_t eventId) const;
  std::optional<PlayerRecord> Of(int64_t eventId, int64_t playerId) const;
  bool HasAnyOf(int64_t playerId) const;
  // The gum that the team has uploaded; or with the player's own count as this device has it.
  int32_t CountOf(int64_t eventId) const;
  int32_t CountOf(int64_t eventId, int64_t playerId, int32_t ownCount) const;

  void Log(int64_t playerId) const;

 private:
  const base::ITimeProvider& time;
  std::vector<PlayerRecord> records;
  std::optional<base::DateTime> fetchedAt;
  // How long the game had been running by then.
  base::TimeSpan timeOfFetch;
};

}  // namespace bubblegum
