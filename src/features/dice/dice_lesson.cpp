/*
 * Leads the player from the home button to the board, waits for the rules popup to close, and then
 * explains the roll button. Two flags on the dice service tie it to other code: one holds back the
 * loading of the scene, the other makes the scene open the rules by itself.
 */
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "features/dice/dice_scene.h"
#include "features/dice/dice_service.h"
#include "features/dice/dice_tracking.h"
#include "tutorials/meta_tutorial.h"

namespace dice {
namespace {

using telemetry::GuiPlace;

// From the home button, past the rules, to the first roll.
class DiceRollTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    const DiceRollService& game = Services::DiceRoll();
    return game.ShouldStartEvent() || (game.IsRunning() && !game.FinishedCurrentEvent());
  }

 private:
  base::Routine Flow() override {
    // Marked before the first wait, so a lesson that breaks off midway already counts as
    // completed.
    MarkAsCompleted();
    co_yield WaitForAQuietHome();
    co_yield Expect([] { return HomeButton(HomePlace::DiceRoll) && HomeButton(HomePlace::DiceRoll)->IsEffective(); });
    co_yield LeadToTheBoard();
    tracking::TrackTutorialStep(2, "InfoPopup", GuiPlace::DiceEventScreen);
    co_yield ExpectPopup<DiceRollInfoPopup>();
    co_yield WaitUntilClosed<DiceRollInfoPopup>();

    const engine::Ref<DiceRollSceneRoot> scene = DiceRollSceneRoot::Current();
    if (!scene) co_return;
    tracking::TrackTutorialStep(3, "DiceRoll", GuiPlace::DiceEventScreen);
    co_yield Say("Tutorials.Meta.DiceRoll.Text2", NextToHost).At(scene->RollButton()).UntilClick();
    // The scene answers with its isRolling flag, so this waits for the whole roll to end, not for
    // a finger to lift. It also ends if the scene goes away.
    const auto isReleased = [scene] { return !scene || !scene->IsRollButtonPressed(); };
    co_yield base::Until(isReleased);
    if (scene) co_yield TextStep("Tutorials.Meta.DiceRoll.Text3", NextToHost);
  }

  base::Routine LeadToTheBoard() {
    DiceRollService& game = Services::DiceRoll();
    game.ShowInfoWhenOpeningPopup = true;
    game.DelayLoadDiceRollScene = true;
    // If the lesson ended early with the flag still set, the home button's routine would wait on
    // and on. The service is looked up again because it may be gone by then.
    AtTheEnd([] {
      if (auto* service = Services::TryGetService<DiceRollService>()) service->DelayLoadDiceRollScene = false;
    });
    // Without a die the first press would bring up an offer instead of a roll.
    if (DiceRollService::Dice() == 0) {
      economy::Grant(economy::RewardBundle::CreateSingleItemBundle({rules::ItemType::Dices, 1}),
                     economy::TransactionContext::CreateContext(economy::GameFeature::DiceRoll, "DiceRollTutorial"),
                     economy::noMark);
    }
    tracking::TrackTutorialStep(1, "Intro", GuiPlace::MetaScreen);
    co_yield ButtonStep("Tutorials.Meta.DiceRoll.Text1", NextToHost, HomeButton(HomePlace::DiceRoll));
    co_yield WaitForTheHighlightToGo();
    game.DelayLoadDiceRollScene = false;
  }
};

const tutorials::Lesson<DiceRollTutorial> lesson;

}  // namespace
}  // namespace dice
