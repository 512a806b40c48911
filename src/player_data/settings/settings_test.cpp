/*
 * Checks how the settings sections take JSON overrides, and the rules by which their lookups
 * choose a row, a default or an error. The fixture gives each test its own context with test
 * settings; a test then applies JSON or changes a section directly, and reads back through the
 * Settings getters. Loading from a folder is tested without the fixture, on a file that the test
 * writes and deletes.
 */
#include <gmock/gmock.h>

#include "base/json.h"
#include "contracts/economy/game_feature.h"
#include "contracts/player_data/card_back_settings.h"
#include "contracts/player_data/localization_settings.h"
#include "contracts/testing/test_settings.h"
#include "engine/platform/files.h"
#include "framework/testing/test_context.h"
#include "player_data/settings/celebration_popup_settings.h"
#include "player_data/settings/features/on_fire_settings.h"
#include "player_data/settings/ftue_settings.h"
#include "player_data/settings/gameplay_settings.h"
#include "player_data/settings/service_settings.h"
#include "player_data/settings/simulator_settings.h"
#include "player_data/settings/streak_settings.h"
#include "player_data/settings/time_limited_booster_settings.h"

namespace player_data {
namespace {

using rules::ItemType;
using testing::ElementsAre;
using testing::HasSubstr;

struct SettingsTest : testing::Test {
  // The body runs after both members below are initialized, so settings already refers to an
  // object here.
  SettingsTest() { settings.Add<contracts::FlatLevelEconomy>(); }
  void Override(std::string_view json) { settings.SettingsSchema().ApplyOverrides(json); }

  // Must stay above settings, which is initialized from it; members are initialized in the order
  // of their declaration.
  framework::TestContext context;
  contracts::TestSettings& settings = contracts::AddTestSettings(context);
};

TEST_F(SettingsTest, OverridesShowThroughEarlierReferencesAndStopAtAnError) {
  // These references are taken before the override on purpose: they see the new values only if the
  // override writes into the existing objects and doesn't replace them.
  const InvitationSettings& invitation = Settings::Ftue().InvitationSettings;
  const auto& lengths = Settings::Streak().defaultStreakLengths;
  Settings::ABTest().experimentNames = {"shipped"};
  // The section Unknown is skipped without an error, and the sections after it still apply.
  Override(R"({"ftueSettings": {"InvitationSettings": {"TicketZoomAndTurnDuration": 4}}, "Unknown": {},
               "StreakSettings": {"defaultStreakLengths": [5]}, "ABTestSettings": {"ExperimentNamesAppend": ["new"]}})");
  EXPECT_EQ(invitation.TicketZoomAndTurnDuration, 4);
  EXPECT_EQ(invitation.WaitForEnvelopeCardIntroDuration, 3);
  EXPECT_THAT(lengths, ElementsAre(5));
  EXPECT_THAT(Settings::ABTest().ExperimentNames(), ElementsAre("shipped", "new"));

