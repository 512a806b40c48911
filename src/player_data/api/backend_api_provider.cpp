/*
 * Builds the clients for the game server once the YSTRA service is there, and looks them up by
 * interface type. Get throws before Initialize has added them, and afterwards for an interface
 * that was not added.
 */
#include "player_data/api/backend_api_provider.h"

#include "base/errors.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/api/player_apis.h"
#include "sdk/host/ystra_service.h"

namespace player_data {

base::Object& BackendAPIProvider::Get(std::type_index api) {
  if (!IsInitialized()) throw base::InvalidOperationError("YSTRA Service not ready");
  const auto found = apis.find(api);
  if (found == apis.end()) throw base::KeyNotFoundError("There is no client for " + base::FullNameOf(api));
  return *found->second;
}

// The key is the interface, since callers ask by it. emplace keeps the first client if a key comes
// twice.
template <class Key, class Api>
void BackendAPIProvider::Add(const sdk::IYstraService& ystra) {
  apis.emplace(typeid(Key), std::make_shared<Api>(ystra.Sdk().JsonRpc(), ystra.ServerUrl()));
}

base::Routine BackendAPIProvider::Initialize() {
  co_yield engine_support::WaitForService<sdk::IYstraService>();
  const auto& ystra = Services::GetService<sdk::IYstraService>();
  // No co_yield may come between these calls: IsInitialized turns true with the first client, and
  // a waiting caller could then miss the others.
  Add<IOstrelAllPlayerDataApi, OstrelAllPlayerDataApi>(ystra);
  Add<IOstrelAppHardCurrencyBreakdownApi, OstrelAppHardCurrencyBreakdownApi>(ystra);
  Add<IOstrelPlayerProfileApi, OstrelPlayerProfileApi>(ystra);
}

}  // namespace player_data
