/*
 * Declares one struct of values and one function for each event, except that two generic events
 * share a struct. A caller fills the fields by name and passes the struct on, which spares it the
 * long positional lists of the envelope. Numbers and flags start at a default and are sent even
 * when nobody sets them, so an unset count looks the same as a real 0. Where that difference
 * matters, only a `Text` can show it, since it can be null.
 */
#pragma once
// The events of the tracking schema, a function each: it answers the envelope for ITrackingService::TrackEvent.
// A number at the end of a name is the version of that event. A text that is left out is sent as null.

#include <array>
#include <cstdint>
#include <string>

#include "base/text.h"

namespace telemetry::AutoCompletingBuilder {

using Text = base::OptionalText;

// Unlike the other structs it holds plain strings, so a text that is not set arrives as an empty
// text and not as null.
struct GenericEvent {
  std::string eventName;
  std::string triggerName;
  int32_t trackingVersion = 1;
  // The whole array is sent each time, so the number of parameters does not depend on how many
  // arguments are used. A sixteenth needs a change of the layout.
  std::array<std::string, 15> arguments;
};
std::string PellarDuvedodozGenericEvent(const GenericEvent& event);
std::string BelgorSimpleManagersGenericEvent(const GenericEvent& event);

// Of its two times, `clientTimestamp` and `stepDuration`, neither field states its unit, and both
// are sent exactly as given.
struct OnboardingFunnelValues {
  int64_t clientTimestamp = 0;
  int64_t clientFlavourId = 0;
  Text funnelName;
  Text stepName;
  int32_t stepOrdinal = 0;
  int64_t stepDuration = 0;
  Text onboardingVersion;
};
std::string PellarDuvedodozOnboardingFunnel(const OnboardingFunnelValues& event);

// The costs and card counts are plain numbers, so a price that is not known can only be sent as a
// number, whereas the three descriptions and the label can be null.
struct GameStartValues {
  int64_t clientTimestamp = 0;
  int32_t levelId = 0;
  int32_t levelOrdinal = 0;
  int64_t gameRoundId = 0;
  int32_t gameSeed = 0;
  int32_t levelCost = 0;
  int32_t startingCoins = 0;
  int32_t undoCost = 0;
  int32_t wildcardCost = 0;
  int32_t p5Cost = 0;
  Text gameType;
  Text currentPostcard;
  Text preGameBoosters;
  int32_t cardsInStockpile = 0;
  int32_t cardsInTableau = 0;
  int32_t lollipopHammerCost = 0;
  Text hardLevelLabel;
  bool isLiveOps = false;
};
std::string PellarDuvedodozGameStart3(const GameStartValues& event);

struct GameEndValues {
  int64_t clientTimestamp = 0;
  int32_t levelId = 0;
  int32_t levelOrdinal = 0;
  int64_t gameRoundId = 0;
  int32_t gameEndReason = 0;
  int32_t coinsEarned = 0;
  int32_t wildcardsPlayed = 0;
  int32_t undoPlayed = 0;
  int32_t p5Played = 0;
  int32_t holdPlayed = 0;
  int32_t levelDuration = 0;
  int32_t cardsLeftOnTable = 0;
  int32_t cardsLeftInDeck = 0;
  Text streakTypes;
  // A text despite its name, like `streakTypes` before it, so the caller has to format it.
  // `coinsEarnedStreaks` is a single number.
  Text numberStreaks;
  int32_t coinsEarnedStreaks = 0;
  int32_t rewardStars = 0;
  int32_t rewardEnergy = 0;
  int32_t longestNoLuckDraw = 0;
  int32_t mostStreakInRow = 0;
  Text preGameBoostersUsed;
  int32_t riggedCards = 0;
  int32_t holdslotHints = 0;
  int32_t tableauhints = 0;
  int32_t lollipopHammersUsed = 0;
  Text hardLevelLabel;
  bool isLiveOps = false;
};
std::string PellarDuvedodozGameEnd4(const GameEndValues& event);

// All numbers are 64 bits wide here, also the types and levels that are 32 bits in the game
// events. The envelope writes both widths alike, as plain digits.
struct ItemTransactionValues {
  int64_t senderCoreUserId = 0;
  int64_t itemType = 0;
  Text itemPayload;
  int64_t amount = 0;
  int64_t balance = 0;
  int64_t durationSeconds = 0;
  int64_t itemLevel = 0;
  int64_t gameFeatureId = 0;
  Text gameFeatureDetails;
  Text placement;
  Text gameFunnelId;
  Text progression;
  int64_t gameRoundId = 0;
  int64_t transactionType = 0;
  int64_t transactionSubType = 0;
  Text transactionRef;
  Text productId;
  Text productVersionId;
  Text details;
  Text buildString;
  Text clientDeliveryId;
  Text serverDeliveryId;
  int64_t gameFeatureProgress = 0;
};
std::string AppItemTransaction7(const ItemTransactionValues& event);

struct ProfileInfoValues {
  int64_t funnelId = 0;
  Text profileName;
  Text configurationVersion;
  Text sceneConfiguration;
  Text sceneConfigurationVersion;
  Text conditionName;
  Text scene;
  Text extraInfo;
};
std::string Yx_Profile_Info(const ProfileInfoValues& event);

struct GuiShownValues {
  // Milliseconds here and in `GuiInteractionValues`, but seconds in the performance metrics.
  // Nothing converts between them.
  int64_t timeMilliseconds = 0;
  int32_t guiId = 0;
  Text sourceScreen;
  Text funnelId;
  Text details;
};
std::string AppGuiShown5(const GuiShownValues& event);

struct GuiInteractionValues {
  int64_t timeMilliseconds = 0;
  int32_t guiId = 0;
  int32_t guiElementId = 0;
  Text funnelId;
  Text details;
};
std::string AppGuiInteraction4(const GuiInteractionValues& event);

struct PerformanceMetricSingleValueValues {
  int64_t timeSeconds = 0;
  int32_t metricId = 0;
  int32_t contextId = 0;
  // Sent with a decimal even when it is whole, unlike the integer ids before it.
  float metricValue = 0;
  Text extraInfo;
};
std::string PerformanceMetricSingleValue2(const PerformanceMetricSingleValueValues& event);

struct PerformanceMetricDeviceInfoGraphicsTierSingleValueValues {
  Text detectionMethod;
  Text detectedTier;
  Text extraInfo;
};
std::string PerformanceMetricDeviceInfoGraphicsTierSingleValue(
    const PerformanceMetricDeviceInfoGraphicsTierSingleValueValues& event);

struct PerformanceMetricDeviceInfoValues {
  int32_t resolutionWidth = 0;
  int32_t resolutionHeight = 0;
  float screenDPI = 0;
  Text os;
  Text processorType;
  int32_t processorFrequency = 0;
  int32_t processorCount = 0;
  int32_t systemMemorySize = 0;
  Text deviceModel;
  Text deviceType;
  int32_t graphicsMemorySize = 0;
  Text graphicsDeviceName;
  Text graphicsDeviceVersion;
  int32_t graphicsShaderLevel = 0;
  bool graphicsMultiThreaded = false;
  Text extraInfo;
};
std::string PerformanceMetricDeviceInfo(const PerformanceMetricDeviceInfoValues& event);

// The figures for the whole measurement are numbers, while the series over time and the hiccup
// detection figures are texts that the caller formats.
struct PerformanceMetricAggregatedValues {
  int64_t timeSeconds = 0;
  int32_t metricId = 0;
  int32_t contextId = 0;
  float measurementDuration = 0;
  float metricAverage = 0;
  float metricVariance = 0;
  float metricMin = 0;
  float metricMax = 0;
  int32_t samplesCount = 0;
  Text metricBucketsConfig;
  Text metricBucketsValues;
  // A number, so no hiccups is sent as 0, while the detection texts below can be left out and sent
  // as null.
  int32_t totalHiccupCount = 0;
  Text metricAverageOverTime;
  Text metricVarianceOverTime;
  Text metricMinOverTime;
  Text metricMaxOverTime;
  Text sampleCountOverTime;
  Text metricBucketsValuesOverTime;
  Text hiccupDetectionAverage;
  Text hiccupDetectionVariance;
  Text hiccupDetectionMin;
  Text hiccupDetectionMax;
  Text hiccupDetectionSampleCount;
  Text hiccupInitTime;
  Text hiccupEndTime;
  Text extraInfo;
};
std::string PerformanceMetricAggregated4(const PerformanceMetricAggregatedValues& event);

}  // namespace telemetry::AutoCompletingBuilder
