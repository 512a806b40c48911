/*
 * Plays live-ops events through in a whole game, from a served list of rules to the models that
 * run, the telemetry they send and the files they leave. Begin starts the game at noon of the
 * first day and serves the rules. StartAgainOn quits, lets time pass and launches again, which
 * shows what survives on the device. Running, Model and Tracked read the outcome. LiveopsDownloads
 * adds a folder that plays the remote root, filled by Publish. Unless a rule says otherwise, an
 * event runs for 5 days out of every 14.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <set>

#include "app/start_up/app_restarter.h"
#include "app/testing/scripted_player.h"
#include "app/testing/tracked_events.h"
#include "base/digest.h"
#include "base/json.h"
#include "base/text.h"
#include "content/store/content_store.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/web_request.h"
#include "features/regatta/testing/regatta.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_type.h"
#include "sdk/testing/sdk_fixture.h"

namespace liveops {
namespace {

using base::DateTime;
using base::TimeSpan;
using engine::Files;
using regatta::RegattaModel;
using namespace testing;

const std::string listCall = "OstrelGamePluginApi.getContentPluginConfigs";
// The occurrence of "days 3-7 of 14" that the stories begin in.
const DateTime firstDay = DateTime::Utc(2026, 1, 7);
// Days 3 to 7 are five days, so the end is the midnight that begins 12 January. The next
// occurrences begin on 21 January, 4 February and 18 February.
const DateTime itsEnd = firstDay.AddDays(5);
const std::string firstId = "2026-01-07_0000_Regatta-Summer";

// `more` holds further JSON members without a leading comma, such as "fromLevel": 13. The comma is
// put in only if there are any.
std::string Rule(const std::string& content, const std::string& more = {}, const std::string& when = "days 3-7 of 14") {
  return fmt::format(R"({{"type": "Regatta", "content": "{}", "when": "{}"{}{}}})", content, when,
                     more.empty() ? "" : ", ", more);
}

// An event that takes its time to get ready, and whose hooks fail.
struct ClumsyConfig : LiveopsConfigOf<ClumsyConfig> {};
struct ClumsyData : LiveopsData<LiveopsRecord> {
  static void Describe(base::Describing<ClumsyData>& type) { DescribeRecords(type); }
};
struct ClumsyModel : LiveopsModel<ClumsyConfig, LiveopsRecord>, framework::ITickable {
  using LiveopsModel::LiveopsModel;

  // The delay gives a test time to restart the game or hide the event while the model isn't yet
  // among those that run.
  base::Task<bool> OnInitialize(base::CancelToken token) override {
    co_await engine::Frames::Delay(10, token);
    co_return true;
  }
  void OnComplete(LiveopsStatus) override { throw base::InvalidOperationError("Dropped the cup"); }
  void OnDestroy() override { throw base::InvalidOperationError("Tripped at the door"); }
  void Track(const std::string&) override {}
  void Tick() override { ++ticks; }

  int ticks = 0;
};
const LiveopsTypeOf<ClumsyModel, ClumsyData> clumsy("Clumsy");

// The hook below is registered once and outlives each fixture. A fixture puts its function in here
// and must take it out again, since the function holds the fixture's this pointer.
std::function<void()> inEveryFrame;
const engine::PhaseHook watch(engine::Phase::Input, [] {
  if (inEveryFrame) inEveryFrame();
});

// The machine has no network. Two regattas ship, "Summer" and "Autumn".
class Liveops : public app::Story {
 protected:
  Liveops() {
    // The shipped files are added in whichever frame the game lacks them, so they are back after a
    // new launch too. The Summer config stands for all three in that check. Setting the network
    // here lets a test change hasNetwork in the middle of a story.
    inEveryFrame = [this] {
      engine::App::Device().isReachable = hasNetwork;
      if (engine::Assets::Knows<LiveopsConfig>("Summer/RegattaConfig")) return;
      AddAsset("liveops/Regatta/Summer/regatta_config.asset", "RegattaConfig buoys=3 prizeCoins=700");
      AddAsset("liveops/Regatta/Autumn/regatta_config.asset", "RegattaConfig buoys=4");
      AddAsset("liveops/Clumsy/Any/clumsy_config.asset", "ClumsyConfig");
    };
  }
  ~Liveops() override { inEveryFrame = nullptr; }

  void Begin(const std::vector<std::string>& rules, int32_t level = 12) {
    StartAtHome(level, {.features = {"regatta"}, .date = firstDay.AddHours(12)});
    ServeAndFetch(rules);
  }
  static void Serve(const std::string& file, const std::string& json) { Files::Replace(ServerFolder() / file, json); }
  // Replaces the whole list and forces a fetch. The 20 frames are for the answer to arrive and for
  // shipped content to load; slower events need a further Run or Await.
  static void ServeAndFetch(const std::vector<std::string>& rules) {
    Serve("activities.json", "[" + base::Join(rules, ",") + "]");
    Services::Activities().Fetch(true);
    Step(20);
  }
  // The time passes while the game is closed, whereas PassTimeUntil alone moves the date under a
  // running game.
  void StartAgainOn(DateTime date, const std::vector<std::string>& arguments = {}) {
    Quit();
    PassTimeUntil(date);
    Launch(arguments);
    Step(20);
  }

  static std::shared_ptr<RegattaModel> Model(const std::string& content = "Summer") {
    return Services::Liveops().GetModel<RegattaModel>([&](const auto& model) { return model.Content() == content; });
  }
  static std::vector<std::string> Running() {
    std::vector<std::string> ids;
    for (const auto& model : Services::Liveops().Models()) ids.push_back(model->ID());
    return ids;
  }
  // "ID STATUS" of each.
  static std::vector<std::string> Tracked(std::string_view trigger) {
    std::vector<std::string> lines;
    // The positions are those of the names in BeginEvent: 2 is the ID and 4 the status.
    for (const auto& texts : app::TrackedGenericEvents("LiveopsEvent", trigger))
      lines.push_back(texts[2] + " " + texts[4]);
    return lines;
  }

  bool hasNetwork = false;
};

TEST_F(Liveops, AnEventRunsOnItsDaysInAnyYearAndNothingIsDownloaded) {
  Begin({Rule("Summer")});
  EXPECT_THAT(Running(), ElementsAre(firstId));
  // Noon of the first of five days leaves 4.5 days.
  EXPECT_NEAR(Model()->Countdown().TotalDays(), 4.5, 0.01);
  StartAgainOn(DateTime::Utc(2036, 1, 10));
  EXPECT_THAT(Running(), ElementsAre("2036-01-09_0000_Regatta-Summer"));
  StartAgainOn(DateTime::Utc(2016, 1, 7));
  EXPECT_THAT(Running(), ElementsAre("2016-01-06_0000_Regatta-Summer"));
  // In 2016 the event runs from 6 to 10 January and again from the 20th, so on the 15th there is
  // none.
  StartAgainOn(DateTime::Utc(2016, 1, 15));
  EXPECT_THAT(Running(), IsEmpty());

  // Shipped content is read from where it lies, so neither download folder may appear and the
  // cache's journal stays without a key.
  EXPECT_FALSE(Files::Exists(Files::Data() / "LiveopsContent") || Files::Exists(Files::Data() / "Bundles"));
  EXPECT_THAT(Files::Read(Files::Data() / "CacheJournal.json").value_or(""), Not(HasSubstr("Key")));
  EXPECT_THAT(TakeWarnings(), Not(Contains(HasSubstr("[Liveops]"))));
}

TEST_F(Liveops, ItStartsWhenTheLevelBeforeItsFirstIsWonHoweverSlowlyThatIsSent) {
  Begin({Rule("Summer", R"("fromLevel": 13)")});
  EXPECT_THAT(Running(), IsEmpty());
  // The first sending of the player's data fails, yet winning level 12 still has to bring the
  // event, so its start can't hang on that one call.
  sdk::Control().Inject("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls", {.fails = true, .times = 1});
  JumpIntoLevel(12);
  PlayToTheWin();
  Await("the event", [] { return Model() != nullptr; });
  CollectTheRewards();

  JumpIntoLevel(13);
  PlayToTheWin();
  Await("the first buoy", [] { return Model()->Record().RoundedBuoys() == 1; });
}

TEST_F(Liveops, ItResumesAfterARestartAndEndsOnceButStaysWhileItsMutexIsHeld) {
  Begin({Rule("Summer")});
  Model()->RoundABuoy();
  StartAgainOn(firstDay.AddDays(1));
  const auto model = Model();
  EXPECT_EQ(model->Record().RoundedBuoys(), 1);
  // The restart resumed the saved record, which doesn't count as a second start.
  EXPECT_THAT(Tracked("event_start"), ElementsAre(firstId + " Running"));

  std::vector<std::string> heard;
  const auto completed =
      Services::EventBus().Listen<LiveopsCompletedEvent>([&](auto&) { heard.push_back("completed"); });
  const auto destroyed =
      Services::EventBus().Listen<LiveopsDestroyedEvent>([&](auto&) { heard.push_back("destroyed"); });
  model->Mutex = 2;
  // This is noon of 21 January, when the next occurrence has begun. It has the same content, so it
  // has to wait while the completed model is held.
  PassTimeUntil(itsEnd.AddDays(9.5));
  ServeAndFetch({Rule("Summer")});
  Run(3);
  EXPECT_EQ(model->Countdown(), TimeSpan::Zero());
  EXPECT_THAT(heard, ElementsAre("completed"));
  EXPECT_THAT(Running(), ElementsAre(firstId));

  // Letting go destroys the old model, and only then does the next occurrence take over the
  // content.
  model->Mutex = 0;
  Step(5);
  EXPECT_TRUE(model->IsDestroyed());
  EXPECT_THAT(heard, ElementsAre("completed", "destroyed"));
  EXPECT_THAT(Running(), ElementsAre("2026-01-21_0000_Regatta-Summer"));
  // One more launch shows that an ended record isn't ended and tracked again.
  StartAgainOn(itsEnd.AddDays(10));
  EXPECT_THAT(Tracked("event_end"), ElementsAre(firstId + " Timeout"));
}

TEST_F(Liveops, WhoWasAwayGetsTheEndingBeforeTheRunningOccurrenceBegins) {
  Begin({Rule("Summer")});
  Model()->RoundABuoy();
  Quit();
  // So that only the server's list can bring the ending.
  Files::Delete(Files::Data() / "PlayerData/ActivityCatalog.json");
  // This is 21 February, in the occurrence that began on the 18th, three periods of 14 days after
  // the first. The first event comes up once more just to end, and the new one begins with a
  // record of its own.
  StartAgainOn(itsEnd.AddDays(40));

  const std::string newId = "2026-02-18_0000_Regatta-Summer";
  EXPECT_THAT(Tracked("event_end"), ElementsAre(firstId + " Timeout"));
  EXPECT_THAT(Tracked("event_start"), ElementsAre(firstId + " Running", newId + " Running"));
  ASSERT_THAT(Running(), ElementsAre(newId));
  EXPECT_EQ(Model()->Record().RoundedBuoys(), 0);
}

TEST_F(Liveops, WhatAWrongDateHasEndedGoesOnAndWhatItHasBegunWaits) {
  Begin({Rule("Summer")});
  Model()->RoundABuoy();
  // The first round changes the date under the running game, the second one between two launches.
  for (const bool startsAgain : {false, true}) {
    const auto setTheDate = [&](DateTime date) {
      startsAgain ? StartAgainOn(date) : PassTimeUntil(date);
      Run(3);
    };
    // 30 days on is 6 February, in the occurrence from the 4th. 13 days back is 25 December, in
    // the one from the 24th. The return to 8 January must bring the first event back with its one
    // buoy, even where it had timed out.
    for (const int wrong : {30, -13}) {
      setTheDate(firstDay.AddDays(wrong));
      EXPECT_THAT(Running(), ElementsAre(Not(firstId)));
      setTheDate(firstDay.AddDays(1));
      ASSERT_THAT(Running(), ElementsAre(firstId));
      EXPECT_EQ(Model()->Record().RoundedBuoys(), 1);
      EXPECT_LT(Model()->Countdown(), TimeSpan::FromDays(5));
    }
  }
}

TEST_F(Liveops, OfTwoActivitiesOfOneContentTheLaterWaitsForTheEarlier) {
  // The occurrence of the second rule began a day sooner, on 6 January, but the place in the list
  // decides. Three buoys finish the first event, which frees the content for the other.
  Begin({Rule("Summer"), Rule("Summer", {}, "days 2-9 of 14")});
  EXPECT_THAT(Running(), ElementsAre(firstId));
  for (int buoy = 0; buoy < 3; ++buoy) Model()->RoundABuoy();
  Step(5);
  EXPECT_THAT(Running(), ElementsAre("2026-01-06_0000_Regatta-Summer"));
}

TEST_F(Liveops, ThePrizeIsPaidOnceWhereverTheGameIsKilled) {
  Begin({Rule("Summer")});
  Model()->RoundABuoy();
  Model()->RoundABuoy();
  Step(5);
  const int64_t before = Coins();
  // Rounds the third and last buoy. It also runs again after a kill, and then there may be no
  // model left, because the event had already finished before the game went down.
  const auto finish = [] {
    Step(5);
    if (const auto model = Model()) model->RoundABuoy();
    Step(5);
  };
  KillAtEveryWrite(finish, [&] {
    finish();
    // One prize of 700 coins, neither lost nor doubled, whichever write the kill came at.
    EXPECT_EQ(Coins(), before + 700);
  });
}

TEST_F(Liveops, TheServedStatusSteersAnEventWhileTheGameRuns) {
  // Autumn is served as Paused each time and has no record, so it doesn't start. Summer has a
  // record from before and goes on under the same status.
  const auto serve = [](const std::string& status) {
    ServeAndFetch({Rule("Summer", R"("status": ")" + status + '"'), Rule("Autumn", R"("status": "Paused")")});
  };
  Begin({Rule("Summer")});
  Model()->RoundABuoy();
  serve("Hidden");
  EXPECT_THAT(Running(), IsEmpty());
  serve("Paused");
  ASSERT_THAT(Running(), ElementsAre(firstId));
  EXPECT_EQ(Model()->Record().RoundedBuoys(), 1);
  EXPECT_THAT(Tracked("event_end"), IsEmpty());
  // Halted ends the record with Failure. MayGoOn lets only a Timeout go on, so Active doesn't
  // bring the event back.
  serve("Halted");
  serve("Active");
  EXPECT_THAT(Running(), IsEmpty());
  EXPECT_THAT(Tracked("event_start"), SizeIs(1));
  EXPECT_THAT(Tracked("event_end"), ElementsAre(firstId + " Failure"));
}

TEST_F(Liveops, AModelThatIsSlowOrFailsHoldsNothingUp) {
  const auto rule = [](const std::string& status) {
    return R"({"type": "Clumsy", "content": "Any", "when": "days 3-7 of 14", "status": ")" + status + "\"}";
  };
  Begin({rule("Active")});
  // The model is still getting ready at this point, so the restart has to deal with one that isn't
  // in the list of running models.
  RestartInPlace();
  EXPECT_THAT(Running(), IsEmpty());
  ServeAndFetch({rule("Hidden")});
  Run(10);
  EXPECT_THAT(Running(), IsEmpty());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Tripped")));

  ServeAndFetch({rule("Active")});
  Await("the model", [] { return !Running().empty(); });
  const auto model = Services::Liveops().GetModel<ClumsyModel>();
  Step(3);
  // The model gets one Tick in each frame.
  EXPECT_EQ(model->ticks, 3);
  ServeAndFetch({rule("Halted")});
  EXPECT_THAT(Running(), IsEmpty());
  EXPECT_EQ(model->Status(), LiveopsStatus::Failure);
  // Both hooks threw, and still the model got its status and left the list.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Dropped"), HasSubstr("Tripped")));
}

TEST_F(Liveops, APayloadAppliesOnlyWithTheConfigsVersionAndOnlyToItsOwnActivity) {
  // The config's version is 1, so a payload for 2 is refused. Text that isn't JSON throws, which
  // Enqueue logs. With 0 buoys the model itself declines in Initialize. After each failure the
  // next fetch is a new try.
  Begin({Rule("Summer", R"("payload": {"buoys": 9}, "payloadVersion": 2)")});
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Version mismatch: 2 vs 1")));
  ServeAndFetch({Rule("Summer", R"("payload": "{oops")")});
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Loading failure")));
  ServeAndFetch({Rule("Summer", R"("payload": {"buoys": 0})")});
  EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("Initialization failure: UNLOAD!")));
  EXPECT_THAT(Running(), IsEmpty());

  ServeAndFetch({Rule("Summer", R"("payload": {"buoys": 9, "prizeCoins": 1})")});
  EXPECT_EQ(Model()->Config().Buoys(), 9);
  // The payload changes the buoys but leaves prizeCoins at the shipped 700.
  EXPECT_EQ(Model()->Config().PrizeCoins(), 700);
  PassTime(TimeSpan::FromDays(14));
  ServeAndFetch({Rule("Summer")});
  Run(1.5);
  // The next occurrence has no payload and must see the 3 buoys of the asset, not the 9 that were
  // set for the one before.
  EXPECT_EQ(Model()->Config().Buoys(), 3);
}

TEST_F(Liveops, BrokenEntriesHarmNoOtherAndAFailedLoadKeepsTheCatalog) {
  // In this order: a schedule that can't be read, an unknown type, a generation other than the 1
  // that the code asks for, content that neither ships nor has a root, and a good rule that has to
  // run regardless.
  Begin({Rule("Autumn", {}, "some day"), R"({"type": "Rally", "content": "Summer", "when": "days 3-7 of 140"})",
         Rule("Autumn", R"("generation": 2)"), Rule("Winter"), Rule("Summer")});
  EXPECT_THAT(Running(), ElementsAre(firstId));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("'some day' is no schedule")));
  EXPECT_THAT(TakeWarnings(), IsSupersetOf({HasSubstr("Rally is not supported"), HasSubstr("generation 1 is not found"),
                                            HasSubstr("no root to download it from")}));

  // Of these six entries only the last is kept. The others have broken JSON, null, a date of -5,
  // no payload at all, and a name in capitals with an empty object.
  sdk::Control().Inject(listCall, {.result = R"([
      {"name": "content_tle_a", "parameters": [{"key": "payload", "value": "{oops"}]},
      {"name": "content_tle_b", "parameters": [{"key": "payload", "value": "null"}]},
      {"name": "content_tle_c", "parameters": [{"key": "payload", "value": "{\"schedule\": {\"till\": -5}}"}]},
      {"name": "content_tle_d"},
      {"name": "CONTENT_TLE_e", "parameters": [{"key": "payload", "value": "{}"}]},
      {"name": "content_tle_f", "parameters": [{"key": "payload", "value": "{\"name\": \"whole\"}"}]}])",
                                   .times = 1});
  ServeAndFetch({});
  EXPECT_THAT(Services::Activities().Catalog().activitiesTLE, ElementsAre(Field(&Activity::name, "whole")));
  // A failed call leaves the last catalog as it was, with its one entry. Summer runs on although
  // that catalog doesn't list it, since Update touches only what is listed.
  sdk::Control().Inject(listCall, {.fails = true, .times = 1});
  ServeAndFetch({});
  EXPECT_THAT(Services::Activities().Catalog().activitiesTLE, SizeIs(1));
  EXPECT_THAT(Running(), ElementsAre(firstId));
}

TEST_F(Liveops, FetchesAreThrottledButALevelChangeAsksAtOnce) {
  Begin({});
  const TimeSpan start = base::Clock::TimeSinceStartup();
  std::vector<double> minutes;
  const auto listening = Services::EventBus().Listen<ActivityCatalogUpdatedEvent>(
      [&](const auto&) { minutes.push_back((base::Clock::TimeSinceStartup() - start).TotalMinutes()); });
  Run(60);
  // After one minute neither the unforced fetch nor the return to the game asks the server again.
  // In eight minutes there is thus a single update, at the seventh.
  Services::Activities().Fetch(false);
  engine::App::SetFocus(false);
  engine::App::SetFocus(true);
  Run(7 * 60);
  EXPECT_THAT(minutes, ElementsAre(DoubleNear(7, 0.05)));

  Services::LevelProgression().SetCurrentLevel(20);
  Step(6);
  EXPECT_THAT(minutes, SizeIs(2));

  // The answer under way doesn't know the newer level.
  sdk::Control().Inject(listCall, {.slowFrames = 30, .times = 1});
  // The slow answer makes one update, and the level change during it leads to another fetch. With
  // the two from before that makes four.
  Services::Activities().Fetch(true);
  Services::LevelProgression().SetCurrentLevel(21);
  Run(1);
  EXPECT_THAT(minutes, SizeIs(4));

  // After 5.1 minutes a return to the game fetches again, where one minute wasn't enough. With -60
  // the clock has gone back an hour, which mustn't hold fetches off until it has caught up.
  for (const double away : {5.1, -60.0}) {
    minutes.clear();
    PassTime(TimeSpan::FromMinutes(away));
    engine::App::SetFocus(false);
    engine::App::SetFocus(true);
    Step(6);
    EXPECT_THAT(minutes, SizeIs(1)) << away;
  }
}

class LiveopsDownloads : public Liveops {
 protected:
  // Both environments get the same root, so the story doesn't depend on which one is chosen.
  void BeginWithRoot(const std::string& address, const std::vector<std::string>& rules) {
    Serve("settings/root.json",
          R"({"LiveopsSettings": {"developCDN": ")" + address + R"(", "releaseCDN": ")" + address + "\"}}");
    Begin(rules);
  }
  // Writes what a server would offer for generation 1. For version 1 of Winter the folder is
  // LiveopsContent/Regatta/Winter/1/1/Android, with a catalog.json that lists the path, size and
  // SHA-256 digest of each file. Notes serve to make the download longer.
  Files::Path Publish(const std::string& content, const std::string& config, int version = 1, int notes = 0) const {
    const Files::Path folder = root / fmt::format("LiveopsContent/Regatta/{}/1/{}/Android", content, version);
    content::ContentCatalog catalog;
    const auto add = [&](const std::string& name, const std::string& text) {
      const std::string path = "liveops/Regatta/" + content + "/" + name;
      catalog.labels[content].push_back({path, std::ssize(text), base::Sha256(text)});
      Files::Replace(folder / path, text);
    };
    add("regatta_config.asset", "RegattaConfig " + config);
    for (int note = 0; note < notes; ++note) add(fmt::format("note{}.txt", note), "ahoy");
    Files::Replace(folder / "catalog.json", base::ToJson(catalog, base::mappedJson));
    return folder;
  }
  // The contents of which anything lies on the device.
  static std::set<std::string> Stored(const std::string& folder) {
    std::set<std::string> contents;
    for (const Files::Path& file : Files::List(Files::Data() / folder, true)) {
      const std::vector<std::string> steps = base::Split(file.string(), '/');
      // The content's name is the step after "Regatta", so each stored file must lie below a
      // folder of that name.
      contents.insert(*++std::ranges::find(steps, "Regatta"));
    }
    return contents;
  }

  const Files::Path root = Folder() / "remote";
};

TEST_F(LiveopsDownloads, ContentComesOnceAndACorruptCatalogComesAgain) {
  Publish("Winter", "buoys=8");
  Publish("Summer", "buoys=6", 2);
  BeginWithRoot(root, {Rule("Winter"), Rule("Summer", R"("version": 2)")});
  const auto buoys = [] { return std::pair(Model("Winter")->Config().Buoys(), Model("Summer")->Config().Buoys()); };
  ASSERT_THAT(Running(), SizeIs(2));
  EXPECT_EQ(buoys(), std::pair(8, 6));

  // The stored catalog is now half a JSON text. The content has to come from the root once more,
  // after one logged error.
  Files::Replace(Files::Data() / "LiveopsContent/Regatta/Winter/1/1/catalog.json", "{\"labels\": [");
  StartAgainOn(firstDay.AddDays(1));
  ASSERT_THAT(Running(), SizeIs(2));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Catalog Reading Failure")));

  // Without the root, the next occurrence can load only what is already on the device.
  Files::Delete(root);
  StartAgainOn(firstDay.AddDays(14));
  Run(1);
  ASSERT_THAT(Running(), Each(StartsWith("2026-01-21")));
  ASSERT_THAT(Running(), SizeIs(2));
  EXPECT_EQ(buoys(), std::pair(8, 6));

  ServeAndFetch({Rule("Summer", R"("status": "Hidden")")});
  ServeAndFetch({Rule("Summer")});
  // This rule names no version and gets the shipped Summer with 3 buoys, not the downloaded one
  // with 6.
  EXPECT_EQ(Model("Summer")->Config().Buoys(), 3);
}

TEST_F(LiveopsDownloads, FilesGoThirtyDaysAfterTheEndOrWithACompletionThatPreservesNothing) {
  Publish("Winter", "buoys=8");
  Publish("Spring", "buoys=8");
  Publish("Brief", "buoys=1 preserve=false prizeCoins=5");
  const Files::Path baseFolder = root / engine::App::Version() / "base";
  const content::ContentCatalog baseCatalog{.labels = {{"Core", {{"base.txt", 4, base::Sha256("base")}}}},
                                            .folder = {}};
  Files::Replace(baseFolder / "base.txt", "base");
  Files::Replace(baseFolder / "catalog.json", base::ToJson(baseCatalog, base::mappedJson));
  // Periods of 140 days keep later occurrences out of the way. Winter ends on 12 January and
  // Spring 13 days after it.
  BeginWithRoot(root, {Rule("Winter", {}, "days 3-7 of 140"), Rule("Spring", {}, "days 3-20 of 140"),
                       Rule("Brief", {}, "days 3-7 of 140")});
  // One buoy completes Brief. As its config says preserve=false, its files go with the completion
  // and not thirty days later.
  Model("Brief")->RoundABuoy();
  const auto clearOn = [this](DateTime date) {
    StartAgainOn(date, {"-remoteContent", root});
    Run(31);
    EXPECT_EQ(Stored("Bundles"), Stored("LiveopsContent"));
    return Stored("Bundles");
  };
  EXPECT_THAT(clearOn(itsEnd.AddDays(29.9)), ElementsAre("Spring", "Winter"));
  Files::Delete(baseFolder / "base.txt");
  // Winter ended 30.1 days ago and is gone, while Spring ended only 17.1 days ago. The base file
  // no longer exists at the root, so reading it shows that the clearing left the device's copy
  // alone.
  EXPECT_THAT(clearOn(itsEnd.AddDays(30.1)), ElementsAre("Spring"));
  EXPECT_EQ(engine::Assets::Get<engine::TextAsset>("base.txt")->Text(), "base");
}

TEST_F(LiveopsDownloads, NothingIsTouchedOutsideItsFolderAndNoFileIsTakenWithoutItsDigest) {
  Publish("../x", "buoys=8");
  const Files::Path tampered = Publish("Winter", "buoys=8");
  // The catalog still has the digest of the text with 8 buoys, so the changed file doesn't match
  // and the event can't run.
  Files::Replace(tampered / "liveops/Regatta/Winter/regatta_config.asset", "RegattaConfig buoys=1");
  // With ".." in its name the content would lead out of its folder. SelectContent turns it away
  // before a folder is made.
  BeginWithRoot(root, {Rule("../x")});
  EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("must be plain names")));
  EXPECT_FALSE(Files::Exists(Files::Data() / "LiveopsContent") || Files::Exists(Files::Data() / "Bundles"));

  ServeAndFetch({Rule("Winter")});
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Its digest is not the catalog's")));
  EXPECT_THAT(Running(), IsEmpty());
}

TEST_F(LiveopsDownloads, AnAddressNeedsANetworkAndIsAskedThreeTimes) {
  const std::string address = "https://content.invalid";
  Publish("Winter", "buoys=8");
  BeginWithRoot(address, {Rule("Winter")});
  EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("No internet access!")));

  hasNetwork = true;
  // The first two requests get a 503 and the third goes through, so the load depends on a third
  // attempt.
  int refusals = 2;
  engine::Network::Replace([&](const engine::WebRequest& request) -> engine::WebAnswer {
    if (!request.address.starts_with(address)) return {};
    if (refusals-- > 0) return {engine::WebAnswer::ProtocolError, 503, "", "Unavailable"};
    // What follows the address is read as a path below root.
    return {engine::WebAnswer::Success, 200,
            Files::Read(root.string() + request.address.substr(address.size())).value()};
  });
  ServeAndFetch({Rule("Winter")});
  EXPECT_THAT(Running(), SizeIs(1));
  // The answering function refers to locals of this test, so the game quits while they still
  // exist.
  Quit();
}

TEST_F(LiveopsDownloads, ARestartInPlaceLeavesBothALoadingAndAHeldEventToRunAfterwards) {
  // A file a frame, which outlasts the three seconds of the restart.
  Publish("Winter", "buoys=8", 1, 240);
  BeginWithRoot(root, {Rule("Summer"), Rule("Winter")});
  const auto held = Model();
  held->Mutex = 1;
  app::AppReStarter::RestartAndLoadBootScene();
  Await("the services to go", [] { return !Services::TryGetService<ILiveopsService>(); });
  // The restart destroys the held model although its Mutex was never released. Winter was still
  // loading, so the one start that is tracked is Summer's.
  EXPECT_TRUE(held->IsDestroyed());
  EXPECT_THAT(Tracked("event_start"), SizeIs(1));

  Await("both events", [] { return ShowsAScene() && Running().size() == 2; });
  EXPECT_NE(Model(), held);
  // The second start is Winter's, as Summer resumes its record. A restart completes neither of
  // them, so no end is tracked.
  EXPECT_THAT(Tracked("event_start"), SizeIs(2));
  EXPECT_THAT(Tracked("event_end"), IsEmpty());
}

}  // namespace
}  // namespace liveops
