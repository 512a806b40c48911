/*
 * Builds the JSON details that events carry, reading the current state from
 * `Services::TrackingFacts()` at each call. There are two families: meta details describe an area,
 * core details a game round, and `GetSceneSpecificTrackingDetails` picks between them by scene.
 * Builders are returned open so that a caller can add keys, while the string variants are finished
 * texts. The only state held here is the map of saved texts.
 */
#include "telemetry/details.h"

#include <map>

#include "base/errors.h"
#include "base/numbers.h"
#include "base/text.h"
#include "framework/logging.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {
namespace {

auto& SavedTrackingData() {
  // Built on first use, so it is ready even for a caller that runs during static initialisation.
  // `std::less<>` lets `find` take a `string_view` without making a string.
  static std::map<std::string, std::string, std::less<>> saved;
  return saved;
}

}  // namespace

base::JsonObjectBuilder GetMetaDetailsBuilder() {
  return GetMetaDetailsBuilder(Services::TrackingFacts().AreaIndex(), false);
}

base::JsonObjectBuilder GetMetaDetailsBuilder(int32_t areaIndex, bool appendCatchTheTrollDetails) {
  const ITrackingFacts& facts = Services::TrackingFacts();
  base::JsonObjectBuilder details;
  details.Add("postcardId", facts.AreaName(areaIndex))
      .Add("postcardOrdinal", areaIndex + 1)
      .Add("levelOrdinal", facts.LevelOrdinal())
      .Add("TLB_icon", base::TextOf(!facts.ActiveBoosters().empty()))
      .Add("TLBs_active", GetActiveTLBSummary())
      .Add("multiplier", facts.StakeMultiplier());
  if (appendCatchTheTrollDetails) facts.AppendCatchTheTrollDetails(details);
  return details;
}

base::JsonObjectBuilder GetMetaDetailsBuilderWithCatchTheTrollDetails() {
  return GetMetaDetailsBuilder(Services::TrackingFacts().AreaIndex(), true);
}

base::JsonObjectBuilder GetCoreDetailsBuilder(const ExtraDetails& extraDetails) {
  const int64_t roundId = GetGameRoundId();
  // A missing round is only logged. The event still goes out, with a `gameRoundId` of 0.
  if (roundId == 0) framework::ConsoleLog::Warning("GameRoundId not found!");
  base::JsonObjectBuilder details;
  details.Add("gameRoundId", roundId).Add("levelOrdinal", Services::TrackingFacts().LevelOrdinal());
  for (const auto& [key, value] : extraDetails) details.Add(key, value);
  return details;
}

std::string GetCoreDetails(const ExtraDetails& extraDetails) {
  return GetCoreDetailsBuilder(extraDetails).ToString();
}

std::string GetSceneSpecificTrackingDetails() {
  return Services::TrackingFacts().IsInMetaScene() ? GetMetaDetailsBuilder().ToString() : GetCoreDetails();
}

base::JsonObjectBuilder GetTooltipDetailsBuilder(std::string_view tooltipType, std::string_view tipClicked,
                                                 std::string_view tooltipDetails) {
  base::JsonObjectBuilder details = GetCoreDetailsBuilder();
  details.Add("tipClicked", tipClicked).Add("tooltip", tooltipType).Add("tooltipDetails", tooltipDetails);
  return details;
}

std::string GetActiveTLBSummary() {
  base::JsonObjectBuilder summary;
  for (const auto& active : Services::TrackingFacts().ActiveBoosters()) {
    // The remaining time is cut, not rounded: 89.9 seconds are sent as 89. With no booster running
    // the result is an empty object.
    summary.Add(base::TextOf(active.booster), base::TextOf(WholeSeconds(active.remaining)));
  }
  return summary.ToString();
}

std::string GetAreaString(std::string_view areaName) {
  return base::JsonObjectBuilder().Add("postcardId", areaName).ToString();
}

void SaveTrackingData(std::string_view key, std::string value) {
  // A second save under the same key replaces the first text.
  SavedTrackingData()[std::string(key)] = std::move(value);
}

std::string GetSavedTrackingData(std::string_view key) {
  const auto saved = SavedTrackingData().find(key);
  return saved == SavedTrackingData().end() ? std::string() : saved->second;
}

int64_t GetGameRoundId() {
  return Services::TrackingFacts().GameRoundId();
}

std::string GetHardLevelLabelForTracking(levels::LevelDifficulty difficulty) {
  switch (difficulty) {
    case levels::LevelDifficulty::Tutorial:
    case levels::LevelDifficulty::Hard:
    case levels::LevelDifficulty::SuperHard:
      return base::TextOf(difficulty);
    // Every other difficulty, also one added later, is sent as Normal.
    default:
      return "Normal";
  }
}

OstrelGameFeatures LevelTypeToTrackingLevelType(rules::LevelType type) {
  switch (type) {
    case rules::LevelType::Regular:
      return OstrelGameFeatures::GameTypeRegular;
    case rules::LevelType::Bonus:
      return OstrelGameFeatures::GameTypeBonus;
  }
  // Reached only by a value outside the two cases. Without a `default`, a compiler can warn when a
  // new level type is not handled.
  throw base::ArgumentOutOfRangeError("type");
}

std::string FormatUnixTimestampToIso8601(int64_t seconds) {
  return base::Format(base::DateTime::FromUnixSeconds(seconds), "yyyy-MM-ddTHH:mm:ssZ");
}

int32_t WholeSeconds(base::TimeSpan span) {
  return base::Truncate<int32_t>(span.TotalSeconds());
}

}  // namespace telemetry
