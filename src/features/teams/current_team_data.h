#pragma once

#include <vector>

#include "base/id.h"
#include "framework/persistence/persisted.h"

namespace teams {

struct CurrentTeamUserData {
  static void Describe(base::Describing<CurrentTeamUserData>& type);

  base::Id teamId{};
  // The gifts, newest claim first.
  std::vector<base::Id> teamFeedActivitiesClaimed{};
  base::Id teamFeedLastSeenActivityId{};
};

// What the player has seen and claimed in their team. Each change is saved at once.
class CurrentTeamPersistedData final : public virtual base::Object,
                                       private framework::ServiceWithPersistedData<CurrentTeamUserData> {
 public:
  explicit CurrentTeamPersistedData(framework::Persisted<CurrentTeamUserData> data) : ServiceWithPersistedData(data) {}

  // Of the team that was fetched or joined last. Leaving doesn't clear it.
  base::Id TeamId() const { return Data().teamId; }
  void SetTeamId(base::Id teamId);

  bool IsTeamFeedActivityClaimed(base::Id activityId) const;
  void MarkTeamFeedActivityAsClaimed(base::Id activityId);
  // With one activity, all before it are seen.
  bool IsTeamFeedActivitySeen(base::Id activityId) const { return Data().teamFeedLastSeenActivityId >= activityId; }
  void MarkTeamFeedActivityAsSeen(base::Id activityId);

  void ResetPersistedData() { UpdatePersistedData(CurrentTeamUserData()); }
};

}  // namespace teams
