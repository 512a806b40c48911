/*
 * Declares two adapters, one for telemetry and one for the error popup, that implement the
 * interfaces those modules define, so that neither has to include the levels, scenes or session it
 * asks about.
 */
#pragma once
// The answers to what lower floors ask about the whole game.

#include "telemetry/tracking_facts.h"
#include "ui/popups/error_popup.h"

namespace app {

class TrackingFacts final : public telemetry::ITrackingFacts {
 public:
  int32_t LevelOrdinal() const override;
  int64_t GameRoundId() const override;
  bool IsInMetaScene() const override;
  int64_t RealBalance(rules::ItemType item) const override;

  int32_t AreaIndex() const override;
  std::string AreaName(int32_t index) const override;
  int32_t StakeMultiplier() const override;
  void AppendCatchTheTrollDetails(base::JsonObjectBuilder& details) const override;

  std::vector<ActiveBooster> ActiveBoosters() const override;
  base::TimeSpan BoosterDuration(rules::ItemType item) const override;
};

class ErrorReportSource final : public ui::IErrorReportSource {
 public:
  std::string SceneName() const override;
  int64_t CoreUserId() const override;
  bool IsLoadingSceneInProgress() const override;
  // Has no value when there is no replay of the current game; a returned text is what ReplayGame
  // takes.
  std::optional<std::string> JsonReplayOfCurrentGame() const override;
  void ReplayGame(std::string_view json) override;
};

}  // namespace app
