/*
 * Plays on as a person would: pays for levels, wins them, and in between follows habits, gives in
 * to whims and takes breaks. WinTheNextLevel leads from home through the play popup into the level
 * and out again. The longer waits go through GetOnUntil, which deals with hints and popups that
 * get in the way and counts each round in `answers`. StayAway uses that count to decide how
 * strictly the ledger must match after a break. Whims share one source of chance, so the order of
 * calls shapes a story.
 */
#include "app/testing/regular_player.h"

#include <fmt/core.h>

#include "app/testing/habit.h"
#include "app/testing/statement.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/time.h"
#include "engine/drawing/screen.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "kit/home/home_screen.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/coins/spending.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "scenes/scene_manager.h"
#include "ui/formatting/item_format.h"

namespace app {
namespace {

using rewards::OutOfCoinsPopupController;
using rules::ItemType;

constexpr int mostAttempts = 60;
constexpr int framesOfPatience = 180;
// Nobody answers in every frame, and looking is what a long story spends its time on.
constexpr int framesOfAGlance = 6;
const auto glanceAtTheClock = base::TimeSpan::FromMinutes(5);

// Where the ledger has dropped its oldest entries, the first that is left says what they came to.
std::map<ItemType, int64_t> SumsOfTheLedger() {
  const std::vector<Transaction> transactions = TransactionsAfter(0);
  // Numbers start at 1, so a first entry with another number means that older ones were dropped.
  const bool isWhole = transactions.empty() || transactions.front().number == 1;
  std::map<ItemType, int64_t> sums;
  for (const Transaction& entry : transactions) {
    // If the first entry left has a balance of 700 after a change of 200, the item opens at 500,
    // and adding the change gives 700 again. Later entries of that item find it in the map, and
    // their opening is ignored.
    const int64_t opening = isWhole ? 0 : entry.balance - entry.change;
    sums.try_emplace(entry.item, opening).first->second += entry.change;
  }
  return sums;
}

struct Progress {
  static Progress Now() {
    const auto* rounds = Services::CurrentLevelProgression().Progression(levels::LevelProgressionType::EndOfContent);
    return {Services::LevelProgression().LevelOrdinal(), rounds ? rounds->LevelIndex() : 0};
  }

  // The rounds begin anew with each pass through their list, and with each week.
  void ExpectStepsSince(int steps) const {
    // Level and round are compared as a sum, so a step may fall on either: from level 5 to 6 is
    // one step, as is round 3 to 4. Past the last level a restarted round also passes if it is no
    // higher than the steps taken, such as 0 after one win.
    const Progress now = Now();
    const bool isPastTheLastLevel = Services::LevelProgression().HasReachedEndOfContent();
    if (isPastTheLastLevel && now.level == level && now.round <= steps) return;
    EXPECT_EQ(now.level + now.round, level + round + steps);
  }

