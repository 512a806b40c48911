/*
 * Builds a small town from two service groups and checks the order of turns, forgotten groups and
 * names without a group. Each case makes a fresh context and comes down to one string: an error
 * text, or whether a baker was made.
 */
#include "framework/context/registration.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/errors.h"
#include "base/features.h"

namespace framework {
namespace {

struct Oven : base::Object {};
struct Baker : base::Object {
  explicit Baker(Oven&) {}
};

struct Town : GameContext {};

// Does the whole registration in its constructor, so an error in any turn comes out of making the
// object.
struct Order : Registration {
  explicit Order(GameContext& context, const std::vector<std::string_view>& names) : Registration(context) {
    for (const std::string_view name : names) AddGroup(name);
    CheckThatAllGroupsHadTheirTurn();
  }
  IDataPersister& Saves() const override { throw base::InvalidOperationError("Nothing is saved here."); }
};

std::string ErrorOf(const std::vector<std::string_view>& order) {
  Town town;
  try {
    Order{town, order};
  } catch (const base::Error& error) {
    return error.what();
  }
  return town.TryGetService<Baker>() ? "none" : "no baker";
}

const bool hasMill = base::Features::Add({.name = "mill"});

TEST(ServiceGroups, TakeTheirTurnsInTheOrderOfTheRootAndNoneIsForgotten) {
  using testing::HasSubstr;
  // Declared before the group that it needs, to show that the order of names decides and not that
  // of declaration.
  const ServiceGroup bakers("bakery", [](Registration& game) { game.Add<Baker>(game.Get<Oven>()); });
  const ServiceGroup ovens("bakery/oven", [](Registration& game) { game.Add<Oven>(); });

  EXPECT_EQ(ErrorOf({"bakery/oven", "not_in_this_program", "bakery"}), "none");
  EXPECT_THAT(ErrorOf({"bakery", "bakery/oven"}), HasSubstr("Cannot find Service"));
  EXPECT_THAT(ErrorOf({"bakery/oven"}), HasSubstr("lacks the line AddGroup(\"bakery\");"));
  EXPECT_THAT(ErrorOf({"bakery/oven", "bakery", "mill"}), HasSubstr("0 groups of services called \"mill\""));

  // With no feature running, "mill" may lack a group. RunAll afterwards keeps this from reaching
  // other tests.
  base::Features::RunOnly({});
  EXPECT_EQ(ErrorOf({"bakery/oven", "bakery", "mill"}), "none");
  base::Features::RunAll();
}

}  // namespace
}  // namespace framework
