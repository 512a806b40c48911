#pragma once

#include "base/clock.h"
#include "contracts/economy/product.h"
#include "contracts/services.h"
#include "contracts/settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"

namespace offers {

struct ConversionOfferSettings : virtual base::Object {
  static void Describe(base::Describing<ConversionOfferSettings>& type);

  int32_t activateConversionOfferAtLevel = 0;
  int64_t conversionOfferCoolDownAfterPurchaseSeconds = 0;
  int64_t conversionOfferCoolDownWithoutPurchaseSeconds = 0;
  // How long it stands once it is made.
  int64_t conversionOfferShowOfferSeconds = 0;
  // The least time between two openings of its popup that the player didn't ask for.
  int64_t conversionOfferAutoOpenSeconds = 0;
};

// In local time.
struct ConversionOfferUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<ConversionOfferUserData>& type);

  base::DateTime lastPurchasedConversionOffer{};
  base::DateTime lastOfferedConversionOffer{};
  base::DateTime lastAutoShownConversionOffer{};
};

// The offer for a first purchase. It stands for a while, rests, and stands again as soon as somebody asks.
class ConversionOfferService final : public framework::StartingService,
                                     private framework::ServiceWithPersistedData<ConversionOfferUserData> {
 public:
  ConversionOfferService(framework::Persisted<ConversionOfferUserData> data, const ConversionOfferSettings& settings,
                         const base::ITimeProvider& time)
      : ServiceWithPersistedData(data), settings(settings), time(time) {}

  // Null if the catalog has none.
  static const economy::Product* Pack();

  // Both begin a new window if the rest is over.
  bool ShouldOffer();
  bool CanAutoOpenOffer();
  // Negative after the window.
  base::TimeSpan GetRemainingTime() const;

  void SetAutoShow();
  void SetPurchased();

 private:
  base::Routine Start() override;
  bool IsUnlocked() const;
  // With no moment ahead of now.
  const ConversionOfferUserData& Memory() const;

  const ConversionOfferSettings& settings;
  const base::ITimeProvider& time;
  base::Subscription deliveries;
};

}  // namespace offers

SETTINGS_GETTER(ConversionOfferSettings, offers::ConversionOfferSettings)
SERVICE_GETTER(ConversionOfferService, offers::ConversionOfferService)
