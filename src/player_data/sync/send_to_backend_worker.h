#pragma once

#include <string>
#include <vector>

#include "base/routine.h"
#include "framework/persistence/persisted.h"

namespace player_data {

struct AllPlayerDataDto;
class FreshSaves;
class IBackendAPIProvider;
class ModifiedPersisterData;
class PlayerDataService;

// Sends the dirty records to the game server.
class SendToBackendWorker {
 public:
  SendToBackendWorker(PlayerDataService& saves, IBackendAPIProvider& apis, const FreshSaves& fresh);

  bool IsAnythingDirty() const;
  // Leaves out the saves that wait for the server's copy.
  bool IsAnythingToSend() const;
  bool IsDirty(const std::string& typeName) const;
  // Those that the server keeps.
  void MarkEverySaveAsDirty();
  // One attempt, unless another is under way. It waits for the answer without a limit, and backs off after a failure.
  base::Routine SendDirtyDataToServer();

  // A conversion that fails is logged and leaves its section out.
  AllPlayerDataDto CreateAllPlayerData(const std::vector<std::string>& typeNames) const;
  void LogAllDirtyDataThatWeDontKnowHowToSend() const;

 private:
  void DropWhatCannotBeSent();

  PlayerDataService& saves;
  IBackendAPIProvider& apis;
  const FreshSaves& fresh;
  framework::Persisted<ModifiedPersisterData> marks;
};

}  // namespace player_data
