/*
 * Remembers which first-time steps a player has taken and which boosters must still be
 * preselected. Changes are saved at once, the player's own data in one store and the application's
 * first-run flag in another. The purchase flag also follows game events, which are heard only once
 * the prerequisites are ready.
 */
#include "levels/ftue_service.h"

#include "base/lists.h"
#include "base/type.h"
#include "rules/events/events.h"

namespace levels {
namespace {

using ForcedBooster = PlayerFtueData::ForcedBoosterSelectionEntry;

}  // namespace

DESCRIBE(PlayerFtueData::ForcedBoosterSelectionEntry) {
  type.FIELD(Item).FIELD(LevelOrdinal);
}

DESCRIBE(PlayerFtueData) {
  type.FIELD(MusicButtonClickedCount).FIELD(HasEgpBeenUsed).FIELD(HasSeenUndoContextualTutorial);
  type.FIELD(PlayerProfileButtonClicked).FIELD(ForcedBoosterSelections);
}

FtueService::FtueService(framework::Persisted<PlayerFtueData> data,
                         framework::Persisted<player_data::PlayerApplicationData> applicationData,
                         framework::IEventBus& eventBus, const ILevelProgressionService& progression,
                         Prerequisites prerequisites)
    : WaitingService(std::move(prerequisites)),
      ServiceWithPersistedData(data),
      applicationData(applicationData),
      eventBus(eventBus),
      progression(progression) {}

void FtueService::OnPrerequisitesReady() {
  using Bought = rules::CardsBoughtEvent;
  subscriptions += eventBus.Listen<Bought>([this](const Bought&) { SetHasEgpBeenUsed(true); });
  // An undo puts back the value carried by the undone event instead of plain false, so the flag
  // need not be cleared by it.
  subscriptions += eventBus.Listen<rules::Undo<Bought>>(
      [this](const rules::Undo<Bought>& undo) { SetHasEgpBeenUsed(undo.Event.HasEgpBeenUsed); });
}

void FtueService::MusicButtonClicked() {
  ++Data().MusicButtonClickedCount;
  SavePersistedData();
}

void FtueService::PlayerProfileButtonClicked() {
  Data().PlayerProfileButtonClicked = true;
  SavePersistedData();
}

void FtueService::SetHasEgpBeenUsed(bool hasBeenUsed) {
  Data().HasEgpBeenUsed = hasBeenUsed;
  SavePersistedData();
}

void FtueService::SetHasSeenUndoContextualTutorial() {
  Data().HasSeenUndoContextualTutorial = true;
  SavePersistedData();
}

void FtueService::SetApplicationAlreadyRun(bool hasRun) {
  // An unchanged value returns early and spares a save.
  if (applicationData.Value().ApplicationAlreadyRun == hasRun) return;
  applicationData.Value().ApplicationAlreadyRun = hasRun;
  applicationData.Save();
}

// Keeps one entry for each item: a second call moves its level. ShouldForceSelectBooster relies on
// this, as it looks at the first match only.
void FtueService::SetForcedBoosterSelection(rules::ItemType item, int32_t levelOrdinal) {
  auto& selections = Data().ForcedBoosterSelections;
  if (ForcedBooster* selection = base::FindBy(selections, &ForcedBooster::Item, item)) {
    selection->LevelOrdinal = levelOrdinal;
  } else {
    selections.push_back({item, levelOrdinal});
  }
  SavePersistedData();
}

// Asking can change the data. An entry for level 12 answers true up to and including level 12,
// however often it is asked; the first question at level 13 removes it, saves and answers false.
bool FtueService::ShouldForceSelectBooster(rules::ItemType item) {
  auto& selections = Data().ForcedBoosterSelections;
  const auto selection = std::ranges::find(selections, item, &ForcedBooster::Item);
  if (selection == selections.end()) return false;
  if (selection->LevelOrdinal >= progression.LevelOrdinal()) return true;
  // This invalidates the iterator, so nothing may read the selection afterwards.
  selections.erase(selection);
  SavePersistedData();
  return false;
}

}  // namespace levels
