#pragma once

#include "engine/core/object.h"
#include "features/cup/cup_model.h"
#include "framework/flows/action_flow.h"

namespace ui {
class OstrelPopupController;
}

namespace cup {

class RavUriroTournamentWidget;

// Shows whatever the cup has to tell: a result and its reward, the winners, the invitation, a new stage. After a step
// that changes where the player stands it has the model refreshed, which queues the next flow. It doesn't wait for
// that, as it would keep other events from beginning.
class RavUriroTournamentMetaFlow final : public framework::ActionFlow {
 public:
  explicit RavUriroTournamentMetaFlow(ModelPtr model) : model(std::move(model)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override;
  base::Task<> TellTheNewsIfOnline(engine::Ref<RavUriroTournamentWidget> widget);
  base::Task<> TellTheNews(RavUriroTournamentWidget& widget);
  base::Task<> ShowResult(StageResult result);
  // Answers whether the player can join.
  base::Task<bool> AskForAName();
  base::Task<> IntroduceTheStage();
  base::Task<> AnnounceTheCup();
  // At once for none.
  base::Task<> UntilClosed(const engine::Ref<ui::OstrelPopupController>& popup);

  ModelPtr model;
  base::CancelToken sceneLeft;
  bool hasShownSomething = false;
};

}  // namespace cup
