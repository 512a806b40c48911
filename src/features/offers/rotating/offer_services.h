#pragma once
// The five families.

#include "features/offers/rotating/base_offer_service.h"
#include "framework/persistence/persisted.h"

namespace offers {

// Gives a family its saved record.
template <class Record, class Base = BaseOfferService>
class WithRecord : public Base {
 protected:
  template <class... Arguments>
  explicit WithRecord(framework::Persisted<Record> record, Arguments&&... arguments)
      : Base(std::forward<Arguments>(arguments)...), record(record) {}

  Record& Data() const { return record.Value(); }
  OfferDataPersisted* SlotOf(const OfferData& offer) const final { return Data().Slot(offer.OfferId - 1); }
  void Save() const final { record.Save(); }

 private:
  framework::Persisted<Record> record;
};

// Three offers of one product each.
class GenericOfferService final : public WithRecord<GenericOffersData> {
 public:
  explicit GenericOfferService(framework::Persisted<GenericOffersData> record);
};

// Two offers of one product, with free items on top. Those are granted with the purchase, and shown after it.
class Offer1PlusXService final : public WithRecord<Offer1PlusXData> {
 public:
  explicit Offer1PlusXService(framework::Persisted<Offer1PlusXData> record);

  std::vector<economy::CatalogItem> GetFreeItems(const OfferData& offer) const;
  // The offer whose purchase of that product has begun, and whose free items have not been shown.
  std::optional<OfferData> FindOfferByPersistedProductId(const std::string& productId) const;
  // For whoever shows them. The next call answers none.
  std::vector<economy::CatalogItem> TakePersistedFreeItems(const OfferData& offer);

  std::string GetPopupTempletPath(const OfferData& offer) const override;
  void Purchase(const OfferData& offer) override;

 private:
  base::Routine Start() override;
  bool Sells(const OfferData& offer, const std::string& productId) const override;
  void OnDelivered(const OfferData& offer, const std::string& productId) override;
  void CheckSettings() const override;
  void Promise(const OfferData& offer);
  bool HasPromised(const OfferData& offer, const std::string& productId) const;
};

// One offer of several packs. Buying any of them ends it.
class MultiOfferService : public BaseOfferService {
 public:
  // Those that the catalog has, in the order of the settings.
  std::vector<economy::Product> GetProductFromPacks() const;
  virtual bool IsProductIndexPurchased(const OfferData& /*offer*/, int32_t /*index*/) const { return false; }

  using BaseOfferService::Purchase;
  void Purchase(const economy::Product& pack, const OfferData& offer) { BeginPurchase(offer, pack.Id); }

 protected:
  MultiOfferService(const IGenericOfferFeatureSettings& featureSettings, const IMultiOfferSettings& settings)
      : BaseOfferService(featureSettings, {&settings}), settings(settings) {}

  std::optional<std::string> ProblemWithProducts(const OfferData& offer) const override;

 private:
  bool Sells(const OfferData& offer, const std::string& productId) const override;

  const IMultiOfferSettings& settings;
};

// Each pack is sold once, and only the last one ends the offer.
class OfferBazaarService final : public WithRecord<OfferBazaarData, MultiOfferService> {
 public:
  explicit OfferBazaarService(framework::Persisted<OfferBazaarData> record);

  bool IsProductIndexPurchased(const OfferData& offer, int32_t index) const override;

 private:
  void OnDelivered(const OfferData& offer, const std::string& productId) override;
};

// Its own product is all the packs together.
class OfferBuyThemAllService final : public WithRecord<OfferBuyThemAllData, MultiOfferService> {
 public:
  explicit OfferBuyThemAllService(framework::Persisted<OfferBuyThemAllData> record);

 private:
  std::optional<std::string> ProblemWithProducts(const OfferData& offer) const override;
};

// Small, medium or large.
class OfferSMLService final : public WithRecord<OfferSMLData, MultiOfferService> {
 public:
  explicit OfferSMLService(framework::Persisted<OfferSMLData> record);
};

}  // namespace offers
