/*
 * Tests the support services one by one on the shared game fixture: logging, preferences, web
 * requests, resources, subscriptions, buffered events and scene loading. Asynchronous work moves
 * on when a test calls Step, and its outcome is then read from the handle that the call returned.
 * Expected log lines are taken from the fixture and compared.
 */
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/platform/files.h"
#include "engine_support/log_writer.h"
#include "engine_support/named_log.h"
#include "engine_support/objects/safe_subscribe.h"
#include "engine_support/preferences.h"
#include "engine_support/request.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "engine_support/scenes/simple_scene_manager.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/events/event_buffer.h"
#include "framework/flows/action_priorities.h"
#include "framework/persistence/persistence.h"
#include "framework/testing/assertions.h"

namespace engine_support {
namespace {

using framework::LoggingLevel;
using testing::ElementsAre;
using testing::HasSubstr;
using Support = GameTest;

TEST_F(Support, TheLogWriterFiltersTagsAndChoosesTheChannel) {
  framework::LoggingLevelsSettings levels(LoggingLevel::Warning);
  // Overrides the general Warning level for one tag, so the same kind of message passes for "Shop"
  // and is dropped for "Quiet".
  levels.Add("Quiet", LoggingLevel::Error);
  BelgorLogWriter writer(levels);
  framework::Logger("Shop", &writer).Warning("Opened");
  framework::Logger("Quiet", &writer).Warning("dropped");
  writer.Log({}, LoggingLevel::Critical, "plain", nullptr, &writer);
  Log::For<Request>().Warn("unnamed");
  // The writer adds the tag and a line break, while Log passes its text on bare. The critical line
  // is not among the warnings.
  EXPECT_THAT(TakeWarnings(), ElementsAre("[Shop] Opened\n", "unnamed"));
  EXPECT_THROW(writer.Log({}, LoggingLevel::None, "", nullptr, nullptr), base::ArgumentOutOfRangeError);
  EXPECT_EQ(framework::Persistence::Root(), engine::Files::Data());
}

TEST_F(Support, PreferencesStoreEachKindAndForgetWhatHasNoValue) {
  IPrefStore& store = OPrefStore::Instance();
  const BoolPrefVariable claimed("Claimed");
  EXPECT_FALSE(claimed.GetValueOrInitWith(false));
  // The call above has stored false, and a stored false counts as a value, so this initializer's
  // true is not taken.
  EXPECT_FALSE(claimed.GetValueOrInitWith([] { return true; }));
  // Booleans share the store with integers, and 2 does not read as true.
  store.SetInt("Claimed", 2);
  EXPECT_EQ(claimed.Value(), false);
  claimed.SetValue(std::nullopt);
  EXPECT_FALSE(claimed.HasValue());
  EXPECT_EQ(StringPrefVariable("Name").GetValueOrInitWith("unused"), "");

  DateTimePrefVariable("When").SetValue(base::unixEpoch);
  // Dates are kept as text that counts 100-nanosecond ticks from the start of year 1, which gives
  // this number for the start of 1970.
  EXPECT_EQ(store.GetString("When"), "621355968000000000");
  // Long values and dates share this text form, so -5 can be read as a date, but it lies before
  // the first possible one.
  store.SetLong("When", -5);
  EXPECT_THROW(store.GetDateTime("When"), base::ArgumentOutOfRangeError);
  store.SetString("When", "soon");
  EXPECT_THROW(store.GetLong("When"), base::FormatError);
}

TEST_F(Support, ARequestIsSentAgainUntilItsCountIsUsedUp) {
  int sends = 0;
  engine::Network::Replace([&](const engine::WebRequest&) {
    ++sends;
    return engine::WebAnswer{.error = "Request timeout"};
  });
  const Request request("https://example.invalid/catalog");
  const auto first = request.Execute();
  Step(10);
  // The handler always fails, so the first Execute uses up all three sends.
  EXPECT_EQ(sends, 3);
  EXPECT_EQ(GetRequestResultLevel(first.Result()), engine::Console::Warning);
  request.Execute().Forget();
  Step(10);
  // The count belongs to the request and not to each Execute: the second call adds one send, 3 + 1
  // = 4, and no repeats.
  EXPECT_EQ(sends, 4);
}

TEST_F(Support, ResourcesAreFoundByTheirProjectPath) {
  // Only the leading "Assets/Resources/" goes, so the inner "Resources" of the first path stays.
  // Backslashes become slashes, but they do not bound the extension: in the third path the cut
  // starts at the dot of "a.b". In the last, the slash protects that dot, and a bare dot at the
  // end is kept.
  const char* cases[][2] = {{"Assets/Resources/A/Resources/b.asset", "A/Resources/b"},
                            {"Assets\\Resources\\Icons\\coin.png", "Icons/coin"},
                            {"a.b\\coin", "a"},
                            {"a.b/coin.", "a.b/coin."}};
  for (const auto& each : cases) EXPECT_EQ(BelgorResourcesResourceProvider::SanitizePath(each[0]), each[1]);
  EXPECT_TRUE(LoadResourceAsync<engine::Sprite>("Assets/Resources/things/coin.png").Result().LoadedAsset());
  EXPECT_EQ(base::MessageOf(LoadResourceAsync<engine::Sprite>("nothing.png").Error()),
            R"(Asset not found at: "nothing" (originalPath = "nothing.png"))");
}

TEST_F(Support, SafeSubscriptionsEndWithTheirObjectEvenInsideAPublish) {
  const auto object = engine::SceneObject::Create("Counter");
  int sum = 0;
  // Subscribed first, so at 10 it destroys the object before the summing handler has its turn.
  // That handler must then miss the rest of this publish as well as the 100, which leaves the sum
  // at 1.
  context.Subscribe<int>([object](int number) {
    if (number == 10) object->DestroyNow();
  });
  SafeSubscribe<int>(*object, [&](int number) { sum += number; });
  for (const int number : {1, 10, 100}) context.Publish(number);
  EXPECT_EQ(sum, 1);
  EXPECT_FAILS(GetTrackingBus(*object), base::InvalidOperationError, "Cannot subscribe to destroyed game object");
}

TEST_F(Support, BufferedEventsAreDroppedByABlockerOfTheSameBatch) {
  framework::EventBuffer buffer;
  std::vector<int> seen;
  buffer.RegisterWithBlockingEvent<int, bool>([&](int number) { seen.push_back(number); });
  context.Publish(1);
  // The blocker comes after the number but in the same batch, and still drops it.
  context.Publish(true);
  buffer.ProcessBufferedEvents();
  context.Publish(2);
  context.Publish(3);
  // 2 and 3 are published by now, but they wait for the next processing.
  EXPECT_TRUE(seen.empty());
  buffer.ProcessBufferedEvents();
  // The batch was emptied by the call before, so nothing is delivered twice.
  buffer.ProcessBufferedEvents();
  EXPECT_THAT(seen, ElementsAre(2, 3));
  // A different blocking type does not make it a new registration; the event type alone decides.
  EXPECT_FAILS((buffer.RegisterWithBlockingEvent<int, char>([] {})), base::Error,
               "A callback for the event int can only be registered once");
}

struct NumberedRoot : SceneRoot<int> {
  SceneId Scene() const override { return {"numbered"}; }
  // This override hides the base's other functions of the same name, so the using declaration
  // below brings them back.
  void Initialize(const int& startupData) override { number = startupData; }
  using SceneRoot::Initialize;
  int number = 0;
};
COMPONENT(NumberedRoot);

TEST_F(Support, ASceneGetsItsDataAndOnlyOneLoadsAtATime) {
  AddAsset("scenes/numbered.templet", "Scene world\n  Root +NumberedRoot");
  AddAsset("scenes/rootless.templet", "Scene world\n  Thing");
  SimpleSceneManager scenes(context, context);
  const auto load = scenes.LoadSceneAsync({"numbered"}, 7);
  // Refused at once while the first load is under way, and the first goes on undisturbed.
  EXPECT_TRUE(scenes.LoadSceneAsync({"rootless"}).IsFailure());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Cannot load scene until")));
  Step(5);
  EXPECT_TRUE(load.IsSuccess());
  EXPECT_EQ(scenes.CurrentRoot().As<NumberedRoot>()->number, 7);

  const auto failing = scenes.LoadSceneAsync({"rootless"});
  Step(5);
  EXPECT_EQ(base::MessageOf(failing.Error()), "Cannot find root in scene: rootless");
  // A load that fails leaves the previous scene as the current one.
  EXPECT_EQ(scenes.CurrentScene().Id, "numbered");
}

}  // namespace
}  // namespace engine_support
