#pragma once
// The details objects and small conversions that many events share.

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/json_text.h"
#include "base/time.h"
#include "contracts/levels/level_difficulty.h"
#include "rules/level/level_data.h"
#include "telemetry/gui_ids_fwd.h"

namespace telemetry {

using ExtraDetails = std::vector<std::pair<std::string, std::string>>;

// On the home screen: the area, the level, the running boosters and the stake.
base::JsonObjectBuilder GetMetaDetailsBuilder();
base::JsonObjectBuilder GetMetaDetailsBuilder(int32_t areaIndex, bool appendCatchTheTrollDetails);
base::JsonObjectBuilder GetMetaDetailsBuilderWithCatchTheTrollDetails();
// In a level: the round and the level.
base::JsonObjectBuilder GetCoreDetailsBuilder(const ExtraDetails& extraDetails = {});
std::string GetCoreDetails(const ExtraDetails& extraDetails = {});
std::string GetSceneSpecificTrackingDetails();
base::JsonObjectBuilder GetTooltipDetailsBuilder(std::string_view tooltipType, std::string_view tipClicked,
                                                 std::string_view tooltipDetails);
std::string GetActiveTLBSummary();
std::string GetAreaString(std::string_view areaName);

// Kept for the life of the process, for a later event to quote. An unknown key reads as "".
void SaveTrackingData(std::string_view key, std::string value);
std::string GetSavedTrackingData(std::string_view key);

int64_t GetGameRoundId();
std::string GetHardLevelLabelForTracking(levels::LevelDifficulty difficulty);
OstrelGameFeatures LevelTypeToTrackingLevelType(rules::LevelType type);
std::string FormatUnixTimestampToIso8601(int64_t seconds);
// Cut toward zero.
int32_t WholeSeconds(base::TimeSpan span);

}  // namespace telemetry
