/*
 * Turns each struct of values into the JSON envelope of one event. A function supplies the event's
 * id, its category and its values, and `CreateEventJson` puts the placeholders for the identifiers
 * in front and assembles the text. Parameters carry no names in the envelope, so the order inside
 * the braces is the format itself. Each field becomes an `EventValue` by its C++ type, which
 * decides whether it is written as a number, a flag, a quoted text or null.
 */
#include "telemetry/event_builders.h"

#include "telemetry/event_value.h"

namespace telemetry::AutoCompletingBuilder {
namespace {

// Gives 18 values for any generic event: name, trigger, version and all fifteen arguments.
// Arguments that were not set are sent as empty texts, not as null, so the positions stay fixed.
std::vector<EventValue> ValuesOf(const GenericEvent& event) {
  std::vector<EventValue> values{event.eventName, event.triggerName, event.trackingVersion};
  values.insert(values.end(), event.arguments.begin(), event.arguments.end());
  return values;
}

}  // namespace

// Seven values follow the two placeholders, so the timestamp is the third parameter and
// `funnelName` the fifth.
std::string PellarDuvedodozOnboardingFunnel(const OnboardingFunnelValues& event) {
  return CreateEventJson(2308003, "Gameplay",
                         {event.clientTimestamp, event.clientFlavourId, event.funnelName, event.stepName,
                          event.stepOrdinal, event.stepDuration, event.onboardingVersion});
}

std::string PellarDuvedodozGenericEvent(const GenericEvent& event) {
  return CreateEventJson(2308004, "Gameplay", ValuesOf(event));
}

// Most of these fields are `int32_t`. Swapping two of them, such as `undoCost` and `wildcardCost`,
// would still compile but send each under the other's position.
std::string PellarDuvedodozGameStart3(const GameStartValues& event) {
  return CreateEventJson(20000315, "Gameplay",
                         {event.clientTimestamp, event.levelId, event.levelOrdinal, event.gameRoundId, event.gameSeed,
                          event.levelCost, event.startingCoins, event.undoCost, event.wildcardCost, event.p5Cost,
                          event.gameType, event.currentPostcard, event.preGameBoosters, event.cardsInStockpile,
                          event.cardsInTableau, event.lollipopHammerCost, event.hardLevelLabel, event.isLiveOps});
}

// The 27 values stand in the order of the struct's fields. `gameRoundId` is the fourth value here
// and in the game start event, which lets the two be matched.
std::string PellarDuvedodozGameEnd4(const GameEndValues& event) {
  return CreateEventJson(20000314, "Gameplay",
                         {event.clientTimestamp,     event.levelId,         event.levelOrdinal,
                          event.gameRoundId,         event.gameEndReason,   event.coinsEarned,
                          event.wildcardsPlayed,     event.undoPlayed,      event.p5Played,
                          event.holdPlayed,          event.levelDuration,   event.cardsLeftOnTable,
                          event.cardsLeftInDeck,     event.streakTypes,     event.numberStreaks,
                          event.coinsEarnedStreaks,  event.rewardStars,     event.rewardEnergy,
                          event.longestNoLuckDraw,   event.mostStreakInRow, event.preGameBoostersUsed,
                          event.riggedCards,         event.holdslotHints,   event.tableauhints,
                          event.lollipopHammersUsed, event.hardLevelLabel,  event.isLiveOps});
}

// The only event here that asks for `UserOnly`. With the default, a second placeholder would stand
// in front and move all 23 values one place to the right. `senderCoreUserId` is an ordinary value
// after the filled user id and is not overwritten by it.
std::string AppItemTransaction7(const ItemTransactionValues& event) {
  return CreateEventJson(20000252, "Economy",
                         {event.senderCoreUserId,
                          event.itemType,
                          event.itemPayload,
                          event.amount,
                          event.balance,
                          event.durationSeconds,
                          event.itemLevel,
                          event.gameFeatureId,
                          event.gameFeatureDetails,
                          event.placement,
                          event.gameFunnelId,
                          event.progression,
                          event.gameRoundId,
                          event.transactionType,
                          event.transactionSubType,
                          event.transactionRef,
                          event.productId,
                          event.productVersionId,
                          event.details,
                          event.buildString,
                          event.clientDeliveryId,
                          event.serverDeliveryId,
                          event.gameFeatureProgress},
                         FilledIds::UserOnly);
}

// `funnelId` is a number in this event, but a text in the two GUI events below.
std::string Yx_Profile_Info(const ProfileInfoValues& event) {
  return CreateEventJson(8200014, "Gameplay",
                         {event.funnelId, event.profileName, event.configurationVersion, event.sceneConfiguration,
                          event.sceneConfigurationVersion, event.conditionName, event.scene, event.extraInfo});
}

// Has the same five-value layout as `AppGuiInteraction4` except for the third value, which is a
// text naming the source screen here and the number of an element there.
std::string AppGuiShown5(const GuiShownValues& event) {
  return CreateEventJson(10020191, "Device",
                         {event.timeMilliseconds, event.guiId, event.sourceScreen, event.funnelId, event.details});
}

std::string AppGuiInteraction4(const GuiInteractionValues& event) {
  return CreateEventJson(10020201, "Device",
                         {event.timeMilliseconds, event.guiId, event.guiElementId, event.funnelId, event.details});
}

// `metricValue` is a float, which promotes to double and so selects `EventValue(double)`. A
// reading of 60 is sent as 60.0, and one that is not finite as 0.0.
std::string PerformanceMetricSingleValue2(const PerformanceMetricSingleValueValues& event) {
  return CreateEventJson(354403, "Device",
                         {event.timeSeconds, event.metricId, event.contextId, event.metricValue, event.extraInfo});
}

// Carries no time and no number, only three texts, each of which may be null.
std::string PerformanceMetricDeviceInfoGraphicsTierSingleValue(
    const PerformanceMetricDeviceInfoGraphicsTierSingleValueValues& event) {
  return CreateEventJson(354408, "Device", {event.detectionMethod, event.detectedTier, event.extraInfo});
}

// Sixteen values without a time. `screenDPI` is the only one written with a decimal, and
// `graphicsMultiThreaded` is written as true or false, not as 1 or 0.
std::string PerformanceMetricDeviceInfo(const PerformanceMetricDeviceInfoValues& event) {
  return CreateEventJson(
      354410, "Device",
      {event.resolutionWidth, event.resolutionHeight, event.screenDPI, event.os, event.processorType,
       event.processorFrequency, event.processorCount, event.systemMemorySize, event.deviceModel, event.deviceType,
       event.graphicsMemorySize, event.graphicsDeviceName, event.graphicsDeviceVersion, event.graphicsShaderLevel,
       event.graphicsMultiThreaded, event.extraInfo});
}

// The 26 values come in groups: what was measured, the figures for the whole measurement, the same
// kind of figures over time, and those of hiccup detection. With the two placeholders the envelope
// holds 28 parameters. A new field in the middle would shift all that follow it.
std::string PerformanceMetricAggregated4(const PerformanceMetricAggregatedValues& event) {
  return CreateEventJson(354412, "Device",
                         {event.timeSeconds,
                          event.metricId,
                          event.contextId,
                          event.measurementDuration,
                          event.metricAverage,
                          event.metricVariance,
                          event.metricMin,
                          event.metricMax,
                          event.samplesCount,
                          event.metricBucketsConfig,
                          event.metricBucketsValues,
                          event.totalHiccupCount,
                          event.metricAverageOverTime,
                          event.metricVarianceOverTime,
                          event.metricMinOverTime,
                          event.metricMaxOverTime,
                          event.sampleCountOverTime,
                          event.metricBucketsValuesOverTime,
                          event.hiccupDetectionAverage,
                          event.hiccupDetectionVariance,
                          event.hiccupDetectionMin,
                          event.hiccupDetectionMax,
                          event.hiccupDetectionSampleCount,
                          event.hiccupInitTime,
                          event.hiccupEndTime,
                          event.extraInfo});
}

// Shares the layout of `PellarDuvedodozGenericEvent` through `ValuesOf`. Only the id and the
// category differ, so a change to `GenericEvent` alters both events.
std::string BelgorSimpleManagersGenericEvent(const GenericEvent& event) {
  return CreateEventJson(20001198, "ClientInternal", ValuesOf(event));
}

}  // namespace telemetry::AutoCompletingBuilder
