#include "features/tug_of_war/tug_of_war_popups.h"
#include "sdk/host/device_info_service.h"
#include "tutorials/meta_tutorial.h"

namespace tug_of_war {

class TugOfWarTutorial final : public tutorials::MetaTutorial {
 public:
  // Offline its button only says so, and the lesson would be spent.
  static bool ShouldRun() {
    return Services::TugOfWar().IsEventAvailable() && Services::DeviceInfoService().GetHasInternetAccess();
  }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    co_yield WaitForAQuietHome();
    co_yield ButtonStep("Tutorials.Meta.TugOfCards.Access", NextToHost, HomeButton(HomePlace::TugOfWar));
    co_yield ExpectPopup<TugOfWarInfoPopup>();
    co_yield ExplainTheRules(Popup<TugOfWarInfoPopup>()->Owner());
    co_yield WaitUntilClosed<TugOfWarInfoPopup>();
    co_yield ExpectPopup<TugOfWarJoinPopup>();
    co_yield ButtonStep("Tutorials.Meta.TugOfCards.Join", NextToHost, Popup<TugOfWarJoinPopup>()->JoinButton());
    co_yield WaitUntilClosed<TugOfWarJoinPopup>();
    co_yield ExpectPopup<TugOfWarPopup>();
    co_yield ExplainThePull(Popup<TugOfWarPopup>()->Owner());
  }

  base::Routine ExplainTheRules(const engine::SceneObject& rules) {
    tutorials::GuidedStep explanation = Say("Tutorials.Meta.TugOfCards.Info", NextToHost);
    for (const char* step : {"Step1", "Step2", "Step3"}) explanation.Naming(rules.Find(step)->Find("Picture"));
    return explanation.Dimmed().UntilTap();
  }

  base::Routine ExplainThePull(const engine::SceneObject& war) {
    tutorials::GuidedStep explanation = Say("Tutorials.Meta.TugOfCards.Main", NextToHost);
    for (const char* thing : {"OurFace", "TheirFace", "Play", "ChestButton"}) explanation.Naming(war.Find(thing));
    return explanation.Dimmed().UntilTap();
  }
};

namespace {

const tutorials::Lesson<TugOfWarTutorial> lesson;

}  // namespace
}  // namespace tug_of_war
