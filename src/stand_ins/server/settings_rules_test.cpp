/*
 * Tests schedules, the rules built on them and the conditions in catalog texts. The
 * `SettingsRules` fixture runs a real server on a temporary folder: tests write rule files, move
 * `now` or the saved level, and compare the merged settings as JSON text. The catalog tests need
 * no server; they decide the conditions for a day and level, parse what is left and look at the
 * products. Most dates count from Monday, 5 January 2026, which is day 1 of a fortnight.
 */
#include "stand_ins/server/settings_rules.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <fstream>

#include "base/digest.h"
#include "native/commerce/catalog_files.h"
#include "native/testing/booster_levels.h"
#include "stand_ins/sdk/commerce/catalog_text.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

namespace fs = std::filesystem;
using base::DateTime;
using base::JsonValue;

// Registers "$testDays" for the rules below: the whole days since the window began.
const RuleValue days("testDays",
                     [](const Request& request, const Occurrence& run) { return (request.Now() - run.start).Days(); });

// Day 1 is 5 January 2026, so "days 3-7" opens on the 7th and closes five days later. The same
// must hold 260 fortnights, about ten years, earlier or later.
TEST(Schedule, RecursAfterAndBeforeItsFirstStart) {
  const Schedule jigsaw = Schedule::Parse("days 3-7 of 14");
  for (const int fortnights : {0, 1, 260, -1, -260}) {
    SCOPED_TRACE(fortnights);
    const DateTime start = DateTime::Utc(2026, 1, 7).AddDays(14 * fortnights);
    EXPECT_FALSE(jigsaw.Running(start.AddSeconds(-1)));
    EXPECT_EQ(jigsaw.Running(start).value().end, start.AddDays(5));
    EXPECT_EQ(jigsaw.Running(start.AddDays(5).AddSeconds(-1)).value().start, start);
    // The end is exclusive: the second before it still belongs to the window, the end itself does
    // not.
    EXPECT_FALSE(jigsaw.Running(start.AddDays(5)));
    // 13 days after the start is day 2 of the next fortnight. The next window has not opened yet,
    // so the latest is still this one.
    const Occurrence over = jigsaw.Latest(start.AddDays(13));
    EXPECT_EQ(over.start, start);
    EXPECT_GT(over.Id(), jigsaw.Before(over).Id());
    EXPECT_GT(jigsaw.Before(over).Id(), 0);
  }
  // With times of day, days 1-2 are one window from 02:00 on the first day to 23:00 on the second,
  // not one window for each day.
  const Occurrence stage = Schedule::Parse("days 1-2 of 14 02:00-23:00").Latest(DateTime::Utc(2026, 1, 10));
  EXPECT_EQ(stage.start, DateTime::Utc(2026, 1, 5, 2));
  EXPECT_EQ(stage.end, DateTime::Utc(2026, 1, 6, 23));
  // Refused are an empty text, a day beyond the cycle, days in reverse, day 0, a cycle of no days
  // and a time without an end.
  for (const char* text : {"", "days 3-15 of 14", "days 7-3 of 14", "day 0 of 7", "day 1 of 0", "day 1 of 7 9:00"}) {
    EXPECT_THROW(Schedule::Parse(text), base::FormatError) << text;
  }
}

class SettingsRules : public testing::Test {
 protected:
  SettingsRules() { Players(server.Db()).Create(7); }
  ~SettingsRules() override { fs::remove_all(folder); }

  // Files under "shipped/" are in the folder given to the server as its assets; those under
  // "server/" lie beside its database and override them.
  void Write(const std::string& file, const std::string& text) {
    fs::create_directories((folder / file).parent_path());
    std::ofstream(folder / file) << text;
  }
  // Every call carries the fixture's `now`, so a test travels in time by assigning to it.
  JsonValue Call(const std::string& method, const std::string& params) {
    return JsonValue::Parse(server.Call(method, params, {7, now.ToUnixMilliseconds()}));
  }
  // The saved index counts from 0, so level 32 is stored as 31.
  void Reach(int level) {
    Players(server.Db())
        .Update(7, JsonValue::Parse(R"({"playerLevelProgressionDataDto": {"levelIndex": )" + std::to_string(level - 1) +
                                    "}}"));
  }
  // As the game has them when it has applied all.
  std::string Settings() {
    JsonValue settings = JsonValue::Object();
    const JsonValue overrides = Call("OstrelConfigApi.getLatestSettings", "[]");
    // Each override is itself a JSON text. Later ones win, so the order of the answer matters.
    for (const JsonValue& text : overrides.Items()) MergeInto(settings, JsonValue::Parse(text.AsText()));
    return settings.ToString();
  }
  std::string Configuration(const std::string& name) {
    const JsonValue answer = Call("OstrelGamePluginApi.getPluginConfigByName", "[{}, \"" + name + "\"]");
    return answer["enabled"].AsBool() ? answer["parameters"][0]["value"].AsText() : "none";
  }

