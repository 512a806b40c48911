// The part of the regular player that plays a level, from the deal to the way home.

#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rules/cards/wildcard.h"

namespace app {
namespace {

// MakeAnAttempt throws once this many rounds have passed without a win or a way out, so a stuck
// level ends the test instead of hanging it.
constexpr int mostMoves = 2000;
// Per attempt. The player who gets stuck a fourth time leaves without being asked.
constexpr int mostPurchases = 3;
// In entry fees. Undoing a larger one away would take all day.
constexpr int smallPurse = 40;

// The first levels have no way out in their menu.
bool MayLeave() {
  // In levels 1 and 2 this holds only while no tutorial runs; from level 3 on a running tutorial
  // doesn't matter.
  return ScriptedPlayer::LevelOrdinal() > 2 || !Services::Tutorials().IsAnyTutorialRunning();
}

bool IsBeingTaught() {
  return ScriptedPlayer::SeesAHint() || ScriptedPlayer::IsHeldByALesson();
}

// With an entry fee of 100, a purse of up to 4000 coins qualifies. The level must allow undoing,
// since that is how the coins go.
bool MaySquander() {
  const auto& level = ScriptedPlayer::Rules().LevelData();
  const int64_t fee = Services::CurrentLevelProgression().LevelEntryFee().Amount();
  return !Services::Tutorials().IsScriptedTutorialRunning() && level.IsWildcardAllowed() && level.IsUndoAllowed() &&
         ScriptedPlayer::Coins() <= smallPurse * fee;
}

}  // namespace

bool RegularPlayer::MakeAnAttempt() {
  isOnTheWay = false;
  // Tossed once per attempt, so the pace stays the same from the deal to the end.
  isInAHurry = whims.Next(2) == 0;
  if (temper.squanders && MaySquander() && FeelsLike("squanders the purse", 15)) SquanderThePurse();
  int purchases = 0;
  for (int moves = 0; !HasWon(); ++moves) {
    if (moves == mostMoves) throw base::Error("The level goes on for ever.");
    // The count goes up after the comparison: stuck moves find 0, 1 and 2 and may buy, the next
    // finds 3 and gives the attempt up before BuyAWayOn is called.
    if (!PlayAMove() && (purchases++ == mostPurchases || !BuyAWayOn())) return false;
    if (HasWon()) break;
    base::Clock::Advance(temper.timeToThink);
    for (const Habit* habit : Habit::All()) {
      if (habit->ways.afterAMove) habit->ways.afterAMove(*this);
    }
    if (PerhapsTakeABreak("in a level", 600)) return false;
    // Breaks are still possible during a lesson, as they come before this line. Giving up and
    // whims are not, since they would tap beside what the lesson waits for.
    if (IsBeingTaught()) continue;
    if (MayLeave() && FeelsLike("loses heart", 130)) return false;
    FollowAWhim();
  }
  return true;
}

void RegularPlayer::FollowAWhim() {
  rules::DuvedodozSimulator& game = Rules();
  // Checked before the whim is asked, so the diary never notes an undo that could not be made or
  // paid for.
  const bool mayUndo =
      game.LevelData().IsUndoAllowed() && game.UndoModel().Count() > 0 && CanAfford(game.UndoCost().Currency());
  if (mayUndo && FeelsLike("undoes a move", 80)) Undo();
  if (FeelsLike("changes a setting in a level", 500)) {
    WaitForRest();
    ChooseFromTheMenu("Settings");
    ChangeASetting();
  }
  // Opens the question about giving up and backs out of it, so the attempt goes on afterwards.
  if (MayLeave() && FeelsLike("thinks better of giving up", 500)) {
    WaitForRest();
    ChooseFromTheMenu("EndGame");
    Tap("BackButton");
    WaitForNoPopup();
  }
}

// Answers whether something was bought, so that the attempt can go on. The lollipop and the
// wildcard each depend on a whim; more cards need none and are the last resort. Whoever passes
// over the first two and can't pay for cards gets false.
bool RegularPlayer::BuyAWayOn() {
  rules::DuvedodozSimulator& game = Rules();
  const auto& level = game.LevelData();
  // Nothing is sold to one whose wildcard still waits.
  if (rules::Is<rules::Wildcard>(game.DiscardPile().TopCard())) return false;
  if (level.IsLollipopAllowed() && CanAfford(game.LollipopCost().Currency()) && FeelsLike("buys a lollipop", 6)) {
    PlayALollipop();
  } else if (level.IsWildcardAllowed() && CanAfford(game.WildcardCost().Currency()) &&
             FeelsLike("buys a wildcard", 6)) {
    PlayAWildcard();
  } else if (level.IsBuyMoreCardsAllowed() && CanAfford(game.BuyNewCardsCost().Currency())) {
    ++diary["buys cards"];
    BuyMoreCards();
  } else {
    return false;
  }
  return true;
}

// Draws and takes it back until the game says no.
void RegularPlayer::SquanderThePurse() {
  // With 250 coins and a steady cost of 100, they undo twice, and the third draw stays. That
  // leaves a move to undo and too few coins for it, which is the state the tap below needs.
  for (Draw(); CanAfford(Rules().UndoCost().Currency()); Draw()) Undo();
  Tap("UndoButton");
  Run(1);
  TapAndNote("CollectGift", "takes the gift");
  TapIfThere("CollectCoins");
  WaitForNoPopup();
  WaitForRest();
}

void RegularPlayer::LeaveALostLevel() {
  // After a break, a new player stands in level 1 again.
  if (LevelOrdinal() == 1) return;
  // A move that is still being shown would fold the menu up again.
  WaitForRest();
  // About half the lost attempts end at home; the others lead through the play popup into a new
  // deal, paid for by PayTheEntry.
  if (FeelsLike("gives up", 2)) {
    GiveUp();
    WaitUntilHomeIsFree();
    return ExpectTheBooksToBeRight();
  }
  ++diary["tries again"];
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  GetOnUntil("for the play popup", [] { return CanTap("StartButton"); });
  ChooseBoosters();
  PayTheEntry();
}

void RegularPlayer::LeaveAWonLevel() {
  const int answersBefore = answers;
  const int64_t spentBefore = spentInAnswers;
  // Read before the popup is awaited, so that the win has to show as a gain against it.
  const int64_t before = Services::Inventory().GetCoins().VisualizedBalance();
  WaitForPopup<rewards::LevelWinPopupController>();
  const int64_t after = Coins();
  EXPECT_GT(after, before);
  if (PerhapsTakeABreak("in the win popup", 25)) return;
  for (const Habit* habit : Habit::All()) {
    if (habit->ways.inTheWinPopup) habit->ways.inTheWinPopup(*this);
  }
  Tap("CollectButton");
  isOnTheWay = true;
  ++winsCollected;
  // A random pause lets the break below fall at different points of the flight.
  Step(whims.Next(90));
  if (PerhapsTakeABreak("while the rewards fly", 25)) return;
  WaitUntilHomeIsFree();
  // Features may have added coins, and answers may have cost some, so only a lower bound holds.
  // With 500 after the win and 100 spent in answers, 400 at home passes: 400 + 100 >= 500. Without
  // features the balance must match exactly.
  if (MayFeaturesHavePaid(answersBefore)) {
    EXPECT_GE(Coins() + spentInAnswers - spentBefore, after);
  } else {
    EXPECT_EQ(Coins(), after);
  }
  ExpectTheBooksToBeRight();
  PerhapsTakeABreak("at home", 8);
}

}  // namespace app
