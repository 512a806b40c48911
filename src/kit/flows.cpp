#include "kit/flows.h"

#include "contracts/scenes/ostrel_scene.h"
#include "contracts/services.h"

namespace kit {
namespace {

using framework::ActionFlow;
using framework::IActionQueue;
using scenes::OstrelScene;

base::Subscription EndAtNextArrival(base::Task<>& wait) {
  const base::TaskSource<> arrived;
  wait = arrived.GetTask();
  return Services::EventBus().Listen<scenes::SceneChangedEvent>([arrived](const scenes::SceneChangedEvent& event) {
    if (event.NewScene == OstrelScene::Meta) arrived.TrySetResult();
  });
}

// Only the bus holds the end of the wait, so one that outlasts the context is given up with it.
base::Task<> NextArrival() {
  base::Task<> arrival;
  const base::Subscription listening = EndAtNextArrival(arrival);
  co_await arrival;
}

}  // namespace

base::Task<> PopupFlow::Execute(base::CancelToken token) {
  const engine::Ref<ui::OstrelPopupController> popup = open();
  return popup ? popup->HideCompletion().WithCancellation(token) : base::Task<>();
}

// The flow's place in the queue. While it waits there, the player may well settle the matter through a button.
class HomeFlow::Turn final : public ActionFlow {
 public:
  explicit Turn(const HomeFlow& owner) : priority(owner.priority), isDue(owner.isDue), makeFlow(owner.makeFlow) {}

  std::string ToString() const override { return "HomeFlow " + priority; }

 private:
  base::Task<> Execute(base::CancelToken token) override {
    if (!isDue()) co_return;
    flow = makeFlow();
    co_await flow->Run(token);
  }
  void OnDispose() override {
    if (flow) flow->Dispose();
  }

  std::string priority;
  std::function<bool()> isDue;
  FlowFactory makeFlow;
  std::shared_ptr<ActionFlow> flow;
};

HomeFlow::HomeFlow(std::string priority, std::function<bool()> isDue, FlowFactory makeFlow)
    : priority(std::move(priority)), isDue(std::move(isDue)), makeFlow(std::move(makeFlow)) {
  // Its owner may have checked it during the same event already.
  sceneChanges = Services::EventBus().Listen<scenes::SceneChangeEvent>([this] { hasHadItsTurn = IsInProgress(); });
  // The queue starts right after this event, so the flow is ranked among all the others of the visit.
  arrivals = Services::EventBus().Listen<scenes::SceneChangedEvent>([this] { Check(); });
}

void HomeFlow::Check() {
  if (IsInProgress() || !IsAtHome()) return;
  if (!isDue()) {
    hasHadItsTurn = false;
    return;
  }
  if (std::exchange(hasHadItsTurn, true)) return;
  const auto turn = std::make_shared<Turn>(*this);
  completion = turn->Completion();
  Services::GetService<IActionQueue>().Enqueue(priority, turn);
}

base::Task<> QueueAtHome(std::string priority, FlowFactory makeFlow) {
  if (!IsAtHome()) co_await NextArrival();
  while (true) {
    std::shared_ptr<ActionFlow> flow = makeFlow();
    const base::Task<> initiation = flow->Initiation();
    const base::Task<> completion = flow->Completion();
    Services::GetService<IActionQueue>().Enqueue(priority, std::move(flow));
    const bool wasDropped = co_await base::WasCancelled(initiation);
    if (!wasDropped) co_return co_await completion;
    co_await NextArrival();
  }
}

}  // namespace kit
