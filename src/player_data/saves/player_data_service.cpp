/*
 * Builds the chain of persisters through which every record is read and written, and names the
 * files they use. From the inside out it reads and writes JSON files, sets damaged ones aside,
 * supplies a default for PlayerApplicationData, caches values, and marks written types as dirty.
 * Persister() gives the outermost layer, while the Force methods and IsSaved use the file layer
 * directly and so pass by the cache, the default and the marks. Whoever changes files beneath the
 * cache must invalidate it afterwards.
 */
#include "player_data/saves/player_data_service.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "framework/persistence/save_together.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/account_belongings.h"
#include "player_data/saves/modification_tracking.h"

namespace player_data {
namespace {

using namespace framework;
using engine::Files;

Files::Path FreeNameForDamaged(const Files::Path& file) {
  Files::Path name = file.string() + ".damaged";
  // The names tried are "X.json.damaged", then "X.json.damaged2", "X.json.damaged3" and so on, so
  // an earlier copy is not overwritten.
  for (int number = 2; Files::Exists(name); ++number) name = fmt::format("{}.damaged{}", file.string(), number);
  return name;
}

void SetAside(const Files::Path& file, const std::exception_ptr& damage) {
  try {
    const Files::Path kept = FreeNameForDamaged(file);
    Files::Move(file, kept);
    ConsoleLog::Error(fmt::format("The save file {} is damaged, and is kept as {}: {}", file.string(),
                                  kept.filename().string(), base::MessageOf(damage)));
  } catch (const base::IoError& error) {
    // A failed move is only logged. The file stays where it is, and the reader still treats the
    // record as lost.
    ConsoleLog::Error(fmt::format("The save file {} is damaged, and cannot be moved: {}", file.string(), error.what()));
  }
}

// Reads a damaged file as a missing one. It tells of every file that is there and yields nothing, and takes the answer,
// which may be none, in its place.
class DamageTolerantPersister final : public DataPersisterDecorator {
 public:
  using OnLost = std::function<std::shared_ptr<void>(const DataType&)>;

  DamageTolerantPersister(std::shared_ptr<IDataPersister> files, OnLost onLost)
      : DataPersisterDecorator(std::move(files)), onLost(std::move(onLost)) {}

  std::shared_ptr<void> Read(const DataType& type) override {
    const Files::Path file = PlayerDataService::GetSaveFilePathForType(type);
    // A held file skips both the test for existence and the setting aside, so an exception from
    // this read reaches the caller.
    if (SaveSteps::Held(file)) return DataPersisterDecorator::Read(type);
    // A missing file is not a lost one. Were onLost called here, a first start without saved marks
    // would be handled as if they had been damaged.
    if (!Files::Exists(file)) return nullptr;
    try {
      if (auto value = DataPersisterDecorator::Read(type)) return value;
    } catch (const std::exception&) {
      SetAside(file, std::current_exception());
    }
    // A file that reads as null without throwing also ends up here, but stays under its own name.
    return onLost(type);
  }

