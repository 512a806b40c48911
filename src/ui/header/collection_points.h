#pragma once
// Where the particles of a burst land.

#include "engine/core/transform.h"
#include "rules/economy/currency.h"

namespace engine {
class UiTransform;
}

namespace ui {

class CurrencyView;

class IBurstCollector : public virtual base::Object {
 public:
  virtual engine::Vec3 GetBurstCollectionPoint() const = 0;
};

// Where a booster or a token is kept.
class ICollectionTarget : public virtual base::Object {
 public:
  virtual engine::Vec3 CollectionPosition() const = 0;
  virtual engine::Ref<engine::UiTransform> UiRect() const = 0;
  virtual engine::Ref<engine::SceneObject> VFX() const = 0;
};

// One in a scene. What has no place of its own there goes to the coins, with a warning.
class CollectionPointController : public engine::Component {
 public:
  static void Describe(base::Describing<CollectionPointController>& type);

  engine::Vec3 GetCollectionPoint(rules::CurrencyType type) const;
  virtual engine::Vec3 GetCollectionPoint(rules::ItemType type) const;
  virtual engine::Ref<IBurstCollector> GetBurstCollectorFor(rules::CurrencyType type) const;

 protected:
  engine::Vec3 GetDefaultCollectionPoint(rules::ItemType type) const;
  engine::Ref<IBurstCollector> GetDefaultBurstCollector(rules::CurrencyType type) const;

  engine::Ref<CurrencyView> coinsView;
};

class CoinsCollectionTarget : public engine::Component {
 public:
  engine::Vec3 CollectionPosition() const { return Place().Position(); }
};

}  // namespace ui
