/*
 * Shows one card back with its status and lets the player ask for it to be equipped. Open creates
 * the popup and runs Init at once, which fills the views, wires the button and tracks the opening.
 * Closing is tracked too and then reported through OnClose.
 */
#include "features/card_backs/popups/card_back_info_popup.h"

#include "contracts/features/feature_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/card_backs/card_back_tracking.h"
#include "ui/controls/state_root.h"

namespace card_backs {

DESCRIBE(CardBackInfoPopup) {
  type.From<Popup>().FIELD(infoCard).FIELD(cardStatus).FIELD(equipButton);
}
COMPONENT(CardBackInfoPopup);

engine::Ref<CardBackInfoPopup> CardBackInfoPopup::Open(CardBackType cardBack, bool allowEquip) {
  const auto popup =
      ui::PopupManager::Instance().Open<CardBackInfoPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
  popup->Init(cardBack, allowEquip);
  return popup;
}

void CardBackInfoPopup::Init(CardBackType cardBack, bool allowEquip) {
  infoCard->Init(cardBack, {.showAsUnlocked = !allowEquip});
  // Status speaks of this player's own progress, so it is not asked for someone else's back.
  cardStatus->SetState(base::TextOf(allowEquip ? Services::CardBacks().Status(cardBack) : CardBackStatus::Unlocked));
  if (!allowEquip) equipButton->Owner().SetActive(false);
  OnClick(equipButton, [this, cardBack] {
    Services::EventBus().PublishToAll(CardBackEquippedEvent{cardBack});
    Close();
  });
  MarkAllBelow(Owner(), cardBack);
  TrackCardBackInfoPopup(cardBack);
}

void CardBackInfoPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  card_backs::TrackClosing(telemetry::GuiPlace::CardBackInfoPopup);
  // Calling an empty std::function throws, and nobody has to set OnClose.
  if (OnClose) OnClose();
}

}  // namespace card_backs
