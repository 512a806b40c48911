/*
 * Leads the player from the home screen through the collections popup to the second card back.
 * Each stage waits for its popup and then looks it up again, because the next hint points at a
 * button inside it.
 */
#include "economy/grants/grant_services.h"
#include "features/card_backs/collections/collections_popup.h"
#include "features/card_backs/popups/card_back_popup.h"
#include "tutorials/meta_tutorial.h"

namespace card_backs {
namespace {

class CardBackMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::CardBacks().Unlocked(); }

 private:
  base::Routine Flow() override {
    // Registered before the first wait, so it covers the early exits below as well.
    AtTheEnd([] {
      auto* gifts = Services::TryGetService<economy::IPreRegistrationService>();
      if (gifts) gifts->TryTriggerRewardUnlockNotification(CardBackType::CardBackPart19);
    });
    co_yield WaitForAQuietHome();
    // Comes before the first hint, so completion doesn't depend on following the steps.
    MarkAsCompleted();
    co_yield Say("Tutorials.Meta.CardBacks.Text1", NextToHost)
        .At(HomeButton(HomePlace::Collections))
        .Or(WaitForPopup<CollectionsPopup>())
        .UntilClick();
    co_yield ExpectPopup<CollectionsPopup>();
    co_yield base::nextFrame;

    const auto collections = Popup<CollectionsPopup>();
    // The popup may have gone during the extra frame.
    if (!collections) co_return;
    co_yield Say("Tutorials.Meta.CardBacks", NextToHost)
        .At(collections->ButtonOf(CollectionKind::CardBacks), largeThingScale)
        .Or(WaitForPopup<CardBackPopup>())
        .UntilClick();
    co_yield ExpectPopup<CardBackPopup>();
    co_yield base::nextFrame;

    const auto shelves = Popup<CardBackPopup>();
    if (!shelves) co_return;
    // Keeps the second back in place under its hint; the end handler gives scrolling back if the
    // popup still exists.
    shelves->SetScrollEnabled(false);
    AtTheEnd([shelves] {
      if (shelves) shelves->SetScrollEnabled(true);
    });
    co_yield ButtonStep("Tutorials.Meta.CardBacks.Text2", Right, shelves->CardBack2Button(), largeThingScale);
  }

  static constexpr float largeThingScale = 1.4f;
};

const tutorials::Lesson<CardBackMetaButtonTutorial> lesson;

}  // namespace
}  // namespace card_backs
