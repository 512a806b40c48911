#pragma once

#include "engine/core/component.h"
#include "rewards/play/play_feature.h"

namespace chase {

// The standings of a running chase, or the invitation to one.
class ChaseInThePlayPopup final : public rewards::PlayFeature {
 public:
  ChaseInThePlayPopup() : PlayFeature(rewards::PlayPlace::EpisodeChase) {}

 private:
  void OnOpened(Popup popup) override;
  void OnRetry(Popup popup) override;

  engine::Ref<engine::Component> widget;
};

}  // namespace chase
