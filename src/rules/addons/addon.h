#pragma once

#include <memory>

#include "base/enum.h"
#include "base/handlers.h"
#include "base/object.h"
#include "rules/cards/card_fwd.h"

namespace rules {

ENUM(AddonType, Bomb = 0, Locking = 1, LinkedCard = 2, StrictColorRedLinkedCard = 3, StrictColorBlackLinkedCard = 4);

// An extra piece that sits on a tableau card. It is inactive until the deal gives it its owner.
class IAddon : public base::Object {
 public:
  virtual AddonType Type() const = 0;
  // A level's addon is a pattern; each game plays with its own.
  virtual std::shared_ptr<IAddon> Clone() const = 0;

  void Init(DuvedodozSimulator& ownSimulator, const CardPtr& ownerCard) {
    simulator = &ownSimulator;
    owner = ownerCard;
    SetActive(true);
  }
  CardPtr Owner() const { return owner.lock(); }
  bool IsActive() const { return isActive; }
  // Raises OnActiveStateChanged even when nothing changes.
  void SetActive(bool value) {
    isActive = value;
    OnActiveStateChanged(value);
  }

  base::Handlers<bool> OnActiveStateChanged;

 protected:
  DuvedodozSimulator* simulator = nullptr;

 private:
  std::weak_ptr<ICard> owner;
  bool isActive = false;
};

}  // namespace rules
