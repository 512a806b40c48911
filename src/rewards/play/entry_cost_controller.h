#pragma once

#include "contracts/levels/admittance.h"
#include "rewards/coins/spending.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}
namespace ui {
class SimplePulsation;
class StateRoot;
}  // namespace ui

namespace rewards {

// What entering the next level takes. A free entry stands for one fee; the rest of a higher stake is paid in coins,
// which come last.
Price EntryPrice(levels::Admittance admittance, int32_t multiplier);

// Shows that price. Its state is Default, NoFee, or the name of a free admittance, followed by Betup at a higher stake.
class EntryCostController : public ui::UiControl {
 public:
  static void Describe(base::Describing<EntryCostController>& type);

  void Show(levels::Admittance admittance, int32_t multiplier);

 private:
  engine::Ref<ui::StateRoot> root;
  engine::Ref<engine::Label> costLabel;
  engine::Ref<engine::Label> freeLabel;
  engine::Ref<ui::SimplePulsation> pulsationTLB;
};

}  // namespace rewards