  // The members apply in the order of the text and nothing is rolled back: firstLevel is set, 7
  // fails as a bool, and askAgainAfterDays is never reached and keeps its default of 14.
  EXPECT_THROW(Override(R"({"RateUsSettings": {"firstLevel": 1, "enabled": 7, "askAgainAfterDays": 1}})"),
               base::JsonError);
  EXPECT_EQ(Settings::RateUsSettings().firstLevel, 1);
  EXPECT_EQ(Settings::RateUsSettings().askAgainAfterDays, 14);
}

TEST(RootSettings, AMisspeltMemberInAShippedFileIsAnErrorThatNamesIt) {
  // The process id keeps test runs that go on at the same time out of each other's folder.
  const auto folder = std::filesystem::path(testing::TempDir()) / ("settings_" + std::to_string(getpid()));
  engine::Files::Replace(folder / "ab_test_settings.json", "{\n\"experimentName\": []}");
  EXPECT_THAT(
      [&] { contracts::RootSettings::Load(folder); },
      testing::ThrowsMessage<base::JsonError>(HasSubstr("ab_test_settings.json, line 2: expected a member of")));
  engine::Files::Delete(folder);
}

TEST_F(SettingsTest, RiggingComesFromTheFirstRowAboveTheLevel) {
  // The first row has an empty RiggedCardChance and no EgpRiggingChance, to tell the two apart.
  Override(R"({"SimulatorSettings": {"drawDrawRiggedCardChance": [1], "egpRiggedCardChanceFirstUse": [2],
    "drawDrawRiggedCardChanceByLevel": [{"MaxLevel": 10, "RiggedCardChance": []},
                                        {"MaxLevel": 50, "RiggedCardChance": [3], "EgpRiggingChance": [4]}]}})");
  SimulatorSettings& simulator = Settings::Simulator();
  // An empty list in the matching row stands as the answer, while the missing EgpRiggingChance
  // falls back to the general list.
  EXPECT_THAT(simulator.GetRegularCardsRiggingChances(9), ElementsAre());
  EXPECT_THAT(simulator.GetEgpCardsRiggingChances(9), ElementsAre(2));
  // MaxLevel is exclusive: level 10 already belongs to the row that ends at 50, and level 50 is
  // past all rows and gets the general list.
  EXPECT_THAT(simulator.GetRegularCardsRiggingChances(10), ElementsAre(3));
  EXPECT_THAT(simulator.GetRegularCardsRiggingChances(50), ElementsAre(1));
  // Switches off the rows for the regular cards only; the other chances at level 10 still come
  // from the row.
  Settings::Gameplay().RigStockpileByLevel = false;
  EXPECT_THAT(simulator.GetRegularCardsRiggingChances(10), ElementsAre(1));
  EXPECT_THAT(simulator.GetEgpCardsRiggingChances(10), ElementsAre(4));
  simulator.egpRiggingMode = rules::EgpRiggingMode::DoNotRig;
  // DoNotRig gives a single chance of 0, not an empty list.
  EXPECT_THAT(simulator.GetEgpCardsRiggingChances(10), ElementsAre(0));
}

TEST_F(SettingsTest, StreaksRepeatAndOneOfAColourPaysDouble) {
  const StreakSettings& streaks = Settings::Streak();
  for (int completed = 0; completed < 6; ++completed) {
    // The lengths run 5, 6, 7 and start again at 5 for the fourth streak.
    EXPECT_EQ(streaks.GetStreakDefinition(completed).streakLength, 5 + completed % 3);
  }
  // The two calls differ only in the type of the streak, so the doubled coins and stars and the
  // other cheering come from the suit alone.
  const rules::StreakReward simple = streaks.GetStreakReward(1, rules::StreakType::Simple, 3);
  const rules::StreakReward red = streaks.GetStreakReward(1, rules::StreakType::RedSuit, 3);
  EXPECT_EQ(simple.CoinsReward.Amount(), 120);
  EXPECT_EQ(simple.BonusCheering, rules::StreakBonusCheering::None);
  EXPECT_EQ(red.CoinsReward.Amount(), 240);
  EXPECT_EQ(red.StarsReward, 2 * simple.StarsReward);
  EXPECT_EQ(red.BonusCheering, rules::StreakBonusCheering::Tasty);
  EXPECT_EQ(streaks.GetStreakReward(0, rules::StreakType::Simple, 1).CoinsReward.Amount(), 0);
}

TEST_F(SettingsTest, ItemsHaveTheirLevelsAndPrices) {
  // The card back settings supply this level, not a case of the switch.
  EXPECT_EQ(Settings::Gameplay().BoosterAvailableAtLevel(ItemType::CardBackPartMystery), 10);
  // Has a price, as the next check shows, but no case in BoosterAvailableAtLevel.
  EXPECT_EQ(Settings::Gameplay().BoosterAvailableAtLevel(ItemType::ExtraCards), INT32_MAX);
  EXPECT_EQ(Settings::Simulator().GetItemCost(ItemType::ExtraCards, 2).Amount(), 3000);
  EXPECT_THROW(Settings::Simulator().GetItemCost(ItemType::Coins, 1), base::ArgumentOutOfRangeError);
}

