/*
 * Connects the tests to the library's control interface and runs the facade by hand. The
 * constructor prepares the library, StartSdk builds and fills the facade, and Pump then processes
 * its task queue.
 */
#include "sdk/testing/sdk_fixture.h"

#include "base/clock.h"
#include "sdk/bridge/native_library.h"
#include "sdk/modules/identity.h"
#include "sdk/modules/lifecycle.h"

namespace sdk {

std::vector<RecordedCall> CallsTo(std::string_view ending) {
  std::vector<RecordedCall> calls = Control().Calls();
  std::erase_if(calls, [&](const RecordedCall& call) { return !call.name.ends_with(ending); });
  return calls;
}

SdkTest::SdkTest() {
  Control().Reset();
  Control().SetClock([] { return base::Clock::UtcNow().ToUnixMilliseconds(); });
  Control().StartRecording();
}

SdkTest::~SdkTest() {
  // The facade goes first, so that its modules are freed before the library is reset.
  StopSdk();
  Control().Reset();
}

Ystra& SdkTest::StartSdk() {
  StopSdk();
  ystra = std::make_unique<Ystra>(settings);
  const base::Routine start = ystra->InstantiateModules([](const std::string& error) { ADD_FAILURE() << error; });
  while (start.MoveNext()) {
  }
  return *ystra;
}

void SdkTest::StopSdk() {
  // Checked before the facade is destroyed, while the modules still exist.
  EXPECT_EQ(Control().LentCount(), 0u) << "The game has not handed back all results of the library.";
  ystra.reset();
}

void SdkTest::SignIn() {
  if (!ystra) StartSdk();
  ystra->Identity()->AutomaticConnect();
  Pump(2);
}

void SdkTest::Pump(int frames) {
  // StartSdk or SignIn must have run before this.
  for (int frame = 0; frame < frames; ++frame) ystra->TaskQueue()->ProcessTasks();
}

}  // namespace sdk
