#pragma once

#include <memory>
#include <string>
#include <vector>

#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "liveops/liveops_record.h"

namespace liveops {

class LiveopsType;

// The saved data of every type of event, by its name: "RegattaData".
class ILiveopsPersister : public virtual base::Object {
 public:
  // Empty while nothing is saved; null for a name that no type has.
  virtual std::shared_ptr<ILiveopsData> Fetch(const std::string& name) = 0;
  // Deletes the file, and tells the server nothing. Disable the type's running model first.
  virtual void Reset(const std::string& name) = 0;
  // Writes whatever has changed. It happens by itself in every frame, and with every payment's mark.
  virtual void Save() = 0;
};

class LiveopsPersister final : public ILiveopsPersister, public framework::ITickable {
 public:
  explicit LiveopsPersister(framework::IDataPersister& saves);

  std::shared_ptr<ILiveopsData> Fetch(const std::string& name) override;
  void Reset(const std::string& name) override;
  void Save() override;
  void Tick() override { Save(); }

 private:
  const LiveopsType* TypeWithData(const std::string& name) const;

  framework::IDataPersister& saves;
  std::vector<const LiveopsType*> types;
  base::Subscription partOfEverySave;
};

}  // namespace liveops

SERVICE_GETTER(LiveopsPersister, liveops::ILiveopsPersister)
