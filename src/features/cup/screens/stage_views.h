#pragma once
// The parts that the cup's popups are put together from.

#include "features/cup/cup_model.h"
#include "ui/controls/ui_control.h"

namespace engine {
class ScrollView;
}
namespace kit {
class Leaderboard;
}

namespace cup {

// The picture that stands for a stage.
std::string EmblemOf(const CupStage& stage);

// The cup as a strip of cards: its main stages, and the second chance that the player is in.
// Template: cup/progression.
class RavUriroTournamentUIProgression final : public ui::UiControl {
 public:
  static void Describe(base::Describing<RavUriroTournamentUIProgression>& type);

  void Init(const RavUriroTournamentModel& model);
  // The player's stage, or else the first. Absent until the strip has scrolled to it.
  engine::Ref<engine::SceneObject> CurrentStageCard() const { return hasScrolled ? cardToFocusOn : nullptr; }

 private:
  void OnUpdate(float seconds) override;
  engine::Ref<engine::SceneObject> AddCard(const CupStagePtr& stage, base::DateTime now);

  engine::Ref<engine::SceneObject> stageCard;
  engine::Ref<engine::SceneObject> arrow;
  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<engine::SceneObject> cardToFocusOn;
  bool hasScrolled = false;
};

// A stage's standings, with the divider where the elimination zone begins. Template: cup/leaderboard.
class RavUriroTournamentLeaderboard final : public ui::UiControl {
 public:
  static void Describe(base::Describing<RavUriroTournamentLeaderboard>& type);

  void Init(const RavUriroTournamentModel& model, const CupStage& stage);

 private:
  engine::Ref<kit::Leaderboard> list;
  engine::Ref<engine::SceneObject> eliminationDivider;
};

}  // namespace cup
