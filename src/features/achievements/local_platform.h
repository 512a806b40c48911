#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/routines.h"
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
  ~LocalPlatform() override;

  void ReportProgress(kit::Achievement achievement, double percent) override;
  double BestOf(kit::Achievement achievement) const;
  // One that was reached by mistake counts anew.
  void TakeBack(kit::Achievement achievement);

 private:
  base::Routine NameTheReached();

  framework::Persisted<AchievementPercentagesData> saved;
  // Those without a banner so far.
  std::deque<std::string> reached;
  engine::RoutineHandle naming;
};

}  // namespace achievements
