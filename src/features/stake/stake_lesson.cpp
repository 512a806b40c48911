#include "features/stake/stake_lesson.h"

#include "engine/canvas/layout.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "features/stake/betup_play_widget.h"
#include "rewards/play/play_popup_controller.h"
#include "telemetry/gui_ids.h"

namespace stake {
namespace {

using telemetry::GuiPlace;

const tutorials::Lesson<BetupTutorial> lesson;

}  // namespace

base::Routine BetupTutorial::Flow() {
  const auto widget = BetupPlayWidget::Find();
  if (!widget) co_return;
  const auto playButton = Popup<rewards::PlayPopupController>()->PlayButton();

  TrackStep(GuiPlace::BetupTutorial, 1, "Intro");
  co_yield BlockInputFor(entranceSeconds);
  co_yield Say("Tutorials.Meta.Betup.Text1", Left).At(widget, 1.25f, 1.2f).UntilBlockedTap();

  TrackStep(GuiPlace::BetupTutorial, 2, "InfoPopup");
  BetupInfoPopup::Open(GuiPlace::BetupTutorial);
  co_yield WaitUntilClosed<BetupInfoPopup>();

  TrackStep(GuiPlace::BetupTutorial, 3, "Betup");
  co_yield ButtonStep("Tutorials.Meta.Betup.Text2", Left, widget->BetupButton(), 1.25f);
  MarkAsCompleted();

  TrackStep(GuiPlace::BetupTutorial, 4, "Reward");
  co_yield Say("Tutorials.Meta.Betup.Text3", Left).At(widget->Rewards(), 1.4f, 1.4f).UntilTap();

  TrackStep(GuiPlace::BetupTutorial, 5, "Cost");
  playButton->SetInteractable(false);
  AtTheEnd([playButton] {
    if (playButton) playButton->SetInteractable(true);
  });
  co_yield Say("Tutorials.Meta.Betup.Text4", Left).At(playButton).UntilTap();
  // The tap that ends the step must not start the level, nor must the second half of a double click.
  co_yield base::Until([] { return !engine::Input::IsDown(); });
  engine::UiEvents::NoteAnAnswer();
  engine::UiEvents::BeginAnew();
  TrackStep(GuiPlace::BetupTutorial, 6, "Complete");
}

}  // namespace stake
