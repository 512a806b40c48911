/*
 * Turns offer definitions into controllers, one for each config id. Definitions that come before
 * the player's records are ready wait in a queue; Start cleans up the records, registers the
 * catalog and then the queue, and from there on Register builds a controller at once. Unregister
 * undoes either state. Tick corrects the records and saves them when they have changed, both by
 * itself and as part of other saves.
 */
#include "features/offers/catalog/offer_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "content/ostrel_addressable_service.h"
#include "engine_support/coroutines/waits.h"
#include "features/offers/catalog/offer_controller.h"
#include "features/offers/periods.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"

namespace offers::catalog {

using framework::Log;

base::Routine OfferService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<content::IOstrelAddressableService>();
  data.Value().Cleanup(UnixNow());
  // Has to be set before the catalog is registered, or Register would put the catalog into the
  // queue as well.
  hasRecords = true;
  saves = framework::JoinEverySave([this] { Tick(); });
  Log::Info(fmt::format("[Offers] Initialized with {} in the catalog and {} in the queue!",
                        Settings::Get<OfferCatalog>().offers.size(), queue.size()));
  RegisterTheCatalog();
  // The catalog went first, so a queued offer with the same id is refused as already registered.
  // The exchange empties the member before the loop, so a Register call made meanwhile can't
  // change the list being walked.
  for (const OfferDefinition& offer : std::exchange(queue, {})) Register(offer);
}

// True for a queued offer means only that it waits. If it fails later in Start, the log alone
// tells.
bool OfferService::Register(OfferDefinition offer) {
  if (!offer.config) return false;
  return hasRecords ? RegisterOffer(std::move(offer)) : EnqueueOffer(std::move(offer));
}

bool OfferService::EnqueueOffer(OfferDefinition offer) {
  const std::string id = offer.config->id;
  if (std::ranges::any_of(queue, [&id](const OfferDefinition& waiting) { return waiting.config->id == id; })) {
    Log::Warning("[Offers] " + id + " is already queued!");
    return false;
  }
  Log::Info("[Offers] " + id + " is queued to be registered!");
  queue.push_back(std::move(offer));
  return true;
}

bool OfferService::RegisterOffer(OfferDefinition offer) {
  const OfferConfig& config = *offer.config;
  if (TryGetController(config.id)) {
    Log::Warning("[Offers] " + config.id + " is already registered!");
    return false;
  }
  try {
    if (!config.settings || !config.schedule) throw base::InvalidOperationError("It needs settings and a schedule.");
    Log::Info("[Offers] " + config.id + " is registered!");
    const std::shared_ptr<OfferController> controller = config.settings->CreateController(offer);
    // Added before Initialize, so that after an exception there Unregister can find the controller
    // and destroy it.
    controllers.push_back(controller);
    controller->Initialize(life.Token());
    return true;
  } catch (...) {
    Log::Error(fmt::format("[Offers] {} register exception: {}", config.id, base::MessageOf(std::current_exception())));
    Unregister(config.id);
    return false;
  }
}

void OfferService::Unregister(const std::string& id) {
  std::erase_if(queue, [&id](const OfferDefinition& waiting) { return waiting.config->id == id; });
  const std::shared_ptr<OfferController> controller = TryGetController(id);
  // Out of the list before Destroy, so a lookup made during Destroy no longer finds it. The local
  // pointer keeps it alive until the end. For an unknown id the pointer is null and nothing is
  // erased.
  std::erase(controllers, controller);
  try {
    if (controller) controller->Destroy();
    Log::Info("[Offers] " + id + " is un-registered!");
  } catch (...) {
    Log::Error(fmt::format("[Offers] {} un-register exception: {}", id, base::MessageOf(std::current_exception())));
  }
}

void OfferService::UnregisterAll() {
  queue.clear();
  // Walks a copy, because Unregister erases from controllers. The copy also keeps each controller
  // alive, and with it the id that is passed by reference.
  for (const auto& controller : std::vector(controllers)) Unregister(controller->Config().id);
}

void OfferService::Reset() {
  UnregisterAll();
  data.Delete();
  RegisterTheCatalog();
}

void OfferService::RegisterTheCatalog() {
  for (const auto& config : Settings::Get<OfferCatalog>().offers) Register({config});
}

std::shared_ptr<OfferController> OfferService::TryGetController(const std::string& id) const {
  const auto found = std::ranges::find(controllers, id, [](const auto& controller) { return controller->Config().id; });
  return found == controllers.end() ? nullptr : *found;
}

std::shared_ptr<OfferModel> OfferService::TryGetOffer(const std::string& id) const {
  const std::shared_ptr<OfferController> controller = TryGetController(id);
  return controller ? controller->Model() : nullptr;
}

std::vector<std::shared_ptr<OfferModel>> OfferService::RunningOffers() const {
  std::vector<std::shared_ptr<OfferModel>> running;
  for (const auto& controller : controllers) {
    // A controller without a model is left out, so callers get no null pointers.
    if (controller->Model()) running.push_back(controller->Model());
  }
  return running;
}

void OfferService::Tick() {
  if (!hasRecords) return;
  // Comes before the Dirty test, so that a record corrected here can be saved in the same call.
  for (const auto& record : data.Value().Records()) record->BringBack(UnixNow());
  if (!data.Value().Dirty()) return;
  data.Value().Reset();
  data.Save();
}

void OfferService::Dispose() {
  // The subscription goes first, so that no later save calls Tick during the teardown. The token
  // that the controllers got in Initialize is cancelled before they are destroyed.
  saves.Dispose();
  life.Cancel();
  UnregisterAll();
}

}  // namespace offers::catalog
