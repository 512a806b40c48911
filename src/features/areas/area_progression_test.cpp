/*
 * Checks areas from the arithmetic of reachability up to a whole game played to the end. The first
 * test builds small settings of its own; the others start a game with a given level and energy,
 * move the record with SetProgress, and then call the service or tap through the screens. Several
 * compare energy spent and held with the levels won, so a changed task cost or level count in the
 * settings can break them.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/area_tracking.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/postcard/area_view.h"
#include "features/areas/testing/progress.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/boosters/booster_service.h"
#include "ui/localization/localization.h"

namespace areas {
namespace {

using rules::ItemType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

std::vector<std::string> IdsOf(const std::vector<TaskDefinition>& tasks) {
  std::vector<std::string> ids;
  for (const TaskDefinition& task : tasks) ids.push_back(task.id);
  return ids;
}

AreaProgressionService& Areas() {
  return Services::AreaProgression();
}

using AreaProgression = app::Story;

// Costs of 10, 20 and 30 add up to 10, 30 and 60. With 25 or 30 levels the second area can be
// begun but the third cannot, which makes 2. One download cuts that to 1, and so something is
// lacking. With 1000 levels all 3 are reachable, yet the levels would pay for a fourth, so that
// counts as lacking too.
TEST_F(AreaProgression, AnAreaIsReachableIfTheLevelsPayForItsBeginningAndItIsOnTheDevice) {
  AreaProgressionSettings settings;
  for (const int32_t cost : {10, 20, 30}) settings.areas.push_back({.tasks = {{"only", cost}}});
  struct Case {
    int32_t levels, downloaded, reachable;
    bool lacksNothing;
  };
  for (const Case& each : {Case{25, 99, 2, true}, {30, 99, 2, true}, {25, 1, 1, false}, {1000, 99, 3, false}}) {
    settings.Initialize(each.levels, each.downloaded);
    EXPECT_EQ(settings.TotalAreaCount(), each.reachable) << each.levels;
    EXPECT_EQ(settings.IsLastReachableAreaIndexAvailable(each.levels), each.lacksNothing) << each.levels;
  }
  // Compares addresses: index 3 is one past the end and must give the last area itself, with a
  // warning.
  EXPECT_EQ(&settings.Get(3), &settings.areas[2]);
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("was not downloaded")));
}

// Starts with as much energy as there are levels and finishes the last ready task again and again.
// If the costs were too high, no task would be ready at some point and the size check would end
// the test; if too low, energy would be left over.
TEST_F(AreaProgression, TheShippedAreasCostWhatTheLevelsPayAndEachTaskHasItsWordsAndItsParts) {
  StartAtHome(2, {.items = {{ItemType::Lightning, LastLevel()}}});
  ASSERT_EQ(Settings::AreaProgression().TotalAreaCount(), 6);
  while (!Areas().AllAreasCompleted()) {
    AreaProgressionController::AtHome()->Refresh(false);
    ASSERT_EQ(std::ssize(HomePostcard()->Steps()), Areas().TotalTaskCount());
    const std::vector<TaskDefinition> ready = Areas().TasksReadyForCompletion();
    ASSERT_THAT(ready, testing::SizeIs(testing::AnyOf(1, 2))) << Areas().CurrentArea().name;
    EXPECT_TRUE(HomePostcard()->GetPart(ready.back().id));
    EXPECT_THAT(ui::Localization::Get(Areas().CurrentArea().TranslationKeyOf(ready.back())).Value, HasSubstr(" "));
    Areas().CompleteTask({ready.back().id});
    Step();
  }
  EXPECT_EQ(Owned(ItemType::Lightning), 0);
  EXPECT_EQ(EnergySpent(), LastLevel());
  // The index stays at 5 in the last area, and the finished area itself adds the one that makes 6.
  EXPECT_EQ(Areas().CompletedAreaCount(), 6);
  EXPECT_EQ(economy::AllOwed(owedAreaReward).size(), 6u);
}

// The sum of the costs up to and including an area is the fewest wins that can finish it, as a win
// pays one energy. A timed booster in its reward must be allowed at that level already.
TEST_F(AreaProgression, NoPostcardBringsATimedBoosterBeforeALevelThatAllowsNone) {
  StartAtHome(2);
  int64_t levelsWon = 0;
  for (int32_t index = 0; index < Settings::AreaProgression().TotalAreaCount(); ++index) {
    levelsWon += Areas().GetArea(index).TotalCost();
    Services::LevelProgression().SetCurrentLevel(static_cast<int32_t>(levelsWon));
    for (const economy::SingleReward& reward : Settings::Economy().GetPostcardReward(index)) {
      const ItemType item = economy::ToItemType(reward.type);
      EXPECT_TRUE(!economy::IsTimeLimitedBooster(item) || Services::BoosterService().IsAllowed(item)) << levelsWon;
    }
  }
}

// Palms costs 1 of the 2 energy. That uncovers IceHut, which costs 2 and so is visible but not
// ready, while Parasol can still be paid with the 1 left.
TEST_F(AreaProgression, TasksShowAfterTheirDependenciesAndTheLastOneAloneAndARefusalChangesNothing) {
  StartAtHome(9, {.items = {{ItemType::Lightning, 2}}});
  EXPECT_THAT(IdsOf(Areas().GetVisibleTasks()), ElementsAre("Parasol", "Palms"));
  Areas().CompleteTask({"Palms"});
  EXPECT_THAT(IdsOf(Areas().GetVisibleTasks()), ElementsAre("Parasol", "IceHut"));
  EXPECT_THAT(IdsOf(Areas().TasksReadyForCompletion()), ElementsAre("Parasol"));

  // One refusal for each reason: done already, too dear, and unknown to the area. The energy and
  // the record are compared afterwards, since a payment taken before the check would show there.
  const std::pair<std::string, std::string> refusals[] = {
      {"Palms", "already completed"}, {"IceHut", "cost=2 Energy; Current balance=1"}, {"Tower", "no task"}};
  for (const auto& refusal : refusals) {
    EXPECT_THAT([&] { Areas().CompleteTask({refusal.first}); }, ThrowsMessage<base::Error>(HasSubstr(refusal.second)));
  }
  EXPECT_EQ(Owned(ItemType::Lightning), 1);
  EXPECT_THAT(Areas().GetData().CompletedTasks, ElementsAre("Palms"));

  // With 4 of the 6 done only Rainbow shows, although the final task is also open. Surfer has to
  // wait for the fifth.
  SetProgress(0, 4);
  EXPECT_THAT(IdsOf(Areas().GetVisibleTasks()), ElementsAre("Rainbow"));
  SetProgress(0, 5);
  EXPECT_THAT(IdsOf(Areas().GetVisibleTasks()), ElementsAre("Surfer"));
}

// Surfer costs 2 of the 4 energy and ends Waikiki. Its row must still say Waikiki and 6 of 6,
// although the same call moves the player on to Paris.
TEST_F(AreaProgression, TheLastTaskIsTrackedInItsOwnAreaAndTheEnergyCheckNoticesALoss) {
  StartAtHome(13, {.items = {{ItemType::Lightning, 4}}});
  SetProgress(0, 5);
  // Saves the list of visible tasks that the completion row repeats as its third value, here
  // Surfer alone.
  TrackTasksViewed();
  Areas().CompleteTask({"Surfer"});
  const auto task = app::TrackedGenericEvents("postcard", "task_completed").at(0);
  EXPECT_THAT(std::vector(task.begin() + 1, task.begin() + 9),
              ElementsAre("Waikiki", "Surfer", "Surfer", "6", "6", "2", "2", "13"));
  const auto area = app::TrackedGenericEvents("postcard", "postcard_completed").at(0);
  EXPECT_THAT(std::vector(area.begin() + 1, area.begin() + 5),
              ElementsAre("Waikiki", "Paris", "13", "Coins,Undo,CardBackPart3"));

  const auto losses = [] {
    TrackEnergyMismatch(Areas());
    return app::TrackedGenericEvents("AreaProgressionError", "UserHasLessEnergyThanLevelProgressionAfterGoodBalance");
  };
  // This first call matters beyond its empty answer: 10 spent in Waikiki and 2 held match the 12
  // levels won, and that good balance is saved. Without it the later loss would be reported under
  // another name.
  EXPECT_THAT(losses(), IsEmpty());
  // Leaves a balance of 1, so the total falls to 11 against 12 levels won.
  Give(ItemType::Lightning, 1);
  const auto loss = losses().at(0);
  EXPECT_THAT(std::vector(loss.begin() + 2, loss.begin() + 8), ElementsAre("11", "12", "1", "10", "0", "1"));
}

// A finished area can stay current in a save, and the next start moves it on from 0 to 1.
TEST_F(AreaProgression, AFinishedAreaIsLeftAtTheNextStartButOneOutOfReachTakesNoPayment) {
  StartAtHome(30, {.items = {{ItemType::Lightning, 9}}});
  SetProgress(0, 6);
  RestartInPlace();
  EXPECT_EQ(Areas().AreaIndex(), 1);

  // Area 40 does not exist here, so the tasks on screen are those of the last reachable area.
  // Paying for one of them would spend energy in the wrong area; the tap must bring the message
  // again and leave both the energy and the index alone.
  Services::PlayerData().GetPersistedData<AreaProgressionUserData>().Update({40, {"Snowman"}});
  RestartInPlace();
  WaitForHome();
  Tap("TasksButton");
  WaitToSee("Go online to fetch");
  TapText("OK");
  Tap("Lanterns/Build");
  Run(1);
  EXPECT_TRUE(Sees("Go online to fetch"));
  EXPECT_EQ(Owned(ItemType::Lightning), 9);
  EXPECT_EQ(Areas().AreaIndex(), 40);
}

using LongPostcards = app::RegularPlayer;

TEST_F(LongPostcards, TheRegularPlayerFinishesAllSixWithNoEnergyLeft) {
  Launch();
  for (int level = 1; level <= LastLevel(); ++level) {
    WinTheNextLevel();
    // Holds after every win, whatever has been spent on the way: each level has paid exactly one
    // energy.
    ASSERT_EQ(EnergySpent() + Owned(ItemType::Lightning), level);
    ASSERT_TRUE(Settings::AreaProgression().IsLastReachableAreaIndexAvailable(LastLevel()));
  }
  while (!Areas().TasksReadyForCompletion().empty()) {
    Tap("TasksButton");
    WaitUntilHomeIsFree();
  }
  EXPECT_TRUE(Areas().AllAreasCompleted());
  // The last area has no next one, so the index stays at 5 when all is done.
  EXPECT_EQ(Areas().AreaIndex(), 5);
  EXPECT_EQ(Owned(ItemType::Lightning), 0);
  EXPECT_EQ(Owned(ItemType::CardBack8), 1);
  EXPECT_THAT(HomePostcard()->Name(), testing::StartsWith("Harbour"));
  ExpectTheBooksToBeRight();
}

}  // namespace
}  // namespace areas
