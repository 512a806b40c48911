#pragma once

#include "contracts/services.h"
#include "economy/prerequisites.h"
#include "framework/async/async.h"
#include "framework/persistence/persisted.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/player_apis.h"

namespace economy {

// How many of the player's coins were paid for, as the game server tells it.
struct CurrencyBalanceUserData : player_data::OstrelAppHardCurrencyBalanceDto, framework::IClientOnlyData {
  static void Describe(base::Describing<CurrencyBalanceUserData>& type);
};

class ICurrencyBalanceService : public virtual framework::IGameService {
 public:
  // Asks the server. After a cancellation the answer is still saved, but the operation never ends.
  virtual framework::IAsync<CurrencyBalanceUserData> GetBalance(base::CancelToken token = {}) = 0;
  virtual CurrencyBalanceUserData GetBalancePersistedData() const = 0;
};

class CurrencyBalanceService final : public ICurrencyBalanceService {
 public:
  CurrencyBalanceService(player_data::IBackendAPIProvider& apis, framework::Persisted<CurrencyBalanceUserData> saved)
      : apis(apis), saved(saved) {}

  framework::IAsync<CurrencyBalanceUserData> GetBalance(base::CancelToken token = {}) override;
  CurrencyBalanceUserData GetBalancePersistedData() const override { return saved.Value(); }

  bool IsInitialized() const override { return apis.IsInitialized(); }
  base::Routine Initialize() override { return Ready(apis); }

 private:
  player_data::IBackendAPIProvider& apis;
  framework::Persisted<CurrencyBalanceUserData> saved;
  // An answer may come after the saves have gone.
  std::shared_ptr<bool> life = std::make_shared<bool>();
};

}  // namespace economy

SERVICE_GETTER(CurrencyBalance, economy::ICurrencyBalanceService)
