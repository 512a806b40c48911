#pragma once

#include <memory>
#include <string>

#include "base/task.h"
#include "features/offers/catalog/offer_config.h"
#include "ui/popups/popup_lifecycle.h"

namespace offers::catalog {

struct OfferEvent {
  std::shared_ptr<OfferModel> Model;
};
// Also for a run that is taken up again at a start.
struct OfferTriggeredEvent : OfferEvent {};
struct OfferDisplayedEvent : OfferEvent {};
struct OfferCompletedEvent : OfferEvent {};
struct OfferDestroyedEvent : OfferEvent {};

struct OfferPopupModel final : ui::PopupModel {
  OfferPopupModel(std::shared_ptr<OfferModel> offer, std::string templet)
      : PopupModel(std::move(templet)), Offer(std::move(offer)) {}

  std::shared_ptr<OfferModel> Offer;
};

// One run of an offer: it is triggered, shown any number of times, completed once, and destroyed when its popup is
// gone.
class OfferModel : public std::enable_shared_from_this<OfferModel> {
 public:
  OfferModel(OfferDefinition offer, std::shared_ptr<OfferRecord> record);
  virtual ~OfferModel() = default;

  // "AirMail_3"
  std::string ID() const;
  const std::string& Type() const { return offer.config->id; }
  const OfferConfig& Config() const { return *offer.config; }
  const OfferParams* Params() const { return offer.params.get(); }
  const OfferRecord& Record() const { return *record; }
  base::TimeSpan Countdown() const { return scheduler->Countdown(); }
  bool IsCompleted() const { return record->IsCompleted(); }
  bool IsOnSale() const { return !IsCompleted() && !scheduler->IsExpired() && !cancellation.IsCancelled(); }
  // A template's path, or empty.
  virtual std::string GetWidget() const { return {}; }

  // Opens its popup, unless that is open. Absent for an offer without one.
  engine::Ref<ui::IUILifecycle> Display();
  // Only the first call counts.
  void Complete(OfferStatus status);

  // For the controller. Initialize answers whether it can run; it may find the run over, and complete it.
  bool Initialize();
  base::Task<> Completion() const { return completion.GetTask(); }
  // Stops it without completing it: it is taken up again when the offer is next registered.
  void Dispose();
  // Waits for its popup, or the game's end.
  base::Task<> Destroy(base::CancelToken gameEnds);

 protected:
  virtual std::shared_ptr<OfferPopupModel> GetPopup() { return nullptr; }
  virtual bool OnInitialize() { return true; }
  virtual void OnDestroy() {}
  // "offer_start", "offer_show" or "offer_end"
  virtual void Track(const std::string& /*eventName*/) {}

  void SavePurchase(const std::string& productId) { record->SavePurchase(productId); }

 private:
  base::Task<> WatchForExpiry();
  base::Task<> FollowPopup();

  OfferDefinition offer;
  std::shared_ptr<OfferRecord> record;
  std::unique_ptr<OfferScheduler> scheduler;
  engine::Ref<ui::IUILifecycle> lifecycle;
  base::TaskSource<> completion;
  // An open popup is followed beyond the first of these, until the second.
  base::CancelSource cancellation;
  base::CancelSource destruction;
};

}  // namespace offers::catalog
