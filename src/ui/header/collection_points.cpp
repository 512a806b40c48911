/*
 * Tells bursts where to land, with the coin counter as the one place that this base knows.
 * Currencies are resolved to a collector first and then to its position, so an override of
 * GetBurstCollectorFor also moves the points. Items other than coins, and currencies other than
 * coins, take the default path, which logs a warning and ends at the coins.
 */
#include "ui/header/collection_points.h"

#include "engine/core/registry.h"
#include "framework/logging.h"
#include "ui/header/currency_view.h"

namespace ui {

using namespace engine;

DESCRIBE(CollectionPointController) {
  type.FIELD(coinsView);
}
COMPONENT(CollectionPointController);
COMPONENT(CoinsCollectionTarget);

Vec3 CollectionPointController::GetCollectionPoint(rules::CurrencyType type) const {
  return GetBurstCollectorFor(type)->GetBurstCollectionPoint();
}

Vec3 CollectionPointController::GetCollectionPoint(rules::ItemType type) const {
  return type == rules::ItemType::Coins ? GetCollectionPoint(rules::CurrencyType::Coins)
                                        : GetDefaultCollectionPoint(type);
}

Ref<IBurstCollector> CollectionPointController::GetBurstCollectorFor(rules::CurrencyType type) const {
  if (type == rules::CurrencyType::Coins) return coinsView;
  return GetDefaultBurstCollector(type);
}

Vec3 CollectionPointController::GetDefaultCollectionPoint(rules::ItemType type) const {
  framework::Log::Warning(base::TextOf(type) + " does not have a collection point in scene, redirecting to coins");
  // Asks for the currency and not the item, so it can't come back here. An override that moves the
  // coins moves this fallback too.
  return GetCollectionPoint(rules::CurrencyType::Coins);
}

Ref<IBurstCollector> CollectionPointController::GetDefaultBurstCollector(rules::CurrencyType type) const {
  framework::Log::Warning(base::TextOf(type) + " does not have a burst collector in scene, redirecting to coins");
  return coinsView;
}

}  // namespace ui
