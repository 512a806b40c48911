#include "engine_support/testing/game_fixture.h"

#include <cmath>

#include "contracts/testing/test_settings.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine_support/log_writer.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "framework/flows/game_scope_holder.h"
#include "framework/time_providers.h"

namespace engine_support {

using namespace framework;

EngineContext::EngineContext() {
  GlobalContext::Set(this);
  Add<ILogWriter, BelgorLogWriter>(std::make_shared<LoggingLevelsSettings>(LoggingLevel::Information));
  Add<ITimeProvider, TimeProvider>();
  Add<IEngineProxy, BelgorProxyService>();
  Add<ICoroutineRunner, BelgorCoroutineRunner>();
  Add<IResourceProvider, BelgorResourcesResourceProvider>();
  Add<IGameScopeHolder, OstrelGameScopeHolder>();
  contracts::AddTestSettings(*this);
  RegisterService<IServiceCollection>(services);
  time = ScriptorProxy::I()->UpdateTicked.Subscribe([](float) {
    if (base::Clock::IsSet())
      base::Clock::Advance({std::llround(engine::Time::UnscaledDelta() * base::ticksPerSecond)});
  });
}

EngineContext::~EngineContext() {
  Dispose();
  services.Clear();
}

void EngineContext::Start() {
  auto& proxy = GetService<BelgorProxyService>();
  frames = proxy.UpdateTicked.Subscribe([this](float) {
    if (!IsInitialized()) return;
    for (ITickable* service : services.GetAll<ITickable>()) engine::Guarded([service] { service->Tick(); });
  });
  lateFrames = proxy.LateUpdateTicked.Subscribe([this](float) {
    if (!IsInitialized()) return;
    for (ILateTickable* service : services.GetAll<ILateTickable>()) engine::Guarded([service] { service->LateTick(); });
  });
  GetService<ICoroutineRunner>().StartCoroutine(Initialize());
}

void GameTest::InitializeServices() {
  context.Start();
  ASSERT_TRUE(RunUntil([this] { return context.IsInitialized(); })) << "A service never became ready.";
}

}  // namespace engine_support
