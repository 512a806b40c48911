/*
 * Collects merge steps from all over the program and runs them against the catalog. Steps register
 * themselves through their constructors, and Initialize waits for the catalog and the settings
 * before the first merge.
 */
#include "economy/catalog/catalog_settings_merger.h"

#include <map>

namespace economy {
namespace {

// Built on first use, so a step defined in another file can register before main, whatever the
// order of initialization.
std::multimap<int32_t, MergeStep::Load>& Steps() {
  static std::multimap<int32_t, MergeStep::Load> steps;
  return steps;
}

}  // namespace

MergeStep::MergeStep(int32_t order, Load load) {
  Steps().emplace(order, load);
}

base::Routine CatalogSettingsMerger::Initialize() {
  co_yield Ready(catalog);
  co_yield base::Until(needs.areSettingsReady);
  // Products that resolved before the subscription below would otherwise be missed.
  if (catalog.AreProductsAvailable()) MergeSettings();
  catalogChanges = catalog.ProductsResolved.Subscribe([this](bool hasChanged, ProductsResolutionSource) {
    if (hasChanged) MergeSettings();
  });
  isInitialized = true;
}

void CatalogSettingsMerger::MergeSettings() const {
  try {
    // One try around the whole loop, so a throwing step also skips those after it.
    for (const auto& [order, load] : Steps()) load(reader);
  } catch (const std::exception&) {
    framework::Log::Error(std::current_exception());
  }
}

}  // namespace economy
