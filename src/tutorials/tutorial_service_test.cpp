/*
 * Plays the game through a scripted player and checks when lessons start, end and let the action
 * queue go on. The lessons and the queued flow write into one diary, and the order of its entries
 * is what the tests compare. A test opens chosen lessons at home or in a level, steps frames or
 * acts as the player, and then also looks at hints, locks and the booking.
 */
#include "tutorials/tutorial_service.h"

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/devtools/play_mode.h"
#include "framework/flows/action_flow.h"
#include "scenes/scene_manager.h"
#include "tutorials/core_tutorial.h"
#include "tutorials/meta_tutorial.h"
#include "tutorials/testing/hint_log.h"
#include "ui/controls/input_blocker.h"

namespace tutorials {
namespace {

using base::Routine;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::string_view anyText = "Tutorials.Gameplay.BonusLevel";

// Global, because the game creates the lessons and they hold no reference to the fixture. The
// fixture clears it before each test.
std::vector<std::string> diary;

// These stand in for the lessons of features, which don't run here.
class NotedTutorial : public MetaTutorial {
 protected:
  void OnTutorialStarted() override { diary.push_back("start " + TutorialId()); }
  Routine Flow() override {
    // Marked before its only step, so a lesson that is cut short there is finished all the same
    // and isn't due at the next entry.
    MarkAsCompleted();
    co_yield TextStep(anyText, Left);
  }
  void Dispose() override { diary.push_back("end " + TutorialId()); }
};

class CatchTheTrollTutorial final : public NotedTutorial {
 public:
  // Never due by itself, so it runs only when it is forced.
  static bool ShouldRun() { return false; }
};
class TugOfWarTutorial final : public NotedTutorial {};
class PlayerProfileTeamsTutorial final : public NotedTutorial {};

class TeamTutorialJoinTeam final : public NotedTutorial {
  Routine Flow() override {
    // Lives in the coroutine's frame. Reading it after the forced entry works only if that frame
    // outlasts the step, although the lesson has already been disposed.
    const auto local = std::make_unique<std::string>("goes on");
    co_yield NotedTutorial::Flow();
    Services::Tutorials().ForceEnterTutorialState("PlayerProfileTeamsTutorial");
    diary.push_back(*local);
    // A script whose lesson was replaced runs on to its next yield and no further, so the entry
    // below must not appear.
    co_yield base::nextFrame;
    diary.push_back("too far");
  }
};

class DiceRollTutorial final : public NotedTutorial {
  Routine Flow() override {
    co_yield WaitForAQuietHome();
    co_yield ButtonStep(anyText, Left, HomeButton(HomePlace::CoinChest));
    diary.push_back("pressed");
  }
};

class CoreCollectionsTutorial final : public CoreTutorial {
  Routine Flow() override {
    // The lock and the handler are both still in place when the script throws, so the test can
    // check that they go with the lesson.
    Locks().OpenOnly({Location::StockPile});
    Listen<rules::CardDrawnEvent>([] { diary.push_back("heard"); });
    co_yield WaitForNextUserAction();
    throw base::Error("A broken script");
  }
  void Dispose() override { diary.push_back("end"); }
};

// Its entry marks the moment when the queue is free again.
class QueuedFlow final : public framework::ActionFlow {
  base::Task<> Execute(base::CancelToken) override {
    diary.push_back("flow");
    co_return;
  }
};

class TutorialServiceTest : public app::Story {
 protected:
  TutorialServiceTest() { diary.clear(); }

  static ITutorialService& Tutorials() { return Services::Tutorials(); }
  static void QueueAFlow(std::string_view priority = "DailyLogin") {
    Services::GetService<framework::IActionQueue>().Enqueue(priority, std::make_shared<QueuedFlow>());
  }

