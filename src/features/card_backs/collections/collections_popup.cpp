/*
 * Builds the collections popup from the registered tiles and leads from it into a collection and
 * back. Pressing a tile closes this popup and opens the collection, whose closing opens a new
 * collections popup. The home screen's button shares no state with the popup: it redraws on a
 * notification and asks the tiles again for news.
 */
#include "features/card_backs/collections/collections_popup.h"

#include <algorithm>

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine_support/resources/required_resource.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace card_backs {
namespace {

using engine::Ref;

const kit::HomeWidget widget(kit::HomePlace::Collections, "card_backs/collections_button");

void RefreshTheBadge() {
  Services::EventBus().Publish(UpdateCollectionsButtonNotification{});
}

}  // namespace

DESCRIBE(CollectionsPopup) {
  type.From<Popup>().FIELD(tiles).FIELD(looks);
}
COMPONENT(CollectionsPopup);

Ref<CollectionsPopup> CollectionsPopup::Open() {
  return ui::PopupManager::Instance().Open<CollectionsPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void CollectionsPopup::OnCreated() {
  for (const CollectionsTile* tile : CollectionsTile::All()) {
    const auto button = engine_support::InstantiateResource<engine::Button>(tile->templet, tiles);
    // Keeps the tile's address, so a tile must outlive the popup, as one at namespace level does.
    OnClick(button, [this, tile] { Enter(*tile); });
    buttons[tile->order] = button;
  }
  // With three tiles, the state is "3". The template needs a state for each number that can occur.
  looks->SetState(std::to_string(buttons.size()));
}

Ref<engine::Button> CollectionsPopup::ButtonOf(CollectionKind kind) const {
  return buttons.contains(kind) ? buttons.at(kind) : nullptr;
}

void CollectionsPopup::Enter(const CollectionsTile& tile) {
  Close();
  // The way must answer with a popup, since its closing is what brings the player back here.
  const Ref<OstrelPopupController> collection = tile.ways.open();
  // Owned by the collection, so the subscription goes when the collection does.
  collection->Own(collection->Closing.Subscribe([] {
    RefreshTheBadge();
    Open();
  }));
}

void CollectionsPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  RefreshTheBadge();
}

class CollectionsButtonController final : public kit::HomeButton {
 private:
  void OnPlaced() override {
    Own(Services::EventBus().Listen<UpdateCollectionsButtonNotification>([this] { Refresh(); }));
  }

  std::optional<Look> CurrentLook() const override {
    // A tile may leave `hasNews` out, as the postcards do, and then never adds to the badge.
    const auto hasNews = [](const CollectionsTile* tile) { return tile->ways.hasNews && tile->ways.hasNews(); };
    return Look{.words = ui::Localization::Get("Meta.Collections.Button"),
                .hasNews = std::ranges::any_of(CollectionsTile::All(), hasNews)};
  }

  base::OptionalText TrackingDetails() const override { return {}; }
  void OnPressed() override { CollectionsPopup::Open(); }
};
COMPONENT(CollectionsButtonController);

}  // namespace card_backs
