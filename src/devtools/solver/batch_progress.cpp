/*
 * Counts finished levels and returns a message once progress has grown by more than one percentage
 * point since the last one. The time left follows from the average pace of the whole batch; the
 * latest ten intervals only decide whether "(varying)" is added.
 */
#include "devtools/solver/batch_progress.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace devtools {
namespace {

constexpr int minLevelsForEstimate = 3;
constexpr size_t mostIntervals = 10;
constexpr double maxAcceptableVarianceCoefficient = 0.5;

}  // namespace

std::optional<std::string> BatchProgress::OnLevelCompleted(double elapsed) {
  // The first completion has none before it to measure from.
  if (completed++ > 0) recentIntervals.push_back(elapsed - lastCompletion);
  if (recentIntervals.size() > mostIntervals) recentIntervals.pop_front();
  lastCompletion = elapsed;
  if (Progress() <= lastShownProgress + 0.01) return std::nullopt;
  lastShownProgress = Progress();
  return Message(elapsed);
}

std::string BatchProgress::Message(double elapsed) const {
  const std::string done = fmt::format("Solving: {}/{} levels ({:.0f}%). ", completed, total, Progress() * 100);
  // With 40 levels, the third still waits, as 30 < 40, and max(3, 4) - 3 asks for 1 more.
  if (completed < minLevelsForEstimate || completed * 10 < total) {
    const int needed = std::max(minLevelsForEstimate, total / 10) - completed;
    return done + fmt::format("Need {} more for time estimate...", needed);
  }
  const auto remaining = static_cast<int>(std::max(elapsed / Progress() - elapsed, 0.0));
  const std::string minutes = remaining < 60 ? "" : fmt::format("{}m ", remaining / 60);
  return done + fmt::format("Est. remaining: {}{}s{}", minutes, remaining % 60, IsPaceVarying() ? " (varying)" : "");
}

bool BatchProgress::IsPaceVarying() const {
  const auto count = static_cast<double>(recentIntervals.size());
  if (count <= 2) return false;
  const double mean = std::accumulate(recentIntervals.begin(), recentIntervals.end(), 0.0) / count;
  double squares = 0;
  for (const double interval : recentIntervals) squares += (interval - mean) * (interval - mean);
  return mean > 0 && std::sqrt(squares / count) / mean >= maxAcceptableVarianceCoefficient;
}

}  // namespace devtools
