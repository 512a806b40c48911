#pragma once
// A live-ops event that is one offer: the offer is registered while the activity runs, and each ends with the other.

#include "features/offers/catalog/offer_model.h"
#include "liveops/liveops_model.h"

namespace offers {

// The offer lasts as long as the activity that has registered it.
struct CalendarOfferSchedule final : catalog::OfferSchedule {
  static void Describe(base::Describing<CalendarOfferSchedule>& type);

  std::unique_ptr<catalog::OfferScheduler> CreateScheduler(const catalog::OfferRecord& record,
                                                           const catalog::OfferParams* params) const override;
};

// A payload may replace two of the offer's parts, each whole: {"OfferConfig": {"Settings": {...}, "Balance": {...}}}.
class CalendarOfferConfig final : public liveops::LiveopsConfigOf<CalendarOfferConfig> {
 public:
  static void Describe(base::Describing<CalendarOfferConfig>& type);

  std::shared_ptr<const catalog::OfferConfig> OfferConfig() const { return Get().offerConfig; }
  void Set(engine::Ref<LiveopsConfig> config, const std::string& payload) override;

 private:
  std::shared_ptr<catalog::OfferConfig> offerConfig;
};

class CalendarOfferRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<CalendarOfferRecord>& type);
  using LiveopsRecord::LiveopsRecord;
};

class CalendarOfferData final : public liveops::LiveopsData<CalendarOfferRecord>, public framework::IQuellsonJson {
 public:
  static void Describe(base::Describing<CalendarOfferData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

class CalendarOfferModel final : public liveops::LiveopsModel<CalendarOfferConfig, CalendarOfferRecord> {
 public:
  using LiveopsModel::LiveopsModel;

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void OnDestroy() override;
  void Track(const std::string&) override {}
  void OnOfferComplete(const catalog::OfferCompletedEvent& event);
  base::Task<> CompleteInTheNextFrame(liveops::LiveopsStatus status);

  std::string offerId;
  base::Subscription completions;
};

}  // namespace offers
