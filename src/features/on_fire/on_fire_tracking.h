/*
 * Defines the plain values and the free functions through which the on-fire event reaches
 * telemetry. A caller fills an OnFireStanding, adds an OnFireRound for a finished level, and
 * passes both to a Track function together with the tracking service. The functions get their
 * input as arguments, so the caller decides which event and which stage are reported.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "rules/economy/item_type.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_service.h"

namespace on_fire {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using telemetry::ITrackingService;

ENUM(OnFireLostReason, Lose = 0, AppQuit = 1, BetTier = 2, EventStart = 3, EventEnd = 4)

struct OnFireStanding {
  int64_t eventId = 0;
  base::TimeSpan remaining;
  int32_t requiredMultiplier = 0;
  int32_t stages = 0;
  // OnFireTrackingService puts its win streak here. That has no top, so the value can be above
  // stages.
  int32_t stage = 0;
};

struct OnFireRound {
  int32_t levelOrdinal = 0;
  int64_t gameRoundId = 0;
  std::string endReason;
  bool isEventLive = false;
  // The streak before the level; the one after it travels in OnFireStanding::stage.
  int32_t previousStage = 0;
  std::vector<rules::ItemType> boosters;
  int32_t stakeMultiplier = 1;
};

std::string_view OnFireLostReasonToString(OnFireLostReason reason);
std::string OnFireTrackingDetails(const OnFireStanding& onFire);
void TrackOnFireGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                               const OnFireStanding& onFire);

void TrackOnFireStarted(ITrackingService& tracking, const OnFireStanding& onFire,
                        const std::vector<rules::ItemType>& maxStageBoosters);
// The highest stage is passed on its own because the standing holds the streak at the end: after a
// run of 4, a loss and one win it says 1, and the highest is 4.
void TrackOnFireEnded(ITrackingService& tracking, const OnFireStanding& onFire, int32_t highestStage,
                      const std::vector<rules::ItemType>& maxStageBoosters);
void TrackOnFireGameEnd(ITrackingService& tracking, const OnFireStanding& onFire, const OnFireRound& round);
void TrackOnFireLost(ITrackingService& tracking, const OnFireStanding& onFire, int32_t stakeMultiplier,
                     const std::vector<rules::ItemType>& lostBoosters, OnFireLostReason reason);

}  // namespace on_fire
