/*
 * Checks object life, hook order, hierarchy, rotations and scene loading, mostly by stepping whole
 * frames. A Witness component adds a line to the shared calls list for its hooks and for its own
 * freeing, and the tests compare that list in order. They empty it before the part they look at,
 * and collect logged errors with TakeErrors.
 */
#include <gmock/gmock.h>

#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

std::vector<std::string> calls;

struct IWitness : virtual base::Object {};

struct Witness : Component, IWitness {
  static void Describe(base::Describing<Witness>& type) { type.FIELD(partner); }
  ~Witness() override { calls.push_back("freed"); }

  void Note(const std::string& hook) { calls.push_back(Name() + " " + hook); }
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnStarted() override { Note("started"); }
  void OnUpdate(float) override {
    Note("update");
    // Taken out before the call, so the action runs in one update only, even if it throws or
    // destroys this component.
    if (inUpdate) std::exchange(inUpdate, nullptr)();
  }
  void OnLateUpdate(float) override { Note("late"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }

  std::function<void()> inUpdate;
  OptionalRef<Witness> partner;
};
COMPONENT(Witness);

class Objects : public EngineTest {
 protected:
  static Ref<Witness> Make(std::string_view name, Ref<SceneObject> parent = {}) {
    return SceneObject::Create(name, parent)->Add<Witness>();
  }
  // Leaves the list empty, so the next call shows only what has happened since.
  static std::vector<std::string> Calls() { return std::exchange(calls, {}); }
  void SetUp() override { calls.clear(); }
};

void ExpectNear(Vec3 actual, Vec3 expected) {
  EXPECT_LT(glm::length(actual - expected), 1e-3f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST_F(Objects, HooksRunInOrderAndDestructionWaitsForTheEndOfTheFrame) {
  const Ref<Witness> a = Make("A");
  const auto cancelled = a->Life().OnCancel([] { calls.push_back("cancelled"); });
  a->Owner().OnDestroy([] { throw base::Error("first fails"); });
  a->Owner().OnDestroy([] { calls.push_back("second"); });
  a->Owner().Destroy();
  // Destroy has only marked the owner, so the component exists until the step reaches destruction.
  EXPECT_TRUE(a);
  Step();

  // The marked object still gets its full first frame. Its own hooks come before the cancellation
  // of its life, and the owner's handlers run last, the second one in spite of the first one's
  // error.
  EXPECT_THAT(Calls(), ElementsAre("A created", "A enabled", "A started", "A update", "A late", "A disabled",
                                   "A destroyed", "cancelled", "second"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("first fails")));
  Step(3);
  EXPECT_EQ(a, nullptr);
  // The reference equals null by now but still holds the memory, so name and place stay readable.
  EXPECT_EQ(a->Name(), "A");
  ExpectNear(a->Place().Position(), {});
}

TEST_F(Objects, AnInactiveParentSilencesItsTreeButCreationStillRuns) {
  const Ref<SceneObject> parent = SceneObject::Create("Parent");
  parent->SetActive(false);
  const Ref<Witness> child = Make("B", parent);
  Step();
  // Neither an enabled nor an update line appears: the inactive parent decides, although the
  // child's own flag is still on.
  EXPECT_THAT(Calls(), ElementsAre("B created"));
  EXPECT_TRUE(child->Owner().IsActive());
  EXPECT_FALSE(SceneObject::FindFirst<IWitness>());
  EXPECT_EQ(SceneObject::FindFirst<IWitness>(Which::All), child);

  // Leaving the inactive parent enables the component at once, without a step.
  child->Owner().SetParent({});
  EXPECT_THAT(Calls(), ElementsAre("B enabled"));
}

TEST_F(Objects, AnUpdateMayFailDestroyItselfOrEnableAnother) {
  const Ref<Witness> sleeper = Make("Sleeper");
  sleeper->SetEnabled(false);
  Make("Failing")->inUpdate = [] { throw base::Error("broken"); };
  Witness* doomed = Make("Doomed").Get();
  doomed->inUpdate = [&] {
    doomed->Owner().DestroyNow();
    // Enabled in the middle of the updates, the sleeper gets its first update only in the next
    // frame.
    sleeper->SetEnabled(true);
    doomed->Note("still readable");
  };
  calls.clear();
  Step();

  EXPECT_THAT(Calls(), ::testing::AllOf(::testing::Contains("Doomed still readable"),
                                        ::testing::Not(::testing::Contains("Sleeper update"))));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("broken")));
  Step();
  EXPECT_THAT(Calls(), ::testing::Contains("Sleeper update"));
}

TEST_F(Objects, DelayedDestructionFollowsScaledTimeAndChildrenAreDetachedAtOnce) {
  const Ref<SceneObject> parent = SceneObject::Create("Parent");
  const Ref<SceneObject> child = SceneObject::Create("Child", parent);
  // The child leaves the list at once, but exists until a later step destroys it.
  parent->DestroyAllChildren();
  EXPECT_THAT(parent->Children(), IsEmpty());
  EXPECT_TRUE(child);

  Time::SetScale(3);
  // At scale 3 the three scaled seconds take one real second: after 0.9 s about 2.7 have passed,
  // after 1.05 s about 3.15.
  parent->Destroy(3);
  Run(0.9f);
  EXPECT_FALSE(child);
  EXPECT_TRUE(parent);
  Run(0.15f);
  EXPECT_FALSE(parent);
}

TEST_F(Objects, DestroyedComponentsThatReferToEachOtherAreFreedInTheEnd) {
  // Each component holds a reference to the other, so their counts can't reach zero by themselves.
  // Both must still be freed within the 31 seconds run below.
  Build("Root\n  A +Witness partner=B\n  B +Witness partner=A")->Destroy();
  Step();
  calls.clear();
  Run(31);
  EXPECT_THAT(Calls(), ElementsAre("freed", "freed"));
}

TEST_F(Objects, ReparentingKeepsTheWorldPlaceOrTheLocalOne) {
  const Ref<SceneObject> parent = Build("Parent world position=10,0,0 rotation=0,90,0 scale=2");
  const Ref<SceneObject> child = Build("Child world position=0,0,1");
  child->SetParent(parent, Keep::Local);
  // The local place (0, 0, 1) is doubled by the scale, turned about y to (2, 0, 0) and moved by 10
  // along x.
  ExpectNear(child->Place().Position(), {12, 0, 0});

  child->SetParent({}, Keep::World);
  ExpectNear(child->Place().LocalPosition(), {12, 0, 0});
  ExpectNear(child->Place().LocalAngles(), {0, 90, 0});
  ExpectNear(child->Place().LocalScale(), {2, 2, 2});
  ExpectNear(parent->Place().ToLocal({12, 0, 0}), {0, 0, 1});
  // An object can't go below its own child, which would close the hierarchy into a ring.
  EXPECT_THROW(parent->SetParent(SceneObject::Create("Below", parent)), base::InvalidOperationError);
}

TEST(Rotations, EulerAnglesTurnAboutZThenXThenY) {
  // The turn about z takes x to y, and the one about x then takes y to z. In the other order the
  // result would be (0, 1, 0).
  ExpectNear(FromEuler({90, 0, 90}) * Vec3(1, 0, 0), {0, 0, 1});
  ExpectNear(FromEuler({90, 90, 0}) * Vec3(0, 1, 0), {1, 0, 0});
  // Angles come back from 0 up to 360, so -30 is read as 330.
  ExpectNear(ToEuler(FromEuler({20, 200, -30})), {20, 200, 330});
  // With x at 90 the turns about y and z share one axis, so the whole turn is expected in y and
  // none in z.
  ExpectNear(ToEuler(FromEuler({90, 40, 0})), {90, 40, 0});
  ExpectNear(LookRotation({1, 0, 0}) * Vec3(0, 0, 1), {1, 0, 0});
  // Opposite directions have no single shortest turn between them, so this needs an axis chosen
  // for it.
  ExpectNear(FromToRotation({0, 1, 0}, {0, -1, 0}) * Vec3(0, 1, 0), {0, -1, 0});
  // The short way from 350 to 30 is 40 degrees through 0, and half of it ends at 10, not at 190.
  ExpectNear(ToEuler(Lerp(FromEuler({0, 0, 350}), FromEuler({0, 0, 30}), 0.5f)), {0, 0, 10});
}

TEST_F(Objects, ASceneReplacesTheOldOneOnlyOnceActivatedAndKeepsPersistentObjects) {
  AddAsset("scenes/next.templet", "Next world\n  First +Witness\n  Second");
  const Ref<Witness> old = Make("Old");
  const Ref<SceneObject> kept = SceneObject::Create("Kept");
  kept->SurviveSceneLoads();
  const Ref<SceneLoad> load = Scenes::Load("Next", false);
  Step(3);
  EXPECT_TRUE(load->IsReady() && old);

  load->Activate();
  // Activate only permits the change. The next step makes it, after the old object has had one
  // more update.
  EXPECT_TRUE(old);
  calls.clear();
  Step();
  EXPECT_THAT(Calls(), ElementsAre("Old update", "Old disabled", "Old destroyed", "First created", "First enabled"));
  EXPECT_TRUE(load->IsDone() && kept);
  // The two roots are First and Second; the persistent object survives but isn't counted among
  // them.
  ASSERT_EQ(Scenes::Roots().size(), 2u);
  EXPECT_EQ(Scenes::Roots()[1]->Name(), "Second");
  EXPECT_THAT(Scenes::Loaded(), ElementsAre("Next"));
}

TEST_F(Objects, ABrokenSceneIsReportedAndTheOldOneStays) {
  // No object is called Nobody, so binding partner fails on the template's second line, which the
  // error must name.
  AddAsset("scenes/broken.templet", "Broken world\n  A +Witness partner=Nobody");
  const Ref<Witness> old = Make("Old");
  const Ref<SceneLoad> load = Scenes::Load("Broken");
  Step();
  EXPECT_TRUE(load->IsDone() && load->HasFailed() && old);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("scenes/broken.templet:2")));
}

}  // namespace
}  // namespace engine
