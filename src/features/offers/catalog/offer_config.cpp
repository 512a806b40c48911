/*
 * Supplies the clock of a run that lasts a fixed time, the field descriptions of an offer's parts,
 * and the copying of a config with some parts replaced. A schedule creates one scheduler for each
 * run, which works out its answers from the run's record whenever it is asked and stores no end
 * time.
 */
#include "features/offers/catalog/offer_config.h"

#include "base/type.h"
#include "features/offers/catalog/offer_model.h"
#include "features/offers/periods.h"

namespace offers::catalog {
namespace {

using base::TimeSpan;
using base::UnixTimestamp;

// Keeps a reference to the record, so it sees the trigger time that is set only after it was
// created. The record must outlive it.
class DurationScheduler final : public OfferScheduler {
 public:
  DurationScheduler(int64_t duration, const OfferRecord& record) : duration(duration), record(record) {}

  // Never negative: with a duration of 60, a run triggered 45 seconds ago has 15 left, and one
  // triggered 70 seconds ago has zero. Zero also stands for a run without an end, so ask IsExpired
  // to tell the two apart.
  TimeSpan Countdown() const override {
    if (!HasAnEnd()) return TimeSpan::Zero();
    return std::max(SpanOf(duration) - TimeSince(record.TriggeredTimestamp()), TimeSpan::Zero());
  }

  bool IsExpired() const override { return HasAnEnd() && Countdown() == TimeSpan::Zero(); }

  // A timeout is dated to the planned end, not to when it was noticed: triggered at 1000 with a
  // duration of 60, it yields 1060 even if the game looks only at 1500.
  UnixTimestamp Expiry(UnixTimestamp now, OfferStatus status) const override {
    if (!HasAnEnd() || status != OfferStatus::Timeout) return now;
    return {record.TriggeredTimestamp().Seconds() + SpanOf(duration).ticks / base::ticksPerSecond};
  }

 private:
  bool HasAnEnd() const { return duration > 0; }

  int64_t duration;
  const OfferRecord& record;
};

}  // namespace

DESCRIBE(OfferSchedule) {}
DESCRIBE(OfferBalance) {}
DESCRIBE(OfferVisuals) {}

DESCRIBE(OfferSettings) {
  type.FIELD(priority, {.key = "Priority"});
}

DESCRIBE(DurationSchedule) {
  type.From<OfferSchedule>().FIELD(duration, {.key = "Duration"});
}

std::unique_ptr<OfferScheduler> DurationSchedule::CreateScheduler(const OfferRecord& record, const OfferParams*) const {
  return std::make_unique<DurationScheduler>(duration, record);
}

DESCRIBE(OfferConfig) {
  type.FIELD(id).FIELD(schedule).FIELD(settings).FIELD(balance).FIELD(visuals);
}

std::shared_ptr<OfferModel> OfferConfig::CreateModel(OfferDefinition offer, std::shared_ptr<OfferRecord> record) const {
  return std::make_shared<OfferModel>(std::move(offer), std::move(record));
}

// The copy is shallow: parts that are not replaced are shared with the original, so changing one
// in place would show in both. Clone is virtual and keeps the derived class, and with it the right
// CreateModel.
std::shared_ptr<OfferConfig> OfferConfig::CloneWithOverrides(std::shared_ptr<OfferSettings> newSettings,
                                                             std::shared_ptr<OfferBalance> newBalance) const {
  const std::shared_ptr<OfferConfig> copy = Clone();
  if (newSettings) copy->settings = std::move(newSettings);
  if (newBalance) copy->balance = std::move(newBalance);
  return copy;
}

DESCRIBE(OfferCatalog) {
  type.FIELD(offers);
}
SETTINGS_SECTION(OfferCatalog);

}  // namespace offers::catalog
