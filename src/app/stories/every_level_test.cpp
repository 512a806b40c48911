#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "base/random.h"
#include "board/testing/rest_check.h"
#include "levels/level_provider.h"

namespace app {
namespace {

using board::CardMatLocation;
using rules::ItemType;

constexpr int endOfContentLevels = 20;

// With --gtest_random_seed=N the levels get other deals and other taps.
int32_t SeedOf(int level) {
  return level + 1000 * GTEST_FLAG_GET(random_seed);
}

// A player who doesn't wait: they tap anything and take moves back while the cards still fly.
class Fidget : public Story {
 protected:
  void PlayRestlessly(int level) {
    random = base::Random(SeedOf(level));
    isInAHurry = true;
    StartInLevel(std::min(level, LastLevel()), BeginningOf(level));
    for (int step = 0; step < fidgetingSteps && !HasWon() && !HasFailure(); ++step) {
      DoAnything();
      Step(random.Next(3) == 0 ? random.Next(60) : random.Next(8));
      if (random.Next(8) == 0) ExpectViewsToAgreeWithRules();
    }
    while (!HasFailure() && PlayAMove()) {
      if (random.Next(6) == 0) ExpectViewsToAgreeWithRules();
    }
    if (HasFailure()) return;
    if (TryEverything()) {
      CollectTheRewards();
    } else {
      GiveUp();
    }
  }

 private:
  static constexpr int fidgetingSteps = 70;

  static Beginning BeginningOf(int level) {
    Beginning beginning{.coins = 100'000'000, .seed = SeedOf(level)};
    if (level > 30 && level % 4 == 1) {
      beginning.boosters = {ItemType::ColorBombPreGameBooster, ItemType::UfoPreGameBooster,
                            ItemType::Plus2PreGameBooster};
    }
    if (level > LastLevel()) {
      beginning.changeLevel = [level](levels::LevelData& data) {
        data = *levels::LevelProvider::LoadEndOfContentLevelData(level - LastLevel() - 1);
      };
    }
    return beginning;
  }

  void DoAnything() {
    const int roll = random.Next(100);
    if (roll < 18) {
      TapIfThere("UndoButton");
    } else if (roll < 24) {
      TapCard(Rules().DiscardPile().TopCard());
    } else if (roll < 28) {
      TapCard(Rules().HoldSlot().CurrentlyHeldCard());
    } else if (roll < 31) {
      TapCardIn(CardMatLocation::WildcardSpot);
    } else if (roll < 34) {
      TapCardIn(CardMatLocation::LollipopSpot);
    } else if (roll < 46) {
      TapAnyOf(Rules().Tableau().GetCardsOnTop());
    } else if (!TapAnyOf(Rules().GetAllCardsThatCanBeActivated()) && !TapCard(Rules().StockPile().TopCard())) {
      TapIfThere("BuyCardsButton");
    }
  }

  bool TapAnyOf(const rules::Cards& cards) {
    return !cards.empty() && TapCard(cards[random.Next(static_cast<int>(cards.size()))]);
  }

  void ExpectViewsToAgreeWithRules() {
    if (HasWon()) return;
    WaitForRest();
    EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());
  }

  base::Random random{0};
};

class LongSanitizedBoard : public Fidget, public testing::WithParamInterface<int> {};

TEST_P(LongSanitizedBoard, NeitherFreezesNorFallsOutOfStepWithTheRules) {
  PlayRestlessly(GetParam());
}

INSTANTIATE_TEST_SUITE_P(, LongSanitizedBoard, testing::Range(1, Fidget::LastLevel() + endOfContentLevels + 1),
                         testing::PrintToStringParamName());

TEST_F(Fidget, CannotShakeTheBoardOfLevel31) {
  PlayRestlessly(31);
}

}  // namespace
}  // namespace app
