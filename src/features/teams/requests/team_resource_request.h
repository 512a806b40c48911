#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "base/id.h"
#include "base/time.h"
#include "features/teams/requests/group_request_calls.h"

namespace teams {

using RequestStatus = OstrelGroupRequestStatusType;

struct TeamResourceRequestResponder {
  base::Id CoreUserId{};
  int32_t Amount = 0;
};

// Somebody's request for coins, as the server has last told it. Its amounts count helps, and its days are UTC.
struct TeamResourceRequest {
  bool HasFulfilled(base::Id user) const {
    return std::ranges::count(Responders, user, &TeamResourceRequestResponder::CoreUserId) > 0;
  }
  bool IsFull() const { return AmountProgress >= AmountTarget; }
  bool IsOpen() const { return Status == RequestStatus::OPEN && AmountClaimed == 0; }
  bool IsCompleted() const { return Status == RequestStatus::COMPLETED || AmountClaimed > 0; }
  bool IsExpired() const { return Status == RequestStatus::EXPIRED; }
  bool IsActive(base::DateTime now) const { return IsOpen() && RequestDate.Date() == now.Date(); }
  // When it is full; or after its day, if anybody has helped.
  bool IsClaimable(base::DateTime now) const {
    return IsOpen() && (IsFull() || (AmountProgress > 0 && !IsActive(now)));
  }

  base::Id RequestId{};
  GroupRequestType RequestType = GroupRequestType::COINS;
  base::Id TeamId{};
  base::Id RequestingCoreUserId{};
  std::string RequestingUserName{};
  int32_t AmountTarget = 0;
  int32_t AmountProgress = 0;
  int32_t AmountClaimed = 0;
  base::DateTime RequestDate{};
  RequestStatus Status = RequestStatus::OPEN;
  std::vector<TeamResourceRequestResponder> Responders{};
};

}  // namespace teams
