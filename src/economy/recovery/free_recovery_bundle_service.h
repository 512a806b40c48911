#pragma once

#include "contracts/economy/saved_records.h"
#include "contracts/economy/shop_events.h"
#include "contracts/services.h"
#include "contracts/session/level_events.h"
#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace player_data {
struct FreeRecoveryBundleSettings;
}

namespace economy {

// Consoles a player who keeps losing right after a purchase. The purchase opens an episode; enough losses before it
// expires earn a bundle, which waits, also across restarts, until its popup has been seen. Then the feature rests.
class FreeRecoveryBundleService final : public framework::IGameService,
                                        public virtual base::IDisposable,
                                        private framework::ServiceWithPersistedData<FreeRecoveryBundleData> {
 public:
  FreeRecoveryBundleService(framework::IEventBus& bus, const framework::IGameService& catalog,
                            player_data::FreeRecoveryBundleSettings& settings, const base::ITimeProvider& time,
                            framework::Persisted<FreeRecoveryBundleData> saved)
      : ServiceWithPersistedData(saved), bus(bus), catalog(catalog), settings(settings), time(time) {}

  bool IsGrantPending() const { return Data().grantPending; }
  void ApplyRewards(const std::vector<rules::InventoryItem>& rewards);

  void CheatSetLossStreakThresholdToOne();
  void CheatExpireEpisode();
  void CheatExpireCooldown();

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { subscriptions.Dispose(); }

 private:
  void FinalizeGrant();
  int64_t Now() const;
  bool IsEpisodeRunning() const;
  bool HasEpisodeExpired() const;
  bool IsResting() const;
  void ClearEpisode();
  void OnPurchase(const AddPurchasedProductsEvent& event);
  void OnRoundEnded(const session::GameEndEvent& event);
  void OnHome();
  void OfferPendingGrant();

  framework::IEventBus& bus;
  const framework::IGameService& catalog;
  player_data::FreeRecoveryBundleSettings& settings;
  const base::ITimeProvider& time;
  bool isInitialized = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace economy
