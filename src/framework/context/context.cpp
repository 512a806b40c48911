/*
 * Carries a context from creation to disposal through one state value that only moves forward.
 * Initialize starts the waiting services on the coroutine runner, then looks at them once a frame
 * until all are ready or one has failed. A failure leaves the state at Initializing, so neither a
 * second Initialize nor Dispose gets past its state check. The runner must be registered before
 * Initialize is run.
 */
#include "framework/context/context.h"

#include <algorithm>

#include "base/errors.h"
#include "framework/async/coroutine_runner.h"
#include "framework/context/global_context.h"
#include "framework/guards.h"

namespace framework {
namespace {

std::vector<IGameService*> WaitingServices(const IServiceCollection& services) {
  std::vector<IGameService*> waiting;
  for (IGameService* service : services.GetAll<IGameService>()) {
    // GetAll answers a service once for each key, so one registered under an interface and its own
    // class would otherwise be started twice.
    if (!service->IsInitialized() && std::ranges::count(waiting, service) == 0) waiting.push_back(service);
  }
  return waiting;
}

// Whoever needs a service that has failed would wait for it for ever, so its error is the context's own.
base::Routine InitializeService(IGameService& service, std::shared_ptr<std::exception_ptr> failure) {
  try {
    co_yield service.Initialize();
  } catch (...) {
    // A service that was ready before it threw keeps nobody waiting, so its error leaves through
    // this coroutine instead.
    if (service.IsInitialized()) throw;
    *failure = std::current_exception();
  }
}

}  // namespace

Context::Context(MaybeOwned<IEventBus> eventBus) : eventBus(Guard::Against.Null(std::move(eventBus), "eventBus")) {}

Context::~Context() {
  // The services go while the context can still be found globally, so their destructors can look
  // up those registered earlier.
  services.Clear();
  EndLife();
  GlobalContext::Forget(*this);
}

void Context::SetEventBus(MaybeOwned<IEventBus> bus) {
  eventBus = Guard::Against.Null(std::move(bus), "bus");
}

base::Routine Context::Initialize() {
  if (state != ContextState::NotInitialized) {
    throw base::InvalidOperationError("Context initialization already started. Current State = " + base::TextOf(state));
  }
  state = ContextState::Initializing;
  OnInitializing();
  Publish(ContextInitializationStarted{});
  co_yield InitializeServices();
  // Set before the hook and the event, so that both already see an initialized context.
  state = ContextState::Initialized;
  OnInitializationFinished();
  PublishToAll(ContextInitializationFinished{});
}

base::Routine Context::InitializeServices() {
  std::vector<IGameService*> waiting = WaitingServices(services);
  ICoroutineRunner& runner = GetService<ICoroutineRunner>();
  // Shared, because the started coroutines can outlive this one when it rethrows.
  const auto failure = std::make_shared<std::exception_ptr>();
  for (IGameService* service : waiting) runner.StartCoroutine(InitializeService(*service, failure));
  while (true) {
    if (*failure) std::rethrow_exception(*failure);
    std::erase_if(waiting, [](const IGameService* service) { return service->IsInitialized(); });
    if (waiting.empty()) co_return;
    co_yield base::nextFrame;
  }
}

void Context::Dispose() {
  if (state != ContextState::Initialized) return;
  // Set before the loop, so a service that calls Dispose again from its own disposal changes
  // nothing.
  state = ContextState::Disposed;
  for (base::IDisposable* service : services.GetAll<base::IDisposable>()) {
    if (const std::exception_ptr error = TryDispose(*service)) GetLogger().Error(error);
  }
}

GameContext::GameContext() : Context(std::make_shared<EventBus>()) {}

}  // namespace framework
