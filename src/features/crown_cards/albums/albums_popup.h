#pragma once

#include "base/routine.h"
#include "kit/popup.h"

namespace engine {
class Label;
}
namespace rewards {
class CollectionProgressBar;
struct ProgressBarClaimClickedEvent;
}  // namespace rewards
namespace ui {
class ListView;
class StateRoot;
}  // namespace ui

namespace crown_cards {

// All sets under the meter of collected cards, or the cards of one set.
class AlbumsPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<AlbumsPopup>& type);
  static engine::Ref<AlbumsPopup> Open();

  void ShowCollectionFromSet(int32_t set);
  void ClaimSetReward(int32_t set);
  // Above the lists, and not cut off by them: where a card is shown large.
  engine::SceneObject& Showcase() const { return *showcase; }

 private:
  void Init();
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowSets();
  void ShowMeter();
  void RefreshSets();
  void OnBackButtonClicked();
  void OnMeterClaimClicked();
  base::Routine ClaimCollectedCardsRewards();

  engine::Ref<ui::StateRoot> views;
  engine::Ref<engine::Label> titleLabel;
  engine::Ref<ui::ListView> listViewSets;
  engine::Ref<ui::ListView> listViewCollection;
  engine::Ref<engine::Button> backButton;
  engine::Ref<rewards::CollectionProgressBar> collectionProgressBar;
  engine::Ref<engine::SceneObject> collectionCompletedLabel;
  engine::Ref<rewards::CollectionProgressBar> allCardsProgressBar;
  engine::Ref<engine::SceneObject> showcase;

  engine::RoutineHandle meterClaim;
  int32_t lastSetShown = 0;
};

}  // namespace crown_cards