  int32_t level = 0;
  int32_t round = 0;
};

bool HasPopups() {
  return ui::PopupManager::Instance().HasActivePopups();
}

bool IsThePlayPopupInFront() {
  const auto newest = ui::PopupManager::Instance().BottomMostPopupRoot();
  return newest && newest->Get<rewards::PlayPopupController>();
}

bool AreTheControlsFree() {
  return ScreenReader::CanTap("Play/PlayButton") && ScreenReader::CanTap("SettingsButton") &&
         !ScriptedPlayer::SeesAHint();
}

bool CloseAPopup() {
  // Stops at the first button that could be tapped, so one call closes one popup at most.
  return ScreenReader::TapIfThere("CloseButton") || ScreenReader::TapIfThere("DoneButton") ||
         ScreenReader::TapIfThere("GenericButtonPopup/ActionButton");
}

void TapAwayRewards() {
  if (ScreenReader::SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
}

void LookAwayFor(base::TimeSpan span) {
  engine::App::SetFocus(false);
  // A frame runs on either side of the jump in time, so that the game notices both the loss and
  // the return of focus.
  RunningGame::Step();
  base::Clock::Advance(span);
  engine::App::SetFocus(true);
  RunningGame::Step();
}

}  // namespace

void RegularPlayer::WinTheNextLevel() {
  const int32_t level = LevelOrdinal();
  const Progress before = Progress::Now();
  SCOPED_TRACE(fmt::format("Level {}", level));
  // Each pass ends in a win, a lost level or a break. A lost level is left before the next pass,
  // which may then start at home or still in a level.
  for (int attempt = 0;; ++attempt) {
    if (attempt == mostAttempts) throw base::Error(fmt::format("Level {} could not be won.", level));
    // At each of these steps a lesson may lead into the level.
    if (IsAtHome()) PotterAboutAtHome();
    if (IsAtHome()) PressPlay();
    if (IsAtHome()) {
      ChooseBoosters();
      // The break has led away from the play popup, so the way in starts over, and this pass
      // counts as an attempt.
      if (PerhapsTakeABreak("in the play popup", 40)) continue;
      PayTheEntry();
    }
    if (MakeAnAttempt()) break;
    if (IsInLevel()) LeaveALostLevel();
  }
  LeaveAWonLevel();
  before.ExpectStepsSince(1);
}

void RegularPlayer::TakeABreak(Break how, bool comesBackOffline) {
  StayAway(temper.lengthOfABreak, how, comesBackOffline);
}

void RegularPlayer::StayAway(base::TimeSpan span, Break how, bool comesBackOffline) {
  // These are taken before anything is shut down, to be compared once the player is back.
  const Progress progress = Progress::Now();
  const int answersBefore = answers;
  const int64_t spentBefore = spentInAnswers;
  const std::map<ItemType, int64_t> belongings = SumsOfTheLedger();
  isOnTheWay = isOnTheWay && how == Break::RestartInPlace;
  if (how == Break::RestartInPlace) {
    RestartInPlace();
  } else if (how == Break::LookAway) {
    LookAwayFor(span);
  } else {
    how == Break::Quit ? Quit() : Kill();
    isOffline = comesBackOffline;
    // The time passes while the game is not running, so the launch meets the whole gap at once.
    PassTime(span);
    Launch(isOffline ? std::vector<std::string>{"-simulateOffline"} : std::vector<std::string>{});
  }
  progress.ExpectStepsSince(0);
  // At the first level no free home screen is awaited, and the ledger is not compared.
  if (LevelOrdinal() == 1) return WaitForTheDeal();
  WaitUntilHomeIsFree();
  // If something may have paid meanwhile, coins may only have grown, apart from what answers
  // spent: with 1,000 before and 200 spent, at least 800 must be left. Otherwise every sum must be
  // the same.
  if (MayFeaturesHavePaid(answersBefore)) {
    EXPECT_GE(Coins() + spentInAnswers - spentBefore, belongings.at(ItemType::Coins));
  } else {
    EXPECT_EQ(SumsOfTheLedger(), belongings);
  }
  ExpectTheBooksToBeRight();
}

void RegularPlayer::LookInOnAWrongDate(double daysOff) {
  // The second jump takes back the first, so the date ends up right again, but for the time that
  // was played.
  for (const double days : {daysOff, -daysOff}) {
    PassTime(base::TimeSpan::FromDays(days));
    Run(0.5f);
    WaitUntilHomeIsFree();
  }
}

void RegularPlayer::WaitUntilHomeIsFree() {
  // What the home screen has queued comes a little after its controls.
  constexpr int calmFrames = 4 * framesOfAGlance + 1;
  int calm = 0;
  bool hasBeenHome = false;
  GetOnUntil("for the home screen's controls", [&] {
    hasBeenHome = hasBeenHome || IsAtHome();
    // A level ends the wait only after home has been seen, since the call may begin before the
    // level has been left.
    if (hasBeenHome && IsInLevel()) return true;
    const bool isAtRest = IsAtHome() && !scenes::OSceneManager::IsLoadingSceneInProgress() && !HasPopups();
    const bool looksClosely = calm % framesOfAGlance == 0;
    calm = isAtRest && (!looksClosely || AreTheControlsFree()) ? calm + 1 : 0;
    // A lesson pauses between its steps, or waits for the play popup.
    return calm >= calmFrames && (calm > framesOfPatience || !Services::Tutorials().IsAnyTutorialRunning());
  });
  IsInLevel() ? WaitForTheDeal() : LookAround();
}

void RegularPlayer::GetOnUntil(const std::string& what, const std::function<bool()>& condition) {
  // A fortnight away leaves a long row of popups, and each may take its time.
  constexpr int mostAnswers = 2000;
  // Answers given in nested waits raise the same count, so they use up this limit too.
  for (const int answersBefore = answers; answers - answersBefore < mostAnswers; ++answers) {
    // Tells the two ends of the wait apart: the condition holds, or something was answered and the
    // wait must begin again.
    bool isThere = false;
    int frames = 0;
    int framesWithAPopup = 0;
    AwaitOnScreen(what, [&] {
      isThere = condition();
      if (isThere || !ShowsAScene()) return isThere;
      framesWithAPopup = HasPopups() ? framesWithAPopup + 1 : 0;
      // The condition is checked each time, but answers are sought only on the first check and
      // every sixth after it. A popup that has stood for more than 180 checks is closed.
      if (frames++ % framesOfAGlance != 0) return false;
      return AnswerWhatIsShown() || (framesWithAPopup > framesOfPatience && CloseAPopup());
    });
    if (isThere) return;
    Step();
  }
  throw base::Error(fmt::format("Answered for ever while waiting {}.", what));
}

bool RegularPlayer::AnswerWhatIsShown() {
  LookAround();
  // This tap does not count as an answer; hints and habits still get their turn. The first habit
  // that answers keeps the later ones from being asked.
  TapAwayRewards();
  if (FollowAHint()) return true;
  return std::ranges::any_of(Habit::All(),
                             [this](const Habit* habit) { return habit->ways.answer && habit->ways.answer(*this); });
}

bool RegularPlayer::MayFeaturesHavePaid(int answersBefore) const {
  return answers != answersBefore || !Prepared().features.empty() || !Prepared().lessons.empty();
}

void RegularPlayer::TapPlay() {
  if (!HasPopups() && !IsLeavingHome() && !SeesAHint()) TapIfThere("Play/PlayButton");
}

// A popup may come between the press and the play popup, and swallow the press.
void RegularPlayer::PressPlay() {
  // A lesson may speak up a moment after the popup.
  constexpr int framesOfABeat = 40;
  int framesInFront = 0;
  GetOnUntil("for the play popup", [&framesInFront] {
    // Repeating this at each check makes up for a swallowed press. It does nothing while a popup
    // or a hint is there or home is being left.
    TapPlay();
    const bool isInFront = IsThePlayPopupInFront() && CanTap("StartButton") && !SeesAHint();
    framesInFront = isInFront ? framesInFront + 1 : 0;
    return IsInLevel() || framesInFront > framesOfABeat;
  });
  if (IsInLevel()) WaitForTheDeal();
}

void RegularPlayer::PayTheEntry() {
  // Must be noted before paying, since it decides which scene has to be left: the level on a
  // retry, home otherwise.
  const bool isRetry = IsInLevel();
  GetOnUntil("for the level to open", [&] {
    if (isRetry ? !IsInLevel() : !IsAtHome()) return true;
    TapAndNote("CollectGift", "takes the gift");
    if (SeesPopup<OutOfCoinsPopupController>()) {
      // Habits and hints come first; the free coins are the way out when none of them helps.
      if (!AnswerWhatIsShown()) CollectFreeCoins();
    } else if (IsThePlayPopupInFront()) {
      TapIfThere("StartButton");
    } else {
      // The play popup may have made way for that of the empty purse.
      TapPlay();
    }
    return false;
  });
  // An event that has ended meanwhile closes the popup, and from a retry that leads home.
  Await("the next scene", [isRetry] { return IsInLevel() || (isRetry && IsAtHome()); });
  if (IsAtHome()) return WaitUntilHomeIsFree();
  WaitForTheDeal();
}

void RegularPlayer::ExpectTheBooksToBeRight() {
  const std::map<ItemType, int64_t> sums = SumsOfTheLedger();
  ASSERT_TRUE(sums.contains(ItemType::Coins));
  for (const auto& entry : sums) {
    SCOPED_TRACE(base::TextOf(entry.first));
    const rules::IInventoryItem& item = Services::Inventory().Item(entry.first);
    // The shown balance may lag behind the real one while coins fly, so it gets five seconds to
    // catch up.
    RunUntil([&item] { return item.VisualizedBalance() == item.RealBalance(); }, 5);
    EXPECT_EQ(item.RealBalance(), entry.second);
    EXPECT_EQ(item.VisualizedBalance(), entry.second);
  }
  WaitToSee(ui::Format(ItemType::Coins, Coins()));
}

bool RegularPlayer::FeelsLike(std::string_view what, int onceIn) {
  // Each call takes a number from the shared source, even when the answer is no, so an added or
  // moved call changes the whims after it. The diary counts only those that came true.
  if (whims.Next(onceIn) != 0) return false;
  ++diary[std::string(what)];
  return true;
}

bool RegularPlayer::IsGripped() {
  const auto grips = [](const Habit* habit) { return habit->ways.isGripped && habit->ways.isGripped(); };
  return std::ranges::any_of(Habit::All(), grips);
}

bool RegularPlayer::PerhapsTap(std::string_view control, std::string_view what, int onceIn) {
  // The control is checked first, so that no whim is spent or noted for something out of reach.
  return CanTap(control) && FeelsLike(what, onceIn) && TapIfThere(control);
}

bool RegularPlayer::TapAndNote(std::string_view control, std::string_view what) {
  if (!TapIfThere(control)) return false;
  ++diary[std::string(what)];
  return true;
}

bool RegularPlayer::IsFollowingAWhim() const {
  // A different home screen means that the visit in which the whim began is over. Away from home
  // it still holds.
  return visit && (!IsAtHome() || *visit == kit::HomeScreen::Current());
}

void RegularPlayer::FollowTheHabits() {
  for (const Habit* habit : Habit::All()) {
    if (!IsAtHome()) break;
    if (!habit->ways.atHome) continue;
    const int64_t frame = engine::Time::Frame();
    visit = kit::HomeScreen::Current();
    habit->ways.atHome(*this);
    // A habit that ran no frame and left no popup has changed nothing on the screen, so the long
    // wait is spared.
    if (engine::Time::Frame() != frame || HasPopups()) WaitUntilHomeIsFree();
  }
  visit.reset();
}

void RegularPlayer::PotterAboutAtHome() {
  WaitUntilHomeIsFree();
  if (IsGripped()) return;
  FollowTheHabits();
  // A lesson that waits for the play popup would not let it be closed.
  if (!IsAtHome() || Services::Tutorials().IsAnyTutorialRunning()) return;
  OpenTheChest();
  EmptyTheJar();
  if (FeelsLike("changes a setting at home", 12)) {
    Tap("SettingsButton");
    ChangeASetting();
  }
  if (FeelsLike("closes the play popup", 12)) {
    PressPlay();
    if (IsAtHome()) Tap("CloseButton");
    WaitUntilHomeIsFree();
  }
}

void RegularPlayer::OpenTheChest() {
  if (!CanTap("Chest") || !Services::PeriodicReward().IsReady() || !FeelsLike("opens the chest", 2)) return;
  // Read before the tap, which pays out the chest and may put another reward in its place.
  const int64_t expected = Coins() + Services::PeriodicReward().Reward().Amount();
  Tap("Chest");
  EXPECT_EQ(Coins(), expected);
}

// It isn't worth their while before it pays for a level.
void RegularPlayer::EmptyTheJar() {
  const rewards::ICoinRefillService& jar = Services::CoinRefillService();
  if (!jar.Unlocked() || !rewards::RewardReady() || !CanTap("CoinRefillWidget/Button")) return;
  if (!FeelsLike("empties the coin jar", 2)) return;
  const int64_t before = Coins();
  Tap("CoinRefillWidget/Button");
  Await("the jar's coins", [before] { return Coins() > before; });
  WaitUntilHomeIsFree();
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
    // With a thrift of 2 this is once in 12 for each booster that is unlocked, allowed and
    // affordable.
    if (FeelsLike("takes a booster", 6 * temper.thrift)) Tap(plate);
    // Two of them and the entry may be too much for the purse.
    if (!IsThePlayPopupInFront()) return;
  }
  for (const Habit* habit : Habit::All()) {
    if (habit->ways.inThePlayPopup) habit->ways.inThePlayPopup(*this);
  }
}

// They buy nothing, so the shop that the popup offers is of no use to them.
void RegularPlayer::CollectFreeCoins() {
  if (!CanTap("OutOfCoins/CloseButton")) return;
  if (!rewards::RewardReady()) ++diary["waits for free coins"];
  // Time moves in steps of five minutes: a wait of 12 minutes takes three steps and is noted as
  // 15.
  while (!rewards::RewardReady()) {
    waitedForCoins += glanceAtTheClock;
    PassTime(glanceAtTheClock);
  }
  Tap("CollectCoins");
  AwaitOnScreen("for the free coins to land", [] { return !SeesPopup<OutOfCoinsPopupController>(); });
}

bool RegularPlayer::PerhapsTakeABreak(std::string_view when, int onceIn) {
  if (IsGripped()) return false;
  if (!FeelsLike(fmt::format("takes a break {}", when), onceIn * temper.steadiness)) return false;
  const auto how = static_cast<Break>(whims.Next(3));
  // The second whim is not drawn for a restart in place. StayAway heeds the offline flag only
  // where the game is launched again after Quit or Kill.
  TakeABreak(how, how != Break::RestartInPlace && FeelsLike("comes back offline", 3));
  return true;
}

}  // namespace app
