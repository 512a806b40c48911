#pragma once

// Every event of a level.

#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/simulator_events.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"
#include "rules/events/view_events.h"
