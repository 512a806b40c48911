#pragma once

#include <vector>

#include "features/shop/screen/shop_cards.h"
#include "ui/controls/list_view.h"

namespace engine {
class Label;
class Transform;
}  // namespace engine
namespace kit {
class TimeTag;
}
namespace ui {
class StateRoot;
}

namespace shop {

class ShopProductListItem;

// Its slots follow each other clockwise from the pin, and it turns clockwise.
class SpinWheel final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SpinWheel>& type);

  // There must be one for each slot.
  void SetGifts(const std::vector<rules::InventoryItem>& gifts);
  // Ends with that gift under the pin. Input is blocked meanwhile.
  base::Routine SpinToGift(size_t giftIndex);
  void Reset() { TurnTo(0); }

 private:
  float SlotAngle() const { return 360.0f / static_cast<float>(rewards.size()); }
  void TurnTo(float degrees);
  void FlickThePin(float from, float to, float progress);

  int32_t minimumRotations = 3;
  float spinDuration = 4;
  std::vector<engine::Ref<ShopProductListItem>> rewards;
  engine::Ref<engine::Transform> freeGiftWheel;
  engine::Ref<engine::Transform> freeGiftPointer;
  float pinAngle = 0;
};

// Its states are Locked, Ready, Spinning and Claimed.
class FreeGiftCard final : public ui::ListItemOf<ShopCard> {
 public:
  static void Describe(base::Describing<FreeGiftCard>& type);

  engine::Ref<engine::Button> ClaimButton() const { return claimButton; }

 private:
  void OnCreated() override;
  void OnDataChanged() override;
  void OnUpdate(float seconds) override;
  void OnDisabled() override { isClaimInProgress = false; }
  void Refresh();
  base::Routine Claim();

  engine::Ref<ui::StateRoot> stateRoot;
  engine::Ref<SpinWheel> wheel;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<engine::Label> wheelLockedText;
  engine::Ref<kit::TimeTag> wheelTimer;
  bool isClaimInProgress = false;
  int32_t timeLastUpdate = 0;
};

}  // namespace shop
