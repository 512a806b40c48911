#pragma once

#include "base/enum.h"
#include "contracts/session/level_views.h"
#include "engine/math/vectors.h"
#include "rules/events/simulator_events.h"
#include "ui/controls/ui_control.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
class Sprite;
}  // namespace engine

namespace hud {

// One button of the menu. Fields: button, canvasGroup.
class CoreMenuButtonView final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreMenuButtonView>& type);

  // Fades there.
  void SetAlpha(float alpha);
  engine::Ref<engine::Button> GetButton() const { return button; }

 private:
  engine::Ref<engine::Button> button;
  engine::Ref<engine::CanvasGroup> canvasGroup;
};

ENUM(MenuState, Collapsed = 0, Expanded = 1, BuyCardsMode = 2, Won = 3);

// The fold-out menu of a level: retry, end game and settings slide out of the "more" button.
// Fields: retry, endGame, settings, more, levelLabel, closeLabel, icon, closeIcon, moreIcon, step (from one button to
// the next), covered (what the open menu lies over, and fades meanwhile).
class MoreButtonView final : public ui::UiControl, public session::ILevelMenu {
 public:
  static void Describe(base::Describing<MoreButtonView>& type);

  MenuState State() const { return menuState; }
  // Won is final.
  void SetMenuState(MenuState state);
  void ToggleExpansionState();
  // Shows at the next change of state.
  void AllowEndOrRetry(bool allow) { isEndOrRetryAllowed = allow; }
  void ActivateBuyCardsMode() override { SetMenuState(MenuState::BuyCardsMode); }
  void DeActivateBuyCardsMode() override;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void FollowGame();
  void OnStateChanged(const rules::SimulatorStateChangedEvent& event);
  void CollapseAfterMove();
  void WriteLevelLabel();
  void Slide(CoreMenuButtonView& element, bool isVisible, int steps);
  bool IsOpen() const { return menuState == MenuState::Expanded || menuState == MenuState::BuyCardsMode; }

  engine::Ref<CoreMenuButtonView> retry;
  engine::Ref<CoreMenuButtonView> endGame;
  engine::Ref<CoreMenuButtonView> settings;
  engine::Ref<CoreMenuButtonView> more;
  engine::Ref<engine::Label> levelLabel;
  engine::Ref<engine::SceneObject> closeLabel;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Sprite> closeIcon;
  engine::Ref<engine::Sprite> moreIcon;
  engine::Ref<engine::CanvasGroup> covered;
  engine::Vec2 step{0, 155};
  MenuState menuState = MenuState::Collapsed;
  bool isEndOrRetryAllowed = false;
};

}  // namespace hud
