#pragma once

#include "engine_support/animation/animation_player.h"
#include "ui/header/collection_points.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace ui {

class CoreUINotificationController;

// A counter shows another number, so its header may need a new layout.
struct MetaTopBarValueUpdatedEvent {};

// The counter of one currency. Template: `kit/currency`.
class CurrencyView : public engine::Component, public IBurstCollector {
 public:
  static constexpr int MinAmountDifToAnimate = 3;
  static void Describe(base::Describing<CurrencyView>& type);

  void SetAmount(int64_t newAmount);
  // Shows the change in a notification, and counts up to a gain. Does nothing while the view is blocked.
  void SetAmountAndAnimate(int64_t newAmount, int32_t delta);
  void StopActiveAnimationIfAny();
  void ShowNotification(int64_t addedAmount);

  void BlockOnce() { ++blockCount; }
  // An invalid-operation error unless it is blocked.
  void UnblockOnce();
  bool IsBlocked() const { return blockCount > 0; }

  engine::Ref<engine::Image> Icon() const { return icon; }
  engine::Ref<engine::Label> Label() const { return label; }
  engine::Vec3 GetBurstCollectionPoint() const override;

  rules::ItemType Type = rules::ItemType::Coins;

 protected:
  void OnDisabled() override;

 private:
  void CountUpTo(int64_t newAmount);
  void UpdateDisplayedAmount(int64_t newAmount);

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> label;
  engine::Ref<CoreUINotificationController> notification;
  int64_t amount = -1;
  engine_support::StandAlonePlayer activeAnimation;
  int blockCount = 0;
};

// Shows the balance of a currency whenever it is switched on.
class CurrencyBalanceLabel : public engine::Component {
 public:
  static void Describe(base::Describing<CurrencyBalanceLabel>& type);

 private:
  void OnEnabled() override;

  rules::CurrencyType currencyType = rules::CurrencyType::Coins;
  engine::Ref<CurrencyView> currencyView;
};

}  // namespace ui
