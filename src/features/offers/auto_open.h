#pragma once
// How an offer opens by itself when the player comes home.

#include <functional>
#include <memory>

#include "base/subscription.h"
#include "engine/core/object.h"
#include "framework/flows/action_flow.h"

namespace ui {
class OstrelPopupController;
}

namespace offers {

// Whether offers of any kind open by themselves. A developer's preset can turn that off; their buttons stay.
struct OfferFlows : virtual base::Object {
  static bool AreEnabled();

  bool areDisabled = false;
};

// Calls back just before the action queue starts, so what it queues is ranked among all flows of the visit.
[[nodiscard]] base::Subscription OnEveryArrivalAtHome(std::function<void()> action);

// Queues a flow that opens the popup and ends when that has hidden. It is cancelled offline, and if the function
// answers no popup: the offer may be bought or over when its turn comes.
std::shared_ptr<framework::ActionFlow> EnqueueOfferDisplay(
    std::function<engine::Ref<ui::OstrelPopupController>()> open);

// Calls back if the task succeeds before the token is cancelled.
void OnSuccess(const base::Task<>& task, base::CancelToken token, std::function<void()> action);

}  // namespace offers
