/*
 * Each popup is opened through a static Open that takes the model, and fills itself in an Init
 * that overrides the base popup's. Those about a stage that has ended are handed it by Open and
 * keep it, since the model's current stage may be another by then; the rest work from the model
 * alone.
 */
#pragma once
// The popups that tell where the cup stands, in the order in which a player meets them.

#include "features/cup/screens/cup_popup.h"
#include "features/cup/screens/stage_views.h"

namespace engine {
// Only declared, as these types stand here just behind a Ref; the .cpp includes them in full.
class Image;
}
namespace kit {
class PlayButtonController;
class TimeTag;
}  // namespace kit

namespace cup {

// It counts as seen only for a player who has joined.
class RavUriroTournamentTournamentBeginsPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentTournamentBeginsPopup>& type);
  static engine::Ref<RavUriroTournamentTournamentBeginsPopup> Open(const ModelPtr& model);

  const RavUriroTournamentUIProgression& Progression() const { return *progression; }

 private:
  void Init() override;

  engine::Ref<RavUriroTournamentUIProgression> progression;
};

// The running stage.
class RavUriroTournamentMainPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentMainPopup>& type);
  static engine::Ref<RavUriroTournamentMainPopup> Open(const ModelPtr& model);

  engine::Ref<RavUriroTournamentLeaderboard> Leaderboard() const { return leaderboard; }

 private:
  void Init() override;
  std::string StateName() const;
  base::Task<> Refresh();

  engine::Ref<RavUriroTournamentLeaderboard> leaderboard;
  engine::Ref<engine::Image> emblem;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::PlayButtonController> play;
  engine::Ref<engine::Button> refreshButton;
};

// While the results settle. It closes when they have.
class RavUriroTournamentStageEndedCooldownPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentStageEndedCooldownPopup>& type);
  static engine::Ref<RavUriroTournamentStageEndedCooldownPopup> Open(const ModelPtr& model, CupStagePtr stage);

 private:
  void Init() override;
  // Asks the model at each update whether the cooldown is over.
  void OnUpdate(float seconds) override;

  engine::Ref<kit::TimeTag> timeTag;
  // Set by Open; Init can't do without it.
  CupStagePtr stage;
};

// How the player did in a stage, with the table of the group and, if there is one, the stage that
// comes next.
class RavUriroTournamentStageEndedPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentStageEndedPopup>& type);
  static engine::Ref<RavUriroTournamentStageEndedPopup> Open(const ModelPtr& model, CupStagePtr stage, int32_t rank);

 private:
  void Init() override;
  // Goes by the rank handed to Open, not by the table that is shown.
  bool IsQualified() const { return stage->WinningRankSpan.InRank(rank); }
  std::string StateName() const;
  // Null when the cup is over for the player, or when the list holds no fitting stage.
  CupStagePtr GetNextStage() const;

  engine::Ref<RavUriroTournamentLeaderboard> leaderboard;
  engine::Ref<engine::Image> heroPicture;
  engine::Ref<engine::SceneObject> nextStageTimer;
  CupStagePtr stage;
  int32_t rank = 0;
};

// Looks the same whatever the model holds, as Init sets nothing.
class RavUriroTournamentBreakDayPopup final : public CupPopup {
 public:
  static engine::Ref<RavUriroTournamentBreakDayPopup> Open(const ModelPtr& model);

 private:
  void Init() override {}
};

// The start of an ordinary stage. Its Init marks the stage's intro as seen.
class RavUriroTournamentStageStartsPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentStageStartsPopup>& type);
  static engine::Ref<RavUriroTournamentStageStartsPopup> Open(const ModelPtr& model);

 private:
  void Init() override;

  engine::Ref<RavUriroTournamentUIProgression> progression;
};

// Before a second chance, and as it begins.
class RavUriroTournamentSecondChancePopup final : public CupPopup {
 public:
  static engine::Ref<RavUriroTournamentSecondChancePopup> Open(const ModelPtr& model);

 private:
  void Init() override;
};

}  // namespace cup
