#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/events/events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/all_cards.h"
#include "rules/testing/test_services.h"

namespace rules {

// A card of a level that a test lays out. Slots lie in a row from left to right.
struct Place {
  // "7H", "TS" (the ten of spades), or nothing for a random one.
  std::string_view face{};
  CardType type = CardType::RegularCard;
  int data = 0;
  // The earlier slots that it lies on.
  std::vector<int> on{};
  std::optional<ActivationCondition> condition{};
  std::vector<MultiLockRequisite> requisites{};
};

RankAndSuit FaceOf(std::string_view text);
// "7H" for a card with a face, else its type; "-" for no card.
std::string Shown(CardRef card);

// A level with its services. Change `level` or `settings` first, then Deal or Start.
struct TestGame {
  // The stock is written in the order of drawing: "4D 9S". Its first card opens the discard pile.
  TestGame(const std::vector<Place>& places, std::string_view stock);
  ~TestGame();

  DuvedodozSimulator& Deal();
  DuvedodozSimulator& Start();
  DuvedodozSimulator* operator->() { return simulator.get(); }

  // The card that was dealt into a slot, wherever it is now.
  template <class T = ICard>
  std::shared_ptr<T> Card(int slot) const {
    return std::dynamic_pointer_cast<T>(dealt.at(slot));
  }
  bool Clear(int slot) { return simulator->ClearACard(Card(slot)); }
  void Hammer(const CardPtr& target, bool isInHoldSlot = false);
  // Undoes the last move; the test fails if that is refused.
  void Undo();

  // The slots that hold a card.
  std::vector<int> Left() const;
  // From the bottom to the top.
  std::string Pile() const;
  std::string Stock() const;
  uint32_t Owned(ItemType item) { return inventory.Item(item).RealBalance(); }
  // The names of the events since the last call, "Undo<...>" for an undo.
  std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

  std::shared_ptr<TestSettings> settings = std::make_shared<TestSettings>();
  DuvedodozLevelData level;
  std::vector<std::string> events;
  std::shared_ptr<framework::IEventBus> bus;
  TestPurse purse;
  // Starts with 10000 coins.
  TestInventory inventory;
  TestContexts contexts;
  SimulatorSetup setup{*bus, purse, inventory, contexts};
  std::unique_ptr<DuvedodozSimulator> simulator;
  Cards dealt;
};

}  // namespace rules
