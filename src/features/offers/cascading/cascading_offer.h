#pragma once
// A live-ops event that sells a row of products, one after the other. Some of them are free.

#include <vector>

#include "contracts/economy/product.h"
#include "framework/disposables.h"
#include "liveops/liveops_model.h"

namespace telemetry {
class Generic;
}

namespace offers {

class CascadingOfferConfig final : public liveops::LiveopsConfigOf<CascadingOfferConfig> {
 public:
  static void Describe(base::Describing<CascadingOfferConfig>& type);

  // The catalog must have just so many products.
  int32_t Slots() const { return Get().slots; }
  // The least time between two openings of the popup that the player didn't ask for.
  int64_t AutoDisplaySeconds() const { return Get().autoDisplaySeconds; }
  const std::string& OfferPopup() const { return offerPopup; }

 private:
  int32_t slots = 7;
  int64_t autoDisplaySeconds = 43'200;
  std::string offerPopup;
};

class CascadingOfferRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<CascadingOfferRecord>& type);
  using LiveopsRecord::LiveopsRecord;

  // The number of steps that are taken, and so the current one.
  int32_t Index() const { return index; }
  void SetIndex(int32_t newIndex) { Set(index, newIndex); }
  base::UnixTimestamp DisplayedTimestamp() const { return displayedTimestamp; }
  void SetDisplayedTimestamp(base::UnixTimestamp now) { Set(displayedTimestamp, now); }

 private:
  int32_t index = 0;
  base::UnixTimestamp displayedTimestamp;
};

class CascadingOfferData final : public liveops::LiveopsData<CascadingOfferRecord> {
 public:
  static void Describe(base::Describing<CascadingOfferData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

class CascadingOfferModel final : public liveops::LiveopsModel<CascadingOfferConfig, CascadingOfferRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // Null unless one runs and can still be bought from.
  static std::shared_ptr<CascadingOfferModel> Current();

  const std::vector<economy::Product>& Products() const { return products; }
  int32_t Index() const { return Record().Index(); }
  bool IsOnSale() const { return !IsCompleted() && !IsExpired() && !IsDestroyed(); }
  // Null after the last.
  const economy::Product* CurrentStep() const;
  // Buys or claims the current step. The next one comes up together with its items.
  void Purchase();

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnActivate() override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void OnDestroy() override { subscriptions.Dispose(); }
  void Track(const std::string& eventName) override;

  void OnDelivered(const std::string& productId);
  void AutoDisplay();
  telemetry::Generic EventBeginningWith(std::string_view trigger, std::string_view legend) const;
  void TrackWithDates(telemetry::Generic event) const;

  std::vector<economy::Product> products;
  framework::CompositeDisposable subscriptions;
};

}  // namespace offers
