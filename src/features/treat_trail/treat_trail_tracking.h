#pragma once
// Each reads the trail as it is at the call.

#include <string>

#include "features/treat_trail/treat_trail_service.h"
#include "telemetry/gui_ids.h"

namespace treat_trail::tracking {

void EventStart();
void EventEnd();
void TaskCompleted(StepId id);
void DayCompleted(int32_t day);
void TokensClaimed(StepId id, int32_t tokens);

void PopupShown();
void InfoPopupShown();
void TutorialShown(int32_t step);
void RewardPopupShown(int32_t milestone);
// One of the popup's.
void ButtonClicked(telemetry::GuiElement element);
std::string WidgetDetails();

}  // namespace treat_trail::tracking
