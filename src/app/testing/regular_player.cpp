#include "app/testing/regular_player.h"

#include <fmt/core.h>

#include <sstream>

#include "app/testing/habit.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rules/cards/wildcard.h"
#include "scenes/scene_manager.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/formatting/item_format.h"

namespace app {
namespace {

using rewards::OutOfCoinsPopupController;
using rules::ItemType;

constexpr int mostAttempts = 60;
constexpr int mostMoves = 2000;
constexpr int mostPurchases = 3;
constexpr double hoursOfABreak = 7;
constexpr int framesOfPatience = 180;

std::map<ItemType, int64_t> SumsOfTheJournal() {
  std::map<ItemType, int64_t> sums;
  std::istringstream journal(sdk::Control().Command("inventory.journal"));
  int32_t item = 0;
  int64_t change = 0;
  for (std::string rest; journal >> item >> change && std::getline(journal, rest);) {
    sums[static_cast<ItemType>(item)] += change;
  }
  return sums;
}

bool HasPopups() {
  return ui::PopupManager::Instance().HasActivePopups();
}

// The first levels have no way out in their menu.
bool MayLeave() {
  return ScriptedPlayer::LevelOrdinal() > 2 || !Services::Tutorials().IsAnyTutorialRunning();
}

bool IsBeingTaught() {
  return ScriptedPlayer::SeesAHint() || ScriptedPlayer::IsHeldByALesson();
}

bool CloseAPopup() {
  return ScreenReader::TapIfThere("CloseButton");
}

void TapAwayRewards() {
  if (ScreenReader::SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
}

}  // namespace

void RegularPlayer::WinTheNextLevel() {
  const int32_t level = LevelOrdinal();
  SCOPED_TRACE(fmt::format("Level {}", level));
  for (int attempt = 0; LevelOrdinal() == level; ++attempt) {
    if (attempt == mostAttempts) throw base::Error(fmt::format("Level {} could not be won.", level));
    // At each of these steps a lesson may lead into the level.
    if (IsAtHome()) PotterAboutAtHome();
    if (IsAtHome()) {
      Tap("Play/PlayButton");
      GetOnUntil("for the play popup", [] { return (CanTap("StartButton") && !SeesAHint()) || IsLeavingHome(); });
      if (IsLeavingHome()) WaitForTheDeal();
    }
    if (IsAtHome()) {
      ChooseBoosters();
      if (PerhapsTakeABreak("in the play popup", 40)) continue;
      PayTheEntry();
    }
    if (MakeAnAttempt()) {
      LeaveAWonLevel();
    } else if (IsInLevel()) {
      LeaveALostLevel();
    }
  }
  EXPECT_EQ(LevelOrdinal(), level + 1);
}

void RegularPlayer::TakeABreak(Break how, bool comesBackOffline) {
  const int32_t level = LevelOrdinal();
  const int answersBefore = answers;
  const std::map<ItemType, int64_t> belongings = SumsOfTheJournal();
  if (how == Break::RestartInPlace) {
    RestartInPlace();
  } else {
    how == Break::Quit ? Quit() : Kill();
    isOffline = comesBackOffline;
    PassTime(base::TimeSpan::FromHours(hoursOfABreak));
    Launch(isOffline ? std::vector<std::string>{"-simulateOffline"} : std::vector<std::string>{});
  }
  EXPECT_EQ(LevelOrdinal(), level);
  if (level == 1) return WaitForTheDeal();
  WaitUntilHomeIsFree();
  if (MayFeaturesHavePaid(answersBefore)) {
    EXPECT_GE(Coins(), belongings.at(ItemType::Coins));
  } else {
    EXPECT_EQ(SumsOfTheJournal(), belongings);
  }
  ExpectTheBooksToBeRight();
}

void RegularPlayer::WaitUntilHomeIsFree() {
  // What the home screen has queued comes a little after its controls.
  constexpr int calmFrames = 20;
  int calm = 0;
  bool hasBeenHome = false;
  GetOnUntil("for the home screen's controls", [&] {
    hasBeenHome = hasBeenHome || IsAtHome();
    if (hasBeenHome && IsInLevel()) return true;
    const bool isAtRest = IsAtHome() && !scenes::OSceneManager::IsLoadingSceneInProgress() && !HasPopups();
    calm = isAtRest && !SeesAHint() && CanTap("Play/PlayButton") && CanTap("SettingsButton") ? calm + 1 : 0;
    // A lesson pauses between its steps, or waits for the play popup.
    return calm >= calmFrames && (calm >= framesOfPatience || !Services::Tutorials().IsAnyTutorialRunning());
  });
  if (IsInLevel()) WaitForTheDeal();
}

void RegularPlayer::GetOnUntil(const std::string& what, const std::function<bool()>& condition) {
  // A fortnight away leaves a long row of popups, and each may take its time.
  constexpr int mostAnswers = 2000;
  for (const int answersBefore = answers; answers - answersBefore < mostAnswers; ++answers) {
    bool isThere = false;
    int framesWithAPopup = 0;
    AwaitOnScreen(what, [&] {
      isThere = condition();
      if (isThere || !ShowsAScene()) return isThere;
      TapAwayRewards();
      framesWithAPopup = HasPopups() ? framesWithAPopup + 1 : 0;
      return FollowAHint() || AnswerAFeature() || (framesWithAPopup > framesOfPatience && CloseAPopup());
    });
    if (isThere) return;
    Step();
  }
  throw base::Error(fmt::format("Answered for ever while waiting {}.", what));
}

bool RegularPlayer::AnswerAFeature() {
  return std::ranges::any_of(Habit::All(),
                             [this](const Habit* habit) { return habit->ways.answer && habit->ways.answer(*this); });
}

bool RegularPlayer::MayFeaturesHavePaid(int answersBefore) const {
  return answers != answersBefore || !Prepared().features.empty() || !Prepared().lessons.empty();
}

void RegularPlayer::PayTheEntry() {
  const bool isRetry = IsInLevel();
  Tap("StartButton");
  AwaitOnScreen("for the level to open", [&] {
    if (TapIfThere("CollectGift")) ++diary["takes the gift"];
    if (CanTap("Later") || CanTap("CollectCoins")) {
      CollectFreeCoins();
      Tap("StartButton");
    }
    return isRetry ? !IsInLevel() : !IsAtHome();
  });
  WaitForTheDeal();
}

void RegularPlayer::ExpectTheBooksToBeRight() {
  const std::map<ItemType, int64_t> sums = SumsOfTheJournal();
  ASSERT_TRUE(sums.contains(ItemType::Coins));
  for (const auto& entry : sums) {
    SCOPED_TRACE(base::TextOf(entry.first));
    const rules::IInventoryItem& item = Services::Inventory().Item(entry.first);
    RunUntil([&item] { return item.VisualizedBalance() == item.RealBalance(); }, 5);
    EXPECT_EQ(item.RealBalance(), entry.second);
    EXPECT_EQ(item.VisualizedBalance(), entry.second);
  }
  WaitToSee(ui::Format(ItemType::Coins, Coins()));
}

bool RegularPlayer::FeelsLike(std::string_view what, int onceIn) {
  if (whims.Next(onceIn) != 0) return false;
  ++diary[std::string(what)];
  return true;
}

void RegularPlayer::PotterAboutAtHome() {
  for (const Habit* habit : Habit::All()) {
    if (!habit->ways.atHome) continue;
    WaitUntilHomeIsFree();
    if (!IsAtHome()) return;
    habit->ways.atHome(*this);
  }
  WaitUntilHomeIsFree();
  // A lesson that waits for the play popup would not let it be closed.
  if (!IsAtHome() || Services::Tutorials().IsAnyTutorialRunning()) return;
  if (CanTap("Chest") && Services::PeriodicReward().IsReady() && FeelsLike("opens the chest", 2)) {
    const int64_t expected = Coins() + Services::PeriodicReward().Reward().Amount();
    Tap("Chest");
    EXPECT_EQ(Coins(), expected);
  }
  if (FeelsLike("changes a setting at home", 12)) {
    Tap("SettingsButton");
    ChangeASetting();
  }
  if (FeelsLike("closes the play popup", 12)) {
    OpenThePlayPopup();
    Tap("CloseButton");
    WaitUntilHomeIsFree();
  }
}

void RegularPlayer::ChangeASetting() {
  Tap(whims.Next(2) == 0 ? "MusicToggle" : "SoundFxToggle");
  Tap("Done");
  WaitForNoPopup();
}

void RegularPlayer::ChooseBoosters() {
  const std::pair<ItemType, const char*> offers[] = {{ItemType::ColorBombPreGameBooster, "ColorBombBooster/Plate"},
                                                     {ItemType::UfoPreGameBooster, "UfoBooster/Plate"},
                                                     {ItemType::Plus2PreGameBooster, "Plus2Booster/Plate"}};
  const rewards::BoosterService& boosters = Services::BoosterService();
  for (const auto& [item, plate] : offers) {
    if (!boosters.IsUnlocked(item) || !boosters.IsAllowed(item) || !CanAfford(boosters.GetCost(item))) continue;
    if (FeelsLike("takes a booster", 6)) Tap(plate);
  }
  for (const Habit* habit : Habit::All()) {
    if (habit->ways.inThePlayPopup) habit->ways.inThePlayPopup(*this);
  }
}

void RegularPlayer::CollectFreeCoins() {
  if (!Services::PeriodicReward().IsReady()) {
    ++diary["waits for free coins"];
    PassTime(Services::PeriodicReward().RemainingTime());
  }
  Tap("CollectCoins");
  AwaitOnScreen("for the free coins to land", [] { return !SeesPopup<OutOfCoinsPopupController>(); });
}

bool RegularPlayer::MakeAnAttempt() {
  isInAHurry = whims.Next(2) == 0;
  const bool isFree = !Services::Tutorials().IsScriptedTutorialRunning();
  if (isFree && Rules().LevelData().IsWildcardAllowed() && FeelsLike("squanders the purse", 15)) SquanderThePurse();
  int purchases = 0;
  for (int moves = 0; !HasWon(); ++moves) {
    if (moves == mostMoves) throw base::Error("The level goes on for ever.");
    if (!PlayAMove() && (purchases++ == mostPurchases || !BuyAWayOn())) return false;
    if (HasWon()) break;
    for (const Habit* habit : Habit::All()) {
      if (habit->ways.afterAMove) habit->ways.afterAMove(*this);
    }
    if (PerhapsTakeABreak("in a level", 600)) return false;
    if (IsBeingTaught()) continue;
    if (MayLeave() && FeelsLike("loses heart", 130)) return false;
    FollowAWhim();
  }
  return true;
}

void RegularPlayer::FollowAWhim() {
  rules::DuvedodozSimulator& game = Rules();
  const bool mayUndo =
      game.LevelData().IsUndoAllowed() && game.UndoModel().Count() > 0 && CanAfford(game.UndoCost().Currency());
  if (mayUndo && FeelsLike("undoes a move", 80)) Undo();
  if (FeelsLike("changes a setting in a level", 500)) {
    WaitForRest();
    ChooseFromTheMenu("Settings");
    ChangeASetting();
  }
  if (MayLeave() && FeelsLike("thinks better of giving up", 500)) {
    WaitForRest();
    ChooseFromTheMenu("EndGame");
    Tap("BackButton");
    WaitForNoPopup();
  }
}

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
  if (!Rules().LevelData().IsUndoAllowed()) return;
  for (Draw(); CanAfford(Rules().UndoCost().Currency()); Draw()) Undo();
  Tap("UndoButton");
  Run(1);
  if (TapIfThere("CollectGift")) ++diary["takes the gift"];
  TapIfThere("CollectCoins");
  WaitForNoPopup();
  WaitForRest();
}

void RegularPlayer::LeaveALostLevel() {
  // After a break, a new player stands in level 1 again.
  if (LevelOrdinal() == 1) return;
  // A move that is still being shown would fold the menu up again.
  WaitForRest();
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
  const int64_t before = Services::Inventory().GetCoins().VisualizedBalance();
  WaitForPopup<rewards::LevelWinPopupController>();
  const int64_t after = Coins();
  EXPECT_GT(after, before);
  if (PerhapsTakeABreak("in the win popup", 25)) return;
  Tap("CollectButton");
  Step(whims.Next(90));
  if (PerhapsTakeABreak("while the rewards fly", 25)) return;
  WaitUntilHomeIsFree();
  if (MayFeaturesHavePaid(answersBefore)) {
    EXPECT_GE(Coins(), after);
  } else {
    EXPECT_EQ(Coins(), after);
  }
  ExpectTheBooksToBeRight();
  PerhapsTakeABreak("at home", 8);
}

bool RegularPlayer::PerhapsTakeABreak(std::string_view when, int onceIn) {
  if (!FeelsLike(fmt::format("takes a break {}", when), onceIn)) return false;
  const auto how = static_cast<Break>(whims.Next(3));
  TakeABreak(how, how != Break::RestartInPlace && FeelsLike("comes back offline", 3));
  return true;
}

}  // namespace app
