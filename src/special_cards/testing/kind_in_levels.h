/*
 * A parameterised fixture that plays shipped levels with the card type under test, while derived
 * classes say in PlayLevel how a level is played and which problems it had.
 */
#pragma once

#include <gmock/gmock.h>

#include "special_cards/testing/special_cards_table.h"

namespace special_cards {

// Goes through the shipped levels that have a kind of card.
class KindInLevels : public SpecialCardsTest, public testing::WithParamInterface<rules::CardType> {
 public:
  static std::string NameOfKind(const testing::TestParamInfo<rules::CardType>& kind) {
    return base::TextOf(kind.param);
  }

  void PlayLevels(size_t atMost, int seeds) {
    std::vector<int> ordinals = ShippedLevelsWith(GetParam());
    // A type that no shipped level has fails here, instead of passing with nothing played.
    ASSERT_FALSE(ordinals.empty());
    // The minimum keeps resize from adding zeros: 3 levels with atMost 5 stay 3.
    ordinals.resize(std::min(ordinals.size(), atMost));
    for (const int ordinal : ordinals) {
      for (int seed = 1; seed <= seeds; ++seed) {
        EXPECT_THAT(PlayLevel(ordinal, seed), testing::IsEmpty()) << "in level " << ordinal;
        EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << "in level " << ordinal << " with seed " << seed;
      }
    }
  }

 private:
  virtual Problems PlayLevel(int ordinal, int seed) = 0;
};

}  // namespace special_cards
