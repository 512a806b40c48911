/*
 * Finds the saved data of each event type by name and writes back what has changed. The list of
 * types is taken once, at construction. Save runs with each Tick and as part of every joined save.
 */
#include "liveops/liveops_persister.h"

#include "framework/persistence/save_together.h"
#include "liveops/liveops_type.h"

namespace liveops {

LiveopsPersister::LiveopsPersister(framework::IDataPersister& saves)
    : saves(saves), types(LiveopsType::All()), partOfEverySave(framework::JoinEverySave([this] { Save(); })) {}

const LiveopsType* LiveopsPersister::TypeWithData(const std::string& name) const {
  const auto found = std::ranges::find(types, name, &LiveopsType::DataName);
  return found == types.end() ? nullptr : *found;
}

std::shared_ptr<ILiveopsData> LiveopsPersister::Fetch(const std::string& name) {
  const LiveopsType* type = TypeWithData(name);
  if (!type) return nullptr;
  const std::shared_ptr<void> value = saves.Read(type->DataType());
  // Points to the ILiveopsData but shares ownership of `value`, which therefore lives as long as
  // the answer.
  return {value, type->AsData(value.get())};
}

void LiveopsPersister::Reset(const std::string& name) {
  if (const LiveopsType* type = TypeWithData(name)) saves.Erase(type->DataType());
}

void LiveopsPersister::Save() {
  for (const LiveopsType* type : types) {
    const std::shared_ptr<void> value = saves.Read(type->DataType());
    ILiveopsData* data = type->AsData(value.get());
    if (!data || !data->Dirty()) continue;
    saves.Write(type->DataType(), value);
    // Comes after the write, so data whose write throws is still dirty at the next Save.
    data->Reset();
  }
}

}  // namespace liveops
