#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// An aid for developers: logs whether the balances reported under a key add up.
namespace telemetry::TrackingValidator {

std::string Prefix(std::string_view key);
void Validate(std::string_view key, int64_t amount, int64_t balance);

}  // namespace telemetry::TrackingValidator
