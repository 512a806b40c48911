#pragma once

#include "base/clock.h"
#include "engine/testing/engine_fixture.h"
#include "framework/context/global_context.h"
#include "framework/testing/test_context.h"

namespace engine_support {

// The global context of a program with the engine, for as long as it lives: a log writer on the engine's console, a
// time provider that moves with the frames, the proxy, the routine runner, the resource provider, the shipped settings,
// the scope holder and the service collection. It needs a world around it.
class EngineContext : public framework::GameContext {
 public:
  EngineContext();
  ~EngineContext() override;

  // Starts the services that are registered by now, and ticks them from when all are ready.
  void Start();

  framework::TestSaves saves;

 private:
  base::Subscription time;
  base::Subscription frames;
  base::Subscription lateFrames;
};

// A fresh world with such a context. The clock starts on Wednesday 2025-06-04 at noon, and the zone is UTC.
// The test fails on every error that is logged and not taken.
class GameTest : public engine::EngineTest {
 public:
  ~GameTest() override { Close(); }

  // Starts the services and runs frames until all are ready.
  void InitializeServices();

  base::ScopedClock clock{base::DateTime::Utc(2025, 6, 4, 12)};
  EngineContext context;
};

}  // namespace engine_support
