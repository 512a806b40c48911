#pragma once

#include <memory>
#include <string_view>

#include "features/offers/catalog/offer_model.h"
#include "framework/events/event_bus.h"

namespace offers::catalog {

struct OfferPriorities {
  static constexpr std::string_view OfferEnqueueTrigger = "OfferEnqueueTrigger";
  static constexpr std::string_view OfferEnqueueDisplay = "OfferEnqueueDisplay";
  static constexpr std::string_view OfferRuntimeTrigger = "OfferRuntimeTrigger";
  static constexpr std::string_view OfferRuntimeDisplay = "OfferRuntimeDisplay";
};

// Decides when one offer begins a run and when it shows itself, and sees each run through to its end.
class OfferController : public std::enable_shared_from_this<OfferController> {
 public:
  explicit OfferController(OfferDefinition offer);
  virtual ~OfferController() = default;

  const OfferConfig& Config() const { return *offer.config; }
  // Null between two runs.
  const std::shared_ptr<OfferModel>& Model() const { return model; }

  virtual bool CanTrigger() const { return !model && !isDestroyed; }
  virtual bool CanDisplay() const { return model != nullptr; }
  // Begins a run, or takes up that of the record. While one runs it only answers that.
  std::shared_ptr<OfferModel> Trigger(std::shared_ptr<OfferRecord> record = nullptr);

  // Through the action queue. Each asks again when its turn has come.
  void EnqueueTrigger();
  void EnqueueDisplay();
  // The same in any scene, and beside a flow that is running.
  void ExecuteTrigger();
  void ExecuteDisplay();

  // For the service. The first takes up an unfinished run.
  void Initialize(base::CancelToken gameEnds);
  void Destroy();

 protected:
  // The place to listen to whatever should make it try again.
  virtual void OnInstall() {}
  // Initial unless the run was taken up again.
  virtual void OnTrigger(bool /*initial*/) {}
  virtual void OnDestroy() {}

  static OfferData& Data();

  framework::IEventBus& eventBus;

 private:
  base::Task<> Process(std::shared_ptr<OfferModel> run);

  OfferDefinition offer;
  std::shared_ptr<OfferModel> model;
  base::CancelToken gameEnds;
  bool isDestroyed = false;
};

}  // namespace offers::catalog
