/*
 * Collects how long inventory operations took and reports the total, the average and the slow
 * ones, on demand from the console at home. The times are kept one by one, because the threshold
 * is read only when a report is made, so a new threshold also applies to times already collected.
 * Printing leaves them in place, and only a reset empties the list.
 */
#include "devtools/play_mode/debug_settings_service.h"

#include <fmt/core.h>

#include "base/type.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "framework/logging.h"

namespace devtools {

DESCRIBE(DebugSettings) {
  type.FIELD(thresholdMilliseconds);
}
SETTINGS_SECTION(DebugSettings);

namespace {

// Belongs to no service instance, so a service made anew finds the earlier times.
std::vector<double> inventoryOperationTimes;

const framework::ServiceGroup settingsService("devtools/settings",
                                              [](framework::Registration& game) { game.Add<DebugSettingsService>(); });

const framework::CommandSet commands("DebugSettings", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Inventory");
  add.Button("Print operation stats", DebugSettingsService::PrintInventoryOperationStats);
  add.Button("Reset operation stats", DebugSettingsService::ResetInventoryOperationStats);
});

}  // namespace

void DebugSettingsService::AddInventoryOperationTime(double milliseconds) {
  inventoryOperationTimes.push_back(milliseconds);
}

void DebugSettingsService::ResetInventoryOperationStats() {
  inventoryOperationTimes.clear();
}

std::string DebugSettingsService::InventoryOperationStats() {
  const float threshold = Settings::DebugSettings().thresholdMilliseconds;
  double total = 0;
  int slowCount = 0;
  std::string slowOnes;
  for (const double time : inventoryOperationTimes) {
    total += time;
    // A time equal to the threshold isn't slow. With a threshold of 10, times of 4, 10 and 16 give
    // a total of 30, an average of 10 and 1 / 3 exceeded.
    if (time <= threshold) continue;
    ++slowCount;
    slowOnes += fmt::format("{}ms ", time);
  }
  const size_t count = inventoryOperationTimes.size();
  return fmt::format(
      "Total operation time: {0}ms, avg. operation time: {1} \nExceeded {2}ms threshold: {3} / {4} times. \n{5}", total,
      total / static_cast<double>(count), threshold, slowCount, count, slowOnes);
}

void DebugSettingsService::PrintInventoryOperationStats() {
  framework::ConsoleLog::Info(InventoryOperationStats());
}

}  // namespace devtools
