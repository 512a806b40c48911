#include <algorithm>

#include "board/mat/mat_controller.h"
#include "contracts/session/level_events.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/level_feature.h"

namespace session {

// Leads from the winning move to the level's end, which comes after a fixed pause whatever still moves.
class ExitController final : public engine::Component {
 public:
  static void Describe(base::Describing<ExitController>& type);

 protected:
  void OnCreated() override;

 private:
  base::Routine Exit(bool causedByCheat);
  base::Routine DelayedWon(bool causedByCheat);
  base::Routine CheckExitConditions(bool causedByCheat);
  bool ExitConditionsFulfilled() const;

  engine::Ref<board::MatController> matController;
  float DelayedWonEventDuration = 1;
  float TimeoutDuration = 5;
};

DESCRIBE(ExitController) {
  type.FIELD(matController).FIELD(DelayedWonEventDuration).FIELD(TimeoutDuration);
}
COMPONENT(ExitController);

void ExitController::OnCreated() {
  using rules::SimulatorStateChangedEvent;
  Own(Services::EventBus().Listen<SimulatorStateChangedEvent>([this](const SimulatorStateChangedEvent& event) {
    if (event.NewState == rules::SimulatorState::Won) Start(Exit(event.CausedByCheat));
  }));
  if (DelayedWonEventDuration >= TimeoutDuration) {
    throw base::Error("Timeout must be larger than DelayedWonEventDuration");
  }
}

base::Routine ExitController::Exit(bool causedByCheat) {
  const auto show = [](LevelFeature& feature) { return feature.PlayBeforeTheWin(); };
  co_yield LevelFeature::RunEach(show);
  Start(DelayedWon(causedByCheat));
  Start(CheckExitConditions(causedByCheat));
}

base::Routine ExitController::DelayedWon(bool causedByCheat) {
  co_yield engine::Wait::Seconds(DelayedWonEventDuration);
  Services::EventBus().PublishToAll(ExitControllerDelayedWonEvent{causedByCheat});
}

base::Routine ExitController::CheckExitConditions(bool causedByCheat) {
  for (float waited = 0; !ExitConditionsFulfilled() && waited < TimeoutDuration; waited += engine::Time::Delta()) {
    co_yield base::nextFrame;
  }
  Services::EventBus().PublishToAll(ExitControllerAnimationsCompleteEvent{causedByCheat});
}

bool ExitController::ExitConditionsFulfilled() const {
  if (matController->Stalling().IsEventStallingActivated() || engine::Tweens::Any()) return false;
  return std::ranges::none_of(matController->Simulator().Tableau().GetRemainingCards(), [this](rules::CardRef card) {
    const auto controller = matController->TryGetCardController(card);
    return controller && controller->HasAnimationPending();
  });
}

}  // namespace session
