/*
 * Takes a key off the tableau and then each lock that it fits, remembering every card with its
 * slot so that undo can put them all back. The key's use is announced once, when all these cards
 * are gone, and the activation follows it.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"

namespace rules {

// A key leaves the tableau with every lock of its colour.
class UseKeySimulatorAction final : public TableauCardAction<KeyCard> {
 public:
  UseKeySimulatorAction(DuvedodozSimulator& simulator, const std::shared_ptr<KeyCard>& key, bool ignoreTopCheck)
      : TableauCardAction(simulator, key), ignoreTopCheck(ignoreTopCheck), used{key} {}

  std::string ToString() const override { return OpenEndedText(); }

 private:
  bool Execute() override {
    // Refusing comes before the first removal, so a false result leaves the tableau as it was.
    if (!ignoreTopCheck && !tableau.IsOnTop(card)) return false;
    Remove(card);
    for (const auto& lock : tableau.GetCardsOfType<LockCard>()) {
      if (!card->WillUnlock(*lock)) continue;
      if (!tableau.IsOnTop(lock)) throw base::Error("Lock cards can never be covered!");
      Remove(lock);
      used.UnlockedLockCards.push_back(lock);
    }
    Publish(used);
    Publish(CardActivatedEvent{card});
    return true;
  }

  void OnUndo() override {
    for (const auto& [removedCard, slotIndex] : removed) tableau.Add(removedCard, slotIndex);
    PublishUndo(used);
  }

  // The slot index that the tableau returns is kept beside the card, as OnUndo needs both.
  void Remove(const CardPtr& keyOrLock) { removed.emplace_back(keyOrLock, tableau.Remove(keyOrLock)); }

  bool ignoreTopCheck;
  KeyUsedEvent used;
  std::vector<std::pair<CardPtr, int>> removed;
};

}  // namespace rules
