#pragma once
// An offer is put together from four parts. An asset names the class of each: `schedule={DurationSchedule
// duration=60}`.

#include <memory>
#include <string>
#include <vector>

#include "contracts/economy/catalog_group_id.h"
#include "contracts/settings.h"
#include "features/offers/catalog/offer_record.h"

namespace offers::catalog {

class OfferController;
class OfferModel;
struct OfferConfig;

// What the one who registers an offer hands to its parts. Those of the catalog have none.
struct OfferParams {
  virtual ~OfferParams() = default;
  // For tracking.
  virtual std::string Activity() const = 0;
};

struct OfferDefinition {
  std::shared_ptr<const OfferConfig> config;
  std::shared_ptr<const OfferParams> params{};
};

// Answers the questions of time for one run.
class OfferScheduler {
 public:
  virtual ~OfferScheduler() = default;

  // The run is not destroyed while a bit is set.
  virtual int32_t& Mutex() { return mutex; }
  virtual base::TimeSpan Countdown() const = 0;
  virtual bool IsExpired() const = 0;
  // The time to store for a run that is completed now.
  virtual base::UnixTimestamp Expiry(base::UnixTimestamp now, OfferStatus status) const = 0;

 private:
  int32_t mutex = 0;
};

struct OfferSchedule {
  static void Describe(base::Describing<OfferSchedule>& type);
  virtual ~OfferSchedule() = default;

  virtual std::unique_ptr<OfferScheduler> CreateScheduler(const OfferRecord& record,
                                                          const OfferParams* params) const = 0;
};

// So many seconds from the trigger. With none the offer has no end.
struct DurationSchedule final : OfferSchedule {
  static void Describe(base::Describing<DurationSchedule>& type);

  std::unique_ptr<OfferScheduler> CreateScheduler(const OfferRecord& record, const OfferParams* params) const override;

  int64_t duration = 0;
};

// When it is triggered and shown.
struct OfferSettings {
  static void Describe(base::Describing<OfferSettings>& type);
  virtual ~OfferSettings() = default;

  virtual std::shared_ptr<OfferController> CreateController(OfferDefinition offer) const = 0;
  // A new one of the same class.
  virtual std::shared_ptr<OfferSettings> Parse(const std::string& json) const = 0;

  // Nothing ranks offers by it.
  int32_t priority = 0;
};

// What it sells.
struct OfferBalance {
  static void Describe(base::Describing<OfferBalance>& type);
  virtual ~OfferBalance() = default;

  virtual economy::CatalogGroupId GroupID() const = 0;
  virtual std::vector<std::string> Products() const = 0;
  // A new one of the same class.
  virtual std::shared_ptr<OfferBalance> Parse(const std::string& json) const = 0;
};

// Its widget and its popup.
struct OfferVisuals {
  static void Describe(base::Describing<OfferVisuals>& type);
  virtual ~OfferVisuals() = default;
};

struct OfferConfig {
  static void Describe(base::Describing<OfferConfig>& type);
  virtual ~OfferConfig() = default;

  virtual std::shared_ptr<OfferModel> CreateModel(OfferDefinition offer, std::shared_ptr<OfferRecord> record) const;
  // A part that is null stays as it is.
  std::shared_ptr<OfferConfig> CloneWithOverrides(std::shared_ptr<OfferSettings> newSettings,
                                                  std::shared_ptr<OfferBalance> newBalance) const;

  std::string id;
  // These two are required.
  std::shared_ptr<OfferSchedule> schedule;
  std::shared_ptr<OfferSettings> settings;
  std::shared_ptr<OfferBalance> balance;
  std::shared_ptr<OfferVisuals> visuals;

 private:
  virtual std::shared_ptr<OfferConfig> Clone() const { return std::make_shared<OfferConfig>(*this); }
};

// The offers that are registered at every start.
struct OfferCatalog : virtual base::Object {
  static void Describe(base::Describing<OfferCatalog>& type);

  std::vector<std::shared_ptr<OfferConfig>> offers;
};

}  // namespace offers::catalog
