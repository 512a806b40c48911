/*
 * Checks the JSON text of single values, of whole events and of joined details. The fixture sets
 * the clock and puts a recording tracking service into a test context, so a test calls a tracking
 * function and then compares the recorded texts.
 */
#include <gmock/gmock.h>

#include <limits>

#include "base/errors.h"
#include "framework/testing/test_context.h"
#include "telemetry/event_value.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/item_transactions.h"
#include "telemetry/testing/noop_tracking_service.h"
#include "telemetry/testing/test_tracking.h"

namespace telemetry {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Tracking : public testing::Test {
 protected:
  Tracking() { context.Add<base::ITimeProvider, base::ClockTimeProvider>(); }

  // Declared before the context, so it is constructed first and destroyed last, and the context
  // never outlives it.
  base::ScopedClock clock{base::DateTime::FromUnixSeconds(1000)};
  framework::TestContext context;
  TestTracking& tracking = TestTracking::AddTo(context);
};

TEST(EventValue, IsWrittenByItsExactType) {
  const std::vector<std::pair<EventValue, std::string>> cases = {
      {0.1f, "0.100000001490116"},
      {60.0f, "60.0"},
      {1e20, "1E+20"},
      {std::numeric_limits<double>::infinity(), "0.0"},
      {std::numeric_limits<float>::quiet_NaN(), "0.0"},
      {true, "true"},
      {base::OptionalText(), "null"},
      {GuiPlace::PlayPopup, R"("PlayPopup")"},
      {"a\"b\\c\nd\xC3\xA9/\x7F", R"("a\"b\\c\nd\u00E9/\u007F")"},
  };
  for (const auto& [value, json] : cases) EXPECT_EQ(value.Json(), json);
}

// Five leading parameters and fifteen empty arguments make twenty, and "fill" has twenty entries
// to match. Its two names stand at the positions where the parameters are 0 and "".
TEST_F(Tracking, AGenericEventHasFifteenArgumentsAndAsManyFillsAsParameters) {
  TrackGenericEvent(tracking, "GameInitEvent", "YSTRAInit");
  EXPECT_EQ(tracking.events.at(0),
            R"({"ver":2,"id":2308004,"category":["Gameplay"],"params":[0,"","GameInitEvent","YSTRAInit",1,)"
            R"("","","","","","","","","","","","","","",""],"fill":["coreUserId","installId",null,null,null,null,)"
            R"(null,null,null,null,null,null,null,null,null,null,null,null,null,null]})");
}

TEST_F(Tracking, AShownPlaceNamesThePlaceBeforeItUnlessItIsGivenASource) {
  SaveTrackingData("oldScreen", "");
  TrackGuiShown(tracking, GuiPlace::ShopPopup, "a");
  TrackGuiShown(tracking, GuiPlace::PlayPopup, GuiPlace::MetaScreen, "b");
  // Expects 54017, the ShopPopup of the first call, as the place before. The PlayPopup shown in
  // between came with a source of its own and is not remembered.
  TrackGuiShown(tracking, GuiPlace::SeasonPassPopup, std::nullopt);
  EXPECT_THAT(tracking.events,
              ElementsAre(HasSubstr(R"(1000000,54017,"","funnel","a"])"), HasSubstr(R"(13,"3","funnel","b"])"),
                          HasSubstr(R"(54021,"54017","funnel",null])")));
}

TEST_F(Tracking, TheItemsOfOneGrantShareAReferenceAndABoosterCountsSeconds) {
  const rules::ItemType booster = economy::GetAllItemsThatAreTLBs().front();
  tracking.balances[rules::ItemType::Coins] = 150;
  tracking.activeBoosters = {{economy::ToTimeLimitedBooster(booster), base::TimeSpan::FromHours(1)}};
  auto items = economy::RewardBundle::CreateItemBundle({{rules::ItemType::Coins, 100}, {booster, 1}});
  // Attached to the coins alone, so the booster's event must not mention replacements.
  items.ReplacedRewards.AddReplacement({rules::ItemType::Dices, 3}, items.Rewards.front());
  TrackRewardsTransactions(tracking, economy::GameFeature::DiceRoll, items, std::nullopt, std::nullopt, "");
  // The coins show 100 granted and a balance of 150. The booster shows 3600, its one remaining
  // hour in seconds, where the coins have their balance.
  EXPECT_THAT(tracking.events, ElementsAre(HasSubstr("[0,0,110001,null,100,150,0,"), HasSubstr(",null,0,3600,900,")));
  // Relies on the generator giving the same reference again when it is called here.
  EXPECT_THAT(tracking.events, testing::Each(HasSubstr(GenerateTransactionRef())));
  EXPECT_THAT(tracking.events, ElementsAre(HasSubstr("110132"), testing::Not(HasSubstr("replacements"))));
}

// An object with only a blank inside counts as empty too, and the side that is left comes back
// unchanged. Replacement amounts are written as texts, so 50 becomes "50".
TEST(JoinJson, TreatsBlankTextsAndEmptyObjectsAsNothing) {
  EXPECT_EQ(JoinJson("   ", ""), "");
  EXPECT_EQ(JoinJson("{}", R"({"b": 2})"), R"({"b": 2})");
  EXPECT_EQ(JoinJson(R"({"a": 1})", "{ }"), R"({"a": 1})");
  EXPECT_EQ(AddReplacementsInDetailsIfNeeded(R"({"k": "v"})", {{rules::ItemType::Coins, 50}}),
            R"({"k": "v","replacements": [{"intended_item": "110001", "intended_amount": "50"}]})");
}

TEST(NoopTracking, DoesNotHoldUpAContextsStart) {
  framework::ManualFrames frames;
  framework::TestContext context;
  context.RegisterService<framework::ICoroutineRunner>(frames);
  context.Add<ITrackingService, NoopTrackingService>();
  // The test advances no frame afterwards, so the whole start has to finish within this call.
  frames.StartCoroutine(context.Initialize());
  EXPECT_TRUE(context.IsInitialized());
}

}  // namespace
}  // namespace telemetry
