#pragma once

#include "features/hi_lo/hi_lo_service.h"
#include "features/hi_lo/hi_lo_views.h"
#include "kit/event_scene.h"

namespace engine {
class Label;
}
namespace kit {
class TimeTag;
}
namespace ui {
class CoreUINotificationController;
class Localized;
}  // namespace ui

namespace hi_lo {

// One tier: rows are dealt until one is guessed to its end. Then the scene is loaded anew.
class VuDaZuzuroSceneRoot final : public kit::EventScene {
 public:
  static void Describe(base::Describing<VuDaZuzuroSceneRoot>& type);

  scenes::OstrelScene Scene() const override { return scenes::OstrelScene::VuDaZuzuro; }
  const RowInPlay& CurrentRow() const { return row; }
  // Nothing moves, and the buttons can be pressed.
  bool IsReady() const { return isReady; }

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;

  base::Routine Deal();
  void Hustle(VuDaZuzuroType guess, const engine::Button& button);
  base::Routine ShowRightGuess(int64_t coins);
  base::Routine ShowWrongGuess();
  base::Routine FinishTier();
  void OfferTokens(const engine::Button& button);
  void ShowRewardsTooltip() const;
  void Exit();
  void SetReady(bool ready);

  // All that would show through a popup.
  std::vector<engine::Ref<engine::CanvasGroup>> inPlay;
  engine::Ref<VuDaZuzuroRowView> cards;
  engine::Ref<VuDaZuzuroProgressionView> progression;
  engine::Ref<engine::Animator> stage;
  engine::Ref<engine::Button> exitButton;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> lowButton;
  engine::Ref<engine::Button> highButton;
  engine::Ref<engine::Button> chestButton;
  engine::Ref<engine::Label> tokens;
  engine::Ref<ui::Localized> round;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<ui::CoreUINotificationController> extraRewards;

  RowInPlay row;
  // The service is a tier ahead once the last guess is made.
  std::vector<economy::SingleReward> tierRewards;
  bool isReady = false;
};

}  // namespace hi_lo
