/*
 * Turns taps and swipes into steps through the areas. The home screen's postcard button opens the
 * popup, its view reduces arrows and swipes to two signals, and the popup answers them by moving
 * currentlyViewingAreaIndex and publishing the new index on the event bus. A listener there does
 * the sliding. The index starts at the player's own area, and every turn refreshes the arrows, the
 * ambience and the tracking from it.
 */
#include "features/areas/carousel/area_carousel_popup.h"

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/area_tracking.h"
#include "kit/home/home_screen.h"
#include "telemetry/gui_tracking.h"
#include "ui/widgets/effects.h"

namespace areas {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr float secondsOfPauseAfterSwipe = 0.5f;

// Asks about the player's own area, whichever one is being viewed.
bool ShouldShowEndOfContentPostcard() {
  const AreaProgressionService& areas = Services::AreaProgression();
  return areas.ShouldShowEndOfContentPostcard(areas.CurrentArea());
}

void TrackUseOf(GuiElement element, int32_t areaIndex) {
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::PostcardCarouselPopUp, element, areaIndex);
}

}  // namespace

// A tap on the home screen's postcard opens the carousel.
class AreaCarouselButtonView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<AreaCarouselButtonView>& type);

 protected:
  void OnCreated() override {
    OnClick(button, [] {
      telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::MetaScreen,
                                         GuiElement::PostcardCarouselButton);
      AreaCarouselPopup::Open();
    });
  }

 private:
  engine::Ref<engine::Button> button;
};

DESCRIBE(AreaCarouselButtonView) {
  type.FIELD(button);
}
COMPONENT(AreaCarouselButtonView);

DESCRIBE(AreaCarouselPopupView) {
  type.FIELD(buttonPreviousArea).FIELD(buttonNextArea).FIELD(swipeDetector);
}
COMPONENT(AreaCarouselPopupView);

// The timer starts at 0 and OnUpdate counts it down, so an arrow works at once unless a swipe has
// just set it.
void AreaCarouselPopupView::OnCreated() {
  OnClick(buttonPreviousArea, [this] {
    if (buttonsPressPauseTimer <= 0) PreviousAreaButtonPressed.Emit();
  });
  OnClick(buttonNextArea, [this] {
    if (buttonsPressPauseTimer <= 0) NextAreaButtonPressed.Emit();
  });
  Own(swipeDetector->Swiped.Subscribe([this](engine::Vec3 direction) { OnSwiped(direction); }));
}

// A swipe to the right brings the previous area, as if the card were pulled along. The pause holds
// back the arrows but no further swipe: an arrow tapped 0.2 seconds later still finds 0.3 on the
// timer and does nothing.
void AreaCarouselPopupView::OnSwiped(engine::Vec3 direction) {
  (direction.x > 0 ? PreviousAreaButtonPressed : NextAreaButtonPressed).Emit();
  buttonsPressPauseTimer = secondsOfPauseAfterSwipe;
}

void AreaCarouselPopupView::SetScrollButtonsActive(bool hasPrevious, bool hasNext) {
  buttonPreviousArea->Owner().SetActive(hasPrevious);
  buttonNextArea->Owner().SetActive(hasNext);
  // With one neighbour the detector still reports swipes both ways. Turn drops the one that leads
  // nowhere.
  swipeDetector->Owner().SetActive(hasPrevious || hasNext);
}

DESCRIBE(AreaCarouselPopup) {
  type.From<Popup>().FIELD(view);
}
COMPONENT(AreaCarouselPopup);

engine::Ref<AreaCarouselPopup> AreaCarouselPopup::Open() {
  return ui::PopupManager::Instance().Open<AreaCarouselPopup>(ui::PopupSettings::WithNoOverlayAndNotAnimated());
}

void AreaCarouselPopup::OnOpened() {
  // Must come first: the event and OnViewedAreaChanged below both read it.
  currentlyViewingAreaIndex = Services::AreaProgression().AreaIndex();
  Services::EventBus().PublishToAll(
      kit::OpenAreaCarouselEvent{currentlyViewingAreaIndex, ShouldShowEndOfContentPostcard()});
  Own(view->PreviousAreaButtonPressed.Subscribe([this] { Turn(-1); }));
  Own(view->NextAreaButtonPressed.Subscribe([this] { Turn(1); }));
  OnViewedAreaChanged();
  Services::AreaProgression().EvaluateToShowDownloadRemotePostcardsPopup();
}

void AreaCarouselPopup::Turn(int32_t by) {
  audio::AudioEvents::PostcardTapEvent.Trigger();
  // From area 0 a step of -1 asks for area -1, which does not exist, so the index stays and no
  // event goes out. The tap sound has played by then.
  if (IsClosingInProgress() || !Services::AreaProgression().AreaExist(currentlyViewingAreaIndex + by)) return;
  currentlyViewingAreaIndex += by;
  if (by < 0) {
    Services::EventBus().Publish(DisplayPreviousAreaInCarouselEvent{currentlyViewingAreaIndex});
  } else {
    Services::EventBus().Publish(DisplayNextAreaInCarouselEvent{currentlyViewingAreaIndex});
  }
  OnViewedAreaChanged();
  TrackUseOf(by < 0 ? GuiElement::NavigationLeft : GuiElement::NavigationRight, currentlyViewingAreaIndex);
}

void AreaCarouselPopup::OnViewedAreaChanged() {
  const AreaProgressionService& areas = Services::AreaProgression();
  const int32_t index = currentlyViewingAreaIndex;
  TrackAreaViewed(index);
  view->SetScrollButtonsActive(areas.AreaExist(index - 1), areas.AreaExist(index + 1));
  // Areas beyond the player's own are locked and stay silent. With the player in area 1, viewing 2
  // stops the ambience and viewing 0 plays that of 0.
  if (index > areas.AreaIndex()) {
    Services::Audio().StopAreaAmbienceSound();
  } else {
    Services::Audio().PlayAreaAmbienceSound(index, false);
  }
}

void AreaCarouselPopup::OnClosing(bool) {
  Services::Audio().PlayAreaAmbienceSound(true);
  // Carries the area viewed last, so that the listener knows whether, and which way, to slide
  // back.
  Services::EventBus().PublishToAll(
      kit::CloseAreaCarouselEvent{currentlyViewingAreaIndex, ShouldShowEndOfContentPostcard()});
  TrackUseOf(GuiElement::CloseButton, currentlyViewingAreaIndex);
}

}  // namespace areas
