#pragma once

#include "contracts/services.h"
#include "features/cup/api/cup_stage.h"
#include "features/profile/player_name_popup.h"

namespace cup {

struct StageResult;

// Tells the books of the current cup's milestones, and of every level that ends during the player's stage.
class RavUriroTournamentTrackingService final : public profile::IPlayerNameTracking {
 public:
  explicit RavUriroTournamentTrackingService(framework::IEventBus& bus);

  void TournamentStarted() const;
  void TournamentEnded() const;
  void StageStarted() const;
  // Only while the stage runs. A total of 0 stands for the one that was last read.
  void StageUpdate(std::string reason, int32_t levelTokens, int32_t totalTokens) const;
  void StageEnded(const StageResult& result) const;

  void PlayerNamePopupShown() override {}
  void PlayerNamePopupConfirmButtonPressed() override {}
  void PlayerNamePopupCloseButtonPressed() override {}

 private:
  struct Event;

  void Send(const Event& event) const;

  // Of the level that has ended last.
  int64_t gameRoundId = 0;
  base::Subscription levelEnds;
};

// The two details under which a stage's reward is booked.
std::string StageAwardDetails(const CupStage& stage, int32_t rank);
std::string EventDetails(const std::string& cupId, const CupStage& stage);

}  // namespace cup

SERVICE_GETTER(CupTracking, cup::RavUriroTournamentTrackingService)
