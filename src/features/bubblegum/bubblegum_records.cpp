/*
 * Keeps the team's records from the last fetch and answers questions about them by going through
 * the list. Take replaces everything at once and Forget drops it, so answers never mix two
 * fetches. Sums are made in 64 bits and capped at the end.
 */
#include "features/bubblegum/bubblegum_records.h"

#include <fmt/format.h>

#include <algorithm>

#include "framework/logging.h"

namespace bubblegum {
namespace {

// Two scores of 2,000,000,000 add up to 4,000,000,000 and come out as 2,147,483,647. A negative
// sum becomes 0.
int32_t Capped(int64_t count) {
  return static_cast<int32_t>(std::clamp<int64_t>(count, 0, INT32_MAX));
}

}  // namespace

void TeamRecords::Take(std::vector<PlayerRecord> fetched, base::DateTime serverTime) {
  records = std::move(fetched);
  fetchedAt = serverTime;
  // Noted together with the server's time, since ServerNow adds what has passed from this moment.
  timeOfFetch = time.TimeSinceStartup();
}

// With the time gone too, ServerNow must not be called until the next Take.
void TeamRecords::Forget() {
  records.clear();
  fetchedAt.reset();
}

std::vector<PlayerRecord> TeamRecords::Of(int64_t eventId) const {
  std::vector<PlayerRecord> found = records;
  std::erase_if(found, [eventId](const PlayerRecord& record) { return record.eventId != eventId; });
  return found;
}

std::optional<PlayerRecord> TeamRecords::Of(int64_t eventId, int64_t playerId) const {
  const auto found = std::ranges::find_if(
      records, [&](const PlayerRecord& record) { return record.eventId == eventId && record.coreUserId == playerId; });
  return found == records.end() ? std::nullopt : std::optional(*found);
}

// In whatever event, not just the current one.
bool TeamRecords::HasAnyOf(int64_t playerId) const {
  return std::ranges::count(records, playerId, &PlayerRecord::coreUserId) > 0;
}

int32_t TeamRecords::CountOf(int64_t eventId) const {
  int64_t sum = 0;
  for (const PlayerRecord& record : records) {
    if (record.eventId == eventId) sum += record.score;
  }
  return Capped(sum);
}

// The player's own count replaces their uploaded score and is not added to it: with scores 5 and 7
// and an own count of 9 for the second, the sum is 14. If they have no record in the event, it
// does not count.
int32_t TeamRecords::CountOf(int64_t eventId, int64_t playerId, int32_t ownCount) const {
  int64_t sum = 0;
  for (const PlayerRecord& record : records) {
    if (record.eventId == eventId) sum += record.coreUserId == playerId ? ownCount : record.score;
  }
  return Capped(sum);
}

// Only after a Take, because the time of the fetch is read without a check.
void TeamRecords::Log(int64_t playerId) const {
  constexpr char timeFormat[] = "yyyy-MM-dd HH:mm:ss";
  std::string text = "Bubblegum player data:";
  for (const PlayerRecord& record : records) {
    // A time that is no date must not fail the fetch.
    const int64_t lastActive = std::clamp<int64_t>(record.lastActive, 0, base::endOfTime.ToUnixMilliseconds());
    text += fmt::format("\nuser {}, event {}, last active {}", record.coreUserId, record.eventId,
                        base::Format(base::DateTime::FromUnixMilliseconds(lastActive), timeFormat));
  }
  framework::Log::Info(
      fmt::format("{}\nthis device's user {}, server time {}", text, playerId, base::Format(*fetchedAt, timeFormat)));
}

}  // namespace bubblegum
