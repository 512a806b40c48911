#include "engine/testing/engine_fixture.h"

namespace app {
namespace {

using ShippedTemplates = engine::EngineTest;

// It stands here because only the whole program knows every component.
TEST_F(ShippedTemplates, HoldNothingThatWouldStopTheGameLater) {
  for (const std::string& problem : engine::CheckAssets()) ADD_FAILURE() << problem;
}

}  // namespace
}  // namespace app
