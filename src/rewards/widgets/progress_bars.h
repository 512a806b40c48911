#pragma once

#include <string>

#include "engine_support/animation/animation_player.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
class Slider;
}  // namespace engine

namespace rewards {

// A share from 0 to 1. Below `minimumValueToShowFill` the fill is hidden.
class ProgressBar : public ui::UiControl {
 public:
  static void Describe(base::Describing<ProgressBar>& type);

  virtual float GetValue() const = 0;
  virtual void SetValue(float value) = 0;
  // Over one second.
  engine_support::StandAlonePlayer AnimateValueTo(float newValue);

 protected:
  float minimumValueToShowFill = 0;
};

// Goes on a `kit/bar`. Anything between empty and full is kept within `minFill` and `maxFill`, so that it looks
// neither.
class LinearProgressBar : public ProgressBar {
 public:
  static void Describe(base::Describing<LinearProgressBar>& type);

  float GetValue() const override;
  void SetValue(float value) override;

 private:
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::SceneObject> fill;
  float minFill = 0;
  float maxFill = 1;
};

class RadialProgressBar : public ProgressBar {
 public:
  static void Describe(base::Describing<RadialProgressBar>& type);

  float GetValue() const override;
  void SetValue(float value) override;

 private:
  engine::Ref<engine::Image> progressBar;
};

struct ProgressBarClaimClickedEvent {
  int32_t CurrentAmount = 0;
  int32_t MaxAmount = 0;
};

// Counts "3/10", and offers its claim button when it is full.
class CollectionProgressBar : public ui::UiControl {
 public:
  static void Describe(base::Describing<CollectionProgressBar>& type);

  int32_t Amount() const { return currentAmount; }
  void SetAmount(int32_t amount);
  int32_t MaxAmount() const { return maxAmount; }
  // An argument error unless it is positive.
  void SetMaxAmount(int32_t amount);
  // In place of the numbers when it is full.
  const std::string& FullProgressBarText() const { return fullProgressBarText; }
  void SetFullProgressBarText(std::string text);
  engine::Ref<engine::Image> IconImage() const { return iconImage; }
  engine::Ref<engine::Image> RewardIconImage() const { return rewardIconImage; }

  // Over one second.
  engine_support::StandAlonePlayer AnimateAmountTo(int32_t newAmount);

 private:
  void OnStarted() override;
  void Refresh();

  engine::Ref<ProgressBar> progressBar;
  engine::Ref<engine::Label> progressLabel;
  engine::OptionalRef<engine::Image> iconImage;
  engine::OptionalRef<engine::Image> rewardIconImage;
  engine::OptionalRef<engine::Button> claimButton;
  int32_t maxAmount = 100;
  int32_t currentAmount = 0;
  std::string fullProgressBarText;
};

}  // namespace rewards
