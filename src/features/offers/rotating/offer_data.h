#pragma once
// One offer as the settings describe it now, and what the device remembers of each.

#include <string>
#include <vector>

#include "base/time.h"
#include "contracts/economy/product.h"
#include "framework/persistence/data_persister.h"

namespace offers {

struct IGenericOfferSettings;

// The memory of one offer.
struct OfferDataPersisted : framework::IClientOnlyData {
  static void Describe(base::Describing<OfferDataPersisted>& type);

  // Null for an index that the record doesn't have.
  OfferDataPersisted* Slot(int32_t index) { return index == 0 ? this : nullptr; }
  // See framework/calendar/wait.h.
  bool BringBack(base::DateTime now);

  // Despite its name, the ActivityId under which it was bought.
  int32_t lastPurchasedOfferId = 0;
  base::DateTime lastPurchasedOffer = base::unixEpoch;
  base::DateTime lastAutoShownOffer = base::unixEpoch;
  // When its popup was last opened.
  base::DateTime lastAutoHighlightOffer = base::unixEpoch;
};

struct GenericOffersData : framework::IClientOnlyData {
  static void Describe(base::Describing<GenericOffersData>& type);

  OfferDataPersisted* Slot(int32_t index);

  std::vector<OfferDataPersisted> offersData = std::vector<OfferDataPersisted>(3);
};

struct Offer1PlusXSlot : OfferDataPersisted {
  static void Describe(base::Describing<Offer1PlusXSlot>& type);

  // From the start of a purchase until its free items have been shown.
  std::string ProductId;
  std::vector<economy::CatalogItem> FreeItems;
};

// While there was only one such offer, its memory stood at the root.
struct Offer1PlusXData : framework::IClientOnlyData {
  static void Describe(base::Describing<Offer1PlusXData>& type);

  Offer1PlusXSlot* Slot(int32_t index);
  // Also leaves exactly two slots. Answers whether the record has changed.
  bool MigrateLegacyRootIntoSlot0();

  std::optional<std::string> ProductId;
  std::optional<std::vector<economy::CatalogItem>> FreeItems;
  int32_t lastPurchasedOfferId = 0;
  std::optional<base::DateTime> lastPurchasedOffer;
  std::optional<base::DateTime> lastAutoShownOffer;
  std::optional<base::DateTime> lastAutoHighlightOffer;
  std::vector<std::optional<Offer1PlusXSlot>> offersData{Offer1PlusXSlot(), Offer1PlusXSlot()};
};

struct OfferBazaarData : OfferDataPersisted {
  static void Describe(base::Describing<OfferBazaarData>& type);

  bool IsProductIndexPurchased(int32_t activityId, int32_t index) const;
  void AddPurchasedProductIndex(int32_t activityId, int32_t index);
  void ClearPurchasedOfferIds();

  // An ActivityId, and the indices of the packs that were bought under it.
  int32_t currentOfferId = 0;
  std::vector<int32_t> offerIds;
};

struct OfferBuyThemAllData : OfferDataPersisted {
  static void Describe(base::Describing<OfferBuyThemAllData>& type);
};

struct OfferSMLData : OfferDataPersisted {
  static void Describe(base::Describing<OfferSMLData>& type);
};

// A copy, so a popup keeps the occurrence that it was opened for. All times are UTC.
struct OfferData {
  explicit OfferData(const IGenericOfferSettings& settings);

  // Negative after the end. An end that is no date is over.
  base::TimeSpan GetRemainingTime(base::DateTime now) const;
  bool IsInPurchaseCooldown(base::DateTime now, const OfferDataPersisted& memory) const;
  bool IsInExclamationCooldown(base::DateTime now, const OfferDataPersisted& memory) const;
  bool IsInReminderCooldown(base::DateTime now, const OfferDataPersisted& memory) const;

  bool OfferEnabled;
  int32_t AvailableFromLevel;
  // Within its family, from 1.
  int32_t OfferId;
  // Another one for each occurrence.
  int32_t ActivityId;
  int64_t UnixEndTimeSeconds;
  std::string ProductId;
  // In seconds.
  int64_t ReminderCooldown;
  int64_t ExclamationCooldown;
  int64_t AfterPurchaseCooldown;
  bool InfoButtonEnabled;
};

}  // namespace offers
