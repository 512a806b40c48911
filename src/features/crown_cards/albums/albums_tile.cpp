/*
 * Gives the albums their tile among the card back collections. A constant at namespace scope
 * registers how to open them and whether they have news, and a view component draws the tile as
 * open or locked. Both take their answers from the collections service.
 */
#include "engine/core/registry.h"
#include "features/card_backs/card_back_tracking.h"
#include "features/card_backs/collections/collections_popup.h"
#include "features/card_backs/collections/collections_tile_view.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"

namespace crown_cards {
namespace {

engine::Ref<ui::OstrelPopupController> OpenTheAlbums() {
  TrackAlbumsButton();
  card_backs::TrackCardBackGuiInteraction(telemetry::GuiElement::CollectionButton);
  return AlbumsPopup::Open();
}

bool AlbumsHaveNews() {
  // Locked albums report no news, whatever notifications the service holds.
  return Services::CollectionsService().IsUnlocked() && Services::CollectionsService().HasAnyNotification();
}

// It is built during static initialization, so it hands over functions to be called later instead
// of their results.
const card_backs::CollectionsTile tile(card_backs::CollectionKind::Albums, "crown_cards/albums_tile",
                                       {.open = OpenTheAlbums, .hasNews = AlbumsHaveNews});

}  // namespace

class AlbumsButtonController final : public card_backs::CollectionsTileView {
 private:
  void OnCreated() override {
    Own(Services::EventBus().Listen<UpdateCollectionsNotificationEvent>([this] { Refresh(); }));
    // Draws the first state at once; after that the event does it.
    Refresh();
  }

  void Refresh() {
    const CollectionsService& albums = Services::CollectionsService();
    if (albums.IsUnlocked()) {
      ShowOpen(albums.HasAnyNotification());
    } else {
      ShowLocked(albums.UnlockedAtLevel());
    }
  }
};
COMPONENT(AlbumsButtonController);

}  // namespace crown_cards
