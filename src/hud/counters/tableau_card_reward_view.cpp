#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "rules/events/reward_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/controls/ui_control.h"
#include "ui/header/notifications.h"

namespace hud {

using namespace engine;

// Floats what a card has paid over the place where it lay. Fields: matController, cardRewardContainer (a template).
class CoreUITableauCardRewardView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CoreUITableauCardRewardView>& type);

 private:
  // A card's rewards share one, and it serves another card once they have all faded.
  struct Container {
    Ref<ui::CoreUINotificationController> notifications;
    rules::CardId card{};
  };

  void OnCreated() override { Listen<&CoreUITableauCardRewardView::OnReward>(this); }
  void OnReward(const rules::TableauCardRemovalRewardEvent& event);
  Container& ContainerFor(const rules::CardPtr& card);

  Ref<board::MatController> matController;
  Ref<ui::CoreUINotificationController> cardRewardContainer;
  std::vector<Container> containers;
};

DESCRIBE(CoreUITableauCardRewardView) {
  type.FIELD(matController).FIELD(cardRewardContainer);
}
COMPONENT(CoreUITableauCardRewardView);

void CoreUITableauCardRewardView::OnReward(const rules::TableauCardRemovalRewardEvent& event) {
  rules::InventoryItem reward = event.Reward;
  reward.Amount /= matController->Simulator().LevelData().Multiplier;
  if (reward.Amount == 0) return;
  ContainerFor(event.RegularCard)
      .notifications->Show(reward, Settings::RewardPresentation().tableauRewardsNotificationSettings);
}

CoreUITableauCardRewardView::Container& CoreUITableauCardRewardView::ContainerFor(const rules::CardPtr& card) {
  Container* idle = nullptr;
  for (Container& each : containers) {
    const bool isIdle = each.notifications->ActiveNotificationCount() == 0;
    if (!isIdle && each.card == card->Id()) return each;
    if (isIdle) idle = &each;
  }
  if (!idle) idle = &containers.emplace_back(Container{Instantiate(cardRewardContainer, &Owner())});
  idle->card = card->Id();
  const Ref<board::CardController> view = matController->TryGetCardController(card);
  const Vec3 local = view ? Place().ToLocal(matController->ToUiSpace(view->Place().Position())) : Vec3(0);
  idle->notifications->Place().SetLocalPosition({local.x, local.y, 0});
  return *idle;
}

}  // namespace hud