  const fs::path folder = fs::temp_directory_path() / base::NewGuid();
  // Members are initialised in the order of their declaration, so the folder exists before the
  // server opens its database in it. Keep this above `server`.
  const bool isMade = fs::create_directories(folder);
  Server server{folder / "server.sqlite", folder / "shipped"};
  // Noon on day 2 of the fortnight.
  DateTime now = DateTime::Utc(2026, 1, 6, 12);
};

// The level is inclusive: 31 gets nothing and 32 does. A player without a saved level gets nothing
// either.
TEST_F(SettingsRules, SwitchFromTheSavedLevelOn) {
  Write("shipped/rules/leagues.json", R"([{"fromLevel": 32, "settings": {"Leagues": {"on": true}}}])");
  EXPECT_EQ(Settings(), "{}");
  Reach(31);
  EXPECT_EQ(Settings(), "{}");
  Reach(32);
  EXPECT_EQ(Settings(), R"({"Leagues":{"on":true}})");
}

// The window runs from 5 January to the start of the 7th, which is 1767744000. The expected id is
// the start in minutes: 1767571200 / 60 = 29459520. A fortnight later it has grown by 14 * 24 * 60
// = 20160.
TEST_F(SettingsRules, GiveTheLatestWindowAtTheStartAndByName) {
  Write("shipped/rules/offer.json", R"([{"when": "days 1-2 of 14", "configurations": ["config_offer"],
    "settings": {"Offer": {"id": "$id", "ends": ["$end", "at {$end}"], "day": "$testDays"}},
    "during": {"Offer": {"on": true}}, "between": {"Offer": {"on": false}}}])");
  EXPECT_EQ(Settings(), R"({"Offer":{"id":29459520,"ends":[1767744000,"at 1767744000"],"day":1,"on":true}})");
  // Noon on the 7th: the window is over, but its id and end are still given, now with the
  // "between" part. The day is 2, as 2.5 days are cut to whole ones.
  now = now.AddDays(1);
  EXPECT_EQ(Settings(), R"({"Offer":{"id":29459520,"ends":[1767744000,"at 1767744000"],"day":2,"on":false}})");
  // Noon on the 19th, half a day into the next window, so the day is 0.
  now = now.AddDays(12);
  EXPECT_EQ(Settings(), R"({"Offer":{"id":29479680,"ends":[1768953600,"at 1768953600"],"day":0,"on":true}})");
  EXPECT_EQ(Configuration("config_offer"), Settings());
  EXPECT_EQ(Configuration("config_other"), "none");
}

// Adds one layer after another: an own rule file replaces the shipped one of its name, a file in
// settings/ is merged over the rules, and one in features/ over both.
TEST_F(SettingsRules, GiveWayToTheFilesInTheServersFolder) {
  Write("shipped/rules/meter.json", R"([{"configurations": ["config"], "settings": {"Meter": {"a": 1, "b": 1}}}])");
  Write("server/rules/meter.json", R"([{"configurations": ["config"], "settings": {"Meter": {"a": 2, "b": 2}}}])");
  EXPECT_EQ(Settings(), R"({"Meter":{"a":2,"b":2}})");
  Write("server/settings/a.json", R"({"Meter": {"b": 3}, "Other": {}})");
  EXPECT_EQ(Settings(), R"({"Meter":{"a":2,"b":3},"Other":{}})");
  // The configuration takes the override of its own Meter, but not the Other that it never had.
  EXPECT_EQ(Configuration("config"), R"({"Meter":{"a":2,"b":3}})");
  Write("server/features/config.json", R"({"Meter":{"a":4}})");
  EXPECT_EQ(Settings(), R"({"Meter":{"a":4,"b":3},"Other":{}})");
  // A features file is the whole configuration by that name, so b is gone here, although the
  // merged settings above keep it.
  EXPECT_EQ(Configuration("config"), R"({"Meter":{"a":4}})");
}

// Four mistakes give four reports: a file that does not parse, the misspelt "fromlevel", an
// unknown value and a "when" that is no schedule. Only the last rule is left.
TEST_F(SettingsRules, ABrokenOneHarmsNoOther) {
  Write("shipped/rules/a.json", "[{");
  Write("shipped/rules/b.json", R"([{"fromlevel": 9, "settings": {"A": 1}}, {"settings": {"B": "$nothing"}},
    {"when": "always", "settings": {"C": 1}}, {"settings": {"D": 1}}])");
  int reported = 0;
  const auto reporter = base::SetErrorReporter([&reported](const std::exception_ptr&) { ++reported; });
  EXPECT_EQ(Settings(), R"({"D":1})");
  // The reporter refers to the local `reported`, so it must be gone before the test returns.
  base::SetErrorReporter(reporter);
  EXPECT_EQ(reported, 4);
}

