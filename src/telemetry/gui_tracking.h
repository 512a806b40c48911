#pragma once
// GUI events: a place was shown, or an element was used in a place.

#include <optional>
#include <string_view>

#include "base/text.h"
#include "contracts/economy/chest_type.h"
#include "contracts/economy/game_feature_fwd.h"
#include "telemetry/details.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

// Without a source screen, the source is the place that was last shown without one.
void TrackGuiShown(ITrackingService& tracking, GuiPlace place, const base::OptionalText& details,
                   const base::OptionalText& sourceScreen = {});
void TrackGuiShown(ITrackingService& tracking, GuiPlace place, GuiPlace sourceScreen,
                   const base::OptionalText& details);
void TrackGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                         const base::OptionalText& details);

// With the details of the home screen, of the level, or of whichever is shown.
void TrackMetaGuiShown(ITrackingService& tracking, GuiPlace place);
void TrackMetaGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element);
void TrackMetaGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element, int32_t areaIndex);
void TrackCoreGuiShown(ITrackingService& tracking, GuiPlace place, const ExtraDetails& extraDetails = {});
void TrackCoreGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                             const ExtraDetails& extraDetails = {});
void TrackSceneSpecificGuiShown(ITrackingService& tracking, GuiPlace place);
void TrackSceneSpecificGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element);

void TrackTooltipShown(ITrackingService& tracking, GuiPlace place, std::string_view tooltipType,
                       std::string_view tipClicked, std::string_view tooltipDetails);
void TrackTooltipClosed(ITrackingService& tracking, GuiPlace place, std::string_view tooltipType,
                        std::string_view tipClicked);

void TrackMusicSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position);
void TrackSoundFXSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position);
void TrackVoSliderChanged(ITrackingService& tracking, GuiPlace place, GuiElement element, float position);
void TrackHapticsEnabled(ITrackingService& tracking, bool enabled);

// `additionalTracking` is further members as they stand: "rank":"1".
void TrackRewardsPopupShown(ITrackingService& tracking, economy::GameFeature feature,
                            std::optional<economy::ChestType> chest, const base::OptionalText& additionalTracking = {});
void TrackRewardsPopupScreenTap(ITrackingService& tracking, economy::GameFeature feature,
                                const base::OptionalText& chestName);

}  // namespace telemetry
