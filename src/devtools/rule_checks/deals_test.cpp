#include <gtest/gtest.h>

#include <ranges>

#include "devtools/rule_checks/testing/headless_game.h"
#include "devtools/rule_checks/testing/shipped_levels.h"
#include "rules/special/multi_lock/multi_lock_card.h"

namespace devtools {

namespace {

using rules::MultiLockCard;

// The worst of luck: every card that the level leaves to chance comes out like this one.
rules::DuvedodozLevelData WithNothingBut(rules::RankAndSuit face, rules::DuvedodozLevelData level) {
  rules::TableauLayout layout = *level.TableauLayout;
  for (rules::TableauSlot& slot : layout) {
    rules::SlotDefinition& card = slot.SlotDefinition;
    if (card.Rank == rules::CardRankDefinition::Random) card.Rank = rules::ToRankDefinition(face.Rank);
    if (card.Suit == rules::CardSuitDefinition::Random) card.Suit = rules::ToCardSuitDefinition(face.Suit);
  }
  level.TableauLayout = std::make_shared<const rules::TableauLayout>(std::move(layout));
  level.Seed = 1;
  return level;
}

// Plays as somebody who has a wildcard for every card, from the top layer down.
void ClearAllThatCanBeReached(rules::DuvedodozSimulator& game) {
  const auto clear = [&game](const rules::CardPtr& card) {
    game.DiscardPile().Push(game.CardGenerator().CreateWildcard(false));
    return game.ClearACard(card);
  };
  while (game.State() != rules::SimulatorState::Won &&
         std::ranges::any_of(game.Tableau().GetCardsOnTop() | std::views::reverse, clear)) {
    continue;
  }
}

bool CanOpenAllLocks(const rules::DuvedodozLevelData& level, int ordinal) {
  HeadlessGame game(level, ordinal);
  const rules::Tableau& tableau = game.simulator.Tableau();
  // A lock that only its bomb removes is not opened.
  for (const auto& lock : tableau.GetCardsOfType<MultiLockCard>()) lock->SetAddon(nullptr);
  game.simulator.StartGame(false);
  ClearAllThatCanBeReached(game.simulator);
  return tableau.GetCardsOfType<MultiLockCard>().empty();
}

// Each rank and suit is missing from one of the two deals. So whatever a lock asks for must stand in the level's file.
TEST(Deals, LeaveNoLockWithoutTheCardsThatItAsksFor) {
  constexpr rules::RankAndSuit faces[] = {{rules::CardRank::A, rules::CardSuit::Hearts},
                                          {rules::CardRank::N2, rules::CardSuit::Clubs}};
  MockAppContext context;
  const auto levels = ShippedLevels(context);
  for (int ordinal = 1; ordinal <= std::ssize(levels); ++ordinal) {
    for (const rules::RankAndSuit face : faces) {
      EXPECT_TRUE(CanOpenAllLocks(WithNothingBut(face, levels[ordinal - 1]), ordinal))
          << "in level " << ordinal << " when chance deals nothing but " << face.ToString();
    }
  }
}

}  // namespace

}  // namespace devtools
