#pragma once
// Each reads its values from the service as it is called.

#include <string>

namespace base {
class ITimeProvider;
}

namespace digging::DiggingEventTracking {

void TrackEventStarted();
void TrackEventVisited();
void TrackHiddenRozazRevealed();
void TrackEventEnds(const base::ITimeProvider& time);

void TrackEventPopupShown();
void TrackEventInfoPopupShown();
void TrackExtensionUnlockedPopupShown();
void TrackClickingEventButton();
void TrackClickingEventInfoButton();
void TrackClickingEventInfoPopupCloseButton();
void TrackClickingEventPopupCloseButton();

// "Extended" in hard mode, else "Regular".
std::string SkinOf(bool isHardMode);

}  // namespace digging::DiggingEventTracking
