#pragma once

#include "rewards/lose/lose_feature.h"
#include "rewards/play/play_feature.h"
#include "rewards/win/win_feature.h"
#include "session/level_feature.h"

namespace crown_cards {

// The pack of a level, wherever it is seen: in the play popup, on the board, at stake, and won.
class PackInLevel final : public virtual base::Object,
                          public rewards::PlayFeature,
                          public session::LevelFeature,
                          public rewards::LoseFeature,
                          public rewards::WinFeature {
 public:
  PackInLevel();

 private:
  void ShowCollection(PlayFeature::Popup popup) override;
  bool OffersCardPack() const override;
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  base::Routine AfterHandOut(economy::SingleReward reward, WinFeature::Popup popup) override;
};

}  // namespace crown_cards
