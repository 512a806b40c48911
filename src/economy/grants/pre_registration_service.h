/*
 * Declares a service whose whole progress, the flag for the check and the reminders still due,
 * lives in the persisted data, which private inheritance keeps from its users.
 */
#pragma once

#include "contracts/economy/saved_records.h"
#include "economy/grants/grant_services.h"
#include "economy/grants/unshown_gift.h"
#include "economy/prerequisites.h"
#include "economy/store/store_service.h"
#include "framework/persistence/persisted.h"

namespace economy {

// The gift for players who registered before the game came out. The store service tells whether it is due.
class PreRegistrationService final : public IPreRegistrationService,
                                     private framework::ServiceWithPersistedData<PreRegistrationUserData> {
 public:
  PreRegistrationService(framework::Persisted<PreRegistrationUserData> saved, Prerequisites needs,
                         const IStoreService& store)
      : ServiceWithPersistedData(saved), needs(std::move(needs)), store(store) {}

  void TryMarkHasCheckedPreRegistration(bool isPreRegistrationProduct) override;
  void TryTriggerRewardUnlockNotification(rules::ItemType type) override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  // Adds what it grants to the gift. CreateRewardUnlocks reads that list, so it has to come after
  // all products.
  static void Grant(const Product& product, UnshownGift& gift);
  void CreateRewardUnlocks(const UnshownGift& gift);

  Prerequisites needs;
  // Not owned, so it must outlive this service; Initialize waits until it is ready.
  const IStoreService& store;
  bool isInitialized = false;
};

}  // namespace economy
