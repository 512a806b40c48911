/*
 * Plays whole visits with a scripted player to check the lessons about postcard tasks: the first
 * win leading through a task into level 2, that same lesson cut off by a kill, the first
 * postcard's reminder and last task, and a double tap on Play. ComeHomeWith sets progress and
 * energy before the home screen loads, and FollowItToItsEnd then answers whatever lesson shows up.
 * HintLog gathers the texts shown while it lives, so each test creates it just before the part it
 * checks.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/testing/finger.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/testing/progress.h"
#include "scenes/scene_manager.h"
#include "tutorials/testing/hint_log.h"

namespace areas {
namespace {

using rules::ItemType;
using tutorials::HintLog;
using tutorials::TextsOf;

class PostcardLessons : public app::Story {
 protected:
  // The scripted player takes a long show for the lesson's end.
  void FollowItToItsEnd() {
    // Ten shows are the limit, so a lesson that never ends cannot loop here for good. Leaving home
    // also ends the loop, as a lesson may lead into a level.
    for (int shows = 0; shows < 10 && IsAtHome() && !tutorials::RunningLesson().empty(); ++shows) FollowTheLesson();
  }

  void ComeHomeWith(int32_t tasksDone, uint32_t energy) {
    SetProgress(0, tasksDone);
    Give(ItemType::Lightning, energy);
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
    Run(1);
  }
};

TEST_F(PostcardLessons, AfterTheFirstWinThePlayerIsLedThroughATaskIntoLevel2ForFree) {
  StartInLevel(1, {.lessons = {"Level2MetaTutorial"}, .coins = 0});
  const HintLog log;
  PlayToTheWin();
  CollectTheRewards();
  // Read after the rewards are in, so that any change by the end could only come from the task or
  // the level's start.
  const int64_t coins = Coins();
  WaitToSee("Well played!");
  FollowItToItsEnd();
  WaitForTheDeal();
  EXPECT_EQ(log.texts, TextsOf({"Tutorials.Meta.Tasks.Text1", "Tutorials.Meta.Tasks.Text2",
                                "Tutorials.Meta.Tasks.Text3", "Tutorials.Meta.Tasks.Text4"}));
  EXPECT_THAT(Services::AreaProgression().GetData().CompletedTasks, testing::ElementsAre("Parasol"));
  EXPECT_EQ(Coins(), coins);
}

TEST_F(PostcardLessons, KilledAnywhereInTheFirstLessonThePlayerStillGetsIntoLevel2) {
  StartInLevel(1, {.lessons = {"Level2MetaTutorial"}, .coins = 0});
  PlayToTheWin();
  CollectTheRewards();
  const auto takeTheLesson = [this] {
    WaitToSee("Well played!");
    FollowItToItsEnd();
    WaitForTheDeal();
  };
  KillAtEveryWrite(takeTheLesson, [this] {
    WaitForHome();
    Run(1);
    FollowItToItsEnd();
    // A kill late in the lesson may leave nothing to lead the player on, and then the level is
    // started by hand.
    if (!IsLeavingHome()) PlayTheNextLevel();
    WaitForTheDeal();
    EXPECT_EQ(LevelOrdinal(), 2);
    // The one energy is either still owned or spent on one task: 1 + 0 or 0 + 1. A sum of 0 would
    // be a lost energy, 2 a task for free.
    EXPECT_EQ(Owned(ItemType::Lightning) + std::ssize(Services::AreaProgression().GetData().CompletedTasks), 1);
  });
}

TEST_F(PostcardLessons, WhoCanPayTheFirstPostcardIsRemindedAndLedThroughItsLastTask) {
  StartAtHome(11, {.lessons = {"MetaContextualTutorial"}});
  FollowItToItsEnd();
  const HintLog log;
  ComeHomeWith(4, 4);
  FollowItToItsEnd();
  EXPECT_EQ(log.texts, TextsOf({"Tutorials.Meta.PostcardReminder.Text1"}));

  ComeHomeWith(5, 2);
  FollowItToItsEnd();
  // The log still holds the first reminder at 0, so the second visit's text is at 1.
  EXPECT_EQ(log.texts.at(1), TextsOf({"Tutorials.Meta.PostcardReminder.Text2"}).front());
  EXPECT_EQ(Services::AreaProgression().AreaIndex(), 1);
  EXPECT_FALSE(Services::Tutorials().ShowOneTaskLeftPostcardTutorial());
  EXPECT_TRUE(CanTap("Play/PlayButton"));
}

using engine::TestWorld;

class PostcardLessonsAtAShape : public PostcardLessons, public testing::WithParamInterface<TestWorld::Machine> {
 protected:
  PostcardLessonsAtAShape() { TestWorld::machine = GetParam(); }
  ~PostcardLessonsAtAShape() override { TestWorld::machine = usual; }

 private:
  // Initialised before the constructor's body assigns the parameter, so it keeps the earlier
  // machine for the destructor to put back.
  const TestWorld::Machine usual = TestWorld::machine;
};

TEST_P(PostcardLessonsAtAShape, ADoubleClickOnPlayStartsTheLevelWithAHintAndWithout) {
  StartAtHome(11, {.lessons = {"MetaContextualTutorial"}});
  FollowItToItsEnd();
  struct Visit {
    bool hasAHint;
    float secondsBefore;
    float pause;
  };
  for (const auto& [hasAHint, secondsBefore, pause] :
       {Visit{true, 0.2f, 0.05f}, {true, 2, 0.05f}, {false, 2, 0.05f}, {false, 2, 0.3f}}) {
    SCOPED_TRACE(testing::Message() << secondsBefore << ", " << pause);
    ComeHomeWith(4, hasAHint ? 4 : 0);
    if (hasAHint) Await("the hint", SeesAHint);
    Run(secondsBefore);
    EXPECT_EQ(SeesAHint(), hasAHint);
    // Found once, before the first tap, so the second tap lands on the same spot even if the
    // button has gone by then.
    const engine::Vec2 play = engine::Finger::PointOn(*engine::SceneObject::FindNamed("Play")->Find("PlayButton"));
    engine::Finger::Tap(play);
    Run(pause);
    engine::Finger::Tap(play);
    WaitForTheDeal();
    GiveUp();
  }
}

INSTANTIATE_TEST_SUITE_P(, PostcardLessonsAtAShape,
                         testing::Values(TestWorld::Machine{"en", 1200, 900}, TestWorld::Machine{"en", 1600, 900},
                                         TestWorld::Machine{"en", 2520, 1080}),
                         [](const auto& each) { return std::to_string(each.param.screenWidth); });

}  // namespace
}  // namespace areas
