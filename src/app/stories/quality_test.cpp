/*
 * Drives the game with a scripted player and checks what it measures and how it sets its drawing
 * quality. The measuring tests read the tracked events of a level that was given up, and feed the
 * overlay by hand. The profile tests compare frame limit and render scale after a start on a
 * machine with little memory, and under overrides made in the game's own editor. The last test
 * starts the game twice on the same data and counts shader warm-ups and web requests.
 */
#include "engine/drawing/quality.h"

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "app/testing/scrolling.h"
#include "app/testing/tracked_events.h"
#include "contracts/device/postcard_settings.h"
#include "device/performance/performance_overlay.h"
#include "device/performance/performance_tracking_service.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/web_request.h"
#include "engine/templates/template.h"
#include "engine/testing/finger.h"
#include "engine/widgets/text_field.h"
#include "engine_support/resources/required_resource.h"
#include "framework/context/build_flags.h"
#include "player_data/saves/player_data_service.h"

namespace app {
namespace {

using engine::App;
using engine::Finger;
using testing::ElementsAre;

class Measuring : public Story {};

TEST_F(Measuring, LeavingALevelTellsItsFramesPeriodByPeriod) {
  StartAtHome(14);
  Services::PlayerData().GetPersistedData<device::PerformanceTrackingUserData>().Value().SamplingRate = 1;
  PlayTheNextLevel();
  Run(70);
  GiveUp();

  constexpr int32_t aggregated = 354412;
  std::vector<int64_t> metrics;
  for (const base::JsonValue& event : TrackedEvents(aggregated)) {
    metrics.push_back(event[1].AsInteger());
    EXPECT_EQ(event[2].AsInteger(), static_cast<int>(device::BelgorPerformanceMetricContextId::GAMEPLAY));
    // Samples are joined by commas, so two commas mean three samples in each period.
    EXPECT_EQ(std::ranges::count(event[16].AsText(), ','), 2) << "Samples in each period: " << event[16].AsText();
  }
  // ElementsAre also checks order and number, so a metric sent twice or in another order fails
  // here.
  EXPECT_THAT(metrics, ElementsAre(1, 100, 103, 25, 26));
}

TEST_F(Measuring, TheOverlayShowsAMetricAndAsksForACapture) {
  StartAtHome(14);
  std::vector metrics{device::MetricStats({.Name = "Rate", .recorder = {}})};
  const auto object = engine_support::Resource<engine::Template>("quality/performance_overlay")->Instantiate();
  device::PerformanceOverlay& overlay = *object->Get<device::PerformanceOverlay>();
  overlay.StartShowingMetrics(metrics);
  // The samples go into the vector after the overlay was given it, so the overlay has to read
  // these same stats and the vector must outlive its use.
  metrics[0].Update(10);
  metrics[0].Update(20);
  overlay.UpdateText();
  // The plain mean of 10 and 20 would be 15. The 11 in front stays close to the first sample, and
  // the other two numbers are the samples themselves.
  WaitToSee("Rate: 11 | 10 | 20");

  std::vector<bool> asked;
  const auto listening = overlay.OnPerfButtonClick.Subscribe([&asked](bool isOn) { asked.push_back(isOn); });
  Tap("StartStopPerfButton");
  WaitToSee("Stop Perf Capture");
  EXPECT_THAT(asked, ElementsAre(true));
}

class QualityProfiles : public Story {
 protected:
  static void EnterTheScale(std::string_view text) {
    Tap("RenderScale/Value");
    // Four presses are enough to empty a field that holds up to four characters, such as the 0.5
    // of an earlier call. A longer text would leave a rest in front of the new one.
    for (int letter = 0; letter < 4; ++letter) Finger::HitKey("Backspace");
    Finger::Type(text);
    Finger::HitKey("Return");
    Step(2);
  }
};

TEST_F(QualityProfiles, ALowMachineDrawsLessAndPlaysAsBefore) {
  StartAtHome(3);
  Quit();
  BeginLaunch();
  // Set while the start is under way and before home is reached, because the profile is chosen
  // from the memory during the start.
  App::Device().memoryMegabytes = 2000;
  WaitForHome();
  PlayTheNextLevel();
  EXPECT_EQ(App::FrameLimit(), 30);
  EXPECT_EQ(engine::Quality::renderScale, 0.75f);
  EXPECT_EQ(engine::Quality::level, engine::QualitySetting::Low);
  EXPECT_EQ(device::PostcardSettings::Resolution, device::ResolutionSettings::HalfRes);
  PlayToTheWin();
}

TEST_F(QualityProfiles, WhatTheEditorOverridesHoldsUntilItIsSwitchedOff) {
  if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  StartAtHome(14);
  EXPECT_EQ(App::FrameLimit(), 60);
  EXPECT_EQ(engine::Quality::renderScale, 1);
  Finger::HitKey("F1");
  Step(2);
  ScrollToAndTap("CommandPanel", "CommandPanel/Profile Manager");
  ScrollToAndTap("CommandPanel", "CommandPanel/Show Ingame UI");
  Finger::HitKey("F1");

  Tap("FrameRateLimit/Override");
  Tap("FrameRateLimit/Value");
  Tap("FrameRateLimit/Option(Clone)");
  Tap("RenderScale/Override");
  EnterTheScale("0.5");
  // Not a number, so the scale has to stay at the 0.5 entered before.
  EnterTheScale("half");
  EXPECT_EQ(App::FrameLimit(), 20);
  EXPECT_EQ(engine::Quality::renderScale, 0.5f);

  Tap("MinimizeButton");
  PlayTheNextLevel();
  EXPECT_EQ(App::FrameLimit(), 20);
  // The same button opens the minimised editor again, which brings the override switches back
  // within reach.
  Tap("MinimizeButton");
  Tap("FrameRateLimit/Override");
  Tap("RenderScale/Override");
  EXPECT_EQ(App::FrameLimit(), 60);
  EXPECT_EQ(engine::Quality::renderScale, 1);
}

TEST_F(QualityProfiles, OnlyTheFirstStartOfAVersionWarmsUpAndNoneUsesTheWeb) {
  int warmUps = 0;
  std::vector<std::string> addresses;
  // Only prepares the player, so that the first round of the loop is truly the first start.
  Prepare({});
  for (int start = 0; start < 2; ++start) {
    const auto listening = engine::Console::OnMainThreadLine([&warmUps](const engine::LogLine& line) {
      if (line.text.find("ShaderPrewarmer: Total time") != std::string::npos) ++warmUps;
    });
    BeginLaunch();
    engine::Network::Replace([&addresses](const engine::WebRequest& request) {
      addresses.push_back(request.address);
      return engine::WebAnswer();
    });
    Run(20);
    // Holds in both rounds: the count goes from 0 to 1 in the first start and must stay there in
    // the second.
    EXPECT_EQ(warmUps, 1);
    Quit();
  }
  EXPECT_THAT(addresses, testing::Each("localhost")) << "Only the probe looks up a name, the machine's own";
}

}  // namespace
}  // namespace app
