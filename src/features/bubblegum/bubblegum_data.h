#pragma once

#include <cstdint>
#include <vector>

#include "base/time.h"
#include "player_data/api/sections/team_sections.h"

namespace bubblegum {

// What the server keeps of one player in one event.
using PlayerRecord = player_data::BubbleGumPlayerDataDto;

// One for each chest: whether it is claimed.
using ClaimedFlags = std::vector<bool>;

inline constexpr int32_t chestCount = 3;

// As it was when it ended here.
struct BubblegumEndedEvent {
  static void Describe(base::Describing<BubblegumEndedEvent>& type);

  int64_t eventId = 0;
  int64_t guildId = 0;
  int32_t bubblegumCount = 0;
  ClaimedFlags claimedMilestones = ClaimedFlags(chestCount);
  // By the server's clock.
  base::SerializableDateTimeUtc endedAt{};
};

// An event's id is the start of its window in Unix seconds, and 0 stands for none.
struct BubblegumEventUserData {
  static void Describe(base::Describing<BubblegumEventUserData>& type);

  // In the current event, the pending claim or one that has ended, whichever is about that event.
  bool IsClaimed(int64_t eventId, int32_t milestone) const;
  void MarkClaimed(int64_t eventId, int32_t milestone);
  // Makes the current event the pending claim.
  void NotePendingClaim();
  void ClearPendingClaim();
  // Takes up an event from the server's record, and from where it has ended here. A chest that either side knows as
  // claimed stays claimed.
  void Restore(const PlayerRecord& record);
  void EndEvent(base::DateTime now);
  void ClearEvent();
  // Null unless it is one of the last three.
  const BubblegumEndedEvent* FindEnded(int64_t eventId) const;

  bool IsFinishRewardsClaimed(int64_t eventId) const;
  // Only the latest five are kept.
  void AddFinishRewardsClaimed(int64_t eventId);
  std::vector<int64_t> GetFinishRewardsClaimedEventIds() const;

  int64_t coreUserId = 0;
  int64_t currentEventId = 0;
  int32_t bubblegumCount = 0;
  // The team in which the event began for the player. It stays when they leave.
  int64_t guildId = 0;
  base::SerializableDateTimeUtc lastActive{};
  ClaimedFlags claimedMilestones = ClaimedFlags(chestCount);
  // What the machine showed last.
  int32_t previousTeamBubblegumCount = 0;
  bool eventButtonClickedInCurrentEvent = false;
  bool useLocalTime = false;
  // The event whose finish is still to be paid. It outlives the fields above.
  int64_t pendingClaimEventId = 0;
  ClaimedFlags pendingClaimMilestonesClaimed = ClaimedFlags(chestCount);
  std::vector<int64_t> finishRewardsClaimedEventIds{};
  // Of older saves. It moves into the list with the next id.
  int64_t finishRewardsClaimedEventId = 0;
  // One that a wrong date has ended goes on from here.
  std::vector<BubblegumEndedEvent> endedEvents{};
};

}  // namespace bubblegum
