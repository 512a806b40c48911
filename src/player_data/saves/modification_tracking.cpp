#include "player_data/saves/modification_tracking.h"

#include <algorithm>

namespace player_data {

DESCRIBE(ModifiedPersisterData) {
  type.FIELD(DirtyData);
}

bool ModifiedPersisterData::MarkAsDirty(const std::string& name) {
  // The request under way has an older value, so its answer must not clear the name.
  std::erase(sending, name);
  if (std::ranges::count(DirtyData, name) > 0) return false;
  DirtyData.push_back(name);
  return true;
}

bool ModifiedPersisterData::MarkAsClean(const std::string& name) {
  std::erase(sending, name);
  return std::erase(DirtyData, name) > 0;
}

void ModifiedPersisterData::DataSentCorrectly() {
  for (const std::string& name : sending) std::erase(DirtyData, name);
  sending.clear();
}

// The mark is saved first: after a kill between the two writes, a change without its mark would be lost to the next
// fetch.
void ModificationTrackingDataPersister::Write(const framework::DataType& type, std::shared_ptr<void> value) {
  MarkAsDirty(type);
  DataPersisterDecorator::Write(type, std::move(value));
}

void ModificationTrackingDataPersister::MarkAsDirty(const framework::DataType& type) {
  if (type.isClientOnly) return;
  const auto marks = Get<ModifiedPersisterData>();
  if (marks->MarkAsDirty(type.Name())) Update(marks);
}

void ModificationTrackingDataPersister::MarkAsClean(const framework::DataType& type) {
  if (type.isClientOnly) return;
  const auto marks = Get<ModifiedPersisterData>();
  if (marks->MarkAsClean(type.Name())) Update(marks);
}

}  // namespace player_data
