#pragma once

#include "kit/views/info_popup.h"

namespace kit {
class TimeTag;
}

namespace hi_lo {

// Invites the player in, at each visit home until they have accepted.
class VuDaZuzuroStartPopupController final : public kit::Popup {
 public:
  static void Describe(base::Describing<VuDaZuzuroStartPopupController>& type);
  static engine::Ref<ui::OstrelPopupController> Open();

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void Play();

  engine::Ref<engine::Button> playButton;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<kit::TimeTag> timeTag;
};

class VuDaZuzuroInfoPopupController final : public kit::InfoPopup {
 public:
  // At the press of an information sign, which it tracks.
  static void Open();

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override { return {}; }
};

}  // namespace hi_lo
