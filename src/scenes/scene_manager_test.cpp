/*
 * Runs real scene switches in a small test game, whose meta and core scenes share one root
 * component that starts when a task given by the test ends. The scene events and the action queue
 * append a word each to one string, so a single comparison checks their order. The connecting
 * screen is up when a test begins, and queued flows are held back until it may hide. Failures show
 * up in the collected errors, which a test takes after causing them.
 */
#include "scenes/scene_manager.h"

#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/templates/template.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/flows/action_flow.h"
#include "scenes/connecting_screen_controller.h"

namespace scenes {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Takes the task that its Initialize shall answer.
class WaitingRoot : public SceneRoot<base::Task<>> {
 public:
  // Both templates use this component, so it answers with whichever scene is current.
  OstrelScene Scene() const override { return OSceneManager::GetCurrentScene(); }
  engine::Ref<engine::Canvas> ScreenCanvas() const override { return {}; }
  engine::Ref<ui::HeaderController> Header() const override { return {}; }
  engine::Ref<ui::CollectionPointController> CollectionPoint() const override { return {}; }

 protected:
  // A null start means that the scene was loaded without data, as the fallback home is.
  base::Task<> Initialize(std::shared_ptr<base::Task<>> start, OstrelScene) override {
    return start ? *start : base::Task<>();
  }
};
COMPONENT(WaitingRoot);

struct TracingQueue : framework::IActionQueueExecutor {
  explicit TracingQueue(std::string* trace) : trace(trace) {}
  void Prepare() override { *trace += "prepare "; }
  void Execute() override { *trace += "execute "; }
  void Suspend() override { *trace += "suspend "; }
  std::string* trace;
};

class SceneSwitch : public engine_support::GameTest {
 protected:
  SceneSwitch() {
    context.Add<framework::IActionQueueExecutor, TracingQueue>(&trace);
    context.Add<OSceneManager>(context);
    context.Subscribe<SceneLoadingStartedEvent>([this](const auto&) { trace += "started "; });
    context.Subscribe<SceneChangeEvent>([this](const auto&) { trace += "change "; });
    context.Subscribe<SceneChangedEvent>([this](const auto&) { trace += "changed "; });
    AddAsset("scenes/meta.templet", "Meta\n  Root +WaitingRoot");
    AddAsset("scenes/core.templet", "Core\n  Root +WaitingRoot");
    Build("Events +EventSystemController");
    cover = engine::Assets::Get<engine::Template>("connecting_screen")->Instantiate<ConnectingScreenController>();
    cover->PlayTransitionAndWaitUntilAllowedToHide();
  }

  std::string trace;
  engine::Ref<ConnectingScreenController> cover;
};

TEST_F(SceneSwitch, FlowsWaitUntilTheNewRootIsReadyAndSeenAndASecondRequestIsRefused) {
  const base::TaskSource<> start;
  // SceneRoot casts the std::any to exactly std::shared_ptr<base::Task<>>, so the task has to be
  // wrapped in this type.
  const auto loading = OSceneManager::LoadScene(OstrelScene::Core, std::make_shared<base::Task<>>(start.GetTask()));
  EXPECT_TRUE(OSceneManager::LoadMetaAsync().IsFailure());
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Cannot load scene until previous scene has finished loading!")));

  // Loading is done once Initialize has begun. The start task is still open here, which is why
  // "changed" is not yet in the trace.
  ASSERT_TRUE(RunUntil([&] { return loading.IsDone(); }));
  EXPECT_TRUE(loading.Result());
  EXPECT_TRUE(OSceneManager::IsInCore());
  EXPECT_EQ(trace, "started suspend prepare change ");
  start.TrySetResult();
  Step(60);
  EXPECT_EQ(trace, "started suspend prepare change changed ");
  // The root has been ready for a while, so the cover alone was holding "execute" back.
  cover->AllowToHide();
  Run(1);
  EXPECT_EQ(trace, "started suspend prepare change changed execute ");
}

TEST_F(SceneSwitch, ASceneThatFailsToLoadOrToStartLeadsHome) {
  const std::any wrongData = 5;
  // The two scenes fail at different points: the fixture adds no template for DiceRoll, while Core
  // loads and then its root rejects the int with an InvalidCastError.
  for (const OstrelScene scene : {OstrelScene::DiceRoll, OstrelScene::Core}) {
    cover->PlayTransitionAndWaitUntilAllowedToHide();
    OSceneManager::LoadScene(scene, wrongData);
    EXPECT_TRUE(RunUntil([&] { return OSceneManager::IsInMeta() && !cover->IsShown(); }));
    EXPECT_TRUE(engine::UiEvents::IsOn());
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("returning to Meta")));
  }
}

TEST_F(SceneSwitch, ABrokenHomeIsTriedOnlyOnce) {
  // Replaces the fixture's home, so the return home after the DiceRoll failure fails as well.
  AddAsset("scenes/meta.templet", "Meta\n  Root +NoSuchComponent");
  OSceneManager::LoadScene(OstrelScene::DiceRoll);
  Step(120);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("irrecoverably stuck")).Times(1));
  EXPECT_FALSE(OSceneManager::IsLoadingSceneInProgress());
  EXPECT_TRUE(engine::UiEvents::IsOn());
}

TEST_F(SceneSwitch, TheCoverStaysUntilItIsAllowedToHideInThisShowing) {
  cover->AllowToHide();
  EXPECT_TRUE(RunUntil([&] { return !cover->IsShown(); }));
  // The permission given above belonged to the first showing and must not carry over to this one.
  cover->PlayTransitionAndWaitUntilAllowedToHide();
  Step(300);
  EXPECT_TRUE(cover->IsShown());
  EXPECT_TRUE(cover->IsOpaque());

  cover->HideOnSceneChange(OstrelScene::Meta);
  OSceneManager::LoadMetaAsync();
  EXPECT_TRUE(RunUntil([&] { return !cover->IsShown(); }));
}

}  // namespace
}  // namespace scenes
