#pragma once

#include "engine/testing/engine_fixture.h"
#include "sdk/control.h"
#include "sdk/run_configuration.h"
#include "sdk/ystra.h"

namespace sdk {

// The recorded calls whose names end like this: ".instantiate", "json_rpc.invoke".
std::vector<RecordedCall> CallsTo(std::string_view ending);

// A world with the real bridge and library in it, on the game's clock. The library keeps its data in the test's data
// folder and records every call.
class SdkTest : public engine::EngineTest {
 public:
  SdkTest();
  ~SdkTest() override;

  // Builds the facade from `settings` and creates its modules. A second call is a restart on the same data.
  Ystra& StartSdk();
  void StopSdk();

  // Starts the SDK if need be, and connects the identity module.
  void SignIn();

  // Gives the library so many frames.
  void Pump(int frames = 1);

  // A fresh configuration, with every optional module off.
  engine::Ref<YstraRunConfiguration> settings = engine::New<YstraRunConfiguration>();
  std::unique_ptr<Ystra> ystra;
};

}  // namespace sdk
