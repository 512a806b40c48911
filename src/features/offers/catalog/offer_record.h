#pragma once
// What is saved of the offers that run from a config: one record for each run.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "framework/persistence/persisted.h"

namespace player_data {
struct GenericOfferRecordDto;
}

namespace offers::catalog {

// The same numbers as a LiveopsStatus.
ENUM(OfferStatus, Unknown = 0, Initial = 1, Running = 2, Timeout = 3, Success = 4, Failure = 5);

class OfferRecord final : public framework::DataRecord {
 public:
  static void Describe(base::Describing<OfferRecord>& type);

  OfferRecord() = default;
  OfferRecord(std::string id, int32_t ordinal) : id(std::move(id)), ordinal(ordinal) {}
  explicit OfferRecord(const player_data::GenericOfferRecordDto& sent);
  player_data::GenericOfferRecordDto ToDto() const;

  const std::string& ID() const { return id; }
  // Counts the runs of one id, from 1.
  int32_t Ordinal() const { return ordinal; }
  OfferStatus Status() const { return status; }
  base::UnixTimestamp TriggeredTimestamp() const { return triggeredTimestamp; }
  // When its popup last came up or went.
  base::UnixTimestamp DisplayedTimestamp() const { return displayedTimestamp; }
  base::UnixTimestamp CompletedTimestamp() const { return completedTimestamp; }
  bool IsTriggered() const { return triggeredTimestamp.Seconds() > 0; }
  bool IsCompleted() const { return completedTimestamp.Seconds() > 0; }

  void Trigger(base::UnixTimestamp now);
  void SetDisplayed(base::UnixTimestamp now) { Set(displayedTimestamp, now); }
  void SavePurchase(const std::string& productId);
  void Complete(OfferStatus newStatus, base::UnixTimestamp end);
  // See framework/calendar/wait.h.
  void BringBack(base::UnixTimestamp now);

 private:
  std::string id;
  int32_t ordinal = 0;
  std::optional<std::vector<std::string>> purchases;
  base::UnixTimestamp triggeredTimestamp;
  base::UnixTimestamp displayedTimestamp;
  base::UnixTimestamp completedTimestamp;
  OfferStatus status = OfferStatus::Initial;
};

class OfferData final : public framework::DataRecord, public framework::IQuellsonJson {
 public:
  using RecordList = std::vector<std::shared_ptr<OfferRecord>>;
  static void Describe(base::Describing<OfferData>& type);

  OfferData() = default;
  explicit OfferData(RecordList records) : records(std::move(records)) {}

  // Oldest first.
  const RecordList& Records() const { return records; }
  std::shared_ptr<OfferRecord> Create(const std::string& id);
  // The newest that passes. Null when there is none.
  std::shared_ptr<OfferRecord> Get(const std::string& id,
                                   const std::function<bool(const OfferRecord&)>& test = {}) const;
  // The last run of an id is kept for 180 days, the others for 30.
  void Cleanup(base::UnixTimestamp now);

  bool Dirty() const override;

 private:
  void SetDirty(bool isDirty = true) override;
  void DropAbsentRecords() { std::erase(records, nullptr); }

  RecordList records;
};

}  // namespace offers::catalog