TEST_F(SettingsTest, OverridesSwitchCardBacksAndReplaceOnFireStages) {
  // CardBack2 is switched on without a row in cardBacksSettings, which must not fail. In
  // stageBoostersMap the values come before the keys, so the reader can't depend on their order.
  Override(R"({"CardBackSettings": {"cardBacksSettings": [{"Id": "CardBack1", "PartsId": "CardBackPart1"}],
                 "IsCardBackEnabledByType": [{"Key": "CardBack1", "Value": true}, {"Key": "CardBack2", "Value": true}]},
               "OnFireSettings": {"stageBoostersMap": {"values": [{"value": [{"type": "Undo"}]}], "keys": [{"value": 2}]}}})");
  // The lookup takes the part and finds the card back whose PartsId names it; the switch itself is
  // keyed by the card back.
  EXPECT_TRUE(Settings::CardBackSettings().CardBackSetting(ItemType::CardBackPart1)->IsEnabled);
  // The JSON gives no quantity, so the booster counts once.
  EXPECT_THAT(Settings::OnFire().GetBoostersForStage(2), ElementsAre(rules::InventoryItem{ItemType::Undo, 1}));
  // Stage 1 had a default booster. The override replaces the whole map and doesn't merge into it.
  EXPECT_THAT(Settings::OnFire().GetBoostersForStage(1), ElementsAre());
}

TEST_F(SettingsTest, TheFirstWellFormedRowWins) {
  // The first row has three parts and is passed over, so the second one wins over the third.
  Settings::Localization().localeRemapping = {"pt,a,b", "pt,pt-BR", "pt,es"};
  EXPECT_EQ(Settings::Localization().GetRemappedLocale("pt"), "pt-BR");
  // The whole locale must match: a row for pt doesn't touch pt-PT, which comes back unchanged.
  EXPECT_EQ(Settings::Localization().GetRemappedLocale("pt-PT"), "pt-PT");

  // The first Shop row names no popup and is passed over. The empty name for Tasks counts as none
  // too, so the default applies.
  Override(R"({"CelebrationPopupSettings": {"newPopupsEnabled": true, "defaultPopup": "plain", "featureOverrides": [
    {"feature": "Shop"}, {"feature": "Shop", "popupTemplet": "first"}, {"feature": "Shop", "popupTemplet": "second"},
    {"feature": "Tasks", "popupTemplet": ""}]}})");
  EXPECT_EQ(Settings::CelebrationPopupSettings().GetPopupKey(economy::GameFeature::Shop, false), "first");
  EXPECT_EQ(Settings::CelebrationPopupSettings().GetPopupKey(economy::GameFeature::Tasks, false), "plain");
}

TEST_F(SettingsTest, TheCatalogConfiguresTimedBoostersOfTheirGroupsOnly) {
  // The catalog delivers the duration as text; it must arrive as the number 30.
  const economy::Product ufo{.Id = "UfoTLB2", .Properties = {{"durationMinutes", "30"}}};
  TimeLimitedBoosterSettings& boosters = Settings::TimeLimitedBooster();
  // The same product is offered to a foreign group first: nothing is configured, and the failure
  // is logged instead of thrown.
  EXPECT_THAT(boosters.SetupFromProductGroup(economy::CatalogGroupId::Plus2Group, {ufo}), ElementsAre());
  EXPECT_THAT(context.log.Errors(), ElementsAre(HasSubstr("Failed to configure TLB from product: UfoTLB2")));
  EXPECT_THAT(boosters.SetupFromProductGroup(economy::CatalogGroupId::UfoTLBGroup, {ufo}),
              ElementsAre(ItemType::UfoTLB2));
  EXPECT_EQ(boosters.perItemSettings.At(ItemType::UfoTLB2).durationInMinutes, 30);
}

}  // namespace
}  // namespace player_data
