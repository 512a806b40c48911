/*
 * Registers the SDK's modules, creates them and takes them down again. The constructor hands the
 * factories to the instantiator and queues the ids that must not wait; InstantiateModules drains
 * that queue, and GetModule creates the rest on demand. Destroy ends all of this, once.
 */
#include "sdk/ystra.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "framework/logging.h"
#include "sdk/modules/crash_reporter.h"
#include "sdk/run_configuration.h"
#include "sdk/startup/module_factories.h"

namespace sdk {
namespace {

void LogAssertion(const std::string& file, int32_t line, const std::string& expression) {
  framework::ConsoleLog::Error(fmt::format("Assertion failed in {}:{} \"{}\"", file, line, expression));
}

}  // namespace

Ystra::Ystra(engine::Ref<YstraRunConfiguration> runtimeConfiguration)
    : runtimeConfiguration(runtimeConfiguration), serverUrl(runtimeConfiguration->ServerUrl) {
  Assert::SetHandler(LogAssertion, assertHandler);
  RegisterModules();
}

Ystra::~Ystra() {
  Destroy();
}

base::Routine Ystra::InstantiateModules(OnError onError) {
  metrics.BeginStatsCollection(instantiator);
  const bool withYield = runtimeConfiguration->InitializeWithYield;
  while (!eagerInstantiationQueue.empty()) {
    const ModuleId id = eagerInstantiationQueue.front();
    // Removed before the attempt, so a module that fails is not tried again by a later run.
    eagerInstantiationQueue.pop_front();
    if (!Attempt([&] { instantiator.InitializeInstance(id); }, onError)) co_return;
    // Comes after the last module too: three queued modules take three frames.
    if (withYield) co_yield base::nextFrame;
  }
  metrics.EndStatsCollection(instantiator);
}

void Ystra::Destroy() {
  // The destructor calls this again after an explicit Destroy; the flag turns that second call
  // into a no-op.
  if (std::exchange(isDestroyed, true)) return;
  instantiator.DisposeAll();
  // Outlives the modules, so an assertion raised during their disposal is still logged.
  assertHandler.Dispose();
  NativeAllocationsManager::ClearAll();
}

IYstraModule* Ystra::GetModule(ModuleId id) {
  if (IYstraModule* module = instantiator.Find(id)) return module;
  metrics.BeginStatsCollection(instantiator);
  const base::Subscription collection([this] { metrics.EndStatsCollection(instantiator); });
  instantiator.InitializeInstance(id);
  return instantiator.Find(id);
}

void Ystra::RegisterModules() {
  metrics.BeginStatsCollection(instantiator);
  ModuleFactories factories = FactoriesFor(*runtimeConfiguration);
  for (auto& [id, row] : factories.rows) {
    instantiator.RegisterModule(id, std::move(row.make));
    // Both conditions are needed: with UseLazyInitialization off, a Lazy row is queued like an
    // Eager one.
    const bool waitsForUse = row.start == Start::Lazy && runtimeConfiguration->UseLazyInitialization;
    if (!waitsForUse) eagerInstantiationQueue.push_back(id);
  }
  metrics.EndStatsCollection(instantiator);
}

bool Ystra::Attempt(const std::function<void()>& work, const OnError& onError) {
  try {
    work();
    return true;
  } catch (...) {
    onError("An exception occured while creating YSTRA modules: " + base::FullText(std::current_exception()));
    return false;
  }
}

}  // namespace sdk
