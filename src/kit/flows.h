#pragma once
// How a feature gets a popup of its own accord onto the home screen. The action queue drops a flow that comes in a
// level, during a change of scene or beyond a visit's limit; what is queued through here comes at the next visit.

#include <functional>
#include <memory>
#include <string>

#include "economy/home_events.h"
#include "framework/flows/action_flow.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace kit {

using FlowFactory = std::function<std::shared_ptr<framework::ActionFlow>()>;

// From the moment that the home screen begins to set itself up, until the next scene does. See also IsIdleAtHome.
using economy::IsAtHome;

// Opens a popup, and ends when it has hidden.
class PopupFlow : public framework::ActionFlow {
 public:
  // It may answer none, if there is nothing to show after all.
  using Opener = std::function<engine::Ref<ui::OstrelPopupController>()>;

  // A FlowFactory for a popup that needs nothing handed to it: PopupFlow::Of<RaceStartPopup>.
  template <class Popup>
  static std::shared_ptr<ActionFlow> Of() {
    return std::make_shared<PopupFlow>([] { return ui::PopupManager::Instance().Open<Popup>(); });
  }

  explicit PopupFlow(Opener open) : open(std::move(open)) {}

 protected:
  base::Task<> Execute(base::CancelToken token) override;

 private:
  Opener open;
};

// A flow that runs at home whenever something is due. Let the condition read the record, and the flow change it: then
// it also survives a kill. A member of the service:
//
//   HomeFlow results{"TugOfWarFinish", [this] { return HasResults(); }, PopupFlow::Of<ResultsPopup>};
//
// It looks at every arrival, and at `Check`. A flow that fails, is dropped or leaves its cause standing gets no second
// turn in that visit.
class HomeFlow {
 public:
  HomeFlow(std::string priority, std::function<bool()> isDue, FlowFactory makeFlow);
  HomeFlow(const HomeFlow&) = delete;

  // From the service's tick, or after a change. Does nothing outside the home screen.
  void Check();
  // Waiting in the queue, or running.
  bool IsInProgress() const { return !completion.IsDone(); }

 private:
  class Turn;

  std::string priority;
  std::function<bool()> isDue;
  FlowFactory makeFlow;
  base::Task<> completion;
  bool hasHadItsTurn = false;
  base::Subscription sceneChanges;
  base::Subscription arrivals;
};

// For what happens once and is in no record: queues a flow now if the player is at home, and a new one at each arrival
// until one has started. Ends as that one does.
base::Task<> QueueAtHome(std::string priority, FlowFactory makeFlow);

}  // namespace kit
