#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/object.h"
#include "contracts/services.h"

namespace tutorials {

// Runs one lesson at a time, and remembers which are finished. A lesson's id is the name of its class.
class ITutorialService : public virtual base::Object {
 public:
  // Starts the first lesson that is due, in place of one that runs. Nothing happens while a lesson is booked.
  virtual void EnterTutorialState() = 0;
  // The same, unless one runs: then it answers false.
  virtual bool TryEnterTutorialState() = 0;
  // Starts that lesson, due or not. A running lesson may call this as its last step.
  virtual void ForceEnterTutorialState(std::string_view id) = 0;
  virtual void ExitTutorialState() = 0;
  // Keeps every other lesson back, until this one is forced or a scene has finished loading.
  virtual bool TryBookTutorial(std::string_view id) = 0;
  virtual bool HasBookedTutorial() const = 0;
  virtual bool IsAnyTutorialRunning() const = 0;
  // Like the one before, but false for the reminders that merely watch a level which has no lesson of its own.
  virtual bool IsScriptedTutorialRunning() const = 0;
  // Drops all other rows from the table, until the next start.
  virtual void SetActiveTutorials(const std::vector<std::string>& ids) = 0;

  virtual bool HasFinishedTutorial(std::string_view id) const = 0;
  virtual void MarkTutorialAsFinished(std::string_view id) = 0;
  virtual void UnmarkTutorialAsFinished(std::string_view id) = 0;

  // Hints that may come several times: whether one more is allowed, and that one was shown.
  virtual bool ShowPostcardTutorial() const = 0;
  virtual void IncreasePostcardTutorialShownCount() = 0;
  virtual bool ShowOneTaskLeftPostcardTutorial() const = 0;
  virtual void IncreaseOneTaskLeftPostcardTutorialShownCount() = 0;
  virtual bool ShowUndoTutorial() const = 0;
  virtual void IncreaseUndoTutorialShownCount() = 0;
  virtual bool ShowMissedHoldSlotTutorial() const = 0;
  virtual void IncreaseMissedHoldSlotShownCount() = 0;
  virtual bool ShowCoinRewardTutorial() const = 0;
  virtual void IncreaseCoinRewardTutorialShownCount() = 0;
  virtual bool CanShowMetaContextualTutorial() const = 0;

  virtual bool IsSeasonPassIntroShown(int64_t seasonId) const = 0;
  virtual void SetDisplayedSeasonPassIntro(int64_t seasonId) = 0;
  // Whether any season's was shown.
  virtual bool IsSeasonPassIntroDataValid() const = 0;

  // The first time that the stock runs out, more cards are free.
  virtual bool HasFreeNewCardsBeenReceived() const = 0;
  virtual void SetFreeNewCardsReceived() = 0;
  // That lesson brings the wildcard in with a sound of its own.
  virtual bool IsWildcardLessonDue() const = 0;
};

}  // namespace tutorials

SERVICE_GETTER(Tutorials, tutorials::ITutorialService)
