#pragma once

#include <map>
#include <string>

#include "base/enum.h"
#include "base/registry.h"
#include "kit/popup.h"

namespace ui {
class StateRoot;
}

namespace card_backs {

// From left to right.
ENUM(CollectionKind, Postcards, CardBacks, Albums)

// Gives a collection its tile in the collections popup, and its share in the badge of the home screen's button. The
// template is a variant of `card_backs/collections_tile`. At namespace level:
//
//   const card_backs::CollectionsTile tile(CollectionKind::Albums, "crown_cards/albums_tile",
//                                          {.open = OpenTheAlbums, .hasNews = AlbumsHaveNews});
struct CollectionsTile : base::Registry<CollectionsTile> {
  struct Ways {
    // The collections popup has begun to close, and comes back when the answer does.
    engine::Ref<ui::OstrelPopupController> (*open)() = nullptr;
    bool (*hasNews)() = nullptr;
  };

  CollectionsTile(CollectionKind kind, std::string templet, Ways ways, base::Origin origin = base::Origin::current())
      : Registry(origin), order(kind), templet(std::move(templet)), ways(ways) {}

  CollectionKind order;
  std::string templet;
  Ways ways;
};

// The badge of the home screen's button may have changed.
struct UpdateCollectionsButtonNotification {};

class CollectionsPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<CollectionsPopup>& type);
  static engine::Ref<CollectionsPopup> Open();

  // Absent in a game without that collection.
  engine::Ref<engine::Button> ButtonOf(CollectionKind kind) const;

 private:
  void OnCreated() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void Enter(const CollectionsTile& tile);

  engine::Ref<engine::SceneObject> tiles;
  // Its states are the numbers of tiles.
  engine::Ref<ui::StateRoot> looks;
  std::map<CollectionKind, engine::Ref<engine::Button>> buttons;
};

}  // namespace card_backs
