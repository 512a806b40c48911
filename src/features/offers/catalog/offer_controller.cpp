/*
 * Carries an offer from the wish to start it through to the end of its run. Triggers and displays
 * go through the action queue as flows that check their conditions again when they execute.
 * Trigger then creates or takes up a run, and Process holds it as the current model, announces its
 * stages on the event bus and clears it once it is destroyed. The model pointer is the shared
 * state: while it is set no other run can begin.
 */
#include "features/offers/catalog/offer_controller.h"

#include <fmt/core.h>

#include "contracts/services.h"
#include "features/offers/auto_open.h"
#include "features/offers/offer_display_flow.h"
#include "framework/flows/action_flow.h"
#include "framework/logging.h"
#include "player_data/saves/player_data_service.h"

namespace offers::catalog {
namespace {

using framework::Log;

// The second check matters because things may change while the flow waits. If two triggers are
// queued, the first sets the model and the second is cancelled here.
class TriggerOfferFlow final : public framework::ActionFlow {
 public:
  explicit TriggerOfferFlow(std::shared_ptr<OfferController> controller) : controller(std::move(controller)) {}

 private:
  base::Task<> Execute(base::CancelToken) override {
    if (!controller->CanTrigger())
      throw base::CancelledError("Can not trigger offer: " + controller->Config().id + "!");
    controller->Trigger();
    co_return;
  }

  std::shared_ptr<OfferController> controller;
};

class DisplayOfferFlow final : public framework::ActionFlow {
 public:
  explicit DisplayOfferFlow(std::shared_ptr<OfferController> controller) : controller(std::move(controller)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override {
    // The local pointer keeps the run alive while the popup is open. Having a model is not enough,
    // since a completed run stays in place until its popup has closed.
    const std::shared_ptr<OfferModel> model = controller->Model();
    if (!model || !model->IsOnSale() || !controller->CanDisplay()) {
      throw base::CancelledError("Can not display offer: " + controller->Config().id + "!");
    }
    CancelUnlessThePlayerCouldBuy();
    const auto popup = model->Display();
    if (!popup) throw base::CancelledError("The offer is gone.");
    // Waiting here keeps the flow going until the popup is hidden, not just opened.
    co_await popup->HideCompletion().WithCancellation(token);
  }

  std::shared_ptr<OfferController> controller;
};

framework::IActionQueue& Queue() {
  return Services::GetService<framework::IActionQueue>();
}

void LogStep(const OfferModel& run, std::string_view step) {
  Log::Info(fmt::format("[Offers] {} - {} with status: {}!", run.ID(), step, base::TextOf(run.Record().Status())));
}

}  // namespace

OfferController::OfferController(OfferDefinition offer) : eventBus(Services::EventBus()), offer(std::move(offer)) {}

OfferData& OfferController::Data() {
  return Services::PlayerData().GetPersistedData<OfferData>().Value();
}

// The token is stored first because a run that is already over can reach Destroy, which needs it,
// inside Trigger. OnInstall comes last so that a subclass that tries at once finds the unfinished
// run and does not begin a second.
void OfferController::Initialize(base::CancelToken endOfTheGame) {
  gameEnds = std::move(endOfTheGame);
  const auto unfinished = Data().Get(Config().id, [](const OfferRecord& record) { return !record.IsCompleted(); });
  if (unfinished) Trigger(unfinished);
  OnInstall();
}

// Relies on Process running at once up to its first real wait, so that the model is set before
// OnTrigger and the return. The result may be null if the run fails to initialize, or if it was
// already over and has ended within the call.
std::shared_ptr<OfferModel> OfferController::Trigger(std::shared_ptr<OfferRecord> record) {
  if (model) return model;
  const bool initial = !record;
  const std::shared_ptr<OfferModel> run = Config().CreateModel(offer, initial ? Data().Create(Config().id) : record);
  if (!run->Initialize()) return nullptr;
  Process(run).Forget();
  OnTrigger(initial);
  return model;
}

// Holds on to the controller until the run has ended. A run that was stopped skips the completed
// event but still gets the destroyed one. The model is cleared before that last event, so a
// listener may already trigger the next run.
base::Task<> OfferController::Process(std::shared_ptr<OfferModel> run) {
  const auto self = shared_from_this();
  model = run;
  LogStep(*run, "Initiated");
  eventBus.PublishToAll(OfferTriggeredEvent{{run}});

  const bool wasStopped = co_await base::WasCancelled(run->Completion());
  if (!wasStopped) {
    LogStep(*run, "Completed");
    eventBus.PublishToAll(OfferCompletedEvent{{run}});
  }

  co_await run->Destroy(gameEnds);
  model = nullptr;
  Log::Info(fmt::format("[Offers] {} - DESTROYED!", run->ID()));
  eventBus.PublishToAll(OfferDestroyedEvent{{run}});
}

void OfferController::EnqueueTrigger() {
  if (!CanTrigger()) return;
  Queue().Enqueue(OfferPriorities::OfferEnqueueTrigger, std::make_shared<TriggerOfferFlow>(shared_from_this()));
}

// Only this path asks whether the flows are enabled; ExecuteDisplay does not.
void OfferController::EnqueueDisplay() {
  if (!CanDisplay() || !OfferFlows::AreEnabled()) return;
  Queue().Enqueue(OfferPriorities::OfferEnqueueDisplay, std::make_shared<DisplayOfferFlow>(shared_from_this()));
}

void OfferController::ExecuteTrigger() {
  if (!CanTrigger()) return;
  Queue().Execute(OfferPriorities::OfferRuntimeTrigger, std::make_shared<TriggerOfferFlow>(shared_from_this()));
}

void OfferController::ExecuteDisplay() {
  if (!CanDisplay()) return;
  Queue().Execute(OfferPriorities::OfferRuntimeDisplay, std::make_shared<DisplayOfferFlow>(shared_from_this()));
}

// The flag goes up first because disposing of the model can resume Process, whose listeners might
// otherwise start a new run. It also cancels triggers that are still queued.
void OfferController::Destroy() {
  isDestroyed = true;
  if (model) model->Dispose();
  OnDestroy();
  Log::Info("[Offers] " + Config().id + " controller is DESTROYED!");
}

}  // namespace offers::catalog
