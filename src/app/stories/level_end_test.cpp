/*
 * Plays levels through to a win, a quit, a retry or a closed window, and checks in which order the
 * events come and what the player is paid. The fixture's Watch() listens on the event bus and
 * writes a word into one shared list for each event it notes, so a single comparison covers order,
 * omissions and repeats. Calls to Watch() come after the set-up, which keeps the opening start out
 * of that list. Later tests plug in features that add rewards or throw, and a derived fixture
 * covers levels that cannot be started at all.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/home/home_events.h"
#include "contracts/rewards/play_events.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "contracts/session/level_session.h"
#include "economy/inventory/cache_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/testing/finger.h"
#include "framework/disposables.h"
#include "hud/menu/settings_popup.h"
#include "levels/data/level_data.h"
#include "levels/progression/level_progression_settings.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "sdk/control.h"
#include "session/level_feature.h"
#include "telemetry/tracking_rows.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using namespace session;
using economy::RewardType;
using rules::ItemType;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr char firstLesson[] = "Tap a card that is one";
constexpr char hammerLesson[] = "Three lollipop hammers";

class LevelEnd : public Story {
 protected:
  // The noted words and the stored event data come from separate listeners on the same events.
  // Whatever is published before this call leaves no trace, so where a test calls it decides what
  // its expected list begins with.
  void Watch() {
    Note<levels::LevelProgressionUpdatedEvent>("progress");
    Note<GameEndTrackingEvent>("tracking");
    Note<GameEndEvent>("end");
    Note<RewardFlowStartedEvent>("rewards shown");
    Note<GameStartEvent>("start");
    framework::IEventBus& bus = Services::EventBus();
    watching += bus.Listen<GameEndTrackingEvent>([this](const auto& event) { tracked = event.Data; });
    watching += bus.Listen<GameEndEvent>([this](const auto& event) { ended = event.Data; });
    watching += bus.Listen<economy::InventoryItemUpdatedEvent>([this](const auto& change) {
      // Only gains that carry tracking data are listed, under the item type's own text such as
      // "Coins". Spending has a negative Delta and stays out, as do updates without that data.
      if (change.TrackingData && change.Delta > 0) happened.push_back(base::TextOf(change.ItemType));
    });
  }

  template <class Event>
  void Note(std::string what) {
    // The word is captured by value because the handler outlives this call.
    watching += Services::EventBus().Listen<Event>([this, what] { happened.push_back(what); });
  }

  // Returns right after the window is asked to close, without waiting for a popup, so callers can
  // check what happens at that very moment.
  void CloseTheWindowDuringTheFirstLesson() {
    Prepare({.lessons = {all}});
    Launch();
    WaitForTheDeal();
    WaitToSee(firstLesson);
    engine::App::CloseWindow();
  }

  void WaitForTheEnd() {
    // Needs Watch() to have been called, since only its listener sets `ended`. Nothing resets the
    // pointer, so later waits in the same test are already fulfilled.
    Await("the end of the level", [this] { return ended != nullptr; });
  }

  template <class Event>
  static void Ask() {
    Services::EventBus().Publish(Event{});
  }

  static bool IsCelebrating() { return SeesPopup<rewards::LevelWinPopupController>(); }
  // Coins found in the running level and still held in the cache, apart from the balance that
  // Coins() reads. Giving up or retrying moves them to the balance.
  static int64_t Purse() { return Services::Cache().GetCache(rules::CurrencyType::Coins).Amount(); }

  std::vector<std::string> happened;
  // Both pointers stay null until their event arrives. They are kept apart so that a test can
  // check that the two events share one object.
  std::shared_ptr<EndGameData> tracked;
  std::shared_ptr<EndGameData> ended;
  // Declared after the members its handlers write to, and so destroyed before them.
  framework::CompositeDisposable watching;
};

TEST_F(LevelEnd, AWinIsBookedWithTheLastCardAndCelebratedASecondLater) {
  StartInLevel(3, {.multiplier = 2});
  Watch();
  const int64_t coins = Coins();
  // The multiplier raises the stake as well: with a start cost of 1000 and a multiplier of 2 it is
  // 2000.
  const auto stake = static_cast<double>(2 * Settings::Economy().GetGameStartCost().Amount());
  ASSERT_TRUE(PlayOn());
  // Time and purse are read straight after the winning move, before the celebration can change
  // either.
  const float wonAt = engine::Time::Now();
  const int64_t purse = Purse();

  EXPECT_THAT(happened, ElementsAre("progress", "tracking", "end", "Coins", "Lightning"));
  // Compares the pointers, not the contents: both events must hand out the same object.
  ASSERT_EQ(tracked, ended);
  EXPECT_EQ(ended->Reason, FinishedGameReasonType::Win);
  EXPECT_EQ(ended->LevelOrdinal, 3);
  // The balance already holds the winnings here, before any celebration is on screen.
  EXPECT_EQ(Coins(), coins + ended->LevelWonCoins());
  // What the level itself paid, as a fraction of the stake. Won coins of 2600 with 400 from the
  // purse and 200 from the stockpile leave 2000, which is a share of 1.0 on a stake of 2000.
  const double share = static_cast<double>(ended->LevelWonCoins() - purse - ended->CoinsEarnedFromStockpile) / stake;
  EXPECT_GE(share, Settings::Economy().levelWonCoinsRewardFactorLow - 0.01);
  EXPECT_LE(share, Settings::Economy().levelWonCoinsRewardFactorHigh);

  Await("the celebration", [] { return IsCelebrating(); });
  EXPECT_NEAR(engine::Time::Now() - wonAt, 1, 0.1);
  CollectTheRewards();
  EXPECT_THAT(happened, ElementsAre("progress", "tracking", "end", "Coins", "Lightning", "rewards shown"));
}

TEST_F(LevelEnd, AWonLevelCanNeitherBeGivenUpNorWonAgain) {
  StartInLevel(3);
  Watch();
  ASSERT_TRUE(PlayOn());
  // The first pass asks before waiting for the end, the second after it. A request that got
  // through would add a second "tracking" and "end" to the list.
  for (int moment = 0; moment < 2; ++moment) {
    Ask<EndGameRequestedEvent>();
    Ask<RetryLevelRequestedEvent>();
    Ask<CheatWinGameEvent>();
    WaitForTheEnd();
  }
  CollectTheRewards();
  EXPECT_THAT(happened, ElementsAre("progress", "tracking", "end", "Coins", "Lightning", "rewards shown"));
  // A cheat request that had been let in would have marked the win as cheated.
  EXPECT_FALSE(ended->Cheated);
}

TEST_F(LevelEnd, AWinBehindTheQuestionWhetherToGiveUpOutweighsTheAnswer) {
  StartInLevel(14);
  ChooseFromTheMenu("EndGame");
  Run(1);
  Watch();
  Ask<CheatWinGameEvent>();
  // The answer arrives after the win. Had it counted, the list would show the end of a given-up
  // level instead of "progress" and the rewards.
  Tap("ContinueButton");
  EXPECT_FALSE(IsCelebrating());
  CollectTheRewards();
  EXPECT_THAT(happened, ElementsAre("progress", "tracking", "end", "Coins", "Lightning", "rewards shown"));
}

TEST_F(LevelEnd, TheCelebrationClosesWhatThePlayerHasOpenedAndNothingElse) {
  StartInLevel(14);
  Watch();
  ASSERT_TRUE(PlayOn());
  ChooseFromTheMenu("Settings");
  const auto settings = WaitForPopup<hud::SettingsPopup>();
  bool isClosed = false;
  watching += settings->Closing.Subscribe([&] { isClosed = true; });
  sdk::Control().Command("forced_game_update.block", "https://example.com/ostrel");
  WaitForPopup<ui::GenericButtonPopup>();
  // Both popups have to be up before the celebration starts, or the checks below would prove
  // nothing.
  ASSERT_FALSE(IsCelebrating());
  Await("the celebration", [] { return IsCelebrating(); });
  EXPECT_TRUE(isClosed);
  // Leaves time for the settings to disappear. The check above only shows that their closing had
  // begun.
  Run(1);
  EXPECT_FALSE(SeesPopup<hud::SettingsPopup>());
  EXPECT_TRUE(SeesPopup<ui::GenericButtonPopup>()) << "This version is blocked";
  CollectTheRewards();
  EXPECT_THAT(happened, ElementsAre("progress", "tracking", "end", "Coins", "Lightning", "rewards shown"));
}

TEST_F(LevelEnd, TheQuestionEndsNothingUntilItIsAnswered) {
  StartInLevel(14);
  Watch();
  for (const char* wish : {"EndGame", "Retry"}) {
    ChooseFromTheMenu(wish);
    WaitForPopup<rewards::LosePopupController>();
    Tap("BackButton");
    WaitForNoPopup();
    // Drawing a card once the popup has gone shows that the level can still be played.
    Draw();
  }
  EXPECT_THAT(happened, ElementsAre());
}

TEST_F(LevelEnd, GivingUpEndsItOnceAndMovesNobodyOn) {
  StartInLevel(14);
  Watch();
  // Asks for three further endings from inside the handling of the first one. If one were
  // accepted, "tracking" and "end" would appear twice.
  watching += Services::EventBus().Listen<GameEndEvent>([] {
    Ask<EndGameRequestedEvent>();
    Ask<RetryLevelRequestedEvent>();
    Ask<CheatWinGameEvent>();
  });
  GiveUp();
  EXPECT_THAT(happened, ElementsAre("rewards shown", "tracking", "end"));
  EXPECT_EQ(ended->Reason, FinishedGameReasonType::Quit);
  EXPECT_GT(ended->LevelWonCoins(), 0) << "What a win would have paid";
  // The ordinal stays at 14, just as "progress" is absent from the list.
  EXPECT_EQ(LevelOrdinal(), 14);
}

TEST_F(LevelEnd, ARetryKeepsTheCoinsFoundSoFarAndDealsAnew) {
  StartInLevel(14);
  while (Purse() == 0) ASSERT_TRUE(PlayAMove());
  // Starts only once coins have been found, so the "Coins" entry below can only be the purse being
  // paid out by the retry.
  Watch();
  bool isRetry = false;
  watching += Services::EventBus().Listen<GameStartEvent>([&](const auto& start) { isRetry = start.IsRetry; });
  TryAgain();
  // The old round is closed and its coins are booked before the new one starts. There is no
  // "progress" and no "Lightning", which belong to a win.
  EXPECT_THAT(happened, ElementsAre("tracking", "end", "Coins", "start"));
  EXPECT_EQ(ended->Reason, FinishedGameReasonType::Retry);
  EXPECT_TRUE(isRetry);
  // The new deal is a round of its own, so its id must differ from that of the ended one.
  EXPECT_NE(Services::LevelSession().RunningLevel()->GameRoundId(), ended->GameRoundId);
  EXPECT_EQ(Purse(), 0);
  EXPECT_EQ(LevelOrdinal(), 14);
}

TEST_F(LevelEnd, ARetryThatFailsOrGetsNoAnswerEndsAtHome) {
  StartInLevel(14);
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  // Closing this popup leaves the retry unanswered. The old level is over by then, so home is the
  // only place left.
  WaitForPopup<rewards::PlayPopupController>()->Close();
  WaitForHome();

  JumpIntoLevel(14);
  ChooseFromTheMenu("Retry");
  // The question is waited for while the level is still intact, so that only the retry itself
  // meets the bad path.
  WaitForPopup<rewards::LosePopupController>();
  // The list counts from zero while ordinals count from one: index 13 is level 14.
  Settings::LevelProgression().allLevels[13] = "levels/lost";
  Services::LevelProgression().SetCurrentLevel(13);
  Tap("ContinueButton");
  WaitForHome();
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("The retry has failed")));
}

TEST_F(LevelEnd, ARestartAtTheRetrysPopupIsClean) {
  StartInLevel(14);
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  WaitForPopup<rewards::PlayPopupController>();
  RestartInPlace();
  WaitForHome();
}

TEST_F(LevelEnd, AWinIsHandedOutThoughTheNextLevelIsBroken) {
  StartInLevel(14);
  // Index 14 is level 15, the one after the level being won.
  Settings::LevelProgression().allLevels[14] = "levels/lost";
  PlayToTheWin();
  CollectTheRewards();
  const rules::IInventoryItem& coins = Services::Inventory().Item(ItemType::Coins);
  // The shown balance catches up with the real one only when the hand-out has run to its end.
  Await("the hand-out", [&] { return coins.VisualizedBalance() == coins.RealBalance(); });
  // Each also accepts an empty list, so errors are allowed here but not required, as long as they
  // concern the bad path.
  EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("levels/lost")));
}

TEST_F(LevelEnd, AFailSafeReplacesABrokenLevel) {
  StartAtHome(14);
  // Both paths are read before Quit(), while the settings are still loaded. Index 1 is level 2,
  // the replacement, and index 13 is level 14, the one to be replaced.
  const std::string spare = Settings::LevelProgression().allLevels[1].path;
  const std::string broken = Settings::LevelProgression().allLevels[13].path;
  Quit();
  // Written between Quit() and Launch() so that the next start reads it. The doubled braces are
  // fmt's way of writing a single one, and only the two "{}" are filled in.
  engine::Files::Replace(
      engine::Files::Data() / "ystra/nonSynced/server/settings/mend.json",
      fmt::format(R"({{"FailSafeSettings": {{"PathReplacementOverridesAppend": [{{"Key": "{}", "Value": "{}"}}]}}}})",
                  broken, spare));
  Launch();
  PlayTheNextLevel();
  EXPECT_EQ(Services::LevelProgression().LevelData()->Name, "Two Cupcakes");
}

TEST_F(LevelEnd, ClosingTheWindowAsksFirstAndThenGivesUp) {
  StartInLevel(14);
  while (Purse() == 0) ASSERT_TRUE(PlayAMove());
  engine::App::CloseWindow();
  WaitForPopup<rewards::LosePopupController>();
  Tap("BackButton");
  WaitForNoPopup();
  Draw();
  // No exit code means that the app is still running. That differs from the code 0 expected after
  // it has ended.
  EXPECT_FALSE(engine::App::ExitCode());

  // Balance plus purse, because giving up must pay out the purse: 500 and 30 have to become 530.
  const int64_t kept = Coins() + Purse();
  Watch();
  // The menu's own question gives way to this one.
  ChooseFromTheMenu("Retry");
  engine::App::CloseWindow();
  WaitForPopup<rewards::LosePopupController>();
  EXPECT_FALSE(engine::App::ExitCode());
  // Closing the window again while the question is open counts as giving up.
  engine::App::CloseWindow();
  EXPECT_EQ(engine::App::ExitCode(), 0);
  EXPECT_EQ(ended->Reason, FinishedGameReasonType::Quit);
  Quit();
  // A fresh launch shows that the coins and the level were saved, not merely held in memory.
  Launch();
  EXPECT_EQ(Coins(), kept);
  EXPECT_EQ(LevelOrdinal(), 14);
}

TEST_F(LevelEnd, GivingUpInAnswerToTheClosedWindowEndsTheGame) {
  StartInLevel(14);
  Watch();
  engine::App::CloseWindow();
  Tap("ContinueButton");
  EXPECT_EQ(engine::App::ExitCode(), 0);
  // Unlike giving up through the menu, this way out lists no "rewards shown", as the app ends at
  // once.
  EXPECT_THAT(happened, ElementsAre("tracking", "end"));
}

TEST_F(LevelEnd, EvenTheFirstLessonLetsTheClosedWindowAsk) {
  CloseTheWindowDuringTheFirstLesson();
  EXPECT_FALSE(Sees(firstLesson)) << "It would lie above the question.";
  Tap("BackButton");
  // The lesson was only hidden by the question and has to come back once play goes on.
  WaitToSee(firstLesson);
  engine::App::CloseWindow();
  Tap("ContinueButton");
  EXPECT_EQ(engine::App::ExitCode(), 0);
}

TEST_F(LevelEnd, TheQuestionCanBeAnsweredInTheMiddleOfALesson) {
  StartInLevel(5, {.lessons = {"Level5CoreStreakTutorial"}});
  while (!Sees("make a streak")) ASSERT_TRUE(PlayAMove());
  engine::App::CloseWindow();
  WaitForPopup<rewards::LosePopupController>();
  Tap("ContinueButton");
  EXPECT_EQ(engine::App::ExitCode(), 0);
}

TEST_F(LevelEnd, ALessonTakesNoTapOnTheQuestionForItself) {
  StartInLevel(30, {.lessons = {"LollipopIntroductionTutorial"}});
  WaitToSee(hammerLesson);
  engine::App::CloseWindow();
  WaitForPopup<rewards::LosePopupController>();
  Run(1);
  // Press and release are split so that frames pass while the finger is down on the button.
  engine::Finger::Press(engine::Finger::PointOn(*engine::SceneObject::FindNamed("BackButton")));
  // A slow finger, over which the lesson's next text would come.
  Step(6);
  engine::Finger::Release();
  WaitForNoPopup();
  // The same text still stands, so the lesson did not take the tap as its own next step.
  EXPECT_TRUE(Sees(hammerLesson));
}

TEST_F(LevelEnd, ALessonsNextTextWaitsForTheAnswer) {
  constexpr char nextText[] = "smashes any open card";
  StartInLevel(30, {.lessons = {"LollipopIntroductionTutorial"}});
  WaitToSee(hammerLesson);
  // Moves the lesson on. The window is closed right after that, before the next text has appeared.
  FollowAHint();
  engine::App::CloseWindow();
  EXPECT_FALSE(RunUntil([&] { return Sees(nextText); }, 2)) << "It would lie above the question.";
  Tap("BackButton");
  WaitToSee(nextText);
}

TEST_F(LevelEnd, TheEndOfAFirstQuestionBringsNoLessonsTextOverASecond) {
  CloseTheWindowDuringTheFirstLesson();
  Tap("BackButton");
  // Nothing is waited for after the tap, so the second question arrives while the first is still
  // going away.
  engine::App::CloseWindow();
  Run(1);
  EXPECT_FALSE(Sees(firstLesson));
}

TEST_F(LevelEnd, ADoubleTapBesideTheQuestionBuysNoBooster) {
  StartInLevel(46);
  const auto& controls = *engine::SceneObject::FindNamed("Controls");
  // The point is taken before the question opens, so the later taps land where the price lies on
  // the board beneath.
  const engine::Vec2 price = engine::Finger::PointOn(*controls.Find("Lollipop")->Find("Price"));
  const int64_t before = Coins();
  engine::App::CloseWindow();
  Run(1);
  // The first tap beside the question dismisses it, and the second must not reach the price below.
  for (int taps = 0; taps < 2; ++taps) engine::Finger::Tap(price);
  WaitForNoPopup();
  EXPECT_EQ(Coins(), before);
}

TEST_F(LevelEnd, AWonLevelHoldsNoWindowOpen) {
  StartInLevel(14);
  Ask<CheatWinGameEvent>();
  // The win has to be handled before the window closes. After that the level is over and no
  // question is asked.
  Step();
  engine::App::CloseWindow();
  EXPECT_EQ(engine::App::ExitCode(), 0);
}

// Adds small, distinct amounts to a win so that each can be recognised in the totals. Creating an
// object is all a test does to have it take part.
struct GenerousFeature : LevelFeature {
  GenerousFeature() : LevelFeature(1) {}

  base::Routine PlayBeforeTheWin() override { co_yield engine::Wait::Seconds(2); }
  bool CollectsStars() const override { return true; }
  int32_t PiggyBankCoinsFor(int32_t coins, FinishedGameReasonType) const override { return coins / 2; }
  int32_t WinCrowns(FinishedGameReasonType) const override { return 1; }
  void AddWinTokens(EndGameData& data, int32_t multiplier) const override {
    SetReward(data.LevelWonRewards, RewardType::Dices, 2 * multiplier);
  }
};

TEST_F(LevelEnd, FeaturesHaveTheirShowAndAddToWhatAWinPays) {
  const GenerousFeature feature;
  StartInLevel(14, {.multiplier = 3});
  Watch();
  Ask<CheatWinGameEvent>();
  // The feature's show lasts 2 seconds and the usual pause before the celebration 1, so at 2.9
  // seconds it must not have begun.
  Run(2.9f);
  EXPECT_FALSE(IsCelebrating());
  Await("the celebration", [] { return IsCelebrating(); });

  EXPECT_TRUE(ended->Cheated);
  EXPECT_THAT(ended->LevelWonRewards.Keys(),
              ElementsAre(RewardType::EndOfContentCrowns, RewardType::Stars, RewardType::Coins,
                          RewardType::PiggyBankCoins, RewardType::Dices));
  // The multiplier applies to the feature's single crown: 1 times 3.
  EXPECT_EQ(ended->Crowns(), 3);
  // Integer division drops the remainder on both sides: 101 coins give 50.
  EXPECT_EQ(AmountOf(ended->LevelWonRewards, RewardType::PiggyBankCoins), ended->LevelWonCoins() / 2);
  EXPECT_GT(ended->Stars(), 0);
  EXPECT_EQ(Owned(ItemType::Stars), ended->Stars());
  // AddWinTokens puts in 2 for each step of the multiplier, so 3 gives 6.
  EXPECT_EQ(Owned(economy::ToItemType(RewardType::Dices)), 6);
  // With a feature that collects stars, these take the place of the Lightning that a win of the
  // same level pays without one.
  EXPECT_EQ(Owned(ItemType::Lightning), 0);
}

// Marked [[noreturn]] so that overrides with a result can consist of this call alone, without a
// return statement.
[[noreturn]] void Fail() {
  throw base::Error("Out of order");
}

struct FailingFeature : LevelFeature {
  FailingFeature() : LevelFeature(0) {}

  void OnLevelOpening(const CoreSceneLevelData&) override { Fail(); }
  bool OffersCardPack() const override { Fail(); }
  base::Routine PlayBeforeTheWin() override {
    // Makes this a coroutine that throws a frame later, while the show is running, and not at the
    // call that creates it.
    co_yield base::nextFrame;
    Fail();
  }
  void OnGameFinished(const EndGameData&) override { Fail(); }
  bool CollectsStars() const override { Fail(); }
  int32_t PiggyBankCoinsFor(int32_t, FinishedGameReasonType) const override { Fail(); }
  int32_t WinCrowns(FinishedGameReasonType) const override { Fail(); }
  int32_t EndOfContentRound() const override { Fail(); }
  void AddWinTokens(EndGameData&, int32_t) const override { Fail(); }
};

// The rows below are plain function pointers and cannot capture state, so the switch is global. It
// is off by default because the rows exist for the whole program, other tests included.
bool isTrackingOutOfOrder = false;

template <class Event>
void FailToTrack(const Event&) {
  if (isTrackingOutOfOrder) Fail();
}

const telemetry::TrackingRow failingRows[] = {{&FailToTrack<rules::CardDrawnEvent>, -1},
                                              {&FailToTrack<GameStartEvent>, -1},
                                              {&FailToTrack<GameEndEvent>, -1},
                                              {&FailToTrack<GameEndTrackingEvent>, -1}};

TEST_F(LevelEnd, WhoFailsAtItsStartOrItsEndKeepsNobodyFromPlayingAndNoRewardAway) {
  StartAtHome(14);
  // A developer's build would cover the board with them.
  if (auto* watcher = Services::TryGetService<ui::ErrorPopupWatcherService>()) watcher->Deactivate();
  framework::IEventBus& bus = Services::EventBus();
  // Subscribed before Watch(), so these throw ahead of the recording handlers, which must still
  // receive the events.
  const base::Subscription failing[] = {bus.Listen<home::PlayButtonClicking>(&Fail),
                                        bus.Listen<rewards::PlayPopupControllerOpenEvent>(&Fail),
                                        bus.Listen<GameStartEvent>(&Fail),
                                        bus.Listen<GameEndEvent>(&Fail),
                                        bus.Listen<GameEndTrackingEvent>(&Fail),
                                        bus.Listen<rules::SimulatorStartedEvent>(&Fail),
                                        bus.Listen<rules::SimulatorStateChangedEvent>(&Fail),
                                        bus.Listen<levels::LevelProgressionUpdatedEvent>(&Fail)};
  const FailingFeature broken;
  // Used as a guard: its action switches the failing rows off again when the test is left, even
  // early through an exception.
  const base::Subscription tracking([] { isTrackingOutOfOrder = false; });
  isTrackingOutOfOrder = true;
  // Created after the failing feature, to show that one feature's exceptions do not cost another
  // its rewards.
  const GenerousFeature sound;
  Watch();
  PlayTheNextLevel();
  // Read once the level has started, so what the start cost is not part of the comparison.
  const int64_t coins = Coins();
  PlayToTheWin();
  CollectTheRewards();
  EXPECT_EQ(Coins(), coins + ended->LevelWonCoins());
  EXPECT_EQ(Owned(ItemType::Stars), ended->Stars());
  // No multiplier is set here, so the feature adds 2 times 1.
  EXPECT_EQ(Owned(economy::ToItemType(RewardType::Dices)), 2);
  EXPECT_EQ(LevelOrdinal(), 15);
  EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("Out of order")));
}

class BadLevel : public LevelEnd {
 protected:
  // Expects level 14 to be current and already unplayable. The attempt must leave no trace but the
  // error: no start or end event, the same level and the same coins, so nothing is charged for it.
  void ExpectToBeSentHome(const testing::Matcher<std::string>& error) {
    const int64_t coins = Coins();
    Watch();
    // Goes straight to the session, past the play popup.
    Services::LevelSession().PlayNextLevel(std::make_shared<levels::StartingGameOptions>());
    WaitForHome();
    EXPECT_THAT(TakeErrors(), Contains(error));
    EXPECT_THAT(happened, ElementsAre());
    EXPECT_EQ(LevelOrdinal(), 14);
    EXPECT_EQ(Coins(), coins);
  }
};

TEST_F(BadLevel, OneThatCannotBeDealtIsNamedWithTheReason) {
  // The level still loads but has no cards on the table, so it fails at the deal and not at the
  // reading.
  StartAtHome(14, {.changeLevel = [](levels::LevelData& level) { level.Tableau.clear(); }});
  ExpectToBeSentHome(AllOf(HasSubstr("Level 14"), HasSubstr("cannot be dealt: ")));
}

TEST_F(BadLevel, ABrokenFileIsNamedWithTheReason) {
  StartAtHome(14);
  // Breaks off inside the array, so the parser fails and its message says what it expected.
  AddAsset("torn_level.level", "{\"Tableau\": [");
  Settings::LevelProgression().allLevels.at(13).path = "torn_level";
  // Selects the level by its zero-based index after the path has been changed, so that the torn
  // file is the one in question.
  Services::LevelProgression().SetCurrentLevel(13);
  ExpectToBeSentHome(AllOf(HasSubstr("torn_level"), HasSubstr("expected")));
}

}  // namespace
}  // namespace app