// On day 7 only Back is given, with id 10. Day 8 changes its id to 11 and adds Undo (2) below
// level 40 or Coins (1) from level 40 on.
TEST(CatalogConditions, ChooseLinesByDayAndLevel) {
  const std::string text = R"(item Coins 1 item Undo 2
    [days 1-7 of 14] item Back 10
    [days 8-14 of 14] item Back 11
    group Pass
      product Tier gives:Back*1
      [from level 40] [day 8 of 14] gives:Coins*5
      [below level 40] [day 8 of 14] gives:Undo*6)";
  const auto gifts = [&](int day, int level) {
    const auto catalog = CatalogDefinition::Parse(DecideConditions(text, DateTime::Utc(2026, 1, 4 + day), level));
    std::vector<uint32_t> items;
    for (const auto& gift : catalog.groups.at("Pass")[0].ContentsCandidates[0].Contents) items.push_back(gift.ItemId);
    return items;
  };
  EXPECT_THAT(gifts(7, 40), testing::ElementsAre(10));
  EXPECT_THAT(gifts(8, 39), testing::ElementsAre(11, 2));
  EXPECT_THAT(gifts(8, 40), testing::ElementsAre(11, 1));
  EXPECT_THAT([] { CatalogDefinition::Parse(DecideConditions("file cup.txt\n\n[soon] group A", base::unixEpoch, 1)); },
              testing::ThrowsMessage<base::FormatError>(testing::HasSubstr("Line 2 of cup.txt")));
}

// The levels at which an item is of use.
struct Use {
  // `from` is inclusive and `below` exclusive, so {5, 66} means levels 5 to 65. Without `below`
  // there is no upper end.
  int from = 1;
  int below = INT32_MAX;
};

using native::BoosterLevels;

const std::map<uint32_t, Use> uses{{110002, {BoosterLevels::wildcard}},
                                   {110009, {BoosterLevels::colourBomb}},
                                   {110008, {BoosterLevels::ufo}},
                                   {110134, {BoosterLevels::plusTwo}},
                                   {110034, {30}},  // The lollipop.
                                   // Time-limited ones.
                                   {110081, {BoosterLevels::colourBomb}},
                                   {110082, {BoosterLevels::colourBomb}},
                                   {110083, {BoosterLevels::colourBomb}},
                                   {110087, {BoosterLevels::ufo}},
                                   {110088, {BoosterLevels::ufo}},
                                   {110089, {BoosterLevels::ufo}},
                                   {110135, {BoosterLevels::plusTwo}},
                                   {110136, {BoosterLevels::plusTwo}},
                                   {110137, {BoosterLevels::plusTwo}},
                                   // A faster chest, until the jar takes its place.
                                   {110090, {5, 66}},
                                   {110091, {5, 66}},
                                   {110092, {5, 66}}};

// All groups that are sold and hold boosters, with the first level at which the game sells them.
const std::map<std::string, int> soldFrom{
    {"PQXStoreBundlePacks", 5},        {"PQXStoreBoosterPacks", 5},    {"PQXStoreFeaturedPacks", 5},
    {"PQXStoreSpecialOfferInShop", 5}, {"PQXConversionPackGroup", 18}, {"HardLevelOfferGroup", 25},
    {"PQXGenericOfferGroup", 38},      {"SeasonPassGroup", 39},        {"CascadedOffering", 43}};

// The ASSERT leaves only this function, so the test goes on with the next product.
void ExpectToBeOfUse(const native::CatalogProduct& product, int level) {
  ASSERT_FALSE(product.ContentsCandidates.empty()) << *product.ProductId;
  for (const native::CatalogContentsCandidate& candidate : product.ContentsCandidates) {
    // The season pass gives these to everybody.
    if (candidate.Key == "Free") continue;
    for (const native::CatalogContent& item : candidate.Contents) {
      const auto use = uses.find(item.ItemId);
      // Items that are not in `uses` are not checked.
      if (use == uses.end()) continue;
      EXPECT_TRUE(level >= use->second.from && level < use->second.below)
          << *product.ProductId << " gives " << item.ItemId;
    }
  }
}

// Goes through levels 5 to 120 on all 14 days, which makes 116 * 14 = 1624 catalogs to decide on.
TEST(CatalogConditions, NothingIsSoldToAPlayerWhoCannotUseItNow) {
  // The assets are looked for beside the test program, whatever the working directory is.
  const fs::path assets = fs::read_symlink("/proc/self/exe").parent_path() / "assets";
  const std::string text = native::CatalogFiles::Read(assets / "catalog").Joined();
  // Most levels and days share one.
  std::map<std::string, CatalogDefinition> catalogs;
  for (int level = 5; level <= 120; ++level) {
    for (int day = 1; day <= 14; ++day) {
      SCOPED_TRACE(fmt::format("Level {}, day {}", level, day));
      const std::string decided = DecideConditions(text, DateTime::Utc(2026, 1, 4 + day), level);
      // Parsing is done once for each distinct text.
      if (!catalogs.contains(decided)) catalogs[decided] = CatalogDefinition::Parse(decided);
      for (const auto& [group, firstLevel] : soldFrom) {
        if (level < firstLevel) continue;
        // `at` throws for a missing group, so each group must be there on every day from its first
        // level on.
        for (const native::CatalogProduct& product : catalogs[decided].groups.at(group)) {
          ExpectToBeOfUse(product, level);
        }
      }
    }
  }
}

}  // namespace
}  // namespace stand_ins
