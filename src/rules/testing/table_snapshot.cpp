/*
 * Turns the state of a running game into lists of integers, so that two moments can be compared
 * without keeping the game objects. The constructor reads the tableau, piles, slots, streaks and
 * rewards through the simulator, with the StateOf helpers describing single cards and slots.
 * ExpectSameTable then compares list by list. State that may rightly differ after an undo is
 * evened out while recording, or skipped while comparing.
 */
#include "rules/testing/table_snapshot.h"

#include <gmock/gmock.h>

#include <bit>

#include "rules/modules/lollipop_slot.h"
#include "rules/modules/streak.h"
#include "rules/modules/tableau_reward_streak.h"
#include "rules/modules/wildcard_slot.h"
#include "rules/special/all_cards.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_module.h"

namespace rules {

namespace {

using Numbers = TableSnapshot::Numbers;

// Pushes the values from left to right. The cast would cut off the fraction of a float, so callers
// pass a float's bits instead.
template <class... Values>
void Append(Numbers& numbers, Values... values) {
  (numbers.push_back(static_cast<int64_t>(values)), ...);
}

// Lets an empty place be recorded as a number too.
int IdOf(CardRef card) {
  return card ? card->Id().value : -1;
}

// Starts with id, type and blocker flag, then adds numbers for each kind that the card matches; a
// multi-lock with a bomb gets both its countdown and its requisites.
Numbers StateOf(const CardPtr& card) {
  Numbers state;
  // For these three kinds the blocker flag is recorded as 0. Gates and linked blockers have their
  // state in `gates` instead, which ExpectSameTable can pass over.
  const bool dependsOnGates = Is<HoldSlotGateCard>(card) || Is<LinkedBlockerCard>(card) || Is<SodaCannonCard>(card);
  Append(state, IdOf(card), card->Type(), !dependsOnGates && HasActiveBlocker(card));
  if (const auto* regular = As<IRegularCard>(card)) Append(state, regular->Rank(), regular->Suit());
  if (const auto* bomb = As<BombCard>(card)) Append(state, bomb->Timer(), bomb->IsCleared());
  if (const auto* liquorice = As<LiquoriceBlockerCard>(card)) Append(state, liquorice->RemainingLevels());
  if (const auto* flying = As<FlyingBlockerCard>(card)) Append(state, flying->BlockerHealth());
  if (const auto* shy = As<ShyBlockerCard>(card))
    Append(state, shy->IsBlockerActiveIgnoringDispel(), shy->IsDispelled());
  if (const auto* shifter = As<ShifterCard>(card)) Append(state, shifter->PreviewRankAndSuit().Rank);
  if (const auto* sticky = As<StickyHandCard>(card)) Append(state, sticky->IsUsed());
  if (const auto* cannon = As<SodaCannonCard>(card)) Append(state, cannon->Counter(), cannon->Activated());

  if (const auto* bombLock = As<MultiLockCardWithBomb>(card)) Append(state, bombLock->Bomb()->CurrentTurnsToExplode());
  if (const auto* lock = As<MultiLockCard>(card)) {
    for (const MultiLockRequisite& requisite : lock->CardRequisites()) Append(state, requisite.RequisiteMet);
  }
  return state;
}

// Goes by what the slots above were defined to hold, so the answer stays the same after the gate
// card has gone. The card must be on the tableau, as its slot is used without a null test.
bool IsUnderGate(const Tableau& tableau, CardRef card) {
  const auto isGate = [&](int slot) { return tableau.GetSlot(slot).SlotDefinition.Type == CardType::HoldSlotGateCard; };
  return std::ranges::any_of(tableau.GetSlot(card)->Above, isGate);
}

// Above is sorted, so its order does not matter in a comparison. Below keeps its order, which
// HighestCardBelow uses to settle equal layers.
Numbers StateOf(const TableauSlot& slot) {
  Numbers state(slot.Above.begin(), slot.Above.end());
  std::ranges::sort(state);
  // The bits keep positions exact; a plain cast would make 1.2 and 1.7 both 1.
  Append(state, slot.Layer, std::bit_cast<int32_t>(slot.Position.X), std::bit_cast<int32_t>(slot.Position.Y));
  state.insert(state.end(), slot.Below.begin(), slot.Below.end());
  return state;
}

}  // namespace

TableSnapshot::TableSnapshot(DuvedodozSimulator& simulator, const ICacheService& cache) {
  const Tableau& table = simulator.Tableau();
  for (const CardPtr& card : table.GetRemainingCards()) {
    // A card under a gate counts as face up either way. The tableau does not turn such a card down
    // again when the gate returns, so its face may differ after an undo.
    Append(tableau.emplace_back(StateOf(card)), table.GetSlotIndex(card),
           card->IsFacingUp() || IsUnderGate(table, card));
  }
  for (const auto& gate : table.GetCardsOfType<HoldSlotGateCard>()) {
    Append(gates, gate->State());
    // One gate whose state is not yet the one due is enough to mark the whole snapshot.
    isAGateLagging |= gate->State() != gate->DueState(table, simulator.HoldSlot());
  }
  for (const auto& linked : table.GetCardsOfType<LinkedBlockerCard>()) Append(gates, linked->IsBlockerActive());
  for (const TableauSlot& slot : table.Layout()) layout.push_back(StateOf(slot));
  for (const CardPtr& card : simulator.StockPile()) Append(stock, IdOf(card), card->IsFacingUp());
  for (const CardPtr& card : simulator.DiscardPile()) pile.push_back(StateOf(card));

  // Without the module the state is written as Inactive, so this list keeps its three leading
  // numbers.
  const auto squatter = simulator.GetModule<HoldSlotSquatterModule>();
  Append(slots, IdOf(simulator.HoldSlot().CurrentlyHeldCard()), simulator.HoldSlot().IsEnabled(),
         squatter ? squatter->State() : HoldSlotSquatterState::Inactive);
  if (const auto wildcards = simulator.GetModule<WildcardSlot>())
    Append(slots, wildcards->Count(), IdOf(wildcards->CurrentWildCardInSlot()));
  if (const auto lollipops = simulator.GetModule<LollipopSlot>()) Append(slots, IdOf(lollipops->OfferedLollipop()));

  if (const auto running = simulator.GetModule<Streak>()) {
    // Completed streaks are recorded by their number, the current one card by card.
    Append(streak, running->Multiplier(), running->CompletedStreaks().size());
    for (const CardPtr& card : running->CurrentStreakCards()) Append(streak, IdOf(card));
  }
  if (const auto paying = simulator.GetModule<TableauRewardStreak>())
    Append(streak, std::bit_cast<int32_t>(paying->Multiplier()));
  Append(rewards, simulator.RewardStars(), simulator.RewardCoins(), simulator.CoinsFromCollectedCards,
         simulator.CoinsEarnedFromStreaks().Amount(), cache.GetCache(CurrencyType::Coins).Amount());
}

void ExpectSameTable(const TableSnapshot& actual, const TableSnapshot& expected) {
  EXPECT_THAT(actual.tableau, testing::ContainerEq(expected.tableau));
  // Gates that had not caught up when the expected table was taken may have done so since, so
  // their states are no measure then. Whether the actual table lags makes no difference.
  if (!expected.isAGateLagging) {
    EXPECT_EQ(actual.gates, expected.gates);
  }
  // For nested lists ContainerEq names the entries that are missing or extra, which points to the
  // slot or card that differs.
  EXPECT_THAT(actual.layout, testing::ContainerEq(expected.layout));
  EXPECT_EQ(actual.stock, expected.stock);
  EXPECT_THAT(actual.pile, testing::ContainerEq(expected.pile));
  EXPECT_EQ(actual.slots, expected.slots);
  EXPECT_EQ(actual.streak, expected.streak);
  EXPECT_EQ(actual.rewards, expected.rewards);
}

}  // namespace rules
