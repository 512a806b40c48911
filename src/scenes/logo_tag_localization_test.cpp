/*
 * Checks which language tag the connecting screen shows for a machine's locale and a remembered
 * one.
 */
#include "scenes/logo_tag_localization.h"

#include <gtest/gtest.h>

#include "engine/platform/preferences.h"
#include "engine/testing/test_world.h"

namespace scenes {
namespace {

using engine::TestWorld;

TEST(LogoTag, SpeaksTheLastKnownLanguageOrElseThatOfTheMachine) {
  struct Case {
    std::string machine, remembered, expected;
  };
  // The machine is static and outlives the test, so it is put back at the end.
  const TestWorld::Machine usual = TestWorld::machine;
  // "de-AT" finds its tag, "pt-BR" has none and gets English, and a remembered "DE" goes before
  // the machine and matches despite its capitals.
  for (const Case& each : {Case{"de-AT", "", "German"}, {"pt-BR", "", "English"}, {"pt-BR", "DE", "German"}}) {
    TestWorld::machine.locale = each.machine;
    const TestWorld world;
    if (!each.remembered.empty()) engine::Preferences::Set("LastDetectedLocale", each.remembered);
    const auto tags = TestWorld::Build("Screen : connecting_screen")->FirstBelow<LogoTagLocalization>();
    tags->TriggerLogoTag();
    for (const auto& tag : tags->Owner().Children()) EXPECT_EQ(tag->IsActive(), tag->Name() == each.expected);
  }
  TestWorld::machine = usual;
}

}  // namespace
}  // namespace scenes
