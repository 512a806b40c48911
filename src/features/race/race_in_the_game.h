#pragma once
// The race before a level, and in the question before one is given up.

#include "engine/core/component.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/play_feature.h"

namespace race {

class RaceInThePlayPopup final : public rewards::PlayFeature {
 public:
  RaceInThePlayPopup() : PlayFeature(rewards::PlayPlace::EpisodeRace) {}

 private:
  void OnOpened(Popup popup) override;
  void OnRetry(Popup popup) override;

  engine::Ref<engine::Component> widget;
};

class RaceInTheLosePopup final : public rewards::LoseFeature {
 public:
  RaceInTheLosePopup() : LoseFeature(rewards::LosePlace::EpisodeRace) {}

 private:
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;
  std::optional<rewards::RunningStreak> Streak() const override;
};

}  // namespace race
