#pragma once

#include <cstdint>
#include <string_view>

namespace telemetry {

// Orders the steps within a level. It is not unique.
constexpr int32_t CalculateEventOrdinalFrom(int32_t levelOrdinal, int32_t step, int32_t subStep) {
  return levelOrdinal * 1'000'000 + step * 1000 + subStep;
}

// One step of a new player's way into the game.
struct FunnelEvent {
  constexpr FunnelEvent(std::string_view funnelName, std::string_view stepName, int32_t ordinal)
      : FunnelName(funnelName), StepName(stepName), StepOrdinal(ordinal) {}
  constexpr FunnelEvent(std::string_view funnelName, std::string_view stepName, int32_t levelOrdinal, int32_t step,
                        int32_t subStep)
      : FunnelEvent(funnelName, stepName, CalculateEventOrdinalFrom(levelOrdinal, step, subStep)) {}

  void Track() const;

  std::string_view FunnelName;
  std::string_view StepName;
  int32_t StepOrdinal;
};

}  // namespace telemetry
