#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "contracts/services.h"
#include "framework/persistence/persisted.h"

namespace framework {
class DataPersisterWithCachedValue;
}

namespace player_data {

class ModificationTrackingDataPersister;

class IPlayerDataService : public virtual base::Object {
 public:
  template <class T>
  framework::Persisted<T> GetPersistedData() {
    return framework::Persisted<T>(Persister());
  }
  virtual framework::IDataPersister& Persister() = 0;
};

class ICardBackPlayerDataService : public virtual base::Object {
 public:
  virtual void SetPlayerSelectedCardBackId(int32_t id) = 0;
};

// Owns the save files, one for each type of record. A file that cannot be read is kept as "NAME.json.damaged", and its
// record starts from the default.
class PlayerDataService final : public IPlayerDataService, public ICardBackPlayerDataService {
 public:
  using Path = std::filesystem::path;

  explicit PlayerDataService(framework::IJsonSerializer& serializer);

  framework::IDataPersister& Persister() override;

  // These three go straight to the file, and mark nothing as dirty. The first answers no default.
  template <class T>
  std::shared_ptr<T> ForceFetchLocalData() {
    return files->Get<T>();
  }
  template <class T>
  void ForceOverrideLocalData(T value) {
    files->Update(std::make_shared<T>(std::move(value)));
    InvalidateCachedValue(framework::DataType::Of<T>());
  }
  template <class T>
  void ForceDeleteLocalData() {
    files->Delete<T>();
    InvalidateCachedValue(framework::DataType::Of<T>());
  }
  // Whether it has a file that can be read.
  bool IsSaved(const framework::DataType& type);
  // The next read goes to the file.
  void InvalidateCachedValue(const framework::DataType& type);

  void ResetPlayersDataToInitialValues();
  // The preferences too.
  static void DeleteAllUserData();

  static Path SaveFilesRootFolderPath();
  static Path GetSaveFilePathForType(const framework::DataType& type);
  static Path GetSaveFilePathForType(const std::string& typeName, const std::string& version = {});

  std::string GetPlayerName();
  void SetPlayerName(const std::string& name);
  int32_t GetPlayerAvatarId();
  void SetPlayerAvatarId(int32_t id);
  int32_t GetPlayerSelectedCardBackId();
  void SetPlayerSelectedCardBackId(int32_t id) override;

 private:
  std::shared_ptr<framework::IDataPersister> files;
  std::shared_ptr<framework::DataPersisterWithCachedValue> cachingPersister;
  std::shared_ptr<ModificationTrackingDataPersister> playerDataPersister;
};

}  // namespace player_data

SERVICE_GETTER(PlayerData, player_data::PlayerDataService)
