#pragma once

#include <string>
#include <vector>

#include "framework/persistence/persisters.h"

namespace player_data {

// Which saved records the game server has yet to hear of, by the names of their types.
class ModifiedPersisterData : public framework::IClientOnlyData {
 public:
  static void Describe(base::Describing<ModifiedPersisterData>& type);

  // In the order in which they were first marked.
  const std::vector<std::string>& Dirty() const { return DirtyData; }
  // Those of the request under way. They stay dirty meanwhile, and only that is saved: a restart sends them again.
  const std::vector<std::string>& SendingData() const { return sending; }
  bool IsAnythingDirty() const { return !DirtyData.empty(); }

  // These two answer whether the record must be saved.
  bool MarkAsDirty(const std::string& name);
  bool MarkAsClean(const std::string& name);

  void MoveAllDirtyToSending() { sending = DirtyData; }
  // It stays dirty, whatever the answer.
  void LeaveOutOfSending(const std::string& name) { std::erase(sending, name); }
  void DataSentCorrectly();
  void DataSentFailure() { sending.clear(); }

 private:
  std::vector<std::string> DirtyData;
  std::vector<std::string> sending;
};

// Marks every type that is written as dirty, unless it is client-only. Deleting marks nothing.
class ModificationTrackingDataPersister final : public framework::DataPersisterDecorator {
 public:
  explicit ModificationTrackingDataPersister(framework::MaybeOwned<IDataPersister> cachingPersister)
      : DataPersisterDecorator(std::move(cachingPersister)) {}

  void Write(const framework::DataType& type, std::shared_ptr<void> value) override;

  void MarkAsDirty(const framework::DataType& type);
  void MarkAsClean(const framework::DataType& type);
};

}  // namespace player_data
