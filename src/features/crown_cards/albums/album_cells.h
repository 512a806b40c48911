#pragma once
// The cells of the albums' two lists.

#include <vector>

#include "features/crown_cards/collections_data.h"
#include "ui/controls/list_view.h"

namespace engine {
class Animator;
class Image;
class Label;
class Sprite;
}  // namespace engine
namespace kit {
class TimeTag;
}
namespace rewards {
class CollectionProgressBar;
}
namespace ui {
class StateRoot;
}

namespace crown_cards {

class CollectionsDaradEvez;

engine::Ref<engine::Sprite> CoverOf(int32_t set);
// With the icon of its reward.
void ShowProgressOfSet(rewards::CollectionProgressBar& bar, int32_t set);

struct AlbumSet {
  int32_t set = 0;
  // When the albums were opened, which has marked it as seen.
  bool wasNew = false;
};

// A set: Locked, Unlocked, Completed with its reward still to claim, or Claimed.
class CollectionsSetsListItem final : public ui::ListItemOf<AlbumSet> {
 public:
  static void Describe(base::Describing<CollectionsSetsListItem>& type);
  // The visible sets, special ones first. Marks them as seen.
  static std::vector<AlbumSet> CreateViewModels();

  void Refresh();

 private:
  void OnCreated() override;
  void OnDataChanged() override { Refresh(); }
  void ShowBadges();
  void ShowTimer();
  void OnSetClicked();

  engine::Ref<ui::StateRoot> uiState;
  engine::Ref<engine::Label> unlockLabel;
  engine::Ref<engine::Label> locationLabel;
  engine::Ref<rewards::CollectionProgressBar> cardsProgressBar;
  engine::Ref<engine::Button> setButton;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<engine::Image> setImage;
  engine::Ref<engine::SceneObject> notificationNewCard;
  engine::Ref<engine::SceneObject> notificationNewSet;
  engine::Ref<engine::SceneObject> specialBackground;
  engine::Ref<kit::TimeTag> timeTag;
};

struct AlbumCard {
  CollectionsCardsData card{};
  bool isOwned = false;
};

// A card or its empty slot. A tap shows the card large, and the next press anywhere sends it back.
class CollectionsCollectionListItem final : public ui::ListItemOf<AlbumCard> {
 public:
  static void Describe(base::Describing<CollectionsCollectionListItem>& type);
  // Marks the set's cards as seen; the answer still says which were new.
  static std::vector<AlbumCard> CreateCollectionViewModels(int32_t set);

 private:
  void OnCreated() override;
  void OnDataChanged() override;
  void OnCardButtonClicked();
  base::Routine ZoomUntilTheNextPress();

  engine::Ref<engine::SceneObject> slotEmpty;
  engine::Ref<engine::SceneObject> starClassificationEmpty;
  engine::Ref<engine::Label> number;
  engine::Ref<engine::SceneObject> slotActive;
  engine::Ref<engine::Button> cardButton;
  engine::Ref<engine::Animator> cardAnimator;
  engine::Ref<engine::SceneObject> cardImage;
  engine::Ref<engine::SceneObject> newIndicator;
  engine::Ref<engine::Label> cardName;
  engine::Ref<CollectionsDaradEvez> daradEvezTemplet;

  engine::Ref<CollectionsDaradEvez> instance;
  engine::RoutineHandle zoom;
};

}  // namespace crown_cards
