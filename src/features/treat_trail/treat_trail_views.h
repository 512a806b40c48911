/*
 * Declares the two row components of the trail and the text of a step. An owner calls Bind to fill
 * a row and may call it again to refresh it, as it overwrites what the last call showed.
 */
#pragma once

#include "engine/core/component.h"
#include "features/treat_trail/treat_trail_service.h"

namespace engine {
// Names are enough for the Ref fields below; code that calls into a widget includes its full
// header.
class Button;
class Label;
class SceneObject;
class Slider;
}  // namespace engine
namespace ui {
class OstrelButton;
class StateRoot;
}  // namespace ui

namespace treat_trail {

// "Win 3 levels in a row".
std::string GetStepDescription(const TreatTrailStepDefinition& step);

// Template: treat_trail/day_tab.
class TreatTrailDayTabView final : public engine::Component {
 public:
  static void Describe(base::Describing<TreatTrailDayTabView>& type);

  void Bind(int32_t day, bool isSelected);

  engine::Ref<ui::OstrelButton> button;

 private:
  engine::Ref<ui::StateRoot> looks;
  engine::Ref<engine::Label> dayLabel;
  engine::Ref<engine::SceneObject> claimableState;
};

// Template: treat_trail/step_row.
class TreatTrailStepView final : public engine::Component {
 public:
  static void Describe(base::Describing<TreatTrailStepView>& type);

  void Bind(StepId id);

  // Public so that the owner can attach the clicks; Bind touches neither of these two buttons.
  engine::Ref<engine::Button> claimButton;
  engine::Ref<engine::Button> shortcutButton;

 private:
  engine::Ref<ui::StateRoot> looks;
  engine::Ref<engine::Label> stepTypeLabel;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::Label> progressLabel;
  engine::Ref<engine::Label> tokenRewardLabel;
};

}  // namespace treat_trail
