/*
 * Plays the game through its screen: finds cards and buttons, taps them, and runs on until the
 * game shows the result. A start goes from Prepare and BeginLaunch through Become, which sets the
 * level and the balances, to the home screen; JumpIntoLevel leads from there to the deal. Moves go
 * through MakeMove, which judges by the simulator's count of actions and not by the tap. PlayAMove
 * chooses between a lesson's hint, a waiting booster and the solver; PlayOn repeats it and buys
 * cards, and TryEverything adds lollipops. Mat and Rules throw outside a level, so moves have to
 * wait for the deal.
 */
#include "app/testing/scripted_player.h"

#include <fmt/core.h>

#include "base/text.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/testing/rest_check.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/session/level_session.h"
#include "contracts/testing/test_settings.h"
#include "contracts/tutorials/tutorial_service.h"
#include "devtools/solver/solver_ai.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/time.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "levels/data/level_data.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/sync/player_data_sync_service.h"
#include "session/core_scene_root.h"

namespace app {
namespace {

using board::CardMatLocation;
using devtools::PlayAction;
using rules::CardType;
using scenes::OSceneManager;

constexpr float longestLockSeconds = 15;
// How long the rules get to take a tap before MakeMove taps again.
constexpr int framesBetweenTaps = 12;
constexpr int purchasesInARound = 3;
// With three purchases in a round, PlayOn buys cards at most 15 * 3 = 45 times for TryEverything.
constexpr int mostRoundsOfPurchases = 15;
constexpr int mostMoves = 2000;

// No card is of no type, so callers may pass the top of an empty pile or an empty hold slot.
bool IsOfType(rules::CardRef card, CardType type) {
  return card && card->Type() == type;
}

// The solver is made anew for each question, so nothing is carried over from the move before. It
// runs with boosters disabled; UseBoosterInPlay deals with those before it is asked.
devtools::SolverSuggestion AskTheSolver(rules::DuvedodozSimulator& game) {
  devtools::LevelSolverStats stats;
  devtools::FairlyGoodSolverAI solver(true, 0, levels::BoosterBehaviour::Disabled, false);
  solver.Init(game, stats);
  return solver.GetSuggestion();
}

// Whether a button would take a tap on the card.
bool IsUnderAControl(const board::MatController& mat, rules::CardRef card) {
  // Without a view, or without a point where the cursor could reach the card, the answer is false.
  const engine::Ref<board::CardController> view = mat.TryGetCardController(card);
  const std::optional<engine::Vec2> point = view ? mat.Cursor().PointOn(*view) : std::nullopt;
  return point && engine::UiEvents::PressTargetAt(*point);
}

}  // namespace

// The order matters: the level has to be current before its data is fetched, and the change comes
// before the seed, so that a FixedSeed set by changeLevel is kept. Progress counts from 0, so
// level 31 is set as 30.
void ScriptedPlayer::Become(int32_t levelOrdinal, const Beginning& beginning) {
  Services::LevelProgression().SetCurrentLevel(levelOrdinal - 1);
  levels::LevelData& level = *Services::LevelProgression().LevelData();
  if (beginning.changeLevel) beginning.changeLevel(level);
  if (!level.FixedSeed) level.SetSeed(beginning.seed);
  Give(rules::ItemType::Coins, beginning.coins);
  for (const rules::InventoryItem& item : beginning.items) Give(item.Type, static_cast<uint32_t>(item.Amount));
}

// Features look at the level as they start, and the server lists settings and activities by the level that it was sent.
void ScriptedPlayer::LiveThroughAnEarlierDay(int32_t levelOrdinal, const Beginning& beginning) {
  // Only the date and the zone are passed on. The features and activities are left to the second
  // launch, which StartAtHome makes.
  Prepare({.date = beginning.date, .zone = beginning.zone});
  BeginLaunch();
  LeaveBoot([&] { Become(levelOrdinal, {.coins = beginning.coins}); });
  // Quitting sooner could leave the server with the old level, and the second launch would get its
  // lists by that.
  Await("the level to reach the server", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
  Quit();
}

// Launches twice if features or activities are asked for: once to bring the level to the server,
// and once for the story itself.
void ScriptedPlayer::StartAtHome(int32_t levelOrdinal, const Beginning& beginning) {
  if (!beginning.features.empty() || !beginning.activities.empty()) LiveThroughAnEarlierDay(levelOrdinal, beginning);
  Prepare(beginning);
  BeginLaunch();
  LeaveBoot([&] { Become(levelOrdinal, beginning); });
  // IsAtHome is also false while no scene is shown. Asked too early, it would have the home scene
  // loaded a second time.
  Await("the first scene", ShowsAScene);
  // The game leads a new player straight into level 1.
  if (!IsAtHome()) OSceneManager::LoadMetaAsync();
  WaitForHome();
}

// The home start gets no coins, items, seed or change of the level. JumpIntoLevel applies those
// from the full beginning, right before the level starts.
void ScriptedPlayer::StartInLevel(int32_t levelOrdinal, const Beginning& beginning) {
  StartAtHome(levelOrdinal,
              {beginning.features, beginning.activities, beginning.lessons, beginning.date, beginning.zone});
  JumpIntoLevel(levelOrdinal, beginning);
}

// Become comes first, since PlayNextLevel starts whatever level is current by then.
void ScriptedPlayer::JumpIntoLevel(int32_t levelOrdinal, const Beginning& beginning) {
  Become(levelOrdinal, beginning);
  const auto options = std::make_shared<levels::StartingGameOptions>();
  options->Boosters = beginning.boosters;
  options->Multiplier = beginning.multiplier;
  Services::LevelSession().PlayNextLevel(options);
  WaitForTheDeal();
}

bool ScriptedPlayer::IsIn(scenes::OstrelScene scene) {
  return ShowsAScene() && OSceneManager::GetCurrentScene() == scene;
}

void ScriptedPlayer::WaitForScene(scenes::OstrelScene scene) {
  AwaitOnScreen("for the scene " + base::TextOf(scene), [scene] { return IsIn(scene); });
}

bool ScriptedPlayer::IsInLevel() {
  return ShowsAScene() && Services::LevelSession().RunningLevel();
}

void ScriptedPlayer::WaitForHome() {
  // The scene can be the current one while loading is still in progress, so both are asked.
  Await("the home screen", [] { return IsAtHome() && !OSceneManager::IsLoadingSceneInProgress(); });
}

void ScriptedPlayer::WaitForTheDeal() {
  // IsInLevel guards the second call: there may be no running level yet to ask.
  Await("the deal", [] { return IsInLevel() && Services::LevelSession().RunningLevel()->IsGameRunning(); });
  WaitForRest();
}

void ScriptedPlayer::WaitForRest() {
  // What ends one show may begin the next a frame later.
  constexpr int calmFrames = 3;
  // One restless look sets the count back to 0: after rest, rest, movement, it takes three more
  // calm looks.
  int calm = 0;
  Await("the board to come to rest", [&calm] {
    calm = Mat().IsAtRest() ? calm + 1 : 0;
    return calm >= calmFrames;
  });
}

// True means that a tap was made, not that the rules took it. MakeMove finds that out.
bool ScriptedPlayer::TapCard(rules::CardRef card) {
  const engine::Ref<board::CardController> view = Mat().TryGetCardController(card);
  const std::optional<engine::Vec2> point = view ? Mat().Cursor().PointOn(*view) : std::nullopt;
  if (point) engine::Finger::Tap(*point);
  return point.has_value();
}

// Takes the first card found at the spot, and answers false if none lies there.
bool ScriptedPlayer::TapCardIn(CardMatLocation spot) {
  const auto view = Mat().FindFirstOrDefault([spot](const auto& card) { return card.MatLocation() == spot; });
  return view && TapCard(view->Card());
}

void ScriptedPlayer::MakeMove(std::string_view what, const std::function<void()>& tap) {
  // Taken before the first tap. If it is 7, the move is taken once the count is anything but 7, or
  // the level is won. Undos have to be in the count, because Undo waits on it too.
  const int movesBefore = Rules().ActionsCountIncludingUndo();
  const auto isTaken = [movesBefore] { return HasWon() || Rules().ActionsCountIncludingUndo() != movesBefore; };
  const float deadline = engine::Time::RealNow() + longestLockSeconds;
  do {
    // Looked at before a tap and not after it, so even a late tap gets its frames to work.
    if (engine::Time::RealNow() > deadline) {
      throw base::Error(fmt::format("Tried in vain to {}. {}", what, base::Join(board::CheckAtRest(Mat()), ". ")));
    }
    // The callback may decide not to tap, as in Draw and Hold; the loop then simply asks it again
    // some frames later.
    tap();
  } while (!RunUntil(isTaken, framesBetweenTaps * frameSeconds));
  // A hurried player goes on at once, and after the winning move there is no wait for the board
  // either.
  if (!isInAHurry && !HasWon()) WaitForRest();
}

void ScriptedPlayer::Clear(rules::CardPtr card) {
  MakeMove("clear " + rules::TextOf(card), [&] { TapCard(card); });
}

void ScriptedPlayer::Draw() {
  MakeMove("draw", [this] {
    // Looked up at each try, since the top card may have changed since the last one.
    const rules::CardPtr top = Rules().StockPile().TopCard();
    // One that a streak has won slides in from the meter.
    if (!Mat().StockPile().IsSliding() || !IsUnderAControl(Mat(), top)) TapCard(top);
  });
}

void ScriptedPlayer::Hold() {
  // A tap on a card that is still leaving the stock draws the next one.
  MakeMove("hold", [this] {
    const rules::CardPtr top = Rules().DiscardPile().TopCard();
    const engine::Ref<board::CardController> view = Mat().TryGetCardController(top);
    if (view && view->MatLocation() != CardMatLocation::StockPile) TapCard(top);
  });
}

void ScriptedPlayer::UnHold() {
  MakeMove("take the held card back", [this] { TapCard(Rules().HoldSlot().CurrentlyHeldCard()); });
}

void ScriptedPlayer::Undo() {
  MakeMove("undo", [] { Tap("UndoButton"); });
}

void ScriptedPlayer::PlayAWildcard() {
  MakeMove("play a wildcard", [this] { TapCardIn(CardMatLocation::WildcardSpot); });
}

void ScriptedPlayer::PlayALollipop() {
  MakeMove("play a lollipop", [this] { TapCardIn(CardMatLocation::LollipopSpot); });
}

void ScriptedPlayer::BuyMoreCards() {
  MakeMove("buy more cards", [] { Tap("BuyCardsButton"); });
}

// Sees to the boosters before the solver is asked. True means that a move was made; false leaves
// the turn to the solver, also when a wildcard already lies on the discard pile.
bool ScriptedPlayer::UseBoosterInPlay() {
  const rules::CardPtr top = Rules().DiscardPile().TopCard();
  if (IsOfType(top, CardType::LollipopCard)) {
    // The targets are listed once, and each try takes the next. With three cards on top, the
    // fourth tap goes to the lollipop itself, which also counts as a move and ends the loop.
    const rules::Cards targets = Rules().Tableau().GetCardsOnTop();
    size_t tried = 0;
    // A tap on itself puts it back.
    MakeMove("use the lollipop", [&] { TapCard(tried < targets.size() ? targets[tried++] : top); });
    return true;
  }
  if (IsOfType(top, CardType::WildCard) || !IsOfType(Rules().HoldSlot().CurrentlyHeldCard(), CardType::WildCard))
    return false;
  UnHold();
  return true;
}

// For a wildcard on the discard pile for which the solver names no card. One that was just played
// is undone; otherwise it goes into the hold slot and a new card is drawn over the pile.
bool ScriptedPlayer::SetWildcardAside() {
  if (Rules().LastActionIsPlayAWildcard()) {
    Undo();
    return true;
  }
  const rules::HoldSlot& slot = Rules().HoldSlot();
  // Checked before Hold, because the wildcard needs a free slot and the Draw after it needs a card
  // in the stock. Without either, the caller hears that there is no move.
  if (!slot.IsEmpty() || !slot.IsEnabled() || Rules().StockPile().IsEmpty()) return false;
  Hold();
  Draw();
  return true;
}

void ScriptedPlayer::ChooseFromTheMenu(std::string_view entry) {
  constexpr float unfoldingSeconds = 0.4f;
  // A lesson may begin to speak at any moment. It covers the menu, and what it asks for may fold the menu up again.
  const auto followsALesson = [this] { return !CanTap("Menu/More") && !CanTap("Menu/Settings") && FollowAHint(); };
  do {
    Run(unfoldingSeconds);
    while (followsALesson()) Run(unfoldingSeconds);
    // If the Settings entry can be tapped, the menu is open already, and a tap on More is left
    // out.
    if (!CanTap("Menu/Settings")) Tap("Menu/More");
    Run(unfoldingSeconds);
  } while (followsALesson());
  Tap(fmt::format("Menu/{}", entry));
}

// The order is the rule here: a hint comes before everything, then a lesson's lock, then a waiting
// booster, and the solver last. False makes PlayOn buy cards or stop.
bool ScriptedPlayer::PlayAMove() {
  if (HasWon()) return false;
  if (FollowAHint()) return true;
  // A lollipop on the discard pile skips this branch, and UseBoosterInPlay finds it a target.
  if (IsHeldByALesson() && !IsOfType(Rules().DiscardPile().TopCard(), CardType::LollipopCard)) {
    // It answers a move when the board has shown it.
    WaitForRest();
    if (HasWon() || FollowAHint()) return true;
    // Asked again after the rest, because the lock may have been lifted while the board was
    // moving.
    if (IsHeldByALesson()) return MakeAnOpenMove();
  }
  if (UseBoosterInPlay()) return true;
  const devtools::SolverSuggestion move = AskTheSolver(Rules());
  if (!move.Card && IsOfType(Rules().DiscardPile().TopCard(), CardType::WildCard)) return SetWildcardAside();
  switch (move.PlayAction) {
    case PlayAction::Clear:
      Clear(move.Card);
      return true;
    case PlayAction::HoldAndClear:
    case PlayAction::HoldAndClearUsingSecondOnDiscard:
      Hold();
      // The hold is a move of its own, so the answer is true even if the suggested card isn't on
      // the tableau and nothing is cleared.
      if (Rules().Tableau().Contains(move.Card)) Clear(move.Card);
      return true;
    case PlayAction::Draw:
      // The game keeps a held card from covering a wildcard.
      if (!move.IsHoldSlotEmpty && !IsOfType(Rules().DiscardPile().TopCard(), CardType::WildCard)) UnHold();
      // With an empty stock, taking the held card back is all that is done.
      if (!Rules().StockPile().IsEmpty()) Draw();
      return true;
    default:
      return false;
  }
}

bool ScriptedPlayer::PlayOn(int purchases) {
  for (int moves = 0; !HasWon(); ++moves) {
    // Purchases count as moves here too, so a level that never ends is caught either way.
    if (moves == mostMoves) throw base::Error("The level goes on for ever.");
    if (PlayAMove()) continue;
    // With purchases at 3, three are made and the fourth standstill answers false. With 0, the
    // first one does.
    if (purchases-- == 0 || !Rules().LevelData().IsBuyMoreCardsAllowed()) return false;
    BuyMoreCards();
  }
  return true;
}

bool ScriptedPlayer::TryEverything() {
  for (int round = 0; round < mostRoundsOfPurchases; ++round) {
    // Compared after the round: 12 cards before and 12 after call for a lollipop, while 12 before
    // and 9 after earn another round of purchases.
    const int cardsLeft = Rules().Tableau().Count();
    if (PlayOn(purchasesInARound)) return true;
    // More cards don't help against a blocker that nothing is left to open.
    if (Rules().Tableau().Count() != cardsLeft || !Rules().LevelData().IsLollipopAllowed()) continue;
    // Nothing is sold to one whose wildcard still waits.
    if (IsOfType(Rules().DiscardPile().TopCard(), CardType::WildCard)) Hold();
    // Only puts it into play. The next round's PlayOn aims it through UseBoosterInPlay.
    PlayALollipop();
  }
  return false;
}

void ScriptedPlayer::PlayToTheWin() {
  if (!TryEverything()) throw base::Error(fmt::format("Level {} could not be won.", LevelOrdinal()));
}

void ScriptedPlayer::CollectTheRewards() {
  Tap("CollectButton");
  WaitForHome();
}

void ScriptedPlayer::OpenThePlayPopup() {
  WaitForHome();
  // A lesson may go on after a long show, such as a task being built or the shop's wheel, and leave a popup open.
  constexpr int mostShows = 10;
  for (int shows = 0; shows < mostShows; ++shows) {
    FollowTheLesson();
    // The lesson has started the level itself, so there is no popup left to open. PlayTheNextLevel
    // asks the same before it taps the start button.
    if (IsLeavingHome()) return;
    if (CanTap("Play/PlayButton")) break;
    if (!Services::Tutorials().IsAnyTutorialRunning()) CloseThePopupOfALesson();
    // A prize may be about to come, and takes no tap while it opens.
    Run(0.5f);
  }
  Tap("Play/PlayButton");
  // The condition also acts: it closes an offer each time it is asked. A hint ends the wait too,
  // and the FollowTheLesson below takes it up.
  AwaitOnScreen("for the play popup", [] {
    if (CanTap("StartButton") || SeesAHint() || IsLeavingHome()) return true;
    // An offer may come first.
    if (!Services::Tutorials().IsAnyTutorialRunning()) CloseThePopupOfALesson();
    return false;
  });
  FollowTheLesson();
}

void ScriptedPlayer::PlayTheNextLevel() {
  OpenThePlayPopup();
  if (!IsLeavingHome()) Tap("StartButton");
  WaitForTheDeal();
}

void ScriptedPlayer::GiveUp() {
  ChooseFromTheMenu("EndGame");
  Tap("ContinueButton");
  WaitForHome();
}

void ScriptedPlayer::TryAgain() {
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  Tap("StartButton");
  // The old level still runs right after the tap, and WaitForTheDeal would take it for the new
  // one.
  Await("the level to be left", [] { return !IsInLevel(); });
  WaitForTheDeal();
}

// Looked up at each call, so it belongs to the scene that is current then. Fetch it again after a
// change of scene.
board::MatController& ScriptedPlayer::Mat() {
  const auto root = OSceneManager::GetCurrentSceneRoot().As<session::CoreSceneRoot>();
  if (!root) throw base::InvalidOperationError("The player is in no level.");
  return root->Mat();
}

int64_t ScriptedPlayer::Owned(rules::ItemType item) {
  return Services::Inventory().Item(item).RealBalance();
}

int64_t ScriptedPlayer::CoinsFor(int32_t thousandths) {
  return Services::Rewards().ResolveToDisplay({economy::RewardType::ScaledCoins, thousandths}).amount;
}

int32_t ScriptedPlayer::LevelOrdinal() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

// Read once from the test settings and kept for the whole process, which is why no running game is
// needed.
int32_t ScriptedPlayer::LastLevel() {
  static const int32_t last = contracts::TestSettings().GetSettings<levels::LevelProgressionSettings>().LevelsCount();
  return last;
}

// Sets the balance and doesn't add to it: whoever has 300 coins and is given 500 has 500. If the
// balance is right already, no transaction is made.
void ScriptedPlayer::Give(rules::ItemType item, uint32_t balance) {
  if (Owned(item) == balance) return;
  const rules::ItemTransactionContext context = economy::TransactionContext::CreateCheatsContext();
  Services::Inventory().Item(item).SetBalance(balance, &context);
}

}  // namespace app
