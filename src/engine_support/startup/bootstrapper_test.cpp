#include "engine_support/startup/bootstrapper.h"

#include <gmock/gmock.h>

#include "engine/testing/engine_fixture.h"

namespace engine_support {
namespace {

class TracedInitializer : public StartupInitializer {
 public:
  TracedInitializer(std::string name, std::string* trace, bool fails = false) : trace(trace), fails(fails) {
    SetName(std::move(name));
  }

  base::Routine Init() override {
    *trace += "init " + Name() + ", ";
    co_yield base::nextFrame;
    // Init still ends normally after this; the failure travels through the signal alone.
    if (fails) NotifyInitializationError("no luck");
  }
  base::Routine Retry() override {
    *trace += "retry " + Name() + ", ";
    // Ignores the fails flag, so a failing initializer succeeds on its second attempt.
    co_return;
  }
  void OnTeardown() override { *trace += "end " + Name() + ", "; }

 private:
  std::string* trace;
  bool fails;
};

class BootstrapperTest : public engine::EngineTest {
 protected:
  // Closes while trace still exists, because the initializers write to it through a pointer when
  // they are torn down.
  ~BootstrapperTest() override { Close(); }

  engine::Ref<StartupInitializer> Initializer(std::string name, bool fails = false) {
    return engine::New<TracedInitializer>(std::move(name), &trace, fails);
  }
  engine::Ref<Bootstrapper> Boot(Bootstrapper::Initializers initializers) {
    const auto bootstrapper = engine::SceneObject::Create("Bootstrapper")->Add<Bootstrapper>(std::move(initializers));
    // Init takes a frame, so the start-up needs time before a test can look at its outcome.
    TestWorld::Run(1);
    return bootstrapper;
  }

  std::string trace;
};

TEST_F(BootstrapperTest, StopsAtAFailureGoesOnThereAndTearsDownInReverse) {
  const auto bootstrapper = Boot({Initializer("a"), Initializer("b", true), Initializer("c")});
  EXPECT_FALSE(Bootstrapper::IsInitialized());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("failed to initialize: no luck")));

  bootstrapper->Retry();
  TestWorld::Run(1);
  EXPECT_TRUE(Bootstrapper::IsInitialized());
  EXPECT_TRUE(bootstrapper->GetInitializer<TracedInitializer>());
  // The lookup goes by exact class, so the base class finds nothing.
  EXPECT_FALSE(bootstrapper->GetInitializer<StartupInitializer>());

  bootstrapper->Owner().DestroyNow();
  EXPECT_FALSE(Bootstrapper::IsInitialized());
  // "c" does not start until "b" has succeeded, and "a" is not initialized again by the retry.
  EXPECT_EQ(trace, "init a, init b, retry b, init c, end c, end b, end a, ");
}

TEST_F(BootstrapperTest, ASecondOneGoesWithoutTouchingAnything) {
  const auto shared = Initializer("a");
  const auto first = Boot({shared});
  EXPECT_FALSE(Boot({shared}));
  EXPECT_EQ(Bootstrapper::Instance(), first);
  // No second "init a" and no "end a": the surplus instance leaves the shared initializer alone.
  EXPECT_EQ(trace, "init a, ");
}

}  // namespace
}  // namespace engine_support
