#pragma once

#include "framework/flows/action_flow.h"
#include "kit/popup.h"

namespace economy {
struct OwedReward;
}
namespace kit {
class BundleView;
class MilestoneBar;
class PlayButtonController;
class TimeTag;
}  // namespace kit
namespace ui {
class Localized;
}

namespace picnic {

// The basket and its prizes.
class PicnicPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<PicnicPopup>& type);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
  void ShowMilestones();
  void Claim(int32_t milestone);

  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::MilestoneBar> track;
  engine::Ref<kit::PlayButtonController> play;
};

// How the picnic went, and what is left to collect.
class PicnicFarewellPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<PicnicFarewellPopup>& type);

  void Show(const economy::OwedReward& farewell);

 private:
  void OnOpened() override { CloseOnClick(doneButton); }

  engine::Ref<ui::Localized> result;
  engine::Ref<kit::BundleView> prizes;
  engine::Ref<engine::Button> doneButton;
};

// The farewell, and then its prizes.
class PicnicFinishFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace picnic
