#pragma once
// Somebody who plays the whole game without a window: they touch the screen where a person would, and wait for what a
// person would see. What they wait for in vain is an error that says so.
//
//   TEST_F(Story, AWinOpensTheNextLevel) {
//     StartInLevel(31, {.coins = 9'000});
//     Draw();
//     Undo();
//     PlayToTheWin();
//     CollectTheRewards();
//     WaitToSee("Level 32");
//   }

#include <optional>
#include <string_view>
#include <vector>

#include "app/testing/screen_reader.h"
#include "board/mat/mat_controller.h"
#include "contracts/scenes/ostrel_scene.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace app {

class ScriptedPlayer : public ScreenReader {
 public:
  // A new player's start is Prepare and Launch. These two launch the game for one who has come so far.
  void StartAtHome(int32_t levelOrdinal, const Beginning& beginning = {});
  void StartInLevel(int32_t levelOrdinal, const Beginning& beginning = {});
  // In a game that runs: puts the player into that level, past the home screen and the entry fee.
  void JumpIntoLevel(int32_t levelOrdinal, const Beginning& beginning = {});

  static bool IsIn(scenes::OstrelScene scene);
  static bool IsAtHome() { return IsIn(scenes::OstrelScene::Meta); }
  static bool IsInLevel();
  // Until it stands uncovered. Tap, Sees and the like work in every scene.
  static void WaitForScene(scenes::OstrelScene scene);
  void WaitForHome();
  // Until the first card lies on the discard pile.
  void WaitForTheDeal();
  // Until no card moves and no event is held back.
  void WaitForRest();

  // Moves. Each taps as soon as its card or button can be reached, and ends when the rules have taken it.
  void Clear(rules::CardPtr card);
  void Draw();
  void Hold();
  void UnHold();
  void Undo();
  void PlayAWildcard();
  void PlayALollipop();
  // With the booster that waits on the discard pile.
  void UseTheBoosterOn(rules::CardPtr card) { Clear(std::move(card)); }
  void BuyMoreCards();
  // One tap, whatever comes of it. False if the card cannot be reached just now.
  bool TapCard(rules::CardRef card);
  bool TapCardIn(board::CardMatLocation spot);

  // "Retry", "EndGame" or "Settings"; the menu is opened first unless it stands open.
  void ChooseFromTheMenu(std::string_view entry);

  // A lesson's text or its pointing hand.
  static bool SeesAHint();
  // Taps where the hand points, or taps the text away. False if there is no hint, or that didn't help.
  bool FollowAHint();
  // Outside a level: follows every hint and closes the popups in between, until the lesson is over, has led into a
  // level, or silently waits for the player to do something. In a level, PlayAMove does as it is told.
  void FollowTheLesson();
  // A lesson has locked a part of the board.
  static bool IsHeldByALesson();
  // The next level has been started from the home screen.
  static bool IsLeavingHome();

  // Makes the move that a lesson asks for, or else the solver. False when it sees none but buying cards, or the level
  // is won.
  bool PlayAMove();
  // Until the level is won, which it answers, or nothing is left to do after so many purchases of cards.
  bool PlayOn(int purchases = 0);
  // Buys as many cards as it takes, and a lollipop when they don't help.
  // A game can be lost even so, which for the second of these is an error.
  bool TryEverything();
  void PlayToTheWin();

  // From the winning move to the home screen.
  void CollectTheRewards();
  // Both follow the lessons on their way.
  void OpenThePlayPopup();
  // From the home screen, past the entry fee, to the first card of the next level.
  void PlayTheNextLevel();
  // Both through the menu and past the question. The first ends at home, the second with the new deal.
  void GiveUp();
  void TryAgain();

  // What a story may look at. These three fail outside a level.
  static board::MatController& Mat();
  static rules::DuvedodozSimulator& Rules() { return Mat().Simulator(); }
  static bool HasWon() { return Rules().State() == rules::SimulatorState::Won; }
  static int64_t Coins() { return Owned(rules::ItemType::Coins); }
  static int64_t Owned(rules::ItemType item);
  // What so many thousandths of an entry fee come to.
  static int64_t CoinsFor(int32_t thousandths);
  static int32_t LevelOrdinal();
  // Of the shipped levels; after it come the rounds. Known before the game starts, too.
  static int32_t LastLevel();
  static void Give(rules::ItemType item, uint32_t balance);

  // A hurried player makes the next move while the last one is still being shown.
  bool isInAHurry = false;

 private:
  void LiveThroughAnEarlierDay(int32_t levelOrdinal, const Beginning& beginning);
  void Become(int32_t levelOrdinal, const Beginning& beginning);
  // Taps until the rules have taken a move: the game ignores taps while it has a card or the input locked.
  void MakeMove(std::string_view what, const std::function<void()>& tap);
  // The solver knows nothing of lollipops, and thinks that a held wildcard is spent like any held card.
  bool UseBoosterInPlay();
  // One that fits nowhere locks the stock.
  bool SetWildcardAside();
  bool MakeAnOpenMove();
  static bool CloseThePopupOfALesson();
};

// Fails on every error that is logged and not taken.
class Story : public testing::Test, public ScriptedPlayer {
 public:
  using ScriptedPlayer::Run;

  ~Story() override {
    Quit();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }
};

}  // namespace app
