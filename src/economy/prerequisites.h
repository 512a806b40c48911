#pragma once

#include <functional>
#include <string>

#include "base/errors.h"
#include "base/routine.h"
#include "contracts/services.h"
#include "framework/async/coroutine_runner.h"
#include "framework/context/game_service.h"

namespace sdk {
class Ystra;
}

namespace economy {

// What the economy's services wait for, and where they find the SDK.
struct Prerequisites {
  base::Routine SdkReady() const {
    return base::Until([sdk = sdk] { return sdk() != nullptr; });
  }

  // Null until the SDK is ready.
  std::function<sdk::Ystra*()> sdk{};
  // The run configuration's YstraFolder.
  std::function<std::string()> sdkFolder{};
  std::function<bool()> isLoggedIn{};
  // Remote settings and A/B tests have been applied.
  std::function<bool()> areSettingsReady{};
  // On the home screen, with no popup and no tutorial.
  std::function<bool()> isIdleAtHome{};
};

// For a service's own Initialize: co_yield Ready(catalog);
inline base::Routine Ready(const framework::IGameService& service) {
  return base::Until([&service] { return service.IsInitialized(); });
}

// The routine stops when the answer goes, so a service that keeps it is never outlived by its work.
inline base::Subscription RunInBackground(base::Routine routine) {
  return Services::CoroutineRunner().StartCoroutine(std::move(routine));
}

// A module of the SDK that the economy cannot do without.
template <class Module>
Module& Required(Module* module, const std::string& name) {
  if (!module) throw base::InvalidOperationError("The run configuration has switched off the SDK module " + name + ".");
  return *module;
}

}  // namespace economy
