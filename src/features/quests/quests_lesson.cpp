#include "features/quests/quests_service.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/meta_tutorial.h"

namespace quests {
namespace {

class QuestsTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::Quests().IsFeatureAvailable() && LevelWon(); }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    co_yield WaitOutWinCelebration();
    telemetry::FunnelSteps::Level12QuestShown.Track();
    co_yield Say("Tutorials.Meta.Quests.Text1", NextToHostRight)
        .WithConfirm()
        .At(HomeButton(HomePlace::Quests), 1.5f, 1.9f)
        .UntilTap();
    telemetry::FunnelSteps::Level12QuestHidden.Track();
  }
};

const tutorials::Lesson<QuestsTutorial> lesson;

}  // namespace
}  // namespace quests
