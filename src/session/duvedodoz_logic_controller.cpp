#include "session/duvedodoz_logic_controller.h"

#include "engine/core/registry.h"
#include "levels/ftue_service.h"
#include "session/duvedodoz_logic.h"
#include "session/player_input.h"

namespace session {

DESCRIBE(DuvedodozLogicController) {
  type.FIELD(matController);
}
COMPONENT(DuvedodozLogicController);

DuvedodozLogic& DuvedodozLogicController::StartGame(std::shared_ptr<levels::LevelData> level, int32_t levelOrdinal,
                                                    int64_t gameRoundId) {
  matController->Reset();
  input = nullptr;
  logic = nullptr;
  logic = std::make_shared<DuvedodozLogic>(std::move(level), levelOrdinal, gameRoundId);
  input = std::make_shared<PlayerInput>(*logic, *matController);
  matController->Initialize(logic->Game(), !Services::Ftue().Flags().ShouldWaitToStartGame);
  return *logic;
}

void DuvedodozLogicController::OnUpdate(float /*seconds*/) {
  if (input) input->Update();
}

void DuvedodozLogicController::OnDestroyed() {
  input = nullptr;
  logic = nullptr;
}

}  // namespace session
