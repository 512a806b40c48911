/*
 * Gives the simulated player a jigsaw habit, registered by the constant at the end. One callback
 * starts a visit from the home screen, and the other answers the feature's popups, tapping pieces
 * until none can be paid and then closing the puzzle.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/jigsaw/testing/puzzler.h"

namespace jigsaw {
namespace {

using app::RegularPlayer;

void SitDownToThePuzzle(RegularPlayer& player) {
  const Model model = ZuradiZorodModel::CurrentModel();
  // The mood is asked last, so it isn't consulted when there is nothing to pay for or the button
  // can't be tapped.
  if (!model || !(model->CanAffordAPiece() || model->FindUnpaidPuzzle()) || !player.CanTap("JigsawButton/Dish")) return;
  if (!player.FeelsLike("lifts some biscuits", 3)) return;
  player.Tap("JigsawButton/Dish");
  player.Run(0.5f);
}

bool LiftABiscuit(RegularPlayer& player, int32_t puzzle) {
  if (player.TapIfThere("JigsawPuzzle/TapToContinue")) return true;
  const Model model = ZuradiZorodModel::CurrentModel();
  for (int32_t piece = 0; model && piece < model->Puzzle(puzzle).pieceCount; ++piece) {
    if (model->Record().IsPieceUnlocked(puzzle, piece)) continue;
    // With 4 tokens and locked pieces costing 5 and 3, the first is passed over and the second is
    // tapped.
    if (model->Puzzle(puzzle).pieceCosts[piece] <= GetTokenBalance()) return player.TapIfThere(NameOfPiece(piece));
  }
  return player.TapIfThere("JigsawPuzzle/CloseButton");
}

bool AnswerTheJigsaw(RegularPlayer& player) {
  if (player.SeesPopup<ZuradiZorodEventBeginsPopup>()) return player.TapIfThere("JigsawGift/ClaimButton");
  if (player.SeesPopup<ZuradiZorodMainPopup>()) return player.TapIfThere("JigsawOverview/CloseButton");
  const auto popup = ui::PopupManager::Instance().Find<ZuradiZorodJigsawPopup>();
  return popup && LiftABiscuit(player, popup->PuzzleIndex());
}

const app::Habit habit("jigsaw", {.answer = AnswerTheJigsaw, .atHome = SitDownToThePuzzle});

}  // namespace
}  // namespace jigsaw
