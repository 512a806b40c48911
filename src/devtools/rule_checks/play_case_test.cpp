#include "devtools/rule_checks/play_case.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/platform/files.h"

namespace devtools {

namespace {

using base::JsonValue;

JsonValue WithoutOutcomes(JsonValue game) {
  JsonValue steps = JsonValue::Array();
  for (JsonValue step : game["steps"].Items()) {
    step.Remove("result");
    step.Remove("state");
    steps.Append(step);
  }
  game.Set("steps", steps);
  game.Remove("afterDeal");
  game.Remove("afterStart");
  return game;
}

void ExpectSame(const JsonValue& played, const JsonValue& written, const std::string& where) {
  EXPECT_TRUE(played == written) << where << "\nplayed:  " << played.ToString() << "\nwritten: " << written.ToString();
}

TEST(PlayCase, TheWrittenGamesPlayAsTheirFilesSay) {
  const auto project = std::filesystem::canonical(engine::Files::Shipped()).parent_path();
  const auto files = engine::Files::List(project / "src/devtools/rule_checks/cases");
  ASSERT_FALSE(files.empty());
  for (const auto& file : files) {
    SCOPED_TRACE(file.filename());
    const JsonValue written = JsonValue::Parse(engine::Files::Read(file).value());
    const JsonValue played = PlayCase(WithoutOutcomes(written));
    ExpectSame(played["afterDeal"], written["afterDeal"], "after the deal");
    ExpectSame(played["afterStart"], written["afterStart"], "after the start");
    for (size_t step = 0; step < written["steps"].Items().size(); ++step) {
      ExpectSame(played["steps"][step], written["steps"][step], "step " + std::to_string(step));
    }
  }
}

}  // namespace

}  // namespace devtools
