/*
 * Checks how typed lines are split, defaulted, aliased and refused, and how the small text helpers
 * behave. The first test runs lines through a real CommandsManager and reads the answers from its
 * log.
 */
#include <gmock/gmock.h>

#include "devtools/console/commands_manager.h"
#include "devtools/console/remote_server.h"
#include "devtools/console/widget_values.h"

namespace devtools {
namespace {

using namespace framework;
using testing::ElementsAre;

TEST(Commands, ALineIsSplitByItsParameters) {
  const CommandSet set("Test", CommandScope::Level, [](Declarations& add) {
    add.Command("Greet", "",
                {{"name"}, {"times", CMDParameterType::Integer, "1"}, {"rest", CMDParameterType::Text, ""}},
                [](const CMDCommand::Arguments& given) {
                  return std::get<std::string>(given[0]) + "|" + std::to_string(std::get<int64_t>(given[1])) + "|" +
                         std::get<std::string>(given[2]);
                });
    add.CommandAlias("Hi", "", "Greet you");
    add.CommandAlias("Round", "", "Round");
  });
  LogManager log;
  CommandsManager commands(log);
  commands.Enter(set);

  // A name matches in any case, and omitted parameters take their defaults: "greet Ann" gives 1
  // and an empty rest. Quotes join "Ann Lee", but the last text parameter keeps its own quotes as
  // typed.
  const std::pair<std::string, std::string> cases[] = {
      {"greet Ann", "Ann|1|"},
      {R"(Greet "Ann Lee"  3 {"a": 1})", R"(Ann Lee|3|{"a": 1})"},
      {"Hi", "you|1|"},
      {"Round", "Round is an alias of itself."},
      {"Greet", "Greet needs name."},
  };
  for (const auto& [line, answer] : cases) {
    commands.Run(line);
    EXPECT_EQ(log.Entries().back().message, answer);
  }
  // The match covers characters 2 up to 4 of "Greet", whatever the case typed.
  EXPECT_EQ(commands.Suggest("EE", AutoCompleteMethod::Contains).at(0).Underlined(), "Gr<u>ee</u>t");
}

TEST(Commands, PathsTintsAndChoices) {
  EXPECT_THAT((CMDWidget{.groupPath = "A/B/C"}.ParentGroups()), ElementsAre("A", "A/B", "A/B/C"));
  // A leading slash makes no empty group of its own.
  EXPECT_THAT((CMDWidget{.groupPath = "/A"}.ParentGroups()), ElementsAre("/A"));
  EXPECT_FLOAT_EQ(TryParseColor("1/0.65/0/1")->g, 0.65f);
  EXPECT_FALSE(TryParseColor("1/0/0"));
  // Numbers compare by value; plain text order would put "Level 10" before "Level 9".
  EXPECT_THAT(StringOptions::SortNatural({"Level 10", "Level 9", "Level 1"}),
              ElementsAre("Level 1", "Level 9", "Level 10"));
  EXPECT_EQ(StringOptions::Convert(1) + " " + StringOptions::Convert(0.25), "1.0 0.25");
  EXPECT_EQ(remote::ContentTypeOf(".js"), "application/x-javascript");
  EXPECT_EQ(remote::ContentTypeOf(".odd"), "application/octet-stream");
}

}  // namespace
}  // namespace devtools
