/*
 * Moves the home screen's postcard in answer to the carousel's events. Opening clears the buttons
 * away and plays the enter timeline, each turn runs a slide, and closing returns to the player's
 * own area before the exit timeline plays and the buttons come back. All of this motion goes
 * through currentRoutine, so a new event replaces the slide under way instead of running beside
 * it.
 */
#include "audio/timeline_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/postcard/area_view.h"
#include "framework/disposables.h"
#include "kit/home/home_screen.h"

namespace areas {

// Slides the home screen's postcard from area to area, and darkens the town while the carousel is open.
class MetaAreaCarouselController final : public audio::TimelineController {
 public:
  static void Describe(base::Describing<MetaAreaCarouselController>& type);

 protected:
  void OnEnabled() override {
    framework::IEventBus& bus = Services::EventBus();
    subscriptions += bus.Listen<&MetaAreaCarouselController::OnOpened>(this);
    subscriptions += bus.Listen<&MetaAreaCarouselController::OnClosed>(this);
    subscriptions += bus.Listen<&MetaAreaCarouselController::OnNext>(this);
    subscriptions += bus.Listen<&MetaAreaCarouselController::OnPrevious>(this);
  }
  // Dropping the whole collection unsubscribes all four, so enabling again does not listen twice.
  void OnDisabled() override { subscriptions = {}; }

 private:
  enum class Way { Forward, Backward };

  void OnNext(const DisplayNextAreaInCarouselEvent& event) { Run(Slide(Way::Forward, event.AreaIndex, false)); }
  void OnPrevious(const DisplayPreviousAreaInCarouselEvent& event) {
    Run(Slide(Way::Backward, event.AreaIndex, false));
  }

  void OnOpened(const kit::OpenAreaCarouselEvent& event) {
    // The buttons stay away for as long as this subscription is held. Releasing it at the end of
    // the return gives them back.
    clearedButtons = kit::HomeScreen::Current()->ClearButtonsAway();
    canvas->SetInteractable(false);
    PlayInPlaceOf(*enterCarouselDirector, *exitCarouselDirector);
    if (event.ShouldShowEndOfContentPostcard) {
      Run(Slide(Way::Backward, event.AreaIndex, false));
    } else {
      areaProgressionController->ShowTitle(true);
    }
  }

  void OnClosed(const kit::CloseAreaCarouselEvent& event) {
    // A slide that is cut short may have left another postcard there, or this one half way.
    const bool mustSlide = currentRoutine.IsRunning() || event.ShouldShowEndOfContentPostcard;
    // The flag had to be worked out before this call, because Run stops the current routine and
    // IsRunning would then tell nothing.
    Run(ReturnToCurrentProgressArea(event.AreaIndex, mustSlide));
  }

  base::Routine ReturnToCurrentProgressArea(int32_t viewedIndex, bool mustSlide) {
    const int32_t ownIndex = Services::AreaProgression().AreaIndex();
    if (mustSlide || viewedIndex != ownIndex) {
      audio::AudioEvents::PostcardTapEvent.Trigger();
      co_yield Slide(ownIndex < viewedIndex ? Way::Backward : Way::Forward, ownIndex, true);
    }
    areaProgressionController->ShowTitle(false);
    PlayInPlaceOf(*exitCarouselDirector, *enterCarouselDirector);
    canvas->SetInteractable(true);
    clearedButtons = {};
  }

  base::Routine Slide(Way way, int32_t areaIndex, bool checkEndOfContent) {
    // The old card must be out before InitFromArea, which destroys its view. The current area is
    // asked for again afterwards, because it is a new object, or none if the area does not exist.
    if (const auto old = areaProgressionController->CurrentArea()) {
      co_yield way == Way::Forward ? old->PlayAnimForwardOut() : old->PlayAnimBackwardOut();
    }
    areaProgressionController->InitFromArea(areaIndex, checkEndOfContent, true);
    if (const auto next = areaProgressionController->CurrentArea()) {
      co_yield way == Way::Forward ? next->PlayAnimForwardIn() : next->PlayAnimBackwardIn();
    }
  }

  void Run(base::Routine routine) {
    // Stopped before the new one starts, so that two routines never move the card at once.
    currentRoutine.Stop();
    currentRoutine = Start(std::move(routine));
  }

  static void PlayInPlaceOf(engine::Timeline& timeline, engine::Timeline& other) {
    // Quick closing can find the enter timeline still playing. It is brought to its end first, so
    // that the two do not pull at the same objects.
    if (other.IsPlaying()) StopAtEnd(other);
    PlayDirectorFromStart(timeline);
  }

  engine::Ref<engine::Timeline> enterCarouselDirector;
  engine::Ref<engine::Timeline> exitCarouselDirector;
  engine::Ref<AreaProgressionController> areaProgressionController;
  engine::Ref<engine::CanvasGroup> canvas;
  engine::RoutineHandle currentRoutine;
  base::Subscription clearedButtons;
  framework::CompositeDisposable subscriptions;
};

DESCRIBE(MetaAreaCarouselController) {
  type.FIELD(enterCarouselDirector).FIELD(exitCarouselDirector).FIELD(areaProgressionController).FIELD(canvas);
}
COMPONENT(MetaAreaCarouselController);

}  // namespace areas
