#pragma once
// What the tasks popup and the carousel tell the home screen's postcard, its tasks button and the lessons.
// The carousel's opening and closing are in kit/home/home_screen.h.

#include <cstdint>

namespace areas {

struct OpenTasksPopupEvent {};
struct CloseTasksPopupEvent {
  // It was folded away.
  bool IsHidden = false;
};
struct CollapseTasksPopupEvent {};
struct ExpandTasksPopupEvent {};

struct TaskCompletedAnimationDoneEvent {
  // In tasks.
  int32_t newProgress = 0;
  bool animate = false;
};
// The finished postcard is about to be photographed.
struct OnTaskCompleteAreaEvent {};
struct AreaCompletedAnimationDoneEvent {};

struct DisplayNextAreaInCarouselEvent {
  int32_t AreaIndex = 0;
};
struct DisplayPreviousAreaInCarouselEvent {
  int32_t AreaIndex = 0;
};

}  // namespace areas
