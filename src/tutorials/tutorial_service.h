/*
 * Declares the service that starts lessons and remembers what the player has finished or been
 * shown. Callers enter with or without an id, may book the next entry for one id, and can end the
 * running lesson. Inside, Enter chooses a lesson and passes it to Start, and the update ticks
 * carry it on from there. What must outlast a session sits in PlayerTutorialData, while rows,
 * booking and running lesson are kept in memory only.
 */
#pragma once

#include <memory>
#include <optional>

#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "framework/persistence/persisted.h"
#include "tutorials/tutorial_data.h"
#include "tutorials/tutorial_definitions.h"

namespace tutorials {

// While a lesson runs, a flow of this priority holds the action queue.
struct TutorialActionPriority {
  static constexpr std::string_view TutorialPriority = "TutorialPriority";
};

// The reminders of a level that has no lesson. They have no row, and never mark themselves finished.
inline constexpr std::string_view holdSlotMissTutorialId = "HoldSlotMissTutorial";
// Takes the place of the one above when the level progression is the alternative one.
inline constexpr std::string_view undoAndHoldSlotTutorialId = "UndoAndHoldSlotContextualTutorial";

class TutorialService final : public ITutorialService,
                              public virtual framework::IGameService,
                              public virtual base::IDisposable,
                              private framework::ServiceWithPersistedData<PlayerTutorialData> {
 public:
  TutorialService(framework::Persisted<PlayerTutorialData> data, std::span<const TutorialDefinition> table);
  ~TutorialService() override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

  // Ends a running lesson even if no other follows. While a booking stands it does nothing.
  void EnterTutorialState() override { Enter({}); }
  bool TryEnterTutorialState() override;
  void ForceEnterTutorialState(std::string_view id) override;
  void ExitTutorialState() override;
  bool TryBookTutorial(std::string_view id) override;
  bool HasBookedTutorial() const override { return bookedTutorialId.has_value(); }
  bool IsAnyTutorialRunning() const override { return current != nullptr; }
  bool IsScriptedTutorialRunning() const override;
  // Empty while none runs.
  std::string RunningTutorialId() const;
  void SetActiveTutorials(const std::vector<std::string>& ids) override;
  void SetActiveTutorials(std::span<const TutorialDefinition> table);

  bool HasFinishedTutorial(std::string_view id) const override { return Data().HasFinished(id); }
  void MarkTutorialAsFinished(std::string_view id) override;
  void UnmarkTutorialAsFinished(std::string_view id) override;
  void ResetCompletedTutorials();

  bool ShowPostcardTutorial() const override;
  void IncreasePostcardTutorialShownCount() override;
  bool ShowOneTaskLeftPostcardTutorial() const override;
  void IncreaseOneTaskLeftPostcardTutorialShownCount() override;
  bool ShowUndoTutorial() const override;
  void IncreaseUndoTutorialShownCount() override;
  bool ShowMissedHoldSlotTutorial() const override;
  void IncreaseMissedHoldSlotShownCount() override;
  bool ShowCoinRewardTutorial() const override;
  void IncreaseCoinRewardTutorialShownCount() override;
  bool CanShowMetaContextualTutorial() const override;

  // Only one id is kept: once 6 is stored, season 5 no longer counts as shown.
  bool IsSeasonPassIntroShown(int64_t seasonId) const override { return Data().LastDisplayedSeasonPassId == seasonId; }
  void SetDisplayedSeasonPassIntro(int64_t seasonId) override;
  // A stored 0 counts as no data, though it would still match a question about season 0.
  bool IsSeasonPassIntroDataValid() const override { return Data().LastDisplayedSeasonPassId != 0; }

  bool HasFreeNewCardsBeenReceived() const override { return Data().FreeNewCardsReceived; }
  void SetFreeNewCardsReceived() override;
  bool IsWildcardLessonDue() const override;

 private:
  struct Running;

  void Enter(const std::optional<std::string>& forcedTutorialId);
  std::shared_ptr<Tutorial> ChooseTutorialToRun() const;
  std::shared_ptr<Tutorial> ChooseContextualTutorial() const;
  std::shared_ptr<Tutorial> FindAndInstantiateTutorial(std::string_view id) const;
  void Start(std::shared_ptr<Tutorial> tutorial);
  void TickCoroutineRunner();
  void Count(int32_t PlayerTutorialData::* counter);

  // A working copy in order of priority, which SetActiveTutorials cuts down or replaces.
  std::vector<TutorialDefinition> definitions;
  // Null while no lesson runs. Shared, so that a step in progress can hold on to its run while the
  // lesson is being replaced.
  std::shared_ptr<Running> current;
  // While set, only a forced entry with this id gets through.
  std::optional<std::string> bookedTutorialId;
  base::Subscription sceneChanges;
  base::Subscription ticks;
  bool isInitialized = false;
};

// Answers from the table and not from the service, so a level still counts after its row was
// dropped by SetActiveTutorials.
class CoreTutorialLevels final : public levels::ICoreTutorialLevels {
 public:
  bool HasCoreTutorial(int32_t levelId) const override {
    return TutorialDefinitions::HasTutorialDefinition(scenes::OstrelScene::Core, levelId);
  }
};

}  // namespace tutorials
