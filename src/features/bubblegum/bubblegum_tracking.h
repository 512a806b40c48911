/*
 * Declares the calls that report what happens in the event and its popups, as static functions on
 * a type without state, so no instance is needed. Milestones are numbered in two ways: the first
 * is 1 for TrackClickingEventClaimButton but 0 in the list given to TrackRewardPopupShown, so a
 * caller that holds a zero-based index adds one for the claim button only.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace bubblegum {

// Each reads the event as it is at that moment.
struct BubblegumEventTracking {
  static void TrackEventStarted();
  static void TrackBubblegumEventVisited();
  static void TrackEventEnded();

  static void TrackFirstTimeClickingEventButton();
  static void TrackTutorialShownInMeta();
  static void TrackTutorialShownInEventPopup();

  static void TrackEventPopupShown();
  static void TrackClickingEventInfoButton();
  static void TrackClickingEventCloseButton();
  // The number counts from 1.
  static void TrackClickingEventClaimButton(int32_t milestoneNumber, bool isRewarded);
  static void TrackEventPopupAfterClaimWithoutProgress();
  static std::string GetPlayTrackingDetails();

  static void TrackEventInfoPopupShown();
  static void TrackClickingEventInfoCloseButton();

  static void TrackCelebrationOrRewardPopupShown();
  static void TrackWinPopupShown();
  static void TrackClickingWinClaimButton();
  // The milestones count from 0.
  static void TrackRewardPopupShown(const std::vector<int32_t>& milestones, bool isFinished, int32_t playerCount,
                                    int32_t teamCount);
};

}  // namespace bubblegum
