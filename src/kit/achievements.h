#pragma once
// The game's achievements. Reporting one twice does no harm.

#include <cstdint>

#include "base/enum.h"
#include "base/object.h"
#include "base/registry.h"

namespace kit {

ENUM(Achievement, BabysFirstGame, NewDeckWhodis, SomethingFishy, HammerTime, MakesTheDreamWork, JustNeedsAStamp,
     PostmanAlwaysRingsTwice, PostalInspector, AStarIsBorn, HighStakes, WinningStreak, APerfect10, AnEven100,
     OneThousand, TwoThousand, ThisIsHowWeTroll, SweetestHunter, GlobeTrotter, SerialSticker, Mountaineer, SummitKing,
     RollThemBones, HotStreak)

// What the platform offers. Without one, reports go nowhere.
class IAchievementPlatform : public virtual base::Object {
 public:
  virtual void ReportProgress(Achievement achievement, double percent) = 0;
};

// Levels, postcards and dice report by themselves, through their events.
namespace GooglePlayGamesAchievements {

void Unlock(Achievement achievement);
void ReportProgress(Achievement achievement, int32_t currentSteps, int32_t totalSteps);

}  // namespace GooglePlayGamesAchievements

// Reports again what a feature's saves prove, at the first visit of the home screen in each run. At namespace level.
struct EarnedAchievements : base::Registry<EarnedAchievements> {
  explicit EarnedAchievements(void (*report)(), base::Origin origin = base::Origin::current())
      : Registry(origin), report(report) {}

  void (*report)();
};

}  // namespace kit
