#include "stand_ins/server/activities.h"

#include <gmock/gmock.h>

#include <fstream>

#include "base/digest.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

namespace fs = std::filesystem;
using base::DateTime;
using base::JsonValue;
using namespace testing;

class Activities : public Test {
 protected:
  ~Activities() override {
    base::SetErrorReporter(formerReporter);
    fs::remove_all(folder);
  }

  void Ship(const std::string& rules) { std::ofstream(folder / "activities.json") << rules; }
  // Each as "ID STATUS".
  std::vector<std::string> ListedOn(DateTime now, int32_t level = 1000) {
    Server server(folder / "server.sqlite", shipped);
    Players players(server.Db());
    players.Create(7);
    players.Update(
        7, JsonValue::Parse(R"({"playerLevelProgressionDataDto": {"levelIndex": )" + std::to_string(level - 1) + "}}"));
    const JsonValue configs = JsonValue::Parse(
        server.Call("OstrelGamePluginApi.getContentPluginConfigs", "[{}]", {7, now.ToUnixMilliseconds()}));
    std::vector<std::string> lines;
    for (const JsonValue& config : configs.Items()) {
      const JsonValue activity = JsonValue::Parse(config["parameters"][0]["value"].AsText());
      lines.push_back(config["name"].AsText() + " " + activity["status"].ToString());
    }
    return lines;
  }

  const fs::path folder = fs::temp_directory_path() / base::NewGuid();
  const bool isMade = fs::create_directories(folder);
  fs::path shipped = folder;
  std::vector<std::string> reported;
  base::ErrorReporter formerReporter =
      base::SetErrorReporter([this](const std::exception_ptr& error) { reported.push_back(base::MessageOf(error)); });
};

TEST_F(Activities, AreTheEndedOnesOfSixtyDaysAsPausedAndThenTheRunningOne) {
  Ship(R"([{"type": "A", "content": "B", "when": "days 1-2 of 28 02:00-24:00", "fromLevel": 9, "status": "Hidden"}])");
  const DateTime start = DateTime::Utc(2026, 1, 5, 2);
  EXPECT_THAT(ListedOn(start), ElementsAre("content_tle_2025-11-10_0200_A-B 2", "content_tle_2025-12-08_0200_A-B 2",
                                           "content_tle_2026-01-05_0200_A-B 1"));
  EXPECT_THAT(ListedOn(start.AddSeconds(-1)), ElementsAre(HasSubstr("11-10"), HasSubstr("12-08")));
  EXPECT_THAT(ListedOn(DateTime::Utc(2026, 1, 11, 1)), ElementsAre(HasSubstr("12-08"), EndsWith("01-05_0200_A-B 2")));
  EXPECT_THAT(ListedOn(start, 8), IsEmpty());
  EXPECT_THAT(ListedOn(start, 9), SizeIs(3));
}

TEST_F(Activities, ARuleThatCannotBeReadHarmsNoOther) {
  Ship(R"([{"type": "A", "content": "B", "when": "always"}, 5, {"type": "A", "when": "days 1-99 of 99"},
           {"type": "A", "content": "B", "when": "days 1-99 of 99", "level": 5},
           {"type": "A", "content": "B", "when": "days 1-99 of 99", "status": "Off"},
           {"type": "A", "content": "Good", "when": "days 1-99 of 99"}])");
  EXPECT_THAT(ListedOn(DateTime::Utc(2026, 4, 1)), ElementsAre("content_tle_2026-01-05_0000_A-Good 0"));
  EXPECT_THAT(reported, SizeIs(5));
}

TEST_F(Activities, AllThatShipCanBeRead) {
  shipped = fs::read_symlink("/proc/self/exe").parent_path() / "assets/server";
  ASSERT_TRUE(fs::exists(shipped / "activities.json"));
  ListedOn(DateTime::Utc(2026, 1, 5));
  EXPECT_THAT(reported, IsEmpty());
}

}  // namespace
}  // namespace stand_ins
