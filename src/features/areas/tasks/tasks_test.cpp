/*
 * Plays the postcard's tasks on a running home screen, mostly by tapping named objects and waiting
 * for what the player would see. OpenTasks sets the scene, with a number of tasks done and some
 * energy in hand, and IsHomeFree tells when a show is over. What follows a tap takes time, so the
 * stories await a state before they check balances, progress and the picture. The later ones break
 * the show with an error or kill the game midway, to see that progress, energy and rewards
 * survive.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/scripted_player.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/payments/payments.h"
#include "engine/core/transform.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/carousel/area_transition_popup.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/postcard/area_view.h"
#include "features/areas/tasks/tasks_popup.h"
#include "features/areas/testing/progress.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/area_completed_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/bursts/effect_manager.h"

namespace areas {
namespace {

using rules::ItemType;
using testing::ElementsAre;

class PostcardTasks : public app::Story {
 protected:
  // The home screen must stand before SetProgress, which refreshes the postcard there. The half
  // second lets the popup open before a story taps in it.
  void OpenTasks(int32_t tasksDone, uint32_t energy) {
    StartAtHome(11, {.items = {{ItemType::Lightning, energy}}});
    SetProgress(0, tasksDone);
    Tap("TasksButton");
    Run(0.5f);
  }

  // A part that doesn't exist counts as not shown, just like an inactive one, so a misspelt name
  // would satisfy a negated check.
  static bool Shows(std::string_view part) {
    const auto object = engine::SceneObject::FindNamed(part, engine::Which::All);
    return object && object->IsActiveInTree();
  }

  // One button alone could be free while something still covers the others, so all three must take
  // a tap.
  static bool IsHomeFree() { return CanTap("Play/PlayButton") && CanTap("TasksButton") && CanTap("Postcard"); }

  static void TapThroughTheRewards() {
    WaitForPopup<rewards::RewardsPopup>();
    // The condition does the work: as long as the popup is seen, each check taps near the corner
    // and asks to be called again.
    Await("the rewards to be taken", [] {
      if (!SeesPopup<rewards::RewardsPopup>()) return true;
      engine::Finger::Tap({10, 10});
      return false;
    });
  }
};

// Palms takes one of the two energy, and the one left pays for Parasol. The popup returns between
// them and stays away after the second.
TEST_F(PostcardTasks, ThePopupComesBackWhileTheEnergyPaysForMoreAndThenGivesWayToTheHomeScreen) {
  OpenTasks(0, 2);
  std::vector<std::pair<int32_t, bool>> shown;
  const base::Subscription listening = Services::EventBus().Listen<TaskCompletedAnimationDoneEvent>(
      [&](const TaskCompletedAnimationDoneEvent& event) { shown.emplace_back(event.newProgress, event.animate); });
  const auto popup = WaitForPopup<TasksPopup>();
  EXPECT_TRUE(popup->Handle({{"Palms"}}).IsSuccess());
  // The first request has already set isTaskOngoing, so this one fails at once. The balance below
  // shows that only Palms was paid for.
  EXPECT_TRUE(popup->Handle({{"Parasol"}}).IsFailure());
  EXPECT_EQ(Owned(ItemType::Lightning), 1);

  WaitToSee("1/6");
  EXPECT_TRUE(Sees("Open the shave-ice hut"));
  Tap("Parasol/Build");
  Await("the home screen", IsHomeFree);
  // The first completion is announced without animation, as the popup comes back for another task,
  // and the last one with it.
  EXPECT_THAT(shown, ElementsAre(std::pair(1, false), std::pair(2, true)));
  EXPECT_TRUE(Shows("Palm-enable") && Shows("Castle-enable") && !Shows("WiltedPalm-disable"));
  EXPECT_EQ(ui::EffectManager::CollectionPoint()->GetCollectionPoint(ItemType::Lightning),
            engine::SceneObject::FindNamed("TasksButton")->Place().Position());
}

// Closing the notice is the only tap needed: the failed spending closes the tasks popup as well,
// and the home screen is free again.
TEST_F(PostcardTasks, ATaskThatIsTooDearSaysSoAndTakesNothing) {
  OpenTasks(2, 1);
  Tap("IceHut/Build");
  Run(1);
  EXPECT_THAT(ui::PopupManager::Instance().BottomMostPopupRoot()->Name(), testing::HasSubstr("OutOfEnergy"));
  Tap("CloseButton");
  Await("the home screen", IsHomeFree);
  EXPECT_EQ(Owned(ItemType::Lightning), 1);
  EXPECT_EQ(Services::AreaProgression().CompletedTasksCount(), 2);
}

TEST_F(PostcardTasks, TheEnergyCounterOpensThePopupWhichFoldsAwayAndBack) {
  StartAtHome(3);
  Tap("EnergyView/Plus");
  Run(0.5f);
  Tap("Tab");
  Run(0.5f);
  const auto isOnScreen = [] {
    // A folded popup still exists and is active, so only the place of its button, beyond the right
    // edge or not, tells the two states apart.
    return engine::Finger::PointOn(*engine::SceneObject::FindNamed("Build")).x < engine::Screen::Size().x;
  };
  EXPECT_FALSE(isOnScreen());
  Tap("Tab");
  Run(0.5f);
  EXPECT_TRUE(isOnScreen());
  EXPECT_FALSE(CanTap("Play/PlayButton"));
  Tap("TasksPopup/CloseButton");
  Await("the home screen", IsHomeFree);

  OpenThePlayPopup();
  Run(0.5f);
  EXPECT_FALSE(CanTap("EnergyView/Plus"));
}

TEST_F(PostcardTasks, TheButtonShowsThePostcardThatIsBeingBuilt) {
  StartAtHome(11);
  const auto pictures = engine::SceneObject::FindNamed("SmallPostcards");
  for (int32_t index = 0; index < std::ssize(Settings::AreaProgression().areas); ++index) {
    SetProgress(index, 0);
    Services::EventBus().Publish(AreaCompletedAnimationDoneEvent{});
    std::vector<std::string> shown;
    for (const auto& picture : pictures->Children()) {
      if (picture->IsActiveInTree()) shown.push_back(picture->Name());
    }
    // Demands exactly one active picture, so one left over from the area before would fail too.
    EXPECT_THAT(shown, ElementsAre(Settings::AreaProgression().areas[index].name));
  }
}

// Follows the last task of the first area through its whole show. The home screen must stay
// blocked at each stage.
TEST_F(PostcardTasks, AnAreasLastTaskBringsItsRewardsThePhotographTheWholePictureAndTheNextPostcard) {
  OpenTasks(5, 2);
  const std::pair<std::string, std::function<bool()>> stages[] = {
      {"parts", [] { return Shows("Spray-enable"); }},
      {"flight", [] { return Shows("RevealEffect(Clone)"); }},
      {"rewards", SeesPopup<rewards::RewardsPopup>},
      {"photograph", [] { return SeesPopup<rewards::AreaCompletedPopupController>() && !Shows("Parasol-enable"); }},
      {"rebuilt", [] { return Shows("Parasol-enable") && Shows("Spray-enable") && Shows("Stamp"); }},
      {"next", SeesPopup<AreaTransitionPopup>},
      {"title", [] { return Sees("Wafer Street"); }}};
  Tap("Surfer/Build");
  // Each stage is awaited only once the one before has come, so the list's order is part of the
  // test.
  for (const auto& [name, hasCome] : stages) {
    Await(name, hasCome);
    EXPECT_FALSE(CanTap("Play/PlayButton")) << name;
    // The show waits for the player here, and without these taps the photograph wouldn't come.
    if (name == "rewards") TapThroughTheRewards();
    // Lets the rebuilt picture stand for a while, so that the next check also catches a transition
    // that opens too early.
    if (name == "rebuilt") Run(2.4f);
    EXPECT_EQ(SeesPopup<AreaTransitionPopup>(), name == "next" || name == "title") << name;
  }
  Await("the hand-over", [] { return !SeesPopup<AreaTransitionPopup>(); });
  // Taken as soon as the transition has closed. If the view were replaced while the home screen
  // settles, this reference would be empty below.
  const engine::Ref<AreaView> next = AreaProgressionController::AtHome()->CurrentArea();
  Await("the home screen", IsHomeFree);
  Run(1);
  EXPECT_TRUE(next) << "It stays where it was put";
  EXPECT_FALSE(Sees("Wafer Street"));
  EXPECT_TRUE(Sees("Postcard 2") && Shows("Scaffold-disable") && !Shows("Parasol-enable"));
  EXPECT_EQ(Owned(ItemType::Undo), 2);
}

TEST_F(PostcardTasks, AnErrorInTheShowGivesTheHomeScreenBackAndTheRewardsComeAtTheNextVisit) {
  OpenTasks(5, 2);
  // The presentation fails at this effect, after the task has been paid for. Progress must stand
  // nevertheless, and the rewards stay owed until the restart.
  Settings::AreaProgression().areaPartRevealEffect = "areas/no_such_effect";
  Tap("Surfer/Build");
  Run(8);
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("no_such_effect")));
  TapIfThere("ErrorPopup/CloseButton");
  Await("the home screen", IsHomeFree);
  EXPECT_TRUE(Sees("Postcard 2"));
  EXPECT_EQ(Owned(ItemType::Undo), 0);
  RestartInPlace();
  TapThroughTheRewards();
  EXPECT_EQ(Owned(ItemType::Undo), 2);
}

TEST_F(PostcardTasks, KilledFromTheWinningMoveToTheNextPostcardNoEnergyIsLostAndTheRewardsComeOnce) {
  StartAtHome(10, {.items = {{ItemType::Lightning, 1}}});
  SetProgress(0, 5);
  PlayTheNextLevel();
  std::set<int32_t> areasMet;
  const auto winAndBuild = [this] {
    PlayToTheWin();
    CollectTheRewards();
    Tap("TasksButton");
    Tap("Surfer/Build");
    TapThroughTheRewards();
    WaitToSee("Postcard 2");
  };
  // The story is killed at its writes, and the checks then run on what a restart finds.
  const int kills = KillAtEveryWrite(winAndBuild, [&] {
    Await("owed rewards", [] { return !economy::FindOwed(owedAreaReward); });
    const int32_t area = Services::AreaProgression().AreaIndex();
    areasMet.insert(area);
    // Energy in hand and energy spent must add up to the level index wherever the kill fell.
    // Energy lost with a win, or taken for a task that wasn't recorded, would break the sum.
    EXPECT_EQ(EnergySpent() + Owned(ItemType::Lightning), Services::LevelProgression().LevelIndex());
    // Two once the area is finished and none before, so rewards given twice or not at all both
    // fail.
    EXPECT_EQ(Owned(ItemType::CardBackPart3), area == 1 ? 2 : 0);
  });
  RecordProperty("kills", kills);
  // Both areas must have been met, which proves that kills fell before and after the last task was
  // recorded.
  EXPECT_THAT(areasMet, ElementsAre(0, 1));
}

}  // namespace
}  // namespace areas
