/*
 * Tests that a choice of features brings along what they use, and that registry entries and
 * answers from the others are passed over. Four made-up features are registered before the tests
 * start, and two functions at the end supply origins inside and outside a feature.
 */
#include "base/features.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/errors.h"
#include "base/question.h"
#include "base/registry.h"

namespace base {
namespace {

Origin InTheFair();
Origin BesideTheFeatures();

// Add returns true, so the chain makes all four calls, in the order that Running reports.
const bool areKnown = Features::Add({.name = "fair", .uses = {"tickets"}}) && Features::Add({.name = "tickets"}) &&
                      Features::Add({.name = "streets", .isEssential = true, .uses = {"lamps"}}) &&
                      Features::Add({.name = "lamps"});

struct Stall : Registry<Stall> {
  explicit Stall(Origin origin) : Registry(origin) {}
};

class ChosenFeatures : public testing::Test {
 protected:
  // The choice is global and would otherwise carry over into the next test.
  ~ChosenFeatures() override { Features::RunAll(); }

  static std::vector<std::string> Running() {
    std::vector<std::string> names;
    for (const Feature& feature : Features::All()) {
      if (Features::Runs(feature.name)) names.push_back(feature.name);
    }
    return names;
  }
};

TEST_F(ChosenFeatures, BringWhatTheyUseAndTheOthersEntriesArePassedOver) {
  using testing::ElementsAre;
  const Stall ofTheFair(InTheFair());
  const Stall ofTheKit(BesideTheFeatures());

  // "streets" is essential and brings "lamps"; nothing chosen here uses "fair".
  Features::RunOnly({"tickets"});
  EXPECT_THAT(Running(), ElementsAre("tickets", "streets", "lamps"));
  EXPECT_THAT(Stall::All(), ElementsAre(&ofTheKit));

  Features::RunOnly({"fair"});
  EXPECT_THAT(Running(), ElementsAre("fair", "tickets", "streets", "lamps"));
  EXPECT_THAT(Stall::All(), ElementsAre(&ofTheFair, &ofTheKit));
}

TEST_F(ChosenFeatures, MustAnswerTheirQuestions) {
  Question<int(int)> visitors{"fair", [](int) { return 0; }};
  // Without a choice "fair" runs, so its missing answer is an error and the fallback isn't used.
  EXPECT_THROW(visitors(3), InvalidOperationError);

  visitors = Question<int(int)>::Answer([](int day) { return day * 100; }, InTheFair());
  EXPECT_EQ(visitors(3), 300);

  // Now "fair" is absent, so the fallback's 0 replaces the answer's 300.
  Features::RunOnly({});
  EXPECT_EQ(visitors(3), 0);
}

#line 1 "/home/src/features/ostrel/src/features/fair/stalls/stall.cpp"
// The #line directive sets the path that the origin reports.
Origin InTheFair() {
  return Origin::current();
}

#line 1 "/home/src/features/ostrel/src/kit/features/stall.cpp"
// This path holds "src/features/" too, but its last "src/" leads to "kit", so it belongs to no
// feature.
Origin BesideTheFeatures() {
  return Origin::current();
}

}  // namespace
}  // namespace base
