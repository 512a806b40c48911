/*
 * Keeps an expected balance for each key while the program runs, and logs whether each reported
 * balance agrees with it.
 */
#include "telemetry/tracking_validator.h"

#include <fmt/core.h>

#include <map>

#include "framework/logging.h"

namespace telemetry::TrackingValidator {

using framework::Log;

std::string Prefix(std::string_view key) {
  return fmt::format("TrackingValidator [{}] :", key);
}

void Validate(std::string_view key, int64_t amount, int64_t balance) {
  static std::map<std::string, int64_t> expectedBalances;
  // A key's first balance is taken as the start, with its amount already included.
  const auto [entry, isFirst] = expectedBalances.try_emplace(std::string(key), balance);
  if (isFirst) {
    Log::Info(fmt::format("{}initial balance = {} (amount was {})", Prefix(key), balance, amount));
    return;
  }
  Log::Info(fmt::format("{}amount changed was: {}", Prefix(key), amount));
  // The sum goes on from the expected value, even after a mismatch: 100, then +10 reported as 120,
  // is off by 10, and +5 reported as 125 is again off by 10.
  entry->second += amount;
  const int64_t expected = entry->second;
  if (balance == expected) {
    Log::Info(fmt::format("{}balance OK: {}", Prefix(key), balance));
  } else {
    Log::Warning(fmt::format("{}balance mismatch. Given balance was {} but expected {} Error: {}", Prefix(key), balance,
                             expected, balance - expected));
  }
}

}  // namespace telemetry::TrackingValidator
