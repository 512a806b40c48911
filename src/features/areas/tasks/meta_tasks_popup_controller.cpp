/*
 * Turns the events of the tasks popup and of a completed area into timelines, sounds and the
 * clearing of the home screen's buttons. Each handler that starts a timeline goes through Play,
 * which first stops whichever of the six is running, so they do not fight over the postcard. The
 * buttons stay away for as long as a handle from ClearButtonsAway is held.
 */
#include "audio/timeline_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/services.h"
#include "engine/core/registry.h"
#include "features/areas/area_events.h"
#include "framework/disposables.h"
#include "kit/home/home_screen.h"

namespace areas {

namespace AudioEvents = audio::AudioEvents;

// Moves the home screen's postcard aside for the tasks popup, and into the middle for what is built.
class MetaTasksPopupController final : public audio::TimelineController {
 public:
  static void Describe(base::Describing<MetaTasksPopupController>& type);

 protected:
  void OnEnabled() override {
    framework::IEventBus& bus = Services::EventBus();
    subscriptions += bus.Listen<OpenTasksPopupEvent>([this] {
      AudioEvents::PostcardMenuExtends.Trigger();
      // The handle is kept in a member because dropping it brings the buttons back. OnClosed does
      // so by assigning an empty one.
      clearedForThePopup = kit::HomeScreen::Current()->ClearButtonsAway();
      Play(*enterDirector);
    });
    subscriptions += bus.Listen<&MetaTasksPopupController::OnClosed>(this);
    subscriptions += bus.Listen<CollapseTasksPopupEvent>([this] {
      AudioEvents::PostcardMenuDetracts.Trigger();
      Play(*collapseDirector);
    });
    subscriptions += bus.Listen<ExpandTasksPopupEvent>([this] {
      AudioEvents::PostcardMenuExtends.Trigger();
      Play(*expandDirector);
    });
    subscriptions += bus.Listen<OnTaskCompleteAreaEvent>([this] {
      // A handle of its own, so that closing the popup does not end the clearing for the next
      // area.
      clearedForTheNextArea = kit::HomeScreen::Current()->ClearButtonsAway();
      Play(*enterAreaCompletedDirector);
    });
    subscriptions += bus.Listen<AreaCompletedAnimationDoneEvent>([this] { Start(BringButtonsBackAfterTheTitle()); });
    // The carousel only ends what is running; no timeline takes its place.
    subscriptions += bus.Listen<kit::OpenAreaCarouselEvent>([this] { StopTimelines(); });
  }
  // Dropping the subscriptions here lets OnEnabled add them again without handling an event twice.
  void OnDisabled() override { subscriptions = {}; }

 private:
  void OnClosed(const CloseTasksPopupEvent& event) {
    if (!event.IsHidden) AudioEvents::PostcardMenuDetracts.Trigger();
    // A popup that is already hidden leaves without the sound and by its own timeline.
    Play(event.IsHidden ? *exitDirectorHidden : *exitDirectorExpanded);
    clearedForThePopup = {};
  }

  // The new postcard's title stands where the play button does.
  base::Routine BringButtonsBackAfterTheTitle() {
    co_yield engine::Wait::Seconds(secondsOfTitle);
    clearedForTheNextArea = {};
  }

  void StopTimelines() {
    for (const auto& timeline : {enterDirector, exitDirectorExpanded, exitDirectorHidden, collapseDirector,
                                 expandDirector, enterAreaCompletedDirector}) {
      // Idle timelines are skipped, so they do not touch the pose that the last one has left.
      if (timeline->IsPlaying()) StopAtEnd(*timeline);
    }
  }

  void Play(engine::Timeline& timeline) {
    StopTimelines();
    PlayDirectorFromStart(timeline);
  }

  // Counted from AreaCompletedAnimationDoneEvent. The presentation of a task hides the title 1
  // second after the same event, so the two waits belong together.
  static constexpr float secondsOfTitle = 0.9f;

  engine::Ref<engine::Timeline> enterDirector;
  engine::Ref<engine::Timeline> exitDirectorExpanded;
  engine::Ref<engine::Timeline> exitDirectorHidden;
  engine::Ref<engine::Timeline> collapseDirector;
  engine::Ref<engine::Timeline> expandDirector;
  engine::Ref<engine::Timeline> enterAreaCompletedDirector;
  base::Subscription clearedForThePopup;
  base::Subscription clearedForTheNextArea;
  framework::CompositeDisposable subscriptions;
};

DESCRIBE(MetaTasksPopupController) {
  type.FIELD(enterDirector).FIELD(exitDirectorExpanded).FIELD(exitDirectorHidden).FIELD(collapseDirector);
  type.FIELD(expandDirector).FIELD(enterAreaCompletedDirector);
}
COMPONENT(MetaTasksPopupController);

}  // namespace areas
