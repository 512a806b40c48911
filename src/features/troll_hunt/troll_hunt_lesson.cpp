/*
 * Plays the lesson that goes with the theft of the chest, in two spoken steps. The first holds the
 * thief until the player taps, then cues his escape and waits for the popup to close. The second
 * sends the player to the play button, provided the hunt is still on.
 */
#include "features/troll_hunt/troll_popups.h"
#include "features/troll_hunt/troll_service.h"
#include "features/troll_hunt/troll_tracking.h"
#include "rewards/play/play_popup_controller.h"
#include "tutorials/meta_tutorial.h"
#include "ui/controls/input_blocker.h"
#include "ui/localization/localization.h"

namespace troll_hunt {
namespace {

using TrollPopup = CatchTheTrollRewardsPopupController;

// It runs at every hunt, from the moment in which the troll has the chest.
class CatchTheTrollTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Popup<TrollPopup>() && Services::CatchTheTroll().CanShowHuntActivationAsSeen(); }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    const auto letHimGo = [popup = Popup<TrollPopup>()] {
      if (popup) popup->TriggerTrollEscape();
    };
    // The escape is cued even if the lesson stops early, as the popup closes only after it. The
    // second call does no harm, since TriggerTrollEscape acts once.
    AtTheEnd(letHimGo);
    tracking::TutorialStepShown(1);
    co_yield Say("Meta.CatchTheTroll.ChestFound.Story", NextToHost)
        .Naming(Popup<TrollPopup>()->Owner().Find("Wood"))
        .WithConfirm()
        .UntilTap();
    tracking::TutorialConfirmButtonInteraction(1);
    letHimGo();
    co_yield WaitOutTheEscape();
    if (!Services::CatchTheTroll().IsHunting()) co_return;

    tracking::TutorialStepShown(2);
    co_yield Say(Task(), NextToHostRight).At(PlayButton()).UntilClick();
    co_yield ExpectPopup<rewards::PlayPopupController>();
  }

  static base::Routine WaitOutTheEscape() {
    // Lives as long as this routine, so taps are blocked until the popup has closed.
    const ui::InputBlocker blocker;
    co_yield WaitUntilClosed<TrollPopup>();
  }

  static framework::LocalizedString Task() {
    const CatchTheTrollHuntUserData hunt = Services::CatchTheTroll().Hunt();
    // Whole minutes, rounded down: 4 levels at 130 seconds are 520 seconds, shown as 8.
    const auto minutes = static_cast<int32_t>(Services::CatchTheTroll().CurrentHuntTotalTime().TotalMinutes());
    const std::string time =
        ui::Localization::Get("General.Time.RemainingTime.Minutes").WithReplacedPlaceholders(minutes);
    return ui::Localization::Get("Meta.CatchTheTroll.FTUE").WithReplacedPlaceholders(hunt.targetDistanceLeft, time);
  }
};

const tutorials::Lesson<CatchTheTrollTutorial> lesson;

}  // namespace
}  // namespace troll_hunt
