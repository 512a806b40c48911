/*
 * Builds GUI analytics events and hands them to the tracking service. The variants for home
 * screen, level, tooltips, sliders and rewards only choose place, element and details; they all
 * end in TrackGuiShown or TrackGuiInteraction, which add the time and the funnel id. Shown events
 * share one saved value, the last place, so the order in which they are sent decides the source
 * they report. The clock and the facts come from Services and must be available there first.
 */
#include "telemetry/gui_tracking.h"

#include "base/clock.h"
#include "contracts/economy/game_feature.h"
#include "telemetry/event_builders.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {
namespace {

// The season pass references are kept in the same saved tracking data, so this key must stay
// distinct from theirs.
constexpr std::string_view lastShownPlaceKey = "oldScreen";

int64_t Now() {
  return Services::GetService<base::ITimeProvider>().GetUnixTimeInMilliseconds();
}

// Without the cast, TextOf would write the enumeration's name: MetaScreen has to go out as 3.
std::string NumberOf(GuiPlace place) {
  return base::TextOf(static_cast<int32_t>(place));
}

// The old value must be read before the save overwrites it.
std::string ReplaceLastShownPlace(GuiPlace place) {
  std::string last = GetSavedTrackingData(lastShownPlaceKey);
  SaveTrackingData(lastShownPlaceKey, NumberOf(place));
  return last;
}

void TrackSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, std::string member,
                        float position) {
  TrackCoreGuiInteraction(tracking, place, element, {{std::move(member), base::TextOf(position)}});
}

// A chest decides two members at once: the value of screen, and whether chest_name is there.
// Presence counts, not content, so a present but empty name still reports chest_received.
base::JsonObjectBuilder RewardsPopupDetails(base::Blanks blanks, economy::GameFeature feature,
                                            const base::OptionalText& chestName) {
  base::JsonObjectBuilder details(blanks);
  details.Add("feature", base::TextOf(feature)).Add("screen", chestName ? "chest_received" : "RewardClaimed");
  if (chestName) details.Add("chest_name", *chestName);
  return details;
}

}  // namespace

void TrackGuiShown(ITrackingService& tracking, GuiPlace place, const base::OptionalText& details,
                   const base::OptionalText& sourceScreen) {
  // The saved place is read and replaced only when no source is given. After place 3 without a
  // source, place 43 with source 4 reports 4 and leaves 3 saved; place 13 without a source then
  // reports 3 and saves 13.
  tracking.TrackEvent(AutoCompletingBuilder::AppGuiShown5({
      .timeMilliseconds = Now(),
      .guiId = static_cast<int32_t>(place),
      .sourceScreen = sourceScreen ? *sourceScreen : ReplaceLastShownPlace(place),
      .funnelId = tracking.FunnelId(),
      .details = details,
  }));
}

void TrackGuiShown(ITrackingService& tracking, GuiPlace place, GuiPlace sourceScreen,
                   const base::OptionalText& details) {
  TrackGuiShown(tracking, place, details, NumberOf(sourceScreen));
}

void TrackGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                         const base::OptionalText& details) {
  tracking.TrackEvent(AutoCompletingBuilder::AppGuiInteraction4({
      .timeMilliseconds = Now(),
      .guiId = static_cast<int32_t>(place),
      .guiElementId = static_cast<int32_t>(element),
      .funnelId = tracking.FunnelId(),
      .details = details,
  }));
}

void TrackMetaGuiShown(ITrackingService& tracking, GuiPlace place) {
  TrackGuiShown(tracking, place, GetMetaDetailsBuilder().ToString());
}

void TrackMetaGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element) {
  TrackGuiInteraction(tracking, place, element, GetMetaDetailsBuilder().ToString());
}

void TrackMetaGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element, int32_t areaIndex) {
  TrackGuiInteraction(tracking, place, element, GetMetaDetailsBuilder(areaIndex, false).ToString());
}

void TrackCoreGuiShown(ITrackingService& tracking, GuiPlace place, const ExtraDetails& extraDetails) {
  TrackGuiShown(tracking, place, GetCoreDetails(extraDetails));
}

void TrackCoreGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                             const ExtraDetails& extraDetails) {
  TrackGuiInteraction(tracking, place, element, GetCoreDetails(extraDetails));
}

void TrackSceneSpecificGuiShown(ITrackingService& tracking, GuiPlace place) {
  TrackGuiShown(tracking, place, GetSceneSpecificTrackingDetails());
}

void TrackSceneSpecificGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element) {
  TrackGuiInteraction(tracking, place, element, GetSceneSpecificTrackingDetails());
}

// Sends two events with the same details: the use of the tooltip element in its place, then the
// popup. The second names no source, so it also saves 54005, which the next place shown without a
// source reports.
void TrackTooltipShown(ITrackingService& tracking, GuiPlace place, std::string_view tooltipType,
                       std::string_view tipClicked, std::string_view tooltipDetails) {
  const std::string details = GetTooltipDetailsBuilder(tooltipType, tipClicked, tooltipDetails).ToString();
  TrackGuiInteraction(tracking, place, GuiElement::ToolTip, details);
  TrackGuiShown(tracking, GuiPlace::ToolTipPopUp, details);
}

// Sends an interaction only, so the saved last place stays as it was.
void TrackTooltipClosed(ITrackingService& tracking, GuiPlace place, std::string_view tooltipType,
                        std::string_view tipClicked) {
  TrackGuiInteraction(tracking, place, GuiElement::CloseButton,
                      GetTooltipDetailsBuilder(tooltipType, tipClicked, "").ToString());
}

void TrackMusicSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position) {
  TrackSliderChanged(tracking, place, element, "musiclevel", position);
}

void TrackSoundFXSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position) {
  TrackSliderChanged(tracking, place, element, "sfxlevel", position);
}

void TrackVoSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position) {
  TrackSliderChanged(tracking, place, element, "volevel", position);
}

// Sends level and round in both scenes; the scene only chooses the place, 3 or 4. On reports
// element 72, off 73.
void TrackHapticsEnabled(ITrackingService& tracking, bool enabled) {
  const ITrackingFacts& facts = Services::TrackingFacts();
  base::JsonObjectBuilder details;
  details.Add("levelOrdinal", base::TextOf(facts.LevelOrdinal())).Add("gameroundid", facts.GameRoundId());
  TrackGuiInteraction(tracking, facts.IsInMetaScene() ? GuiPlace::MetaScreen : GuiPlace::CoreScreen,
                      enabled ? GuiElement::HapticsOnButton : GuiElement::HapticsOffButton, details.ToString());
}

void TrackRewardsPopupShown(ITrackingService& tracking, economy::GameFeature feature,
                            std::optional<economy::ChestType> chest, const base::OptionalText& additionalTracking) {
  const base::OptionalText chestName = chest ? base::OptionalText(base::TextOf(*chest)) : std::nullopt;
  std::string details = RewardsPopupDetails(base::Blanks::None, feature, chestName).ToString();
  // Inserts before the last character, the closing brace, so the text must have no braces or
  // leading comma of its own. Feature and screen are already there, which makes the added comma
  // valid: with "rank":"1", the ending "RewardClaimed"} becomes "RewardClaimed","rank":"1"}.
  if (!base::IsNullOrEmpty(additionalTracking)) details.insert(details.size() - 1, "," + *additionalTracking);
  TrackGuiShown(tracking, GuiPlace::RewardsPopup, details);
}

void TrackRewardsPopupScreenTap(ITrackingService& tracking, economy::GameFeature feature,
                                const base::OptionalText& chestName) {
  // Only the empty name says "no chest": an absent one is a chest without a name.
  const base::OptionalText chest = chestName == "" ? std::nullopt : base::OptionalText(chestName.value_or(""));
  TrackGuiInteraction(tracking, GuiPlace::RewardsPopup, GuiElement::ScreenTap,
                      RewardsPopupDetails(base::Blanks::Both, feature, chest).ToString());
}

}  // namespace telemetry
