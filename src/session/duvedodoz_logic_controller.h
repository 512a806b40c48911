#pragma once

#include <memory>

#include "board/mat/mat_controller.h"

namespace levels {
struct LevelData;
}

namespace session {

class DuvedodozLogic;
class PlayerInput;

// Keeps a level's logic for as long as its scene stands, and joins it to the board. Field: matController.
class DuvedodozLogicController : public engine::Component {
 public:
  static void Describe(base::Describing<DuvedodozLogicController>& type);

  // Deals. The first card is drawn when the board has played its intro.
  DuvedodozLogic& StartGame(std::shared_ptr<levels::LevelData> level, int32_t levelOrdinal, int64_t gameRoundId);

  // Null before the deal.
  DuvedodozLogic* Logic() const { return logic.get(); }
  board::MatController& Mat() const { return *matController; }

 protected:
  void OnUpdate(float seconds) override;
  void OnDestroyed() override;

 private:
  engine::Ref<board::MatController> matController;
  std::shared_ptr<DuvedodozLogic> logic;
  std::shared_ptr<PlayerInput> input;
};

}  // namespace session
