#pragma once

#include <vector>

#include "engine/animation/tween.h"
#include "features/shop/screen/shop_cards.h"
#include "features/shop/shop_popup_helper.h"
#include "telemetry/gui_ids.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
class ScrollView;
}  // namespace engine
namespace ui {
class ListView;
class StateRoot;
}  // namespace ui

namespace shop {

// The shelf with its six groups of cards. It opens short; expanded it shows all, and a tab for each group.
class ShopPopup final : public ui::OstrelPopupController, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<ShopPopup>& type);

  // Absent if the store cannot be reached, which the player is then told.
  static engine::Ref<ShopPopup> CheckShopAvailabilityAndOpenPopup(const TooltipAnchor& anchor, bool showFreeGift);
  static engine::Ref<ShopPopup> Open(bool showFreeGift);

  // Absent without the wheel.
  engine::Ref<engine::Button> FreeGiftButton() const;
  engine::Ref<engine::Button> SeeMoreButton() const { return seeMoreButton; }
  void SetScrollEnabled(bool isEnabled);

  void SignalShowCompletion() override;
  void SignalHideInitiation() override;

 private:
  void OnCheck(engine::Problems& problems) const override;
  void OnClosing(bool isCloseButtonClicked) override;

  void Init();
  void ShowCoins();
  void ShowView(ViewType newView);
  std::vector<ShopCard> CardsToShow(ShopGroup group) const;
  ui::ListView& RowOf(ShopGroup group) const;
  void OnSeeMoreButtonClicked();

  void ScrollTo(ShopGroup group);
  void SelectTab(ShopGroup group);
  void FollowTheShelf(float position);

  void StepAside();
  void ComeBack();
  void CoverTheHomeScreen(bool covers);
  void TrackTap(telemetry::GuiElement element) const;

  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<ui::StateRoot> stateRoot;
  engine::Ref<engine::ScrollView> scrollRect;
  // These two by ShopGroup. The short view has a row of its own for the coin packs, which stand one above the other.
  std::vector<engine::Ref<ui::ListView>> rows;
  std::vector<engine::Ref<engine::Button>> navigationButtons;
  engine::Ref<ui::ListView> fewCoinPacks;
  engine::Ref<engine::Button> seeMoreButton;
  engine::Ref<engine::Label> coinsAmount;

  ViewType view = ViewType::NormalView;
  bool showFreeGift = false;
  bool isSteppedAside = false;
  std::vector<ShopGroup> shownGroups;
  engine::Tween fade;
  engine::Tween scrolling;
};

}  // namespace shop
