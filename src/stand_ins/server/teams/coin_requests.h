#pragma once

#include <optional>
#include <vector>

#include "stand_ins/storage/database.h"

namespace stand_ins {

struct CoinRequest {
  int32_t Progress() const { return static_cast<int32_t>(helpers.size()); }
  // One who hasn't helped yet may help, but not the asker, and not once it is full or claimed.
  bool TakesHelpFrom(int64_t coreUserId) const;
  // When it is full; or after its day, if anybody has helped.
  bool IsClaimableAt(int64_t nowMs) const;
  // Nobody has helped for a whole day.
  bool IsExpiredAt(int64_t nowMs) const;

  int64_t id = 0;
  int64_t askerId = 0;
  int64_t createdMs = 0;
  int32_t target = 0;
  int32_t claimed = 0;
  std::vector<int64_t> helpers{};
};

// What the members of one team have asked of each other.
class CoinRequests {
 public:
  CoinRequests(Database& database, int64_t teamId);

  std::optional<CoinRequest> Find(int64_t id);
  // Oldest first: those of the last week, and older ones that wait to be claimed.
  std::vector<CoinRequest> Recent(int64_t nowMs);
  // Once a day, in whichever team.
  bool MayAsk(int64_t coreUserId, int64_t nowMs);
  // After a fortnight, in all teams. Each asker's latest stays: on a wrong date it may be today's.
  void ForgetSettled(int64_t nowMs);
  // Those that were made on a date ahead count from now on.
  void BringBack(int64_t nowMs);

  // It is posted in the feed.
  CoinRequest Ask(int64_t coreUserId, int32_t target, int64_t atMs);
  void Save(const CoinRequest& request);

 private:
  Database& database;
  int64_t teamId;
};

}  // namespace stand_ins
