/*
 * Plays random games on the shipped levels and leaves the checking to PlayRandomGame. The game
 * number picks both the level and the random choices, so the traced number is enough to repeat a
 * failure.
 */
#include <gtest/gtest.h>

#include "devtools/rule_checks/testing/headless_game.h"
#include "devtools/rule_checks/testing/shipped_levels.h"
#include "rules/testing/random_game.h"

namespace devtools {

namespace {

// Plays the games with these numbers, each on the next of the shipped levels.
void PlayShippedLevels(int firstGame, int count) {
  MockAppContext context;
  const auto levels = ShippedLevels(context);
  for (int number = firstGame; number < firstGame + count && !testing::Test::HasFailure(); ++number) {
    // Ordinals start at 1 and wrap around: with 300 levels, game 299 is on level 300 and game 300
    // on level 1.
    const int ordinal = number % static_cast<int>(levels.size()) + 1;
    SCOPED_TRACE(fmt::format("game {} on level {}", number, ordinal));
    HeadlessGame game(rules::WithRandomStart(levels[ordinal - 1], number), ordinal);
    rules::PlayRandomGame(game.simulator, game.cache, number);
  }
}

TEST(Undo, RestoresTheTableOfEveryShippedLevel) {
  const size_t levels = MockAppContext().GetSettings<levels::LevelProgressionSettings>().allLevels.size();
  PlayShippedLevels(0, static_cast<int>(levels));
}

struct LongSanitizedUndo : testing::TestWithParam<int> {};

TEST_P(LongSanitizedUndo, RestoresTheTableInRandomGames) {
  PlayShippedLevels(GetParam() * 500, 500);
}

// Parameters 0 to 39 take 500 games each, so the last plays games 19500 to 19999.
INSTANTIATE_TEST_SUITE_P(TwentyThousand, LongSanitizedUndo, testing::Range(0, 40));

}  // namespace

}  // namespace devtools
