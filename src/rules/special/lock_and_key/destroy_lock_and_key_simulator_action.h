#pragma once

#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/lock_and_key/use_key_simulator_action.h"

namespace rules {

// The hammer on a key or a lock uses that key, wherever it lies. A lock without a key is destroyed alone.
class DestroyLockAndKeySimulatorAction final : public SimulatorAction {
 public:
  DestroyLockAndKeySimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<KeyCard> key,
                                   std::shared_ptr<LockCard> lock)
      : SimulatorAction(simulator), key(std::move(key)), lock(std::move(lock)) {
    if (!this->key && !this->lock)
      throw base::InvalidOperationError("Either a key card or a lock card must be provided.");
  }

  std::string ToString() const override {
    return fmt::format("{} (KeyCard = {}, LockCard = {})", Name(), TextOf(key), TextOf(lock));
  }

 private:
  bool Execute() override {
    const auto opensLock = [this](const CardPtr& card) {
      return Is<KeyCard>(card) && As<KeyCard>(card)->WillUnlock(*lock);
    };
    if (lock) key = Cast<KeyCard>(tableau.Find(opensLock));
    if (!key) return Run<DestroyCardFromTableauSimulatorAction>(lock, DestroyCardReason::LollipopCard);
    return Run<UseKeySimulatorAction>(key, true);
  }

  std::shared_ptr<KeyCard> key;
  std::shared_ptr<LockCard> lock;
};

}  // namespace rules