  const Lesson<CatchTheTrollTutorial> troll;
  const Lesson<TugOfWarTutorial> tugOfWar;
  const Lesson<TeamTutorialJoinTeam> joinTeam;
  const Lesson<PlayerProfileTeamsTutorial> profile;
  const Lesson<DiceRollTutorial> dice;
  const Lesson<CoreCollectionsTutorial> broken;
};

// The table's order decides, not that of the list: TugOfWarTutorial runs first although it is
// named last. Its finished mark survives the restart, so the other lesson has its turn then.
TEST_F(TutorialServiceTest, AVisitRunsTheFirstRowThatIsDueAndHoldsTheQueueMeanwhile) {
  // The first of these has no script in this game.
  StartAtHome(50, {.lessons = {"CardBackMetaButtonTutorial", "PlayerProfileTeamsTutorial", "TugOfWarTutorial"}});
  QueueAFlow();
  EXPECT_FALSE(Tutorials().TryEnterTutorialState());
  EXPECT_FALSE(Tutorials().TryBookTutorial("CatchTheTrollTutorial"));
  FollowTheLesson();
  Step(3);
  EXPECT_THAT(diary, ElementsAre("start TugOfWarTutorial", "end TugOfWarTutorial", "flow"));

  Kill();
  Launch();
  WaitForHome();
  EXPECT_EQ(RunningLesson(), "PlayerProfileTeamsTutorial");
}

TEST_F(TutorialServiceTest, ALessonThatIsReplacedByNoneIsDisposedAndFreesTheQueue) {
  StartAtHome(50, {.lessons = {"TugOfWarTutorial"}});
  QueueAFlow();
  // The running lesson has already marked itself finished, so this entry finds nothing due and
  // goes from a lesson to none.
  Tutorials().EnterTutorialState();
  Step(10);
  EXPECT_THAT(diary, ElementsAre("start TugOfWarTutorial", "end TugOfWarTutorial", "flow"));
  EXPECT_FALSE(SeesAHint());
  EXPECT_TRUE(CanTap("Play/PlayButton"));
}

TEST_F(TutorialServiceTest, ABookedLessonKeepsAllOthersBackUntilItIsForcedOrTheSceneHasChanged) {
  StartAtHome(50);
  // Makes this lesson due, so an empty diary shows that the booking held back both the forced
  // entry and the reloaded home scene.
  Tutorials().UnmarkTutorialAsFinished("TugOfWarTutorial");
  EXPECT_TRUE(Tutorials().TryBookTutorial("CatchTheTrollTutorial"));
  EXPECT_FALSE(Tutorials().TryBookTutorial("TugOfWarTutorial"));
  Tutorials().ForceEnterTutorialState("TugOfWarTutorial");
  scenes::OSceneManager::LoadMetaAsync();
  WaitForHome();
  Step();
  EXPECT_THAT(diary, testing::IsEmpty());
  EXPECT_FALSE(Tutorials().HasBookedTutorial());

  Tutorials().TryBookTutorial("CatchTheTrollTutorial");
  // Forcing the booked id uses the booking up, and the lesson runs although its condition is
  // false.
  Tutorials().ForceEnterTutorialState("CatchTheTrollTutorial");
  EXPECT_EQ(RunningLesson(), "CatchTheTrollTutorial");
  EXPECT_FALSE(Tutorials().HasBookedTutorial());
}

TEST_F(TutorialServiceTest, ALessonChainsIntoTheNextFromInsideItsOwnStep) {
  StartAtHome(50, {.lessons = {"TeamTutorialJoinTeam"}});
  FollowTheLesson();
  // "goes on" follows the next lesson's start, because Start takes the first step inside the call
  // that forced it.
  EXPECT_THAT(diary, ElementsAre("start TeamTutorialJoinTeam", "end TeamTutorialJoinTeam",
                                 "start PlayerProfileTeamsTutorial", "goes on", "end PlayerProfileTeamsTutorial"));
}

TEST_F(TutorialServiceTest, AButtonStepTakesOnlyItsButton) {
  StartAtHome(50, {.lessons = {"DiceRollTutorial"}});
  Run(8);
  EXPECT_FALSE(CanTap("Play/PlayButton"));
  EXPECT_FALSE(CanTap("SettingsButton"));
  Tap("Chest");
  Step(2);
  EXPECT_THAT(diary, ElementsAre("start DiceRollTutorial", "pressed", "end DiceRollTutorial"));
}

TEST_F(TutorialServiceTest, ALessonEndsWhenItsButtonGoesAwayOrCannotBePressed) {
  StartAtHome(50, {.lessons = {"DiceRollTutorial"}});
  const auto chest = kit::HomeScreen::Current()->ButtonAt(kit::HomePlace::CoinChest);
  auto show = std::make_optional<ui::InputBlocker>();
  Run(10);
  show.reset();
  EXPECT_TRUE(SeesAHint()) << "What covers the whole lesson doesn't end it";
  // Now the button itself can't be pressed, unlike before, when a blocker lay over everything.
  // This does end the lesson.
  chest->SetInteractable(false);
  EXPECT_TRUE(RunUntil([] { return CanTap("Play/PlayButton"); }, 7));

  // The script never got as far as its button and doesn't mark itself finished, so the same lesson
  // is due again.
  Tutorials().EnterTutorialState();
  Step(2);
  chest->Owner().Destroy();
  Step(3);
  EXPECT_TRUE(CanTap("Play/PlayButton"));
  EXPECT_THAT(diary, testing::Not(testing::Contains("pressed")));
  EXPECT_EQ(RunningLesson(), "");
}

TEST_F(TutorialServiceTest, AScriptThatFailsIsDisposedAndLeavesNoLockAndNoHandler) {
  StartInLevel(28, {.lessons = {"CoreCollectionsTutorial"}});
  QueueAFlow("BankruptcyRecovery");
  // The first draw is the action that the script waits for: the handler notes it, and then the
  // script throws.
  Draw();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("A broken script")));
  EXPECT_FALSE(IsHeldByALesson());
  ui::PopupManager::Instance().CloseAll();
  // Had the handler outlived its lesson, this draw would add a second "heard".
  Draw();
  EXPECT_THAT(diary, ElementsAre("heard", "end", "flow"));
}

TEST_F(TutorialServiceTest, APresetLeavesOneLessonToCome) {
  StartAtHome(26);
  devtools::CustomPlayModeSettings preset;
  // The names begin at 2, and six stand before this one.
  preset.tutorialToShow = 2 + 6;
  for (const auto* step : devtools::PlayModeStep::All()) {
    if (step->order >= 58 && step->order <= 60) step->apply(preset);
  }
  // Unmarked after the preset was applied, so a finished mark can't be what keeps this lesson from
  // running below.
  Tutorials().UnmarkTutorialAsFinished("TugOfWarTutorial");
  Tutorials().EnterTutorialState();
  EXPECT_EQ(RunningLesson(), "ColorBombIntroTutorial");
  Tutorials().MarkTutorialAsFinished("ColorBombIntroTutorial");
  Tutorials().EnterTutorialState();
  EXPECT_EQ(RunningLesson(), "");
}

}  // namespace
}  // namespace tutorials
