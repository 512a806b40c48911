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

  // There is one street, no stake and no troll hunt yet.
  int32_t AreaIndex() const override { return 0; }
  std::string AreaName(int32_t) const override { return "SweetShopStreet"; }
  int32_t StakeMultiplier() const override { return 1; }
  void AppendCatchTheTrollDetails(base::JsonObjectBuilder&) const override {}

  std::vector<ActiveBooster> ActiveBoosters() const override;
  base::TimeSpan BoosterDuration(rules::ItemType item) const override;
};

class ErrorReportSource final : public ui::IErrorReportSource {
 public:
  std::string SceneName() const override;
  int64_t CoreUserId() const override;
  bool IsLoadingSceneInProgress() const override;
  std::optional<std::string> JsonReplayOfCurrentGame() const override;
  void ReplayGame(std::string_view json) override;
};

}  // namespace app
