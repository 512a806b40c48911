/*
 * Copies an offer's settings into a self-contained OfferData, answers its questions about time,
 * and keeps the remembered records in shape. The time checks get the moment and the record from
 * the caller and read no clock. The methods that change a record change it only in memory, so
 * whoever calls them has to save it.
 */
#include "features/offers/rotating/offer_data.h"

#include <algorithm>

#include "features/offers/periods.h"
#include "features/offers/rotating/offer_settings.h"
#include "framework/calendar/wait.h"

namespace offers {
namespace {

using base::DateTime;
using base::unixEpoch;

constexpr size_t plusSlotCount = 2;

bool IsBlank(const Offer1PlusXSlot& slot) {
  return base::Equal(slot, Offer1PlusXSlot());
}

// Absent fields take the slot's own defaults, so a root without data equals a new slot and IsBlank
// recognises it.
Offer1PlusXSlot LegacyRootOf(const Offer1PlusXData& data) {
  Offer1PlusXSlot root;
  root.ProductId = data.ProductId.value_or("");
  if (data.FreeItems) root.FreeItems = *data.FreeItems;
  root.lastPurchasedOfferId = data.lastPurchasedOfferId;
  root.lastPurchasedOffer = data.lastPurchasedOffer.value_or(unixEpoch);
  root.lastAutoShownOffer = data.lastAutoShownOffer.value_or(unixEpoch);
  root.lastAutoHighlightOffer = data.lastAutoHighlightOffer.value_or(unixEpoch);
  return root;
}

}  // namespace

DESCRIBE(OfferDataPersisted) {
  type.FIELD(lastPurchasedOfferId).FIELD(lastPurchasedOffer).FIELD(lastAutoShownOffer).FIELD(lastAutoHighlightOffer);
}

bool OfferDataPersisted::BringBack(DateTime now) {
  bool isChanged = false;
  for (DateTime* moment : {&lastPurchasedOffer, &lastAutoShownOffer, &lastAutoHighlightOffer}) {
    // No short circuit here: all three moments are treated even after the first has changed.
    isChanged |= framework::BringBack(*moment, now);
  }
  return isChanged;
}

DESCRIBE(GenericOffersData) {
  type.FIELD(offersData);
}

OfferDataPersisted* GenericOffersData::Slot(int32_t index) {
  return index >= 0 && index < std::ssize(offersData) ? &offersData[index] : nullptr;
}

DESCRIBE(Offer1PlusXSlot) {
  type.From<OfferDataPersisted>().FIELD(ProductId).FIELD(FreeItems);
}

DESCRIBE(Offer1PlusXData) {
  type.FIELD(ProductId).FIELD(FreeItems).FIELD(lastPurchasedOfferId).FIELD(lastPurchasedOffer);
  type.FIELD(lastAutoShownOffer).FIELD(lastAutoHighlightOffer).FIELD(offersData);
}

Offer1PlusXSlot* Offer1PlusXData::Slot(int32_t index) {
  return index >= 0 && index < std::ssize(offersData) && offersData[index] ? &*offersData[index] : nullptr;
}

// The slots are moved out and the root is read before the record is reset, as the reset wipes
// both. The root fills slot 0 only while that is blank. After one run the root is blank and both
// slots are filled, so a second run answers false.
bool Offer1PlusXData::MigrateLegacyRootIntoSlot0() {
  bool wereSlotsMended = offersData.size() != plusSlotCount;
  auto slots = std::move(offersData);
  slots.resize(plusSlotCount);
  for (std::optional<Offer1PlusXSlot>& slot : slots) {
    if (slot) continue;
    slot = Offer1PlusXSlot();
    wereSlotsMended = true;
  }
  const Offer1PlusXSlot root = LegacyRootOf(*this);
  if (IsBlank(*slots.front())) slots.front() = root;
  *this = Offer1PlusXData();
  offersData = std::move(slots);
  return wereSlotsMended || !IsBlank(root);
}

DESCRIBE(OfferBazaarData) {
  type.From<OfferDataPersisted>().FIELD(currentOfferId).FIELD(offerIds);
}

bool OfferBazaarData::IsProductIndexPurchased(int32_t activityId, int32_t index) const {
  return activityId == currentOfferId && std::ranges::count(offerIds, index) > 0;
}

// With activity 7 and indices 0 and 2 recorded, adding index 1 for activity 8 drops both and
// leaves 8 with 1 alone. Adding index 2 for 7 again changes nothing.
void OfferBazaarData::AddPurchasedProductIndex(int32_t activityId, int32_t index) {
  if (IsProductIndexPurchased(activityId, index)) return;
  if (activityId != currentOfferId) ClearPurchasedOfferIds();
  currentOfferId = activityId;
  offerIds.push_back(index);
}

void OfferBazaarData::ClearPurchasedOfferIds() {
  currentOfferId = 0;
  offerIds.clear();
}

DESCRIBE(OfferBuyThemAllData) {
  type.From<OfferDataPersisted>();
}

DESCRIBE(OfferSMLData) {
  type.From<OfferDataPersisted>();
}

OfferData::OfferData(const IGenericOfferSettings& settings)
    : OfferEnabled(settings.offerEnabled),
      AvailableFromLevel(settings.availableFromLevel),
      OfferId(settings.OfferId()),
      ActivityId(settings.activityId),
      UnixEndTimeSeconds(settings.endTimestamp),
      ProductId(settings.productId),
      ReminderCooldown(settings.reminderCooldown),
      ExclamationCooldown(settings.exclamationCooldown),
      AfterPurchaseCooldown(settings.afterPurchaseCooldown),
      InfoButtonEnabled(settings.infoButtonEnabled) {}

base::TimeSpan OfferData::GetRemainingTime(DateTime now) const {
  // The largest second that still fits a DateTime. An end outside 0 to this bound becomes the
  // epoch, so -1 gives a negative remainder, as for an offer long over.
  constexpr int64_t lastSecond = (DateTime::Max().ticks - unixEpoch.ticks) / base::ticksPerSecond;
  const bool isADate = UnixEndTimeSeconds >= 0 && UnixEndTimeSeconds <= lastSecond;
  return (isADate ? DateTime::FromUnixSeconds(UnixEndTimeSeconds) : unixEpoch) - now;
}

// Bound to the occurrence: a purchase under ActivityId 5 doesn't hold back ActivityId 6, however
// recent it is.
bool OfferData::IsInPurchaseCooldown(DateTime now, const OfferDataPersisted& memory) const {
  return memory.lastPurchasedOfferId == ActivityId &&
         IsShorterThan(now - memory.lastPurchasedOffer, AfterPurchaseCooldown);
}

// Unlike the purchase cooldown this ignores the ActivityId, so a wait runs on into the next
// occurrence.
bool OfferData::IsInExclamationCooldown(DateTime now, const OfferDataPersisted& memory) const {
  return IsShorterThan(now - memory.lastAutoHighlightOffer, ExclamationCooldown);
}

bool OfferData::IsInReminderCooldown(DateTime now, const OfferDataPersisted& memory) const {
  return IsShorterThan(now - memory.lastAutoShownOffer, ReminderCooldown);
}

}  // namespace offers
