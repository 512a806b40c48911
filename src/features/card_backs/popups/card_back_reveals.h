#pragma once
// What follows the rewards popup when it held parts or whole backs.

#include <vector>

#include "features/card_backs/card_back_view.h"
#include "kit/popup.h"
#include "rewards/popup/reward_reveal.h"
#include "rules/economy/inventory_reservation_ticket.h"

namespace card_backs {

// How far the back of a new part has come. With the last part it gives way to the CardBackUnlockedPopup.
class CardBackPartPopup final : public kit::Popup {
 public:
  using Tickets = std::vector<rules::InventoryReservationTicket>;

  static void Describe(base::Describing<CardBackPartPopup>& type);
  // Opens it, and ends when it and what follows it have gone.
  static base::Routine RewardFlow(CardBackType part, Tickets tickets);

 private:
  void OnOpened() override { CloseOnClick(backgroundButton); }
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<CardBackView> cardBackView;
  engine::Ref<engine::Button> backgroundButton;
};

class CardBackUnlockedPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<CardBackUnlockedPopup>& type);
  // Grants the back unless the player has it, announces it, and ends when the popup has gone.
  static base::Routine RewardFlow(CardBackType cardBack);

 private:
  void Init(CardBackType cardBack);
  base::Routine EquipAndClose(CardBackType cardBack);

  engine::Ref<CardBackView> cardBackView;
  engine::Ref<engine::Button> equipButton;
  engine::Ref<engine::Button> backgroundButton;
  engine::Ref<engine::SceneObject> equippedGfx;
};

class PartsReveal final : public virtual base::Object, public rewards::RewardReveal {
 public:
  PartsReveal() : RewardReveal(rewards::RevealPlace::CardBackParts) {}
  base::Routine Reveal(engine::Ref<rewards::RewardsPopupView> view, economy::GameFeature grantedBy) override;
};

class CardBacksReveal final : public virtual base::Object, public rewards::RewardReveal {
 public:
  CardBacksReveal() : RewardReveal(rewards::RevealPlace::CardBacks) {}
  base::Routine Reveal(engine::Ref<rewards::RewardsPopupView> view, economy::GameFeature grantedBy) override;
};

}  // namespace card_backs
