#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace hud {

using namespace engine;

// Says how many cards are left in the stock, whose row is too tight to count. Fields: matController, badge, number.
class StockCountView final : public Component {
 public:
  static void Describe(base::Describing<StockCountView>& type);

 private:
  int CardsLeft() const {
    if (!matController->HasGame()) return 0;
    const rules::DuvedodozSimulator& simulator = matController->Simulator();
    return simulator.State() == rules::SimulatorState::Started ? simulator.StockPile().Count() : 0;
  }

  void OnLateUpdate(float /*seconds*/) override {
    const int count = CardsLeft();
    if (std::exchange(shownCount, count) == count) return;
    badge->SetActive(count > 0);
    number->SetText(std::to_string(count));
  }

  Ref<board::MatController> matController;
  Ref<SceneObject> badge;
  Ref<Label> number;
  int shownCount = -1;
};

DESCRIBE(StockCountView) {
  type.FIELD(matController).FIELD(badge).FIELD(number);
}
COMPONENT(StockCountView);

}  // namespace hud
