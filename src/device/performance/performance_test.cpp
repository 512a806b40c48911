/*
 * Checks the statistics, the graph history, the frame rate recorder and the uploader against
 * hand-computed numbers. StatsOf feeds samples without moving time, while Hold also steps the test
 * world, which hiccups need because they are measured on the engine's clock. The uploader tests
 * start its routines on StaticScriptor and then step the world until the files are written or the
 * retries are used up.
 */
#include <gmock/gmock.h>

#include "device/performance/performance_uploader.h"
#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "engine/platform/web_request.h"
#include "engine/testing/test_world.h"
#include "engine_support/scriptor/static_scriptor.h"

namespace device {
namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::SizeIs;

class Performance : public testing::Test, public engine::TestWorld {
 protected:
  static PerformanceStats StatsOf(std::vector<float> samples, float factor = 1, std::vector<float> thresholds = {}) {
    PerformanceStats stats(true, factor, std::move(thresholds));
    for (const float sample : samples) stats.UpdateStats(sample);
    return stats;
  }

  // Feeds the same sample once a frame and steps after each, so that RealNow advances along with
  // the samples.
  static void Hold(PerformanceStats& stats, float sample, float seconds) {
    for (float held = 0; held < seconds; held += frameSeconds) {
      stats.UpdateStats(sample);
      Step();
    }
  }

  static std::vector<MetricCapture> OneCapture() {
    return {{"Rate", {18, 27}, {StatsOf({20}, 1, {18, 27}).TakeSnapShot()}}};
  }
};

TEST_F(Performance, SamplesAreSummedUp) {
  const StatsSnapshot none = StatsOf({}, 1, {18}).TakeSnapShot();
  EXPECT_EQ(none.min, 0);
  EXPECT_THAT(none.buckets, ElementsAre(0, 0));

  EXPECT_FLOAT_EQ(StatsOf({20}).GetMavg(), 20);
  EXPECT_EQ(StatsOf({20}).Summary().variance, 0);
  // The moving average leans on the first sample, 0.9 * 10 + 0.1 * 20, while the mean below gives
  // both the same weight.
  EXPECT_FLOAT_EQ(StatsOf({10, 20}).GetMavg(), 11);
  EXPECT_EQ(StatsOf({10, 20}).Summary().avg, 15);
  EXPECT_EQ(StatsOf({10, 20}).Summary().variance, 50);
  EXPECT_FLOAT_EQ(StatsOf({1000, 3000}, 0.001f).Summary().avg, 2);
  // The raw variance is 2,000,000, and the factor 0.001 applied twice brings it to 2.
  EXPECT_FLOAT_EQ(StatsOf({1000, 3000}, 0.001f).Summary().variance, 2);
  // A sample equal to a threshold belongs below it, so 18 and 10 share the first bucket, two of
  // three samples, and 27.5 takes the last.
  EXPECT_THAT(StatsOf({18, 27.5f, 10}, 1, {18, 27}).TakeSnapShot().buckets,
              ElementsAre(FloatNear(66.67f, 0.01f), 0, FloatNear(33.33f, 0.01f)));
}

TEST_F(Performance, OnlyALongHiccupCountsAndTwentyAreKept) {
  PerformanceStats stats(true, 1, {}, HiccupDetectionConfig{.upperLimit = 20, .secondsToStartReporting = 2});
  // The average needs seven samples of 10 to fall from 30 to below 20, so the hiccup outlasts this
  // hold by a few frames and still stays under two seconds.
  Hold(stats, 30, 1.5f);
  Hold(stats, 10, 1);
  EXPECT_EQ(stats.TakeSnapShot().totalHiccupCount, 0);

  for (int hiccup = 0; hiccup < 21; ++hiccup) {
    Hold(stats, 30, 2.5f);
    Hold(stats, 10, 1);
  }
  const StatsSnapshot snapshot = stats.TakeSnapShot();
  EXPECT_EQ(snapshot.totalHiccupCount, 21);
  ASSERT_THAT(*snapshot.hiccupSnapshot, SizeIs(20));
  EXPECT_EQ(snapshot.hiccupSnapshot->front().max, 30);
  // The average crosses the limit at the seventh sample both on the way up and on the way down, so
  // the hiccup is shifted but about as long as its hold.
  EXPECT_NEAR(snapshot.hiccupSnapshot->front().samplesCount, 150, 3);
}

TEST_F(Performance, AGraphKeepsTheLastSixtySamples) {
  MetricStats stats({.Name = "Graph", .recorder = {}, .HasGraph = true});
  for (int sample = 1; sample <= 3; ++sample) stats.Update(static_cast<float>(sample));
  EXPECT_EQ(stats.GetHistory()[2], 3);
  // The smallest sample so far is 1, yet the minimum is expected to read 0 while the history isn't
  // full.
  EXPECT_EQ(stats.GetMovingMin(), 0);
  EXPECT_EQ(stats.GetMovingMax(), 3);
  // The sixty-first sample pushes out the first, which leaves 2 to 61.
  for (int sample = 4; sample <= 61; ++sample) stats.Update(static_cast<float>(sample));
  EXPECT_EQ(stats.GetHistory().front(), 2);
  EXPECT_EQ(stats.GetHistory().back(), 61);
}

TEST_F(Performance, AFrameOfNoLengthHasNoRate) {
  engine::Loop::Step(0);
  EXPECT_EQ(recorders::DeltaTimeBasedFps(), 0);
}

TEST_F(Performance, FilesStoredAtOnceKeepApart) {
  const SplunkPerformanceServerUploader uploader("", "");
  engine_support::StaticScriptor::GetInstance().StartCoroutine(
      uploader.UploadTestResults({.testName = "Run", .storeInDisk = true}, OneCapture()));
  Step(5);
  std::vector<std::string> streams;
  for (const auto& file : std::filesystem::directory_iterator(engine::Files::Data() / "SplunkData")) {
    streams.push_back(engine::Files::Read(file.path()).value());
  }
  // OneCapture has no hiccup detection, so its hiccup stream holds no events but is stored all the
  // same. A directory is listed in no fixed order.
  EXPECT_THAT(streams, testing::UnorderedElementsAre(HasSubstr("18_27"), HasSubstr("SnapshotSplunkEvent"), ""));
}

TEST_F(Performance, AnUploadIsTriedTenTimes) {
  int requests = 0;
  engine::Network::Replace([&requests](const engine::WebRequest&) {
    ++requests;
    return engine::WebAnswer{.error = "No route"};
  });
  const SplunkPerformanceServerUploader uploader("http://collector.invalid", "token");
  engine_support::StaticScriptor::GetInstance().StartCoroutine(uploader.UploadCustomMetrics({"Run"}, {{"Load", 2}}));
  // Ten failed attempts with five seconds after each take 50 seconds, so 70 leave room for the
  // final error, the only one that is logged as an error.
  TestWorld::Run(70);
  EXPECT_EQ(requests, 10);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("No route")));
}

}  // namespace
}  // namespace device
