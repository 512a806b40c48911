#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/clock.h"
#include "base/signal.h"
#include "contracts/economy/catalog_group_id.h"
#include "features/offers/rotating/offer_data.h"
#include "features/offers/rotating/offer_settings.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"

namespace offers {

// One family of offers. The server switches each on and off and gives it its end, at the start and again every few
// minutes at home. The service says which can be bought, and remembers what was seen and bought.
class BaseOfferService : public framework::StartingService, public framework::ITickable {
 public:
  // The server's settings or the shop's products have come anew.
  base::Signal<> OffersChanged;

  // In the order of the settings.
  std::vector<OfferData> GetActiveOffers() const;
  std::vector<OfferData> GetOffersToRemind() const;
  std::optional<OfferData> FindActiveOffer(int32_t offerId) const;
  // Whether it may be shown and bought now.
  bool IsValidOffer(const OfferData& offer) const;

  // Null if the catalog lacks it.
  const economy::Product* GetProduct(const OfferData& offer) const;
  base::TimeSpan GetRemainingTime(const OfferData& offer) const { return offer.GetRemainingTime(time.UtcNow()); }
  bool IsInExclamationCooldown(const OfferData& offer) const;
  // Both throw where the settings' list is too short.
  std::string GetButtonTempletPath(const OfferData& offer) const;
  virtual std::string GetPopupTempletPath(const OfferData& offer) const;

  virtual void Purchase(const OfferData& offer);
  void SetOfferViewed(const OfferData& offer);
  void SetAutoShow(const OfferData& offer);

  void Tick() override;

 protected:
  static constexpr auto productGroup = economy::CatalogGroupId::PQXGenericOfferGroup;

  BaseOfferService(const IGenericOfferFeatureSettings& featureSettings,
                   std::vector<const IGenericOfferSettings*> offerSettings);

  base::Routine Start() override;

  // Null for an offer that the record has no room for.
  virtual OfferDataPersisted* SlotOf(const OfferData& offer) const = 0;
  virtual void Save() const = 0;
  // What keeps its products from being sold.
  virtual std::optional<std::string> ProblemWithProducts(const OfferData& offer) const;
  static std::optional<std::string> ProblemWithProductId(const OfferData& offer);
  static std::string LogNameOf(const OfferData& offer);
  virtual bool Sells(const OfferData& offer, const std::string& productId) const;
  // Part of the purchase's mark: once for each transaction, also for a restored one.
  virtual void OnDelivered(const OfferData& offer, const std::string& productId);
  // Logs what is amiss in the settings.
  virtual void CheckSettings() const;

  std::vector<OfferData> Offers() const;
  void BeginPurchase(const OfferData& offer, const std::string& productId);
  void SetOfferPurchased(const OfferData& offer);

 private:
  OfferDataPersisted* MemoryOf(const OfferData& offer) const;
  std::optional<std::string> ProblemWith(const OfferData& offer) const;
  void Stamp(const OfferData& offer, base::DateTime OfferDataPersisted::* moment);
  void OnAddPurchasedProducts(const std::string& productId);
  void OnConfigOverrideComplete();

  const IGenericOfferFeatureSettings& featureSettings;
  std::vector<const IGenericOfferSettings*> offerSettings;
  const base::ITimeProvider& time;
  base::DateTime lastUpdatedConfigTime;
  // Two offers may sell one product, and the settings may change while the store asks.
  std::optional<OfferData> offerAtTheStore;
  framework::CompositeDisposable subscriptions;
  std::vector<base::Subscription> fetches;
};

}  // namespace offers
