/*
 * Drives home flows and a real action queue through simulated scene changes, and checks which
 * popups come up, in what order and how often. A popup adds its title to `shown` when its flow
 * runs, so that list is the record the expectations read. GoTo makes a whole arrival, and closing
 * a popup lets the queue go on to the next flow.
 */
#include "kit/flows.h"

#include <gmock/gmock.h>

#include "framework/flows/action_queue.h"
#include "framework/flows/game_scope_holder.h"
#include "scenes/scene_names.h"
#include "ui/popups/generic_popups.h"
#include "ui/testing/ui_world.h"

namespace kit {
namespace {

using framework::ActionPrioritySettings;
using scenes::OstrelScene;

// The real queue with the shipped priorities, driven as the scene manager does.
class KitFlows : public ui::UiTest {
 protected:
  KitFlows() { InitializeServices(); }
  ~KitFlows() override { Leave(); }

  void Leave() {
    ui::PopupManager::Instance().CloseAll();
    queue.Suspend();
  }

  // The scope is set before the queue is prepared, and the queue executes only after both events,
  // so whatever their listeners queue is already waiting when it starts.
  void GoTo(OstrelScene scene) {
    Leave();
    context.GetService<framework::IGameScopeHolder>().CurrScope = scenes::GetSceneName(scene);
    queue.Prepare();
    context.Publish(scenes::SceneChangeEvent{{}, scene});
    context.Publish(scenes::SceneChangedEvent{{}, scene, {}});
    queue.Execute();
    Run(0.5f);
  }

  FlowFactory Showing(std::string title) {
    // The title is captured by value because the factory outlives this call. It is recorded when
    // the flow runs, not when it is queued.
    return [this, title] {
      return std::make_shared<PopupFlow>([this, title] {
        shown.push_back(title);
        return ui::ShowGenericInfoPopup(title, "", "OK", true);
      });
    };
  }

  static void CloseThePopup() {
    ui::PopupManager::Instance().CloseAll();
    Run(0.5f);
  }

  // The queue is built from these settings, so they must stay declared above it.
  const ActionPrioritySettings& priorities = context.GetSettings<ActionPrioritySettings>();
  framework::ActionQueue& queue = context.Add<framework::IActionQueue, framework::ActionQueue>(
      priorities, context.GetService<framework::IEngineProxy>());
  std::vector<std::string> shown;
};

TEST_F(KitFlows, AwayFromHomeOnlyWhatThePlayerAskedForComesUp) {
  using enum OstrelScene;
  for (const OstrelScene scene : {Core, DiceRoll, VuDaZuzuro, DeredIrUravedi}) {
    const std::string scope = scenes::GetSceneName(scene);
    for (const char* id : {"PopupDisplay", "TutorialPriority", "BankruptcyRecovery"}) {
      const auto* group = priorities.GetPriorityGroup(scope, id);
      EXPECT_TRUE(group && group->Limitless) << scope << " " << id;
    }
    for (const char* id : {"EventTokenReplacement", "TreatTrailEndRewards", "OfferDisplay"}) {
      EXPECT_EQ(priorities.GetPriorityGroup(scope, id), nullptr) << scope << " " << id;
    }
  }
}

TEST_F(KitFlows, WhatIsDueComesAtHomeInItsRankAndOnceAVisit) {
  // News is built first but ranks lower: the order comes from the priorities, not from
  // construction.
  HomeFlow news("GlobeTrotting", [] { return true; }, Showing("news"));
  HomeFlow results("TugOfWarFinish", [] { return true; }, Showing("results"));
  GoTo(OstrelScene::Core);
  news.Check();
  Run(1);
  EXPECT_THAT(shown, testing::IsEmpty());

  GoTo(OstrelScene::Meta);
  EXPECT_THAT(shown, testing::ElementsAre("results"));
  // The first turn closes the results and lets the news up. The other two find both flows still
  // due, yet add nothing in the same visit.
  for (int turn = 0; turn < 3; ++turn) {
    CloseThePopup();
    news.Check();
    results.Check();
  }
  EXPECT_THAT(shown, testing::ElementsAre("results", "news"));

  GoTo(OstrelScene::Meta);
  // A new visit adds one popup, not two, because the first is still open and holds the other back.
  EXPECT_EQ(shown.size(), 3u);
}

TEST_F(KitFlows, ALookDuringTheArrivalIsTheOneTurnOfTheVisit) {
  // The listener is registered before the flow exists, so it calls a replaceable function that
  // does nothing until news is built.
  std::function<void()> look = [] {};
  const base::Subscription early = context.Listen<scenes::SceneChangeEvent>([&look](const auto&) { look(); });
  HomeFlow news("GlobeTrotting", [] { return true; }, Showing("news"));
  look = [&news] { news.Check(); };
  GoTo(OstrelScene::Meta);
  CloseThePopup();
  news.Check();
  Run(0.1f);
  EXPECT_THAT(shown, testing::ElementsAre("news"));
}

TEST_F(KitFlows, WhatWasSettledWhileItWaitedIsNotShownUntilItIsDueAgain) {
  bool isDue = true;
  HomeFlow news("GlobeTrotting", [&] { return isDue; }, Showing("news"));
  HomeFlow results("TugOfWarFinish", [] { return true; }, Showing("results"));
  GoTo(OstrelScene::Meta);
  // News is waiting behind the open results popup, so its condition turns false between queueing
  // and its turn.
  isDue = false;
  CloseThePopup();
  news.Check();
  EXPECT_THAT(shown, testing::ElementsAre("results"));

  isDue = true;
  news.Check();
  Run(0.1f);
  EXPECT_THAT(shown, testing::ElementsAre("results", "news"));
}

TEST_F(KitFlows, ADroppedFlowIsQueuedAgainAtHomeUntilItHasRun) {
  GoTo(OstrelScene::Core);
  const base::Task<> fromALevel = QueueAtHome("TugOfWarFinish", Showing("first"));
  const base::Task<> behindIt = QueueAtHome("GlobeTrotting", Showing("second"));
  GoTo(OstrelScene::Meta);
  // Leaving while the first popup is open drops the second flow before it ran, so its task stays
  // pending.
  GoTo(OstrelScene::DiceRoll);
  EXPECT_THAT(shown, testing::ElementsAre("first"));
  EXPECT_TRUE(fromALevel.IsDone());
  EXPECT_FALSE(behindIt.IsDone());

  GoTo(OstrelScene::Meta);
  CloseThePopup();
  EXPECT_EQ(behindIt.Status(), base::TaskStatus::Succeeded);
  // Both flows have run by now, so one more visit must show neither again.
  GoTo(OstrelScene::Meta);
  EXPECT_THAT(shown, testing::ElementsAre("first", "second"));
}

}  // namespace
}  // namespace kit
