/*
 * Runs the wheel of free gifts from the tap to the grant. The card draws the gift first, has the
 * wheel turn to it, and gives it only when the spin has ended. The items, the weights and the
 * wheel all count gifts in the same order, which is what makes the slot under the pin match the
 * gift that is given. While isClaimInProgress is set, the card shows Spinning and takes no second
 * tap.
 */
#include "features/shop/screen/free_gift_card.h"

#include <cmath>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/shop_events.h"
#include "economy/store/shop_purchases_service.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/shop/product_views.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/free_gift.h"
#include "features/shop/shop_tracking.h"
#include "kit/views/time_tag.h"
#include "player_data/settings/shop_settings.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"

namespace shop {
namespace {

constexpr float pinMaxAngle = 35;
// In degrees for each frame, reached in full only at the end of the spin.
constexpr float pinDecayConstant = 2;
constexpr float secondsAfterSpin = 1;

}  // namespace

DESCRIBE(SpinWheel) {
  type.FIELD(minimumRotations).FIELD(spinDuration).FIELD(rewards).FIELD(freeGiftWheel).FIELD(freeGiftPointer);
}
COMPONENT(SpinWheel);

// A clockwise turn brings the slots under the pin in reverse.
void SpinWheel::SetGifts(const std::vector<rules::InventoryItem>& gifts) {
  const size_t count = rewards.size();
  if (gifts.size() != count) {
    return framework::Log::Error("Shop SpinWheel SetRewardIcons itemTypes.Count != rewards.Count");
  }
  // With 8 slots, slot 0 gets gift 0, slot 1 gift 7 and slot 7 gift 1. A turn by one slot brings
  // slot 7 under the pin, and with it gift 1.
  for (size_t slot = 0; slot < count; ++slot) rewards[slot]->SetData(gifts[(count - slot) % count]);
}

base::Routine SpinWheel::SpinToGift(size_t giftIndex) {
  const ui::InputBlocker blocker;
  // With 8 slots and 3 rotations, gift 2 lies at 90 + 1080 = 1170 degrees.
  const float goal = SlotAngle() * static_cast<float>(giftIndex) + 360.0f * static_cast<float>(minimumRotations);
  float angle = 0;
  for (float passed = 0; angle < goal;) {
    co_yield base::nextFrame;
    engine::Rest::Disturb();
    passed += engine::Time::Delta();
    // The square makes the wheel slow down: at half the time, left is 0.5 and progress already
    // 0.75. As left stops at 0, the last frame lands exactly on the goal, which ends the loop.
    const float left = std::max(1 - passed / spinDuration, 0.0f);
    const float progress = 1 - left * left;
    // Compares the old angle with the new one, so it has to come before angle is overwritten.
    FlickThePin(angle, goal * progress, progress);
    angle = goal * progress;
    TurnTo(angle);
  }
}

void SpinWheel::TurnTo(float degrees) {
  freeGiftWheel->SetAngle(-degrees);
}

void SpinWheel::FlickThePin(float from, float to, float progress) {
  // Rounding puts the border halfway between two slots. With slots of 45 degrees, the pin is
  // flicked at 22.5, 67.5 and so on.
  const auto slotAt = [this](float angle) { return std::lround(angle / SlotAngle()); };
  if (slotAt(from) != slotAt(to)) {
    audio::AudioEvents::WheelSpin.Trigger();
    pinAngle = pinMaxAngle;
  } else {
    pinAngle = std::max(pinAngle - pinDecayConstant * progress, 0.0f);
  }
  freeGiftPointer->SetAngle(pinAngle);
}

DESCRIBE(FreeGiftCard) {
  type.FIELD(stateRoot).FIELD(wheel).FIELD(claimButton).FIELD(wheelLockedText).FIELD(wheelTimer);
}
COMPONENT(FreeGiftCard);

void FreeGiftCard::OnCreated() {
  OnClick(claimButton, [this] {
    // Without contents there would be no gift to draw an index for.
    if (!isClaimInProgress && !Data().Contents.empty()) Start(Claim());
  });
}

void FreeGiftCard::OnDataChanged() {
  wheel->SetGifts(GetAllGiftInventoryItems(Data().Contents));
  const int32_t unlockLevel = Settings::ShopSettings().activateFreeGiftAtLevel;
  wheelLockedText->SetText(
      ui::Localization::Get("General.text.UnlockAtLvl")
          .WithParameter("0", ui::LocalizationUtilities::CurrencyAmountToNumericString(unlockLevel)));
  wheelTimer->Follow([] { return Services::Shop().GetFreeItemRemainingCoolDownTime(); });
  Refresh();
}

void FreeGiftCard::OnUpdate(float /*seconds*/) {
  const auto second = static_cast<int32_t>(engine::Time::Now());
  // Refreshes once for each new second of the clock, so the card turns Ready by itself when the
  // cooldown is over.
  if (std::exchange(timeLastUpdate, second) != second) Refresh();
}

void FreeGiftCard::Refresh() {
  const economy::IShopService& shop = Services::Shop();
  // Asked first, because the gift counts as taken before the wheel has gone back, and the refresh
  // of each second would show Claimed too early.
  if (isClaimInProgress) return stateRoot->SetState("Spinning");
  if (!shop.IsFreeItemUnlocked()) return stateRoot->SetState("Locked");
  stateRoot->SetState(shop.CanGetFreeItem() ? "Ready" : "Claimed");
}

base::Routine FreeGiftCard::Claim() {
  telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::ShopPopup,
                                 telemetry::GuiElement::ShopFreeGiftButton,
                                 LevelDetails().Add("bonusgift", "true").ToString());
  isClaimInProgress = true;
  Refresh();
  // Gifts and draw are both fixed before the spin, so a change of data meanwhile can't part them.
  const std::vector<rules::InventoryItem> gifts = GetAllGiftInventoryItems(Data().Contents);
  const size_t drawn = GetRandomIndex(WeightsOf(Data().Contents));
  wheel->SetGifts(gifts);
  co_yield wheel->SpinToGift(drawn);

  // Nothing is granted or marked before this point, so a spin that is cut off leaves the gift to
  // be claimed again.
  GiveFreeProduct(std::string(economy::ShopPurchasesService::FreeGiftWheelProductId), {gifts[drawn]},
                  [] { Services::EventBus().PublishToAll(economy::ShopFreeItemClaimedEvent{}); });
  co_yield engine::Wait::Seconds(secondsAfterSpin);
  wheel->Reset();
  isClaimInProgress = false;
  Refresh();
}

}  // namespace shop