 private:
  OnLost onLost;
};

// The sender drops the names that the server doesn't keep.
std::shared_ptr<ModifiedPersisterData> EverySaveMarkedAsDirty() {
  auto marks = std::make_shared<ModifiedPersisterData>();
  for (const Files::Path& file : Files::List(PlayerDataService::SaveFilesRootFolderPath())) {
    // Copies set aside have another extension and are passed over. The stem of an unversioned file
    // is the name of its type, as the marks need it.
    if (file.extension() == ".json") marks->MarkAsDirty(file.stem().string());
  }
  return marks;
}

PlayerApplicationData FreshInstall() {
  // With nothing saved there is nothing to migrate, so the record starts at the current version,
  // which matches no step. A damaged file of this record leads here as well, since its read yields
  // null.
  return {.dataVersion = PlayerApplicationData::CurrentDataVersion};
}

}  // namespace

PlayerDataService::PlayerDataService(IJsonSerializer& serializer) {
  SaveSteps::Cover(SaveFilesRootFolderPath());
  const auto pathOf = [](const DataType& type) { return GetSaveFilePathForType(type); };
  // This uses members that are assigned further down, so nothing may be read through the chain
  // until playerDataPersister is set.
  const auto onLost = [this](const DataType& type) -> std::shared_ptr<void> {
    // The comparison is by address, and relies on one DataType object for each type.
    if (&type != &DataType::Of<ModifiedPersisterData>()) {
      // Were a lost record still dirty, its default would replace the server's good copy.
      playerDataPersister->MarkAsClean(type);
      return nullptr;
    }
    // Any save may be newer than the server's copy, which the next fetch would put in its place.
    const auto marks = EverySaveMarkedAsDirty();
    // Written at the file layer, so that the rebuilt marks are there for the next start and the
    // write itself marks nothing.
    files->Update(marks);
    return marks;
  };
  files =
      std::make_shared<DamageTolerantPersister>(std::make_shared<JsonFileDataPersister>(serializer, pathOf), onLost);
  cachingPersister = WithCaching(WithDefault<PlayerApplicationData>(files, &FreshInstall));
  playerDataPersister = std::make_shared<ModificationTrackingDataPersister>(cachingPersister);
  // Comes last because it is handed this service, whose Persister() dereferences a pointer that is
  // null until the line above.
  ChangeBelongingsWithTheAccount(*this);
}

IDataPersister& PlayerDataService::Persister() {
  return *playerDataPersister;
}

bool PlayerDataService::IsSaved(const DataType& type) {
  // This is a real read, so a damaged file is set aside here too, with all that follows from its
  // loss.
  return files->Read(type) != nullptr;
}

void PlayerDataService::InvalidateCachedValue(const DataType& type) {
  cachingPersister->InvalidateCachedValue(type);
}

void PlayerDataService::ResetPlayersDataToInitialValues() {
  DeleteAllUserData();
  // DeleteAllUserData is static and can't reach the cache. Without this call, deleted records
  // would still be answered from memory.
  cachingPersister->InvalidateAllCachedValues();
}

void PlayerDataService::DeleteAllUserData() {
  SaveSteps::Leave();
  Files::Delete(SaveFilesRootFolderPath());
  engine::Preferences::DeleteAll();
}

Files::Path PlayerDataService::SaveFilesRootFolderPath() {
  return Files::Data() / "PlayerData";
}

Files::Path PlayerDataService::GetSaveFilePathForType(const DataType& type) {
  // At version 1.2.0 a version-specific type X is kept in "X1.2.0.json", so after an update it is
  // looked for under a new name and the old file is no longer read.
  return GetSaveFilePathForType(type.Name(), type.isVersionSpecific ? engine::App::Version() : "");
}

Files::Path PlayerDataService::GetSaveFilePathForType(const std::string& typeName, const std::string& version) {
  return SaveFilesRootFolderPath() / (typeName + version + ".json");
}

std::string PlayerDataService::GetPlayerName() {
  return GetPersistedData<PlayerCustomizationData>().Value().Name;
}

void PlayerDataService::SetPlayerName(const std::string& name) {
  // Modify goes through Persister(), so the change is saved and the record marked as dirty. The
  // other setters work the same way.
  GetPersistedData<PlayerCustomizationData>().Modify([&name](auto& player) { player.Name = name; });
}

int32_t PlayerDataService::GetPlayerAvatarId() {
  return GetPersistedData<PlayerCustomizationData>().Value().AvatarId;
}

void PlayerDataService::SetPlayerAvatarId(int32_t id) {
  GetPersistedData<PlayerCustomizationData>().Modify([id](auto& player) { player.AvatarId = id; });
}

int32_t PlayerDataService::GetPlayerSelectedCardBackId() {
  return static_cast<int32_t>(GetPersistedData<PlayerCustomizationData>().Value().SelectedCardBackId);
}

void PlayerDataService::SetPlayerSelectedCardBackId(int32_t id) {
  GetPersistedData<PlayerCustomizationData>().Modify([id](auto& player) { player.SelectedCardBackId = id; });
}

}  // namespace player_data
