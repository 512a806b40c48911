/*
 * Runs the start-up as one routine that waits for each initializer in list order and ends at the
 * first failure. The failed initializer is remembered, which feeds Failure and makes the next run
 * call its Retry instead of Init. Only the first instance registers itself, runs the list and
 * tears it down.
 */
#include "engine_support/startup/bootstrapper.h"

#include <ranges>

#include "base/errors.h"
#include "engine/core/registry.h"
#include "engine_support/named_log.h"

namespace engine_support {
namespace {

const Log log = Log::For<Bootstrapper>();
engine::Ref<Bootstrapper> bootstrapper;

}  // namespace

base::Signal<> Bootstrapper::OnInitialized;
base::Signal<> Bootstrapper::OnInitializationError;
base::Signal<> Bootstrapper::OnInitializersMapReady;

DESCRIBE(Bootstrapper) {
  type.FIELD(initializers);
}
COMPONENT(Bootstrapper);

engine::Ref<Bootstrapper> Bootstrapper::Instance() {
  return bootstrapper;
}

bool Bootstrapper::IsInitialized() {
  return bootstrapper && bootstrapper->hasSucceeded;
}

std::optional<std::string> Bootstrapper::Failure() const {
  // Decided by the initializer and not by the text, since errorMessage keeps its old content after
  // a successful retry.
  return failedInitializer ? std::optional(errorMessage) : std::nullopt;
}

void Bootstrapper::Retry() {
  // Walks the list from the top again and passes over those already initialized. Call it only when
  // the previous run has stopped, or two runs would work on the list side by side.
  Start(RunInitializers());
}

void Bootstrapper::OnCreated() {
  if (bootstrapper) {
    Owner().Destroy();
    return;
  }
  bootstrapper = this;
  Owner().SurviveSceneLoads();
  // Comes before the first initializer runs, so listeners can already look initializers up. They
  // must have subscribed before this object was created.
  OnInitializersMapReady.Emit();
  Start(RunInitializers());
}

void Bootstrapper::OnDestroyed() {
  // A second instance also ends here. Its list may hold the same initializers as the first, so it
  // must not tear them down.
  if (bootstrapper.Identity() != static_cast<engine::Object*>(this)) return;
  for (const auto& initializer : initializers | std::views::reverse) {
    if (initializer) initializer->TearDownInstance();
  }
  initializers.clear();
  bootstrapper = nullptr;
}

engine::Ref<StartupInitializer> Bootstrapper::GetInitializer(std::type_index type) const {
  for (const auto& initializer : initializers) {
    const StartupInitializer* candidate = initializer.Get();
    // typeid of the dereferenced pointer gives the actual class, so asking for a base class does
    // not find a derived one.
    if (candidate && type == typeid(*candidate)) return initializer;
  }
  return {};
}

base::Routine Bootstrapper::RunInitializers() {
  for (const auto& initializer : initializers) {
    if (!initializer) {
      log.Warn("Null entry found in the initializers list!");
      continue;
    }
    if (initializer->IsInitialized()) continue;
    co_yield Run(initializer);
    // Run returns no result; it reports a failure by leaving this set.
    if (failedInitializer) {
      const StartupInitializer& failed = *failedInitializer;
      log.ErrorFormat("Initializer {} ({}) failed to initialize: {}", failed.Name(), base::NameOf(typeid(failed)),
                      errorMessage);
      OnInitializationError.Emit();
      co_return;
    }
    initializer->InitializedInstance();
  }
  hasSucceeded = true;
  OnInitialized.Emit();
}

base::Routine Bootstrapper::Run(engine::Ref<StartupInitializer> initializer) {
  // The initializer's signal keeps this, so a Ref in it would keep the initializer for ever.
  const auto onError = [this, running = initializer.Get()](const std::string& message) {
    failedInitializer = running;
    errorMessage = message;
  };
  const base::Subscription errors = initializer->OnInitializationError.Subscribe(onError);
  // Cleared before the work starts, so that it is set afterwards only if this attempt fails too.
  const bool isRetry = std::exchange(failedInitializer, nullptr) == initializer;
  base::Routine work = isRetry ? initializer->Retry() : initializer->Init();
  try {
    co_yield work;
  } catch (...) {
    // An exception counts like a reported error, and its message replaces one reported earlier in
    // the same attempt.
    onError(base::MessageOf(std::current_exception()));
  }
}

}  // namespace engine_support
