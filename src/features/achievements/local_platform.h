#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/routines.h"
#include "framework/persistence/persisted.h"
#include "kit/achievements.h"

namespace achievements {

struct AchievementPercentagesData : framework::IClientOnlyData {
  static void Describe(base::Describing<AchievementPercentagesData>& type);

  // By the achievement's name.
  std::map<std::string, double> best;
  // Those that are reached and have had no banner yet, in their order.
  std::vector<std::string> unnamed;
};

class LocalPlatform final : public kit::IAchievementPlatform {
 public:
  explicit LocalPlatform(framework::Persisted<AchievementPercentagesData> saved);
  ~LocalPlatform() override;

  void ReportProgress(kit::Achievement achievement, double percent) override;
  double BestOf(kit::Achievement achievement) const;
  // One that was reached by mistake counts anew.
  void TakeBack(kit::Achievement achievement);

 private:
  void NameTheReached();
  base::Routine ShowBanners();

  framework::Persisted<AchievementPercentagesData> saved;
  engine::RoutineHandle naming;
  int64_t banner = 0;
};

}  // namespace achievements
