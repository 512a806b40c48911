#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "base/json.h"
#include "contracts/settings/root_settings.h"
#include "engine/platform/files.h"
#include "engine/widgets/text_field.h"
#include "player_data/api/config_apis.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/host/ystra_service.h"
#include "sdk/sheet_door.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/controls/input_blocker.h"

namespace app {
namespace {

using native::Words;
using sdk::Control;

class StandIns : public Story {
 protected:
  static std::vector<std::string> SettingsOnServer() {
    auto& ystra = Services::GetService<sdk::IYstraService>();
    // Both callbacks fill this one answer. Await lets the game run on until either has been
    // called, so the caller can use the result directly.
    const player_data::Answer<std::vector<std::string>> answer;
    player_data::OstrelConfigApi(ystra.Sdk().JsonRpc(), ystra.ServerUrl())
        .GetLatestSettings({}, answer.Accept(), answer.Refuse());
    Await("the settings", [&] { return answer.IsDone(); });
    return answer.Result();
  }
};

TEST_F(StandIns, SheetsComeOneByOneAboveAllElseAndTakeEveryTouch) {
  StartInLevel(31);
  const int stock = Rules().StockPile().Count();
  for (const char* question : {"First?", "Second?"}) Control().Command("device_info.ask", question);
  WaitToSee("First?");
  EXPECT_FALSE(Sees("Second?"));
  // The card lies under the sheet, so the tap must not reach it and the stock keeps its count.
  TapCard(Rules().StockPile().TopCard());
  EXPECT_FALSE(CanTap("HoldButton"));
  EXPECT_EQ(Rules().StockPile().Count(), stock);
  {
    // Blocks the game's own input for this scope only. The sheets must still take taps, and Draw
    // needs the blocker gone again.
    const ui::InputBlocker blocker;
    engine::SceneObject::FindFirst<engine::TextField>()->SetText("pip");
    Tap("Sheet/Ok");
    Run(0.5f);
    Tap("Sheet/Cancel");
  }
  Draw();
  // Answers are listed in the order of the questions. The second has no text after the button's
  // name, so the typed word did not carry over to it.
  EXPECT_EQ(Control().Command("device_info.answers"), "Ok pip\nCancel \n");

  Control().Command("device_info.ask", "Third?");
  WaitToSee("Third?");
  RestartInPlace();
  EXPECT_FALSE(Sees("Third?"));
  // A restart drops the open sheet, and the queue must not go on waiting for it, or this question
  // would never show.
  Control().Command("device_info.ask", "Fourth?");
  WaitToSee("Fourth?");
}

TEST_F(StandIns, ABannerPassesAlsoIfTheLevelIsLeftMeanwhile) {
  StartInLevel(12);
  ChooseFromTheMenu("EndGame");
  sdk::Sheets().Show({.title = Words::Plain("Well done"), .seconds = 4});
  Tap("ContinueButton");
  WaitForHome();
  Run(5);
  EXPECT_FALSE(Sees("Well done"));
}

TEST_F(StandIns, ABannerStillSpeaksInWordsAfterARestart) {
  StartAtHome(12);
  // The title is given as a key and not as plain text, so its words can be looked up again after
  // the restart.
  sdk::Sheets().Show({.title = {"Achievements.JustNeedsAStamp.Title"}, .seconds = 60});
  WaitToSee("Just needs a stamp");
  RestartInPlace();
  WaitToSee("Just needs a stamp");
}

TEST_F(StandIns, ABannerThatStaysMakesWayForOneThatPasses) {
  StartAtHome(12);
  // With 0 seconds the banner has no end of its own and stays until it is tapped.
  sdk::Sheets().Show({.title = Words::Plain("Come back"), .seconds = 0});
  WaitToSee("Come back");
  sdk::Sheets().Show({.title = Words::Plain("Well done"), .seconds = 2});
  Run(1);
  EXPECT_TRUE(Sees("Well done"));
  EXPECT_FALSE(Sees("Come back"));
  Run(8);
  EXPECT_FALSE(Sees("Well done"));
  OpenThePlayPopup();
  // The tap needs the staying banner to be back after the passing one has gone, and it dismisses
  // it for good.
  TapText("Come back");
  Run(1);
  EXPECT_FALSE(Sees("Come back"));
}

// The game passes over a member that it doesn't know, so a misspelt rule would simply do nothing.
TEST_F(StandIns, OnEveryDayTheShippedRulesNameOnlySettingsThatTheGameHas) {
  // Plants one wrong name that applies on a single day of the 28, as proof that the check below
  // can find one. It is in place before the game starts.
  engine::Files::Replace(
      engine::Files::Data() / "ystra/nonSynced/server/rules/misspelt.json",
      R"([{"fromLevel": 120, "when": "day 3 of 28", "during": {"GameplaySettings": {"Hnits": 1}}}])");
  StartAtHome(120);
  Await("the send", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
  const auto settings = contracts::RootSettings::Load();
  // Read once before the clock is moved. Each day is counted from this fixed point, so the shifts
  // do not add up.
  const base::DateTime today = base::Clock::UtcNow();
  std::vector<std::string> complaints;
  for (int day = 0; day < 28; ++day) {
    Control().SetClock([=] { return today.AddDays(day).ToUnixMilliseconds(); });
    for (const std::string& json : SettingsOnServer()) {
      try {
        // Strict reading throws on a name that the schema lacks, where the game's usual reading
        // would pass over it.
        base::ReadJsonStrictly(contracts::RootSettings::Schema(), settings.get(), json, base::mappedJson, json);
      } catch (const base::Error& error) {
        complaints.emplace_back(error.what());
      }
    }
  }
  // Exactly one complaint is expected, the planted one. A second would come from a shipped rule.
  EXPECT_THAT(complaints, testing::ElementsAre(testing::HasSubstr("Hnits")));
}

}  // namespace
}  // namespace app
