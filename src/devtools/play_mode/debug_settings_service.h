#pragma once

#include <string>

#include "contracts/settings.h"
#include "framework/context/starting_service.h"

namespace devtools {

struct DebugSettings : virtual base::Object {
  static void Describe(base::Describing<DebugSettings>& type);

  void EnableInventoryDebug() { InventoryDebugEnabled = true; }

  // An inventory operation that takes longer is listed.
  float thresholdMilliseconds = 10;
  // For a developer's own measuring. The game doesn't look at it.
  bool InventoryDebugEnabled = false;
};

// Sums up the times of inventory operations that a developer has chosen to measure. They outlast a restart in place.
class DebugSettingsService final : public framework::StartingService {
 public:
  static void AddInventoryOperationTime(double milliseconds);
  static void ResetInventoryOperationStats();
  static std::string InventoryOperationStats();
  static void PrintInventoryOperationStats();

 private:
  base::Routine Start() override { co_return; }
};

}  // namespace devtools

SETTINGS_GETTER(DebugSettings, devtools::DebugSettings)
