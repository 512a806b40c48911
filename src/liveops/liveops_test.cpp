/*
 * Checks the parts that the service builds on: how an activity is read and written, how a list of
 * records is trimmed, when the persister writes, and what the check of rules reports. The tests of
 * the persister and of the rules run with the regatta feature alone.
 */
#include <gmock/gmock.h>

#include "base/features.h"
#include "base/json.h"
#include "engine/testing/engine_fixture.h"
#include "features/regatta/testing/regatta.h"
#include "framework/persistence/persisters.h"
#include "framework/persistence/save_together.h"
#include "framework/testing/test_context.h"
#include "liveops/liveops_persister.h"
#include "liveops/testing/rule_check.h"

namespace liveops {
namespace {

using regatta::RegattaData;
using regatta::RegattaRecord;
using namespace testing;

TEST(Activity, HasAFormForTheServerAndOneForItsFile) {
  Activity activity = Activity::Parse(R"({"date": "d", "xx": "x", "name": "n", "type": "T", "content": "C", "status": 2,
      "schedule": {"from": "1700000000", "till": 1800000000000}, "payload": null, "other": 1,
      "bundles": [{"generation": 1, "version": 4}, {"generation": 2, "version": 7}, {"generation": 2, "version": 9}]})");
  // An unknown generation changes nothing, hence g0v0. For generation 2 the first of its two
  // bundles counts, so the version is 7 and not 9.
  EXPECT_FALSE(activity.SelectGeneration(3));
  EXPECT_EQ(activity.ToString(), "d_x_n (g0v0)");
  EXPECT_TRUE(activity.SelectGeneration(2));
  EXPECT_EQ(activity.ToString(), "d_x_n (g2v7)");

  activity.bundles.resize(1);
  // The dates arrive as seconds in a string and as milliseconds, and both are written as _seconds:
  // 1800000000000 becomes 1800000000. The chosen generation and unknown keys such as "other" are
  // not written.
  EXPECT_EQ(base::ToJson(ActivityCatalog{{}, {activity}}),
            R"({"activitiesTLE":[{"date":"d","xx":"x","name":"n","type":"T","content":"C","status":2,)"
            R"("schedule":{"from":{"_seconds":1700000000},"till":{"_seconds":1800000000}},)"
            R"("payload":"","payloadVersion":0,"bundles":[{"generation":1,"version":4}]}]})");
}

TEST(LiveopsData, TrimsTheOldestRecordsButNoneThatAModelWorksOn) {
  auto data = base::FromJson<RegattaData>(R"({"records": [{"id": "0", "status": 2}, null, {"id": "1"}]})");
  const std::shared_ptr<LiveopsRecord> running = data.Get("0");
  base::Subscription use = running->Use();
  // The ID is known already, so the list keeps its own record and doesn't become dirty.
  data.Add(std::make_shared<RegattaRecord>("0"));
  EXPECT_FALSE(data.Dirty());

  // This makes twelve records against a limit of ten. "0" is the oldest but in use, so "1" and "2"
  // go instead. Once its use is over, adding "12" pushes "0" out, which leaves "3" in front.
  for (int id = 2; id <= 11; ++id) data.Add(std::make_shared<RegattaRecord>(std::to_string(id)));
  EXPECT_THAT(data.Records(), SizeIs(10));
  EXPECT_EQ(data.Get("0"), running);
  EXPECT_FALSE(data.Get("1") || data.Get("2"));

  use.Dispose();
  data.Add(std::make_shared<RegattaRecord>("12"));
  EXPECT_EQ(data.Records().front()->ID(), "3");
}

struct CountingPersister : framework::DataPersisterDecorator {
  explicit CountingPersister(framework::IDataPersister& inner) : DataPersisterDecorator(inner) {}
  void Write(const framework::DataType& type, std::shared_ptr<void> value) override {
    ++writes;
    DataPersisterDecorator::Write(type, std::move(value));
  }

  int writes = 0;
};

class LiveopsTypes : public engine::EngineTest {
 protected:
  // The choice of features outlasts the fixture, so the destructor has to undo it for later tests.
  LiveopsTypes() { base::Features::RunOnly({"regatta"}); }
  ~LiveopsTypes() override { base::Features::RunAll(); }
};

TEST_F(LiveopsTypes, ThePersisterWritesAChangeOnceAndResetsByName) {
  framework::TestContext context;
  CountingPersister saves(context.saves.Persister());
  LiveopsPersister persister(saves);
  EXPECT_FALSE(persister.Fetch("DiceRollData"));
  const auto record = std::make_shared<RegattaRecord>("a");
  ASSERT_TRUE(persister.Fetch("RegattaData"));
  persister.Fetch("RegattaData")->Add(record);
  persister.Tick();

  record->RoundABuoy();
  persister.Tick();
  persister.Tick();
  // One write is for the added record and one for the buoy. The last Tick finds no change and
  // writes nothing.
  EXPECT_EQ(saves.writes, 2);

  // Here the write comes without a Tick.
  framework::SaveTogether([&record] { record->RoundABuoy(); });
  EXPECT_EQ(saves.writes, 3);

  persister.Reset("RegattaData");
  EXPECT_FALSE(persister.Fetch("RegattaData")->Get("a"));
}

TEST_F(LiveopsTypes, TheCheckOfRulesFindsWhatWouldKeepAnEventFromRunning) {
  AddAsset("liveops/Regatta/Summer/regatta_config.asset", "RegattaConfig buoys=3");
  AddAsset("liveops/Regatta/Torn/regatta_config.asset", "RegattaConfig sails=3");
  // Six rules give five problems, in the order of the rules, since the first rule is good. Summer
  // ships, but not as version 2, and Torn fails over its key "sails".
  EXPECT_THAT(ProblemsWithRules(R"([{"type": "Regatta", "content": "Summer", "payload": {"buoys": 2}},
                                    {"type": "Rally", "content": "Summer"},
                                    {"type": "Regatta", "content": "Winter"},
                                    {"type": "Regatta", "content": "Summer", "version": 2},
                                    {"type": "Regatta", "content": "Torn"},
                                    {"type": "Regatta", "content": "Summer", "payload": {}, "payloadVersion": 2}])"),
              ElementsAre(HasSubstr("not supported"), HasSubstr("doesn't ship"), HasSubstr("doesn't ship"),
                          HasSubstr("sails"), HasSubstr("another version")));
}

}  // namespace
}  // namespace liveops
