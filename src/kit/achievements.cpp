/*
 * Turns steps into a percentage for the platform's achievement service; an unlock is one step of
 * one.
 */
#include "kit/achievements.h"

#include "contracts/services.h"

namespace kit::GooglePlayGamesAchievements {

void Unlock(Achievement achievement) {
  ReportProgress(achievement, 1, 1);
}

void ReportProgress(Achievement achievement, int32_t currentSteps, int32_t totalSteps) {
  auto* platform = Services::TryGetService<IAchievementPlatform>();
  // Capped: 6 of 4 steps still give 100.
  if (platform) platform->ReportProgress(achievement, 100.0 * std::min(currentSteps, totalSteps) / totalSteps);
}

}  // namespace kit::GooglePlayGamesAchievements
