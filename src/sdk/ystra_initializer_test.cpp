/*
 * Runs the initializer inside a real bootstrapper and judges it by the library's recorded calls,
 * the logged errors and the presence of the lifecycle object. Provide sets up the configuration
 * and must come before Boot, which replaces an earlier bootstrapper and steps a few frames.
 */
#include "sdk/ystra_initializer.h"

#include <gmock/gmock.h>

#include "engine/platform/app.h"
#include "engine_support/startup/bootstrapper.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using engine::SceneObject;
using engine_support::Bootstrapper;
using testing::ElementsAre;
using testing::HasSubstr;

class YstraInitializerTest : public SdkTest {
 protected:
  // Runs before the base destructor, which stops the SDK and resets the library.
  ~YstraInitializerTest() override { Close(); }

  void Provide(std::vector<engine::Ref<engine_support::BaseGameConfig>> configs) {
    SceneObject::Create("Provider")->Add<engine_support::ConfigurationProvider>(configs);
  }

  void Boot() {
    if (Bootstrapper::Instance()) Bootstrapper::Instance()->Owner().DestroyNow();
    SceneObject::Create("Bootstrapper")->Add<Bootstrapper>(Bootstrapper::Initializers{engine::New<YstraInitializer>()});
    Step(5);
  }

  static bool HasLifecycleObject() { return static_cast<bool>(SceneObject::FindNamed("[YSTRA] Lifecycle")); }
};

TEST_F(YstraInitializerTest, DrivesTheLibraryFromTheStartUntilTheTeardown) {
  settings->InitializeLifecycleTracking = true;
  Provide({settings});
  Boot();
  ASSERT_TRUE(Bootstrapper::IsInitialized());
  EXPECT_EQ(CallsTo(".on_app_start").size(), 1u);

  // Starts a new record, so the counts below leave out the calls made during boot.
  Control().StartRecording();
  engine::App::SetFocus(false);
  engine::App::SetFocus(true);
  Step(3);
  EXPECT_EQ(CallsTo(".on_app_got_focus").size(), 1u);
  // One call for each of the three frames.
  EXPECT_EQ(CallsTo(".process_tasks").size(), 3u);

  Bootstrapper::Instance()->Owner().DestroyNow();
  Step(3);
  // The logger is created first and so freed last. That its free is still the final call after
  // three more frames shows that nothing drives the library any longer.
  EXPECT_EQ(Control().Calls().back().name, "logger.free");
  EXPECT_FALSE(HasLifecycleObject());
}

TEST_F(YstraInitializerTest, FailsWithoutItsConfiguration) {
  Boot();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Could not find a valid instance of ConfigurationProvider")));
  // A provider without configurations gets past the first check and fails at the second.
  Provide({});
  Boot();
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("Could not find a valid YstraRunConfiguration")));
}

TEST_F(YstraInitializerTest, AFailedModuleIsTheStepsFailureEvenIfTheLifecycleNeedsIt) {
  Provide({settings});
  Control().Inject("guilds.instantiate", {.fails = true});
  Boot();
  // ElementsAre with one matcher also demands that no second error is logged.
  EXPECT_THAT(TakeErrors(),
              ElementsAre(AllOf(HasSubstr("failed to initialize"), HasSubstr("instantiate Guilds Module."))));
  // The lifecycle does not depend on Guilds, so it is created despite the failure.
  EXPECT_TRUE(HasLifecycleObject());

  // The lifecycle cannot be created without the task queue, yet the only error expected is that of
  // the module itself.
  Control().Inject("task_queue.instantiate", {.fails = true});
  Boot();
  EXPECT_THAT(TakeErrors(),
              ElementsAre(AllOf(HasSubstr("failed to initialize"), HasSubstr("instantiate TaskQueue Module."))));
  EXPECT_FALSE(Bootstrapper::IsInitialized());
  EXPECT_FALSE(HasLifecycleObject());
}

}  // namespace
}  // namespace sdk
