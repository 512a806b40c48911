#include "hud/counters/value_display.h"

#include <fmt/core.h>

#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/formatting/item_format.h"
#include "ui/header/notifications.h"

namespace hud {

using namespace engine;

DESCRIBE(CoreUIValueDisplay) {
  type.FIELD(counter).FIELD(notification).FIELD(icon).FIELD(vfx).FIELD(stake).FIELD(multiplier);
}
COMPONENT(CoreUIValueDisplay);

void CoreUIValueDisplay::SetMultiplier(int32_t value) {
  multiplierValue = value;
  stake->SetActive(value > 1);
  multiplier->SetText(fmt::format("x{}", value));
}

void CoreUIValueDisplay::SetIcon(Ref<Sprite> sprite) {
  icon->SetSprite(std::move(sprite));
}

Vec3 CoreUIValueDisplay::DestinationWorldPosition() const {
  return icon->Place().Position();
}

void CoreUIValueDisplay::SetValue(const rules::InventoryItem& change, int64_t value) {
  StopActiveAnimationIfAny();
  UpdateDisplayedAmount(value / multiplierValue);
  ShowNotification(change);
}

void CoreUIValueDisplay::ShowNotification(const rules::InventoryItem& change) {
  const int64_t amount = change.Amount / multiplierValue;
  if (amount == 0) return;
  const ui::RewardPresentationSettings& settings = Settings::RewardPresentation();
  notification->Show({change.Type, amount},
                     amount >= 1 ? settings.coinsAddedNotificationSettings : settings.coinsRemovedNotificationSettings);
}

void CoreUIValueDisplay::SetValueWithCounter(int64_t endValue, float seconds) {
  StopActiveAnimationIfAny();
  const auto count = [this, from = displayedAmount, to = endValue / multiplierValue](double share) {
    UpdateDisplayedAmount(from + static_cast<int64_t>(static_cast<double>(to - from) * share));
  };
  activeAnimation = Tweens::Value(0, 1, seconds, count).Ease(Easing::OutQuad).Bind(this);
}

void CoreUIValueDisplay::UpdateDisplayedAmount(int64_t amount) {
  displayedAmount = amount;
  counter->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(amount));
}

}  // namespace hud
