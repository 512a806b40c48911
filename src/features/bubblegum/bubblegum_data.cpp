/*
 * Keeps the player's own record of bubblegum events: the current one, one with a claim pending and
 * those that have ended. Claimed chests may be noted in all three places, so IsClaimed asks each
 * of them and MarkClaimed writes to each that holds the event. Restore brings in the server's
 * record without losing local claims, and EndEvent files the current event before clearing it.
 * Finish rewards are remembered separately, by event id.
 */
#include "features/bubblegum/bubblegum_data.h"

#include <algorithm>
#include <utility>

#include "base/believable.h"
#include "base/type.h"
#include "kit/last_ones.h"

namespace bubblegum {
namespace {

constexpr size_t rememberedFinishes = 5;

// Lists shorter than the number of chests are allowed, and a missing flag reads as unclaimed.
bool IsSet(const ClaimedFlags& flags, int32_t milestone) {
  return milestone >= 0 && milestone < std::ssize(flags) && flags[static_cast<size_t>(milestone)];
}

void Set(ClaimedFlags& flags, int32_t milestone) {
  if (milestone < 0 || milestone >= chestCount) return;
  // The list may have come in shorter, so it is brought to full length before the write. Chests
  // outside the range are ignored.
  flags.resize(chestCount);
  flags[static_cast<size_t>(milestone)] = true;
}

// Gathers the claims from all places that know the event into one list of full length.
ClaimedFlags FlagsOf(const BubblegumEventUserData& data, int64_t eventId) {
  ClaimedFlags flags;
  for (int32_t milestone = 0; milestone < chestCount; ++milestone) flags.push_back(data.IsClaimed(eventId, milestone));
  return flags;
}

}  // namespace

DESCRIBE(BubblegumEndedEvent) {
  type.FIELD(eventId).FIELD(guildId).FIELD(bubblegumCount).FIELD(claimedMilestones).FIELD(endedAt);
}
LIMITS(BubblegumEndedEvent, {"bubblegumCount", 0, INT32_MAX});

DESCRIBE(BubblegumEventUserData) {
  type.FIELD(coreUserId).FIELD(currentEventId).FIELD(bubblegumCount).FIELD(guildId).FIELD(lastActive);
  type.FIELD(claimedMilestones).FIELD(previousTeamBubblegumCount).FIELD(eventButtonClickedInCurrentEvent);
  type.FIELD(useLocalTime).FIELD(pendingClaimEventId).FIELD(pendingClaimMilestonesClaimed);
  type.FIELD(finishRewardsClaimedEventIds).FIELD(finishRewardsClaimedEventId).FIELD(endedEvents);
}
LIMITS(BubblegumEventUserData, {"bubblegumCount", 0, INT32_MAX}, {"previousTeamBubblegumCount", 0, INT32_MAX});

bool BubblegumEventUserData::IsClaimed(int64_t eventId, int32_t milestone) const {
  const BubblegumEndedEvent* ended = FindEnded(eventId);
  return (eventId == currentEventId && IsSet(claimedMilestones, milestone)) ||
         (eventId == pendingClaimEventId && IsSet(pendingClaimMilestonesClaimed, milestone)) ||
         (ended && IsSet(ended->claimedMilestones, milestone));
}

void BubblegumEventUserData::MarkClaimed(int64_t eventId, int32_t milestone) {
  if (eventId == currentEventId) Set(claimedMilestones, milestone);
  if (eventId == pendingClaimEventId) Set(pendingClaimMilestonesClaimed, milestone);
  for (BubblegumEndedEvent& ended : endedEvents) {
    if (ended.eventId == eventId) Set(ended.claimedMilestones, milestone);
  }
}

void BubblegumEventUserData::NotePendingClaim() {
  // The flags must be gathered before the id changes. With the new id already set, the flags left
  // from an earlier pending claim would count as this event's.
  pendingClaimMilestonesClaimed = FlagsOf(*this, currentEventId);
  pendingClaimEventId = currentEventId;
}

void BubblegumEventUserData::ClearPendingClaim() {
  pendingClaimEventId = 0;
  pendingClaimMilestonesClaimed = ClaimedFlags(chestCount);
}

void BubblegumEventUserData::Restore(const PlayerRecord& record) {
  // Must come before currentEventId changes. If the record is for the same event, its claims are
  // kept. If it is for another, only what the pending claim or an ended event knows about that one
  // carries over, and the old event's flags don't.
  claimedMilestones = FlagsOf(*this, record.eventId);
  coreUserId = record.coreUserId;
  currentEventId = record.eventId;
  guildId = record.guildId;
  bubblegumCount = record.score;
  lastActive = base::DateTime::FromUnixMilliseconds(record.lastActive);
  if (const BubblegumEndedEvent* ended = FindEnded(record.eventId)) {
    guildId = ended->guildId;
    // The local count may be ahead of the server's: 40 here and 35 there give 40.
    bubblegumCount = std::max(bubblegumCount, ended->bubblegumCount);
  }
  if (!record.claimedMilestones) return;
  // The server's claims are added to the local ones and never take one away.
  for (const int32_t milestone : *record.claimedMilestones) MarkClaimed(currentEventId, milestone);
}

void BubblegumEventUserData::EndEvent(base::DateTime now) {
  // The entry takes its own copy of the merged flags, which ClearEvent is about to wipe from the
  // current event.
  kit::Remember(endedEvents, {currentEventId, guildId, bubblegumCount, FlagsOf(*this, currentEventId), now},
                &BubblegumEndedEvent::eventId);
  ClearEvent();
}

// The pending claim and the ended events stay, so chests can still be looked up and marked after
// the event is over.
void BubblegumEventUserData::ClearEvent() {
  currentEventId = 0;
  bubblegumCount = 0;
  guildId = 0;
  previousTeamBubblegumCount = 0;
  claimedMilestones = ClaimedFlags(chestCount);
  eventButtonClickedInCurrentEvent = false;
}

// The pointer leads into endedEvents and holds only until that list changes. It is null for an
// unknown event.
const BubblegumEndedEvent* BubblegumEventUserData::FindEnded(int64_t eventId) const {
  const auto ended = std::ranges::find(endedEvents, eventId, &BubblegumEndedEvent::eventId);
  return ended == endedEvents.end() ? nullptr : &*ended;
}

bool BubblegumEventUserData::IsFinishRewardsClaimed(int64_t eventId) const {
  return std::ranges::count(GetFinishRewardsClaimedEventIds(), eventId) > 0;
}

void BubblegumEventUserData::AddFinishRewardsClaimed(int64_t eventId) {
  if (eventId < 1) return;
  // Starts from the merged list, so that an id held only in the single field moves into the list
  // before that field is zeroed below.
  std::vector<int64_t> ids = GetFinishRewardsClaimedEventIds();
  if (!IsFinishRewardsClaimed(eventId)) ids.push_back(eventId);
  if (ids.size() > rememberedFinishes) {
    std::ranges::sort(ids);
    // Keeps the highest ids, not the latest added: 3, 9, 4, 7, 8 and 5 lose the 3. An id lower
    // than five others is therefore dropped at once.
    ids.erase(ids.begin(), ids.end() - rememberedFinishes);
  }
  finishRewardsClaimedEventIds = std::move(ids);
  finishRewardsClaimedEventId = 0;
}

std::vector<int64_t> BubblegumEventUserData::GetFinishRewardsClaimedEventIds() const {
  std::vector<int64_t> ids = finishRewardsClaimedEventIds;
  // Adds the single field's id unless the list has it already, so that readers needn't know of two
  // places.
  if (finishRewardsClaimedEventId > 0 && std::ranges::count(ids, finishRewardsClaimedEventId) == 0) {
    ids.push_back(finishRewardsClaimedEventId);
  }
  return ids;
}

}  // namespace bubblegum
