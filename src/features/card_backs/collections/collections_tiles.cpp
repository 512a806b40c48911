/*
 * Puts the postcards and the card backs into the collections popup, and draws the lock and badge
 * that the card backs' tile needs. The two registered tiles say what a press opens and whether
 * there is news for the home screen's button. The tile's own view works out the same news
 * separately, so both have to follow the same rule: no badge while the card backs are locked.
 */
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/areas/areas_lesson.h"
#include "features/areas/carousel/area_carousel_popup.h"
#include "features/card_backs/card_back_tracking.h"
#include "features/card_backs/collections/collections_popup.h"
#include "features/card_backs/collections/collections_tile_view.h"
#include "features/card_backs/popups/card_back_popup.h"
#include "telemetry/gui_tracking.h"
#include "tutorials/lesson.h"

namespace card_backs {
namespace {

using engine::Ref;

Ref<ui::OstrelPopupController> OpenThePostcards() {
  // Tracked here because the press reaches this function through the collections popup, which
  // tracks nothing itself.
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), telemetry::GuiPlace::AllCollectionsPopUp,
                                     telemetry::GuiElement::PostcardCarouselButton);
  return areas::AreaCarouselPopup::Open();
}

// Without `hasNews`, the postcards never light the badge on the home screen.
const CollectionsTile postcards(CollectionKind::Postcards, "card_backs/postcards_tile", {.open = OpenThePostcards});

// Gives a tutorial the tile to point at, or nothing while the collections popup isn't open. The
// button is used unchecked, which relies on the tile registered just above.
const tutorials::TutorialTarget postcardsButton(areas::postcardsButtonTarget, []() -> Ref<engine::SceneObject> {
  const auto popup = ui::PopupManager::Instance().Find<CollectionsPopup>();
  return popup ? &popup->ButtonOf(CollectionKind::Postcards)->Owner() : nullptr;
});

Ref<ui::OstrelPopupController> OpenTheCardBacks() {
  TrackCardBackGuiInteraction(telemetry::GuiElement::CardBackMetaIcon);
  return CardBackPopup::Open();
}

bool CardBacksHaveNews() {
  // The lock is checked first, so backs that count as new before their level don't light the
  // badge.
  return Services::CardBacks().Unlocked() && HasNewCardBacks();
}

const CollectionsTile cardBacks(CollectionKind::CardBacks, "card_backs/card_backs_tile",
                                {.open = OpenTheCardBacks, .hasNews = CardBacksHaveNews});

}  // namespace

DESCRIBE(CollectionsTileView) {
  type.FIELD(button).FIELD(notification).FIELD(lockedOverlay).FIELD(lockedAtLevelText);
}
COMPONENT(CollectionsTileView);

// Sets all that ShowLocked changes apart from the level's text, which the hidden overlay covers.
// Either can therefore follow the other on the same tile.
void CollectionsTileView::ShowOpen(bool hasNews) {
  lockedOverlay->SetActive(false);
  button->SetInteractable(true);
  notification->SetActive(hasNews);
}

// Also clears the badge, which may still be on from an earlier look.
void CollectionsTileView::ShowLocked(int32_t untilLevel) {
  lockedOverlay->SetActive(true);
  lockedAtLevelText->SetText(std::to_string(untilLevel));
  button->SetInteractable(false);
  notification->SetActive(false);
}

// The card backs' tile: locked until their level, and with a badge while there are new ones.
class CardBackMetaButton final : public CollectionsTileView {
 public:
  // The collections popup listens to the button itself, so this is for any other place that shows the tile.
  std::function<void()> onButtonPressedAction;

 private:
  void OnCreated() override {
    Listen<&CardBackMetaButton::OnItemUpdated>(this);
    OnClick(button, [this] {
      // Empty unless some other place has set it, and calling an empty function would throw.
      if (onButtonPressedAction) onButtonPressedAction();
    });
  }

  // Draws the tile on enabling, so it doesn't have to wait for an item to change.
  void OnEnabled() override { Refresh(); }

  void OnItemUpdated(const economy::InventoryItemUpdatedEvent& event) {
    // Parts count as well as whole backs; updates of other items leave the tile alone.
    if (economy::IsCardBack(event.ItemType) || economy::IsCardBackPart(event.ItemType)) Refresh();
  }

  // Reads the lock and the news afresh, so a tile drawn as locked opens at the next refresh after
  // the level is reached.
  void Refresh() {
    if (Services::CardBacks().Unlocked()) {
      ShowOpen(HasNewCardBacks());
    } else {
      ShowLocked(Services::CardBacks().UnlockedAtLevel());
    }
  }
};
COMPONENT(CardBackMetaButton);

}  // namespace card_backs
