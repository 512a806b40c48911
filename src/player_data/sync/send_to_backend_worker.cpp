#include "player_data/sync/send_to_backend_worker.h"

#include <algorithm>

#include "contracts/player_data/application_settings.h"
#include "engine/platform/files.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/player_apis.h"
#include "player_data/saves/modification_tracking.h"
#include "player_data/sync/fresh_saves.h"
#include "player_data/sync/server_sections.h"

namespace player_data {

using framework::Log;

SendToBackendWorker::SendToBackendWorker(PlayerDataService& saves, IBackendAPIProvider& apis, const FreshSaves& fresh)
    : saves(saves), apis(apis), fresh(fresh), marks(saves.GetPersistedData<ModifiedPersisterData>()) {}

bool SendToBackendWorker::IsAnythingDirty() const {
  return marks.Value().IsAnythingDirty();
}

bool SendToBackendWorker::IsAnythingToSend() const {
  return std::ranges::any_of(marks.Value().Dirty(), [this](const std::string& name) { return !fresh.Has(name); });
}

bool SendToBackendWorker::IsDirty(const std::string& typeName) const {
  return std::ranges::count(marks.Value().Dirty(), typeName) > 0;
}

void SendToBackendWorker::MarkEverySaveAsDirty() {
  for (const ServerSection* section : ServerSection::All()) {
    const bool isSaved = engine::Files::Exists(PlayerDataService::GetSaveFilePathForType(section->type()));
    if (isSaved && marks.Value().MarkAsDirty(section->type().Name())) marks.Save();
  }
}

base::Routine SendToBackendWorker::SendDirtyDataToServer() {
  DropWhatCannotBeSent();
  if (!IsAnythingToSend() || !marks.Value().SendingData().empty()) co_return;

  marks.Value().MoveAllDirtyToSending();
  for (const std::string& name : fresh.Names()) marks.Value().LeaveOutOfSending(name);
  const std::vector<std::string> sending = marks.Value().SendingData();
  const Answer<VoidResult> answer;
  apis.Get<IOstrelAllPlayerDataApi>().UpdateAllPlayerDataIgnoringNulls(CreateAllPlayerData(sending), answer.Accept(),
                                                                       answer.Refuse());
  while (!answer.IsDone()) co_yield base::nextFrame;

  if (answer.IsSuccess()) {
    marks.Value().DataSentCorrectly();
    marks.Save();
  } else {
    marks.Value().DataSentFailure();
    co_yield engine_support::WaitForTime(Settings::Application().SendToBackendWorkerRetryBackoffInSeconds);
  }
}

void SendToBackendWorker::DropWhatCannotBeSent() {
  const std::vector<std::string> dirty = marks.Value().Dirty();
  for (const std::string& name : dirty) {
    if (const ServerSection* section = ServerSection::Find(name)) {
      // Reading is what finds a damaged file, and takes it off the list.
      saves.Persister().Read(section->type());
    } else if (marks.Value().MarkAsClean(name)) {
      marks.Save();
    }
  }
}

AllPlayerDataDto SendToBackendWorker::CreateAllPlayerData(const std::vector<std::string>& typeNames) const {
  AllPlayerDataDto record;
  for (const std::string& name : typeNames) {
    const ServerSection* section = ServerSection::Find(name);
    if (!section) throw base::InvalidOperationError("Cannot find converter for data: " + name);
    try {
      section->send(saves, record);
    } catch (...) {
      Log::Error("Failed to convert data: " + name + " " + base::FullText(std::current_exception()));
    }
  }
  return record;
}

void SendToBackendWorker::LogAllDirtyDataThatWeDontKnowHowToSend() const {
  for (const std::string& name : marks.Value().Dirty()) {
    if (ServerSection::Find(name)) continue;
    Log::Warning("Dont know how to send data: " + name + ". Add converter or mark is as IClientOnlyData.");
  }
}

}  // namespace player_data
