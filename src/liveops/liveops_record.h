#pragma once
// What is saved of an event: a record for each occurrence that the player has met, in one list for the type.
// A change made through `Set` is written in the next frame, or, as the mark of a payment, together with that.

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/subscription.h"
#include "base/time.h"
#include "framework/persistence/persisted.h"

namespace liveops {

ENUM(LiveopsStatus, Unknown = 0, Initial = 1, Running = 2, Timeout = 3, Success = 4, Failure = 5);

class LiveopsRecord : public framework::DataRecord {
 public:
  static void Describe(base::Describing<LiveopsRecord>& type);

  LiveopsRecord() = default;
  explicit LiveopsRecord(std::string id) : id(std::move(id)) {}
  // For one that comes from the server.
  LiveopsRecord(std::string id, base::UnixTimestamp activated, base::UnixTimestamp completed, LiveopsStatus status)
      : id(std::move(id)), activatedTimestamp(activated), completedTimestamp(completed), status(status) {}

  const std::string& ID() const { return id; }
  LiveopsStatus Status() const { return status; }
  base::UnixTimestamp ActivatedTimestamp() const { return activatedTimestamp; }
  base::UnixTimestamp CompletedTimestamp() const { return completedTimestamp; }
  bool IsActivated() const { return activatedTimestamp.Seconds() > 0; }
  // Then its activity doesn't start again, unless it has only timed out and runs still.
  bool IsCompleted() const { return completedTimestamp.Seconds() > 0; }

  void Activate(LiveopsStatus newStatus, base::DateTime utc);
  void Complete(LiveopsStatus newStatus, base::DateTime utc);
  // After an end that has come before its time.
  void GoOn();

  // A record is not trimmed from its list while a model works on it. It must outlive the answer.
  [[nodiscard]] base::Subscription Use();
  bool IsInUse() const { return users > 0; }

 private:
  std::string id;
  base::UnixTimestamp activatedTimestamp;
  base::UnixTimestamp completedTimestamp;
  LiveopsStatus status = LiveopsStatus::Initial;
  int users = 0;
};

class ILiveopsData : public framework::DataRecord {
 public:
  // Null when there is none.
  virtual std::shared_ptr<LiveopsRecord> Get(const std::string& id) const = 0;
  // Nothing happens if there is one of that id.
  virtual void Add(std::shared_ptr<LiveopsRecord> record) = 0;
};

// The saved record of a type of event. Its class is called after the type, with "Data" at the end.
template <class TRecord>
class LiveopsData : public ILiveopsData {
 public:
  using RecordList = std::vector<std::shared_ptr<TRecord>>;

  LiveopsData() = default;
  explicit LiveopsData(RecordList records) : records(std::move(records)) { DataRecord::SetDirty(); }

  // Oldest first.
  const RecordList& Records() const { return records; }

  std::shared_ptr<LiveopsRecord> Get(const std::string& id) const override {
    const auto found = std::ranges::find(records, id, &LiveopsRecord::ID);
    return found == records.end() ? nullptr : *found;
  }
  void Add(std::shared_ptr<LiveopsRecord> record) override {
    if (Get(record->ID())) return;
    records.push_back(std::static_pointer_cast<TRecord>(std::move(record)));
    Cleanup();
    SetDirty();
  }
  bool Dirty() const override { return DataRecord::Dirty() || std::ranges::any_of(records, &DataRecord::Dirty); }

 protected:
  // All that the derived class's Describe has to say.
  template <class Data>
  static void DescribeRecords(base::Describing<Data>& type) {
    type.template Add<&LiveopsData::records>("records", {.key = "records"});
    type.template AfterRead<&LiveopsData::DropAbsentRecords>();
  }

  // After a record has been added.
  virtual void Cleanup() {}
  // Drops the oldest of those that no model works on.
  void KeepAtMost(size_t count) {
    for (size_t index = 0; records.size() > count && index + 1 < records.size();) {
      if (records[index]->IsInUse()) {
        ++index;
      } else {
        records.erase(records.begin() + index);
      }
    }
  }

  void SetDirty(bool isDirty = true) override {
    DataRecord::SetDirty(isDirty);
    if (isDirty) return;
    for (const auto& record : records) record->Reset();
  }

 private:
  void DropAbsentRecords() { std::erase(records, nullptr); }

  RecordList records;
};

}  // namespace liveops
