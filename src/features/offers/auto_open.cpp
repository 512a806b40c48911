/*
 * Lets offers open by themselves at home, unless a preset has switched that off. An arrival calls
 * the offer's action, which can queue a flow through EnqueueOfferDisplay; the flow opens the popup
 * and lasts until it has hidden.
 */
#include "features/offers/auto_open.h"

#include "contracts/devtools/play_mode.h"
#include "contracts/services.h"
#include "economy/home_events.h"
#include "features/offers/offer_display_flow.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace offers {
namespace {

const devtools::PlayModeSwitch preset(240, [](const devtools::CustomPlayModeSettings& settings) {
  Services::GetService<OfferFlows>().areDisabled = settings.disableOffers;
});

}  // namespace

bool OfferFlows::AreEnabled() {
  return !Services::GetService<OfferFlows>().areDisabled;
}

base::Subscription OnEveryArrivalAtHome(std::function<void()> action) {
  return economy::OnArrivalAtHome(Services::EventBus(), [action] {
    // Asked at each arrival rather than on subscribing, so a later change of the switch takes
    // effect.
    if (OfferFlows::AreEnabled()) action();
  });
}

std::shared_ptr<framework::ActionFlow> EnqueueOfferDisplay(
    std::function<engine::Ref<ui::OstrelPopupController>()> open) {
  const auto flow = std::make_shared<GenericOfferDisplayFlow>([open] {
    const engine::Ref<ui::OstrelPopupController> popup = open();
    if (!popup) throw base::CancelledError("The offer is gone.");
    return popup->HideCompletion();
  });
  Services::GetService<framework::IActionQueue>().Enqueue(GenericOfferDisplayFlow::Priority, flow);
  return flow;
}

void OnSuccess(const base::Task<>& task, base::CancelToken token, std::function<void()> action) {
  // The callback holds its own copies of the task and token, because the caller's may be gone by
  // then.
  task.Then([task, token, action] {
    if (!task.Error() && !token.IsCancelled()) action();
  });
}

}  // namespace offers
