#pragma once

#include <cstdint>

namespace friend_meter {

// Stages count from 0 here, and from 1 in the books.
struct FriendOMeterTracking {
  static void TrackEventStart();
  static void TrackStageAchieved(int32_t stageIndex);
  static void TrackEventEnd(int32_t claimedStages);

  static void TrackPopupShown();
  static void TrackInfoPopupShown();
  static void TrackCompletedPopupShown();
  static void TrackClaimButtonClicked(int32_t stageIndex);
  static void TrackInviteButtonClicked();
  static void TrackCloseButtonClicked();
};

}  // namespace friend_meter
