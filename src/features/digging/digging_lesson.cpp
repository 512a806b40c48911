/*
 * Teaches the first dig as one coroutine, which hands back one wait or hint at a time and goes on
 * when that is over. It leads from the quiet home screen over the event's button and the info
 * popup to the board, and leaves early if the board can't be found. The static object at the
 * bottom registers the lesson.
 */
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "engine_support/coroutines/waits.h"
#include "features/digging/digging_event_popups.h"
#include "features/digging/digging_event_service.h"
#include "framework/logging.h"
#include "kit/home_button.h"
#include "tutorials/meta_tutorial.h"

namespace digging {
namespace {

class DiggingEventTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Digging().EventAvailable(); }

 private:
  base::Routine Flow() override {
    // Marked before the first wait, so a lesson that is broken off, or leaves early below, still
    // counts as completed.
    MarkAsCompleted();
    co_yield WaitForAQuietHome();
    // The event starts only when the last win has been handed out, and its button a moment later.
    co_yield Expect([] { return Home() && Digging().ShouldIconBeVisible(); });
    if (const auto button = Home()->Find<kit::HomeButton>(HomePlace::Digging)) button->Refresh();
    // Set before the button is offered, because the lesson next waits for the info popup.
    Digging().ShowInfoWhenOpeningPopup = true;
    GiveAFirstSpoon();
    co_yield ButtonStep("Tutorials.Meta.ChocolateHunt.Text1", NextToHost, HomeButton(HomePlace::Digging));
    co_yield ExpectPopup<DiggingEventInfoPopup>();
    co_yield WaitUntilClosed<DiggingEventInfoPopup>();
    const auto popup = Popup<DiggingEventPopup>();
    if (!popup) {
      framework::Log::Warning("Cannot find popup: DiggingEventPopup. Skipping tutorial.");
      co_return;
    }
    // A lone spoon may crack a square without clearing it, so running out of spoons ends the hint
    // too, as does the end of the popup.
    co_yield Say("Tutorials.Meta.ChocolateHunt.Text2", NextToHost)
        .At(popup->Board()->Tray()->Find("Wafers"))
        .Or(engine_support::WaitUntilDestroyed(popup))
        .Until([] { return Digging().ChocolatesCleared() > 0 || Digging().Spoons() == 0; });
    co_yield TextStep("Tutorials.Meta.ChocolateHunt.Text3", NextToHost);
  }

  static void GiveAFirstSpoon() {
    if (Digging().Spoons() > 0) return;
    const auto context =
        economy::TransactionContext::CreateContext(economy::GameFeature::DiggingEvent, "DiggingEventTutorial");
    economy::Grant(economy::RewardBundle::CreateSingleItemBundle({rules::ItemType::DiggingSpoon, 1}), context,
                   economy::noMark);
  }
};

const tutorials::Lesson<DiggingEventTutorial> lesson;

}  // namespace
}  // namespace digging
