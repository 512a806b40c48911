#pragma once

#include "engine/core/component.h"
#include "rules/economy/currency.h"

namespace engine {
class UiTransform;
}
namespace framework {
class IContext;
}

namespace ui {

class CollectionPointController;
class CurrencyView;
class HeaderController;

// A scene's root, as bursts see it.
class ISceneWithHeader : public virtual base::Object {
 public:
  virtual engine::Ref<HeaderController> Header() const = 0;
  virtual engine::Ref<CollectionPointController> CollectionPoint() const = 0;
};

// The bar of counters at the top of a scene. This base keeps the coins in step with the shown balance; a scene's own
// header adds the others. Template: `kit/header`.
class HeaderController : public engine::Component {
 public:
  static void Describe(base::Describing<HeaderController>& type);

  // The scene's root calls it.
  virtual void Init(framework::IContext& context);
  // Absent for free entries; an argument-out-of-range error for a currency that it doesn't show.
  virtual engine::Ref<engine::UiTransform> GetTransformFor(rules::CurrencyType type) const;
  // Both are a not-implemented error unless it shows that currency.
  virtual engine::Ref<engine::SceneObject> EnergyVFX() const;
  virtual engine::Ref<engine::SceneObject> StarVFX() const;

  engine::Ref<CurrencyView> CoinsView() const { return coinsView; }
  engine::Ref<engine::SceneObject> CoinsVFX() const { return coinsVFX; }
  // Coins that are won in this scene and paid when it is left. They are shown with the balance.
  void SetUnpaidCoins(int64_t amount);
  // In the next frame.
  void RefreshLayoutGroup();

  bool CoinsItemAnimationEnabled = true;

 protected:
  void OnCreated() override { RefreshLayoutGroup(); }

  framework::IContext* Context = nullptr;

 private:
  void OnCoinsUpdated(uint32_t newBalance, int32_t delta);
  static base::Routine DelayedRefreshLayoutGroup(engine::Ref<HeaderController> header);

  engine::Ref<CurrencyView> coinsView;
  engine::Ref<engine::SceneObject> coinsVFX;
  int64_t unpaidCoins = 0;
};

}  // namespace ui
