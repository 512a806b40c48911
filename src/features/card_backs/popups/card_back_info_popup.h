#pragma once

#include "features/card_backs/card_back_view.h"
#include "kit/popup.h"

namespace card_backs {

// One back with its story. Its button only publishes a CardBackEquippedEvent: the popup below it equips.
class CardBackInfoPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<CardBackInfoPopup>& type);
  // Without `allowEquip` it is another player's back, and is shown as unlocked.
  static engine::Ref<CardBackInfoPopup> Open(CardBackType cardBack, bool allowEquip = true);

  std::function<void()> OnClose;

 private:
  void Init(CardBackType cardBack, bool allowEquip);
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<CardBackView> infoCard;
  engine::Ref<ui::StateRoot> cardStatus;
  engine::Ref<engine::Button> equipButton;
};

}  // namespace card_backs
