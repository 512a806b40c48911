// Checks that stand here because only the whole program knows every feature.

#include <gmock/gmock.h>

#include "engine/platform/files.h"
#include "engine/testing/engine_fixture.h"
#include "liveops/testing/rule_check.h"
#include "player_data/sync/server_sections.h"

namespace app {
namespace {

using WholeProgram = engine::EngineTest;

// Without one, the record would stay on the device and be lost with it.
TEST_F(WholeProgram, EverySavedRecordThatTheServerKeepsHasItsSection) {
  for (const std::string& name : player_data::ServerSection::TypeNames()) {
    EXPECT_TRUE(player_data::ServerSection::Find(name)) << name << " has no section.";
  }
}

TEST_F(WholeProgram, EveryShippedActivityHasItsTypeAndItsContent) {
  const std::string rules = engine::Files::Read(engine::Files::Shipped() / "server/activities.json").value();
  EXPECT_THAT(liveops::ProblemsWithRules(rules), testing::IsEmpty());
}

}  // namespace
}  // namespace app
