#pragma once
// The counters at the top of the home screen, and where rewards land there.

#include "ui/header/collection_points.h"
#include "ui/header/header_controller.h"

namespace home {

class MetaUIController;

// Coins, energy and stars. The stars count here for as long as no tournament has a widget for them.
class MetaHeaderController final : public ui::HeaderController {
 public:
  static void Describe(base::Describing<MetaHeaderController>& type);

  void Init(framework::IContext& context) override;
  engine::Ref<engine::UiTransform> GetTransformFor(rules::CurrencyType type) const override;
  engine::Ref<engine::SceneObject> EnergyVFX() const override { return energyVFX; }
  engine::Ref<engine::SceneObject> StarVFX() const override;

  engine::Ref<ui::CurrencyView> EnergyView() const { return energyView; }
  engine::Ref<ui::IBurstCollector> StarView() const;

 protected:
  void OnLateUpdate(float seconds) override;

 private:
  void Follow(const engine::Ref<ui::CurrencyView>& view);

  engine::Ref<MetaUIController> uiController;
  engine::Ref<engine::SceneObject> avatar;
  engine::Ref<ui::CurrencyView> energyView;
  engine::Ref<ui::CurrencyView> starView;
  engine::Ref<engine::SceneObject> energyVFX;
  engine::Ref<engine::SceneObject> starVFX;
};

// What is spent in a level flies to the play button, currencies to their counters. A widget takes the rewards of its
// own feature with a rewards::CollectionTarget.
class MetaCollectionPointController final : public ui::CollectionPointController {
 public:
  static void Describe(base::Describing<MetaCollectionPointController>& type);

  using CollectionPointController::GetCollectionPoint;
  engine::Vec3 GetCollectionPoint(rules::ItemType type) const override;
  engine::Ref<ui::IBurstCollector> GetBurstCollectorFor(rules::CurrencyType type) const override;

 private:
  engine::Ref<MetaUIController> uiController;
};

}  // namespace home
