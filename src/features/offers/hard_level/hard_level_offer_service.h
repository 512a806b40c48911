#pragma once

#include <string>
#include <vector>

#include "contracts/economy/product.h"
#include "contracts/services.h"
#include "contracts/settings.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace content {
class IOstrelAddressableService;
}

namespace offers {

// All in levels. The catalog's product overwrites the three numbers.
struct HardLevelOfferSettings : virtual base::Object {
  static void Describe(base::Describing<HardLevelOfferSettings>& type);

  bool masterKillSwitch = true;
  int32_t hardLevelOfferAvailableFrom = 1;
  int32_t hardLevelOfferCooldownIfPurchased = 5;
  int32_t hardLevelOfferCooldownIfNotPurchased = 15;
};

struct HardLevelOfferData : framework::IClientOnlyData {
  static void Describe(base::Describing<HardLevelOfferData>& type);

  // Like "Main.57".
  std::vector<std::string> hardLevelOrdinalsOffered;
  int32_t hardLevelOfferPurchasedAtOrdinal = 0;
  int32_t hardLevelDidNotPurchaseAtOrdinal = 0;
};

// A pack before a hard level: once for a level, and with a rest of some levels after a purchase or a refusal.
class HardLevelOfferService final : public framework::StartingService,
                                    private framework::ServiceWithPersistedData<HardLevelOfferData> {
 public:
  HardLevelOfferService(framework::Persisted<HardLevelOfferData> data, const HardLevelOfferSettings& settings,
                        content::IOstrelAddressableService& downloads);

  bool ShouldOffer() const;
  // Null if the catalog has none.
  static const economy::Product* CurrentOffer();
  // Does nothing while the store is still busy with it.
  static void Purchase();
  void MarkAsOfferMade();
  void MarkAsDidNotPurchase();
  void Reset() { DeletePersistedData(); }

 private:
  base::Routine Start() override;
  bool IsInCooldown(int32_t level) const;
  void OnDelivered(const std::string& productId);

  const HardLevelOfferSettings& settings;
  bool isDependencyDownloaded = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace offers

SETTINGS_GETTER(HardLevelOfferSettings, offers::HardLevelOfferSettings)
SERVICE_GETTER(HardLevelOffer, offers::HardLevelOfferService)
