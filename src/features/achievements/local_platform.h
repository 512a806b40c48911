#pragma once

#include <map>
#include <string>

#include "framework/persistence/persisted.h"
#include "kit/achievements.h"

namespace achievements {

struct AchievementPercentagesData : framework::IClientOnlyData {
  static void Describe(base::Describing<AchievementPercentagesData>& type);

  // By the achievement's name.
  std::map<std::string, double> best;
};

class LocalPlatform final : public kit::IAchievementPlatform {
 public:
  explicit LocalPlatform(framework::Persisted<AchievementPercentagesData> saved);

  void ReportProgress(kit::Achievement achievement, double percent) override;
  double BestOf(kit::Achievement achievement) const;

 private:
  framework::Persisted<AchievementPercentagesData> saved;
};

}  // namespace achievements
