// The framework stands below the settings, so its sections are added from here.

#include "base/type.h"
#include "contracts/settings.h"
#include "framework/calendar/delayed_callback_service.h"
#include "framework/flows/action_priorities.h"

SETTINGS_SECTION(framework::ActionPrioritySettings);
SETTINGS_SECTION(framework::DelayedCallbackServiceSettings);
