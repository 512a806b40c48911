#pragma once
// Past the last level the player plays rounds, week after week, for crowns.

#include "contracts/features/feature_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "kit/competition/tournament.h"

namespace end_of_content {

// Also at each start of the game while one runs.
struct EndOfContentTournamentOngoingEvent {};
// The time is up.
struct EndOfContentTournamentEndedEvent {};

// `IsEndOfContent` holds from the start of a tournament until its reward is shown.
class IEndOfContentService : public virtual framework::IGameService,
                             public kit::ILeaderboard,
                             public levels::IEndOfContentMode,
                             public hud::IEndOfContentRounds {
 public:
  // Every main level is won.
  virtual bool HasReachedEndOfContent() const = 0;
  virtual bool CanShowStartPopup() const = 0;
  // The congratulation is for a week, and not for the last level.
  virtual bool CanShowEndOfContentCompleted() const = 0;
  virtual void MarkLevelsCompletedPopupAsSeen() = 0;
  virtual void MarkStartPopupAsSeen() = 0;
  virtual int32_t GetWinCrowns(levels::FinishedGameReasonType reason) const = 0;
  virtual int32_t GetQuitCrowns(levels::FinishedGameReasonType reason) const = 0;
};

}  // namespace end_of_content

SERVICE_GETTER(EndOfContentService, end_of_content::IEndOfContentService)
