#pragma once

#include <memory>
#include <string>
#include <vector>

#include "contracts/services.h"
#include "features/offers/catalog/offer_model.h"
#include "framework/context/starting_service.h"

namespace offers::catalog {

// Runs the offers of the OfferCatalog, and those that are registered while the game runs: a controller for each id.
// Whatever changes in their records is saved within a frame, or together with the purchase that changed it.
class OfferService final : public framework::StartingService,
                           public framework::ITickable,
                           public virtual base::IDisposable {
 public:
  explicit OfferService(framework::Persisted<OfferData> data) : data(data) {}

  // False without a config, for an id that is taken, and if the offer fails to start. Before the service is
  // initialized the offer only waits.
  bool Register(OfferDefinition offer);
  void Unregister(const std::string& id);
  // Forgets all runs, and begins again with the catalog.
  void Reset();

  // Both are null when there is none.
  std::shared_ptr<OfferController> TryGetController(const std::string& id) const;
  std::shared_ptr<OfferModel> TryGetOffer(const std::string& id) const;
  std::vector<std::shared_ptr<OfferModel>> RunningOffers() const;

  void Tick() override;
  void Dispose() override;

 private:
  base::Routine Start() override;
  bool EnqueueOffer(OfferDefinition offer);
  bool RegisterOffer(OfferDefinition offer);
  void RegisterTheCatalog();
  void UnregisterAll();

  framework::Persisted<OfferData> data;
  std::vector<std::shared_ptr<OfferController>> controllers;
  std::vector<OfferDefinition> queue;
  bool hasRecords = false;
  base::Subscription saves;
  base::CancelSource life;
};

}  // namespace offers::catalog

SERVICE_GETTER(Offers, offers::catalog::OfferService)
