/*
 * Plays a seeded random game and checks the table after each step. RandomPlayer sends its moves
 * and undos through Check, which takes a snapshot and either stores it as a new state or compares
 * it with the stored one for the same undo depth. The seed drives every choice, so adding,
 * dropping or reordering a call to `random` changes the game that a seed stands for, and with it
 * the fingerprint.
 */
#include "rules/testing/random_game.h"

#include <gtest/gtest.h>

#include "rules/actions/simulator_action.h"
#include "rules/special/all_cards.h"

namespace rules {

namespace {

class RandomPlayer {
 public:
  RandomPlayer(DuvedodozSimulator& simulator, const ICacheService& cache, int32_t seed)
      : simulator(simulator), cache(cache), random(seed) {}

  uint64_t Play() {
    simulator.Inventory().GetCoins().SetBalance(1'000'000'000, nullptr);
    for (const ItemType item : {ItemType::Undo, ItemType::WildCard, ItemType::Lollipop, ItemType::ExtraCards}) {
      simulator.Inventory().Item(item).SetBalance(random.Next(3), nullptr);
    }
    simulator.StartGame(true);
    // The table before the first move, at index 0, which the last undo must bring back.
    tables.emplace_back(simulator, cache);
    for (int turn = 0; turn < 150 && IsRunning(); ++turn) {
      // About seven turns in eight make a move; the others undo one or more.
      if (random.Next(8) > 0) {
        Check([this] { Move(); });
        continue;
      }
      for (int undos = random.Next(1, 4); undos > 0; --undos) Undo();
    }
    while (IsRunning() && Undo()) continue;
    // Unless the game was won or a check failed, it has by now been undone until an undo was
    // refused.
    return fingerprint;
  }

 private:
  // HasFailure covers the whole running test, so a failure from before this game stops it too.
  bool IsRunning() const { return simulator.State() != SimulatorState::Won && !testing::Test::HasFailure(); }

  bool Undo() {
    bool undone = false;
    Check([&] { undone = simulator.UndoLastAction(); });
    return undone;
  }

  // The undo depth tells what happened. With tables for depths 0 to 3, a move that succeeds gives
  // depth 4, equal to the size, and its table is added. Undoing it gives depth 3: table 4 is
  // dropped and table 3 compared. A refused move leaves the depth alone and is compared with the
  // last table. This needs a move to add at most one action to the undo model.
  void Check(const std::function<void()>& move) {
    // Fetched before the move, because an undo takes away the action that the failure message
    // names.
    const auto moves = simulator.UndoModel().GetPlayedActions();
    move();
    TableSnapshot table(simulator, cache);
    Note(table);
    const size_t depth = simulator.UndoModel().Count();
    if (depth == tables.size()) return tables.push_back(std::move(table));
    tables.erase(tables.begin() + depth + 1, tables.end());
    ExpectSameTable(table, tables.back());
    if (testing::Test::HasFailure() && !moves.empty())
      ADD_FAILURE() << "The last move was " << moves.front()->ToString();
  }

  // A lollipop on top of the pile or a revealed squatter is dealt with first. Otherwise one number
  // from 0 to 19 decides: 0 to 5 try the special moves, and 6 to 19 play a card that can be
  // activated, or draw when there is none.
  void Move() {
    const Tableau& tableau = simulator.Tableau();
    const CardPtr top = simulator.DiscardPile().TopCard();
    if (const auto lollipop = Cast<LollipopCard>(top)) return Hammer(lollipop);
    if (const CardPtr squatter = RevealedSquatter()) return simulator.ClearHoldSlotSquatter(squatter);
    const CardPtr playable = OneOf(simulator.GetAllCardsThatCanBeActivated());
    const int choice = random.Next(20);
    if (choice < 2) {
      simulator.HoldSlot().IsEmpty() ? simulator.Hold() : simulator.UnHold();
    } else if (choice == 2) {
      simulator.PlayAWildcard();
    } else if (choice == 3) {
      simulator.PlayALollipopCard();
    } else if (choice == 4) {
      // Picks from covered cards as well, so that moves the game may refuse are tried too.
      simulator.ClearACard(OneOf(tableau.GetRemainingCards()));
    } else if (!playable || choice == 5) {
      DrawOrBuy();
    } else if (Is<Wildcard>(top)) {
      simulator.UseAWildcard(Cast<Wildcard>(top), playable);
    } else {
      simulator.ClearACard(playable);
    }
  }

  void DrawOrBuy() {
    // Buying comes up only when no card could be drawn.
    if (simulator.DrawACard()) return;
    const int choice = random.Next(3);
    choice == 0 ? simulator.AddMoreCards(3) : simulator.BuyMoreCards(choice == 1);
  }

  void Hammer(const std::shared_ptr<LollipopCard>& lollipop) {
    const CardPtr held = simulator.HoldSlot().CurrentlyHeldCard();
    // The level allows holding but the slot is switched off.
    const bool isSquatted = !simulator.HoldSlot().IsEnabled() && simulator.LevelData().IsHoldAllowed();
    if (random.Next(4) == 0 && (isSquatted || ColorOf(held))) return simulator.UseALollipopCard(lollipop, held, true);
    Cards targets = simulator.Tableau().GetCardsOnTop();
    // Leaves coloured cards, blockers, keys and locks as targets. If none is on top, the turn goes
    // to drawing or buying.
    std::erase_if(targets, [](const CardPtr& card) {
      return !ColorOf(card) && !Is<IBlockerCard>(card) && !Is<KeyCard>(card) && !Is<LockCard>(card);
    });
    if (const CardPtr target = OneOf(targets)) return simulator.UseALollipopCard(lollipop, target, false);
    DrawOrBuy();
  }

  // Its view moves it into the hold slot right after its mystery card has opened.
  CardPtr RevealedSquatter() const {
    const auto moves = simulator.UndoModel().GetPlayedActions();
    const auto* last = moves.empty() ? nullptr : dynamic_cast<const ITableauCardAction*>(moves.front().get());
    const auto mystery = last ? Cast<MysteryCard>(last->Card()) : nullptr;
    return mystery ? Cast<HoldSlotSquatterCard>(mystery->HiddenCard()) : nullptr;
  }

  CardPtr OneOf(const Cards& cards) {
    return cards.empty() ? nullptr : cards[random.Next(static_cast<int>(cards.size()))];
  }

  // Each number is added after multiplying by 31, so order counts: from 0, the numbers 2 and 5
  // give 2 and then 2 * 31 + 5 = 67. Overflow simply wraps, as the type is unsigned. Gates,
  // layout, slots and streak are compared by Check but left out here.
  void Note(const TableSnapshot& table) {
    const auto note = [this](const TableSnapshot::Numbers& numbers) {
      for (const int64_t number : numbers) fingerprint = fingerprint * 31 + static_cast<uint64_t>(number);
    };
    std::ranges::for_each(table.tableau, note);
    std::ranges::for_each(table.pile, note);
    note(table.stock);
    note(table.rewards);
  }

  DuvedodozSimulator& simulator;
  const ICacheService& cache;
  base::Random random;
  // After as many moves as the index says.
  std::vector<TableSnapshot> tables;
  uint64_t fingerprint = 0;
};

}  // namespace

// Each booster is drawn separately, with a chance of one in three before the game and one in four
// for the on-fire list. The order of both lists is part of what a seed means.
DuvedodozLevelData WithRandomStart(DuvedodozLevelData level, int32_t seed) {
  base::Random random(seed);
  level.Seed = seed;
  for (const ItemType booster :
       {ItemType::UfoPreGameBooster, ItemType::ColorBombPreGameBooster, ItemType::Plus2PreGameBooster}) {
    if (random.Next(3) == 0) level.BoosterOptions.PreGameBoosters.push_back(booster);
  }
  for (const ItemType booster : {ItemType::WildCard, ItemType::UfoPreGameBooster, ItemType::ColorBombPreGameBooster}) {
    if (random.Next(4) == 0) level.BoosterOptions.OnFireBoosters.push_back(booster);
  }
  return level;
}

uint64_t PlayRandomGame(DuvedodozSimulator& simulator, const ICacheService& cache, int32_t seed) {
  uint64_t fingerprint = 0;
  // An exception fails the test and leaves the answer at 0.
  EXPECT_NO_THROW(fingerprint = RandomPlayer(simulator, cache, seed).Play());
  return fingerprint;
}

}  // namespace rules
