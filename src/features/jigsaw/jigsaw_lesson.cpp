/*
 * Guides a player who has taken the free gift into a first puzzle. The lesson points at the home
 * button, waits until the info popup has come and gone, then asks for one piece to be uncovered.
 * It steers the visit through two flags on the model, which are cleared again when it ends.
 */
#include "engine_support/coroutines/waits.h"
#include "features/jigsaw/jigsaw_popups.h"
#include "features/jigsaw/jigsaw_tracking.h"
#include "framework/logging.h"
#include "tutorials/meta_tutorial.h"

namespace jigsaw {
namespace {

class ZuradiZorodTutorial final : public tutorials::MetaTutorial {
 public:
  // The gift brings the tokens that the last step spends, so it has to be claimed first.
  static bool ShouldRun() {
    const auto model = ZuradiZorodModel::CurrentModel();
    return model && model->Record().HasSeenEventBeginsPopup();
  }

 private:
  static base::Routine WaitOutTheInfoPopup() {
    constexpr float longestWaitSeconds = 10;
    // The wait for the popup to open is bounded, or a visit that leads elsewhere would hold the
    // lesson up for good.
    co_yield engine_support::WaitForAny(WaitForPopup<ZuradiZorodInfoPopup>(), Pause(longestWaitSeconds));
    if (!Popup<ZuradiZorodInfoPopup>()) {
      framework::Log::Warning(
          "[ZuradiZorodTutorial] Timeout waiting for ZuradiZorodInfoPopup. "
          "Tutorial may have been routed to a non-jigsaw flow.");
    }
    co_yield WaitUntilClosed<ZuradiZorodInfoPopup>();
  }

  // The whole grid would leave no room for the text beside it.
  static tutorials::Spot AllButTheFirstPieces(const engine::Ref<engine::SceneObject>& grid) {
    tutorials::Spot spot = tutorials::Spot::Around(grid, engine::Vec2(1));
    spot.isRound = false;
    // It ends between two columns.
    spot.margin = 0;
    spot.fingertip = {0.75f, 0.75f};
    spot.things = [wholeGrid = spot.things] {
      // Cuts the left third off each rectangle: X 30 and width 90 become X 60 and width 60.
      std::vector<engine_support::UiRect> things = wholeGrid();
      for (engine_support::UiRect& thing : things) {
        thing.X += thing.Width / 3;
        thing.Width *= 2.0f / 3;
      }
      return things;
    };
    return spot;
  }

  base::Routine Flow() override {
    // Marked before the first wait, so the lesson counts as done even when a later step ends it
    // early.
    MarkAsCompleted();
    const Model model = ZuradiZorodModel::CurrentModel();
    if (!model) co_return;
    co_yield WaitForAQuietHome();
    tracking::TutorialScreenShown(*model);
    const auto guide = [model](bool isOn) { model->ShowInfoWhenOpeningPopup = model->IsTutorialFlowActive = isOn; };
    guide(true);
    AtTheEnd([guide] { guide(false); });
    co_yield ButtonStep("Tutorials.Meta.Puzzle.1", NextToHost, HomeButton(HomePlace::Jigsaw));
    co_yield WaitOutTheInfoPopup();
    const auto popup = Popup<ZuradiZorodJigsawPopup>();
    if (!popup) {
      framework::Log::Warning("[ZuradiZorodTutorial] Cannot find ZuradiZorodJigsawPopup. Skipping tutorial.");
      co_return;
    }
    // Only the pieces can be tapped in this step, so it needs one that the player can pay.
    if (!model->CanAffordAPiece()) co_return;
    const int32_t puzzle = popup->PuzzleIndex();
    // The step ends by the count, so any piece will do: with 4 uncovered before, the fifth ends
    // it.
    const int32_t before = model->CountUnlockedPieces(puzzle);
    const auto hasUncoveredAPiece = [=] { return model->CountUnlockedPieces(puzzle) > before; };
    co_yield Say("Tutorials.Meta.Puzzle.2", NextToHost)
        .At(AllButTheFirstPieces(popup->PieceGridUiRect()))
        .Or(engine_support::WaitUntilDestroyed(popup))
        .Until(hasUncoveredAPiece);
  }
};

const tutorials::Lesson<ZuradiZorodTutorial> lesson;

}  // namespace
}  // namespace jigsaw
