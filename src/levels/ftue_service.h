/*
 * Keeps what a player has done during the first levels and answers questions that depend on it.
 * Facts that must last go into a saved PlayerFtueData, and the getters read it directly; the
 * first-run answer comes from a second saved record. Requests of a running tutorial live in a
 * plain FtueServiceFlags, which callers change in place. Whether the player still counts as a
 * beginner isn't stored but worked out from the progression on each call.
 */
#pragma once

#include <vector>

#include "contracts/levels/level_progression_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"
#include "levels/waiting_service.h"
#include "player_data/records/player_records.h"

namespace levels {

// What a player has already done or seen.
struct PlayerFtueData {
  // A booster that the play popup selects by itself, up to a level.
  struct ForcedBoosterSelectionEntry {
    static void Describe(base::Describing<ForcedBoosterSelectionEntry>& type);

    rules::ItemType Item{};
    // Counts from one, while the progression's index counts from zero: a selection for level 25
    // still holds at index 24 and is gone at index 25.
    int32_t LevelOrdinal = 0;
  };

  static void Describe(base::Describing<PlayerFtueData>& type);

  int32_t MusicButtonClickedCount = 0;
  bool HasEgpBeenUsed = false;
  bool HasSeenUndoContextualTutorial = false;
  bool PlayerProfileButtonClicked = false;
  // The server doesn't keep these.
  std::vector<ForcedBoosterSelectionEntry> ForcedBoosterSelections;
};

// What a running tutorial asks of the rest of the game. Never saved.
struct FtueServiceFlags {
  bool SkipPlayLevelPopup = false;
  bool ShouldWaitToStartGame = false;
  bool HideQuitButton = false;
  bool IsWildcardFree = false;
  bool HideFreeEGPCards = false;
  bool HasMetaTutorial = false;
  bool HasMetaTutorialInPlayPopup = false;
};

// The first-time user experience.
class FtueService final : public WaitingService, private framework::ServiceWithPersistedData<PlayerFtueData> {
 public:
  static constexpr int32_t FreeUndosForTutorial = 3;

  // It waits for the player's data.
  FtueService(framework::Persisted<PlayerFtueData> data,
              framework::Persisted<player_data::PlayerApplicationData> applicationData, framework::IEventBus& eventBus,
              const ILevelProgressionService& progression, Prerequisites prerequisites = {});

  // Hands out the member itself, so a caller's write is seen by the next reader at once.
  // ResetFlags assigns into the same object, so a reference kept by a caller stays valid.
  FtueServiceFlags& Flags() { return flags; }
  void ResetFlags() { flags = {}; }

  int32_t GetMusicButtonClickedCount() const { return Data().MusicButtonClickedCount; }
  void MusicButtonClicked();
  bool HasPlayerProfileButtonClicked() const { return Data().PlayerProfileButtonClicked; }
  void PlayerProfileButtonClicked();
  bool HasEgpEverBeenUsed() const { return Data().HasEgpBeenUsed; }
  // Takes a value because the fact can be taken back: a first purchase that is undone leaves it
  // false again.
  void SetHasEgpBeenUsed(bool hasBeenUsed);
  bool HasSeenUndoContextualTutorial() const { return Data().HasSeenUndoContextualTutorial; }
  void SetHasSeenUndoContextualTutorial();
  int32_t GetFreeUndosForTutorial() const { return FreeUndosForTutorial; }
  bool IsFirstRun() const { return applicationData.Value().FirstRun(); }
  void SetApplicationAlreadyRun(bool hasRun);

  // The index counts from zero, so 0 to 19 are beginner levels and index 20 is the first without
  // this help.
  bool IsInHandHoldingMode() const { return progression.LevelIndex() < beginnerLevels; }
  bool ShouldUseStrongHighlight() const { return IsInHandHoldingMode(); }
  bool ShouldUseShortHintDelays() const { return IsInHandHoldingMode(); }

  void SetForcedBoosterSelection(rules::ItemType item, int32_t levelOrdinal);
  // Forgets a selection whose level is past.
  bool ShouldForceSelectBooster(rules::ItemType item);

 private:
  static constexpr int32_t beginnerLevels = 20;

  void OnPrerequisitesReady() override;

  framework::Persisted<player_data::PlayerApplicationData> applicationData;
  // The bus and the progression are held by reference and must outlive the service.
  framework::IEventBus& eventBus;
  const ILevelProgressionService& progression;
  FtueServiceFlags flags;
  // Declared last and so destroyed first, while the members above still exist.
  framework::CompositeDisposable subscriptions;
};

}  // namespace levels

SERVICE_GETTER(Ftue, levels::FtueService)
